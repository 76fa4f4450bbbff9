/*
 * Checks which names for an expense type are refused, and why, and how blanks are tidied.
 */
import { normalizedTypeName, typeNameProblem } from './type-name';

const others = ['Medical (Personal)', 'Fuel'];

// Length counts after trimming, so 50 letters between blanks pass. Built-in names match even with
// blanks inside.
it.each([
  ['', 'expenseTypeNameRequired'],
  [' \t ', 'expenseTypeNameRequired'],
  ['x'.repeat(51), 'expenseTypeNameTooLong'],
  [` ${'x'.repeat(50)} `, null],
  ['RENT', 'expenseTypeNameTaken'],
  ['Personal  loan', 'expenseTypeNameTaken'],
  ['medical (personal)', 'expenseTypeNameTaken'],
  ['fuel', 'expenseTypeNameTaken'],
  ['Fuel for the van', null],
])('name "%s": %s', (name, problem) => {
  expect(typeNameProblem(name, others)).toBe(problem);
});

it('saves a name with single blanks', () => {
  expect(normalizedTypeName('  Office \t supplies ')).toBe('Office supplies');
});

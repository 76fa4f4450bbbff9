/*
 * Runs phoneFault with two stub texts in place of translations. "094412" gets no suggestion:
 * joined up it still has six digits, one too few.
 */
import { phoneFault } from './phone';

it.each([
  ['', ''],
  ['+963944120099', ''],
  ['094412', 'invalid'],
  ['call him', 'invalid'],
  ['0944 120 099', 'invalid. in one piece: 0944120099'],
  ['٠٩٤٤-١٢٠٠٩٩', 'invalid. in one piece: 0944120099'],
  ['+(963) 944 120099', 'invalid. in one piece: +963944120099'],
])('says what is wrong with "%s"', (typed, fault) => {
  const texts: Record<string, string> = {
    invalidPhoneNumber: 'invalid',
    phoneInOnePiece: 'in one piece',
  };
  expect(phoneFault(typed, { instant: (key) => texts[key] })).toBe(fault);
});

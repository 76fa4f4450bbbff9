/*
 * Checks the way from the cost of a box to that of a piece and back, and the markup on a cost.
 */
import { newProductForm, type PackagingRow } from '../product-form';
import { costOfOne, markedUp, packagingCost } from './packaging-cost';

const row = (change: Partial<PackagingRow>) => ({ ...newProductForm().packagings[0], ...change });

it('keeps the cost of a box as typed until the cost of a piece changes', () => {
  const box = row({ conversionFactor: 3, packagingCostTyped: 10 });
  // 10 / 3 is rounded to six places, and three times that is 9.999999, so the 10 below can only be
  // the typed cost.
  expect(costOfOne(box, 10)).toBe(3.333333);
  expect(packagingCost(box, 3.333333)).toBe(10);
  expect(packagingCost(box, 4)).toBe(12);
});

it.each([
  ['20 %', 9.84, 20, 11.81],
  ['nothing', 9.84, 0, 9.84],
  ['no number', 9.84, NaN, null],
  ['no cost', 0, 20, null],
])('marks up by %s', (_, cost, percent, price) => {
  expect(markedUp(cost, percent)).toBe(price);
});

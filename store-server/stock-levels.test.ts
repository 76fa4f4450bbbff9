/*
 * Folds stock rows through moveBatches, from no batches and nothing missing, and compares the
 * batches left.
 */
import { expect, it } from 'vitest';

import type { StockRow } from './journals.ts';
import { moveBatches } from './stock-levels.ts';

const row = (quantity: number, expiryDate: string | null = null) =>
  ({ quantity, expiryDate }) as StockRow;
const left = (quantity: number, expiryDate: string | null = null) => ({ quantity, expiryDate });

it.each([
  [
    'sells first what expires first, and undated goods last',
    [row(5), row(5, '2027-03-01'), row(5, '2027-02-01'), row(-7)],
    [left(3, '2027-03-01'), left(5)],
  ],
  [
    'serves earlier sales from a purchase that was written anew',
    [row(-4), row(10, '2027-03-01')],
    [left(6, '2027-03-01')],
  ],
  ['leaves no crumbs of fractions', [row(0.3), row(-0.1), row(-0.2)], []],
])('%s', (_, rows, batches) => {
  // First case: 7 sold take the 5 of February, then 2 of March, leaving 3. Second: 4 missing come
  // off the later 10, leaving 6.
  expect(rows.reduce(moveBatches, { batches: [], missing: 0 }).batches).toEqual(batches);
});

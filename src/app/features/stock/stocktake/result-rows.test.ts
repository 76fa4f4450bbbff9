/*
 * Checks which counted products reach the result list, in what order, and how their figures add
 * up, with one item for each case that the row builder tells apart.
 */
import type { StocktakeSession, StocktakeSessionItem } from '../../../core/records/stocktake';
import { buildDetailRows, resultFigures } from './result-rows';

const item = (productId: number, expectedQty: number, actualQty: number, live: number | null) =>
  ({
    productId,
    productName: `P${productId}`,
    expectedQty,
    actualQty,
    liveQtyAtApproval: live,
  }) as StocktakeSessionItem;
const adjustment = (productId: number, quantityChange: number, unitCostBase: number) => ({
  productId,
  quantityChange,
  stockBefore: 9,
  unitCostBase,
  pricingCurrency: null,
});

// P4 drops out because neither difference is known, P5 was not counted, and P6 has two zeros. P1
// moved by 8 − 10 = −2, which explains its whole difference.
it('tells what was corrected from what sales during the count explain', () => {
  const rows = buildDetailRows({
    items: [
      item(1, 10, 8, 8),
      item(2, 10, 8, 9),
      item(3, 5, 7, 5),
      item(4, 5, 7, null),
      { ...item(5, 5, 0, 5), actualQty: null },
      item(6, 9, 9, 9),
    ],
    adjustments: [adjustment(2, -1, 50), adjustment(3, 2, 10)],
  } as StocktakeSession);
  expect(
    rows.map((row) => [row.name, row.movementDuringCount, row.discrepancy, row.impactBase]),
  ).toEqual([
    ['P2', -1, -1, -50],
    ['P3', 0, 2, 20],
    ['P1', -2, 0, null],
  ]);
  // Net impact is −50 + 20 = −30; P1 has no unit cost and adds nothing.
  expect(resultFigures(rows)).toEqual({ losses: 1, gains: 1, covered: 1, netImpact: -30 });
});

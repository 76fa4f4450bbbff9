import { roundTo } from '../../../../core/numbers/numbers';
import { factorOf, type PackagingRow } from '../product-form';

/** What one packaging costs when a base unit costs `costPrice`. */
export function packagingCost(row: PackagingRow, costPrice: number): number {
  const { packagingCostTyped: typed } = row;
  // Thirds do not come out even: a box of 3 for 10 would show 9.999999.
  if (typed !== null && costOfOne(row, typed) === costPrice) return typed;
  return roundTo(costPrice * factorOf(row), 6);
}

/** What a base unit costs when one packaging costs `cost`. */
export const costOfOne = (row: PackagingRow, cost: number): number =>
  roundTo(cost / factorOf(row), 6);

/** The selling price at a markup on the cost; none where there is no cost to start from. */
export function markedUp(cost: number, percent: number): number | null {
  return cost > 0 && Number.isFinite(percent) ? roundTo(cost * (1 + percent / 100), 2) : null;
}

import { roundTo } from '../../../core/numbers/numbers';
import type { CategoryProductStat } from '../../../core/records/reports';

export type CategorySort = 'revenue' | 'qty' | 'profit' | 'margin';

/** Gross profit in percent of the revenue; 0 where nothing came in. */
export const marginOf = (revenue: number, profit: number): number =>
  revenue > 0 ? (100 * profit) / revenue : 0;

/** In percent of what its category brought in. */
export const shareOf = (revenue: number, whole: number): number =>
  whole > 0 ? Math.min(Math.max((100 * revenue) / whole, 0), 100) : 0;

const sortKeys: Record<CategorySort, (product: CategoryProductStat) => number> = {
  revenue: ({ revenue }) => revenue,
  qty: ({ quantitySold }) => quantitySold,
  profit: ({ profit }) => profit,
  margin: ({ revenue, profit }) => marginOf(revenue, profit),
};

/** Largest first; equal ones stay as the server sent them. */
export function sortedProducts(
  products: readonly CategoryProductStat[],
  sort: CategorySort,
): CategoryProductStat[] {
  const key = sortKeys[sort];
  return [...products].sort((a, b) => key(b) - key(a));
}

export function totalOf(
  products: readonly CategoryProductStat[],
  figure: 'revenue' | 'profit' | 'quantitySold',
): number {
  const total = products.reduce((sum, product) => sum + (product[figure] ?? 0), 0);
  return roundTo(total, 6);
}

import { placeOf, type StockRow } from '../../journals.ts';
import type { StoreData } from '../../state.ts';
import { boughtUncounted, type StoredPurchase } from '../purchases/data.ts';
import { soldUncounted } from '../sales/data.ts';
import { withLinesOf } from './uncounted-lines.ts';

export const reasons = {
  purchases: { in: 'PURCHASE', out: 'PURCHASE_RETURN' },
  sales: { in: 'SALE_RETURN', out: 'SALE' },
} as const;

/** `isUncounted` moved no shelf by itself; its value is in the ledger since its own day. */
export type Moved = StockRow & { isUncounted?: boolean };

/**
 * Movements of one product, where what its shelf took over at once has the order in which it was sold and bought. What
 * was cancelled of a purchase had never come.
 */
export function withUncounted(data: StoreData, rows: StockRow[]): Moved[] {
  const taken = rows.filter(({ document }) => document.startsWith('uncounted:'));
  if (taken.length === 0) return rows;
  const { productId } = taken[0]!;
  const isThere = ({ cancelled, originalId }: StoredPurchase) =>
    !cancelled && !data.purchases.get(originalId ?? 0)?.cancelled;
  const invoices = [
    ...data.sales
      .copies(...withLinesOf(productId))
      .map((sale) => ({ ...sale, range: 'sale', lines: soldUncounted(sale) })),
    ...data.purchases
      .copies(...withLinesOf(productId))
      .filter(isThere)
      .map((bought) => ({ ...bought, range: 'purchase', lines: boughtUncounted(bought) })),
  ];
  invoices.sort((a, b) => a.createdAt.localeCompare(b.createdAt));
  // Counted goods may have moved meanwhile, too, such as those sent back.
  const since = rows.filter(({ date }) => date > (invoices[0]?.createdAt ?? ''));
  const moved = invoices.flatMap(({ id, originalId, createdAt, date, range, lines }) => {
    const into = taken.find((row) => row.date >= createdAt);
    if (!into) return [];
    const next = since.find((row) => row.date > createdAt && placeOf(row) <= placeOf(into));
    return lines
      .filter((line) => line.productId === productId)
      .map(({ quantity, value, priced }) => ({
        ...into,
        ...{ quantity, value, unitCostBase: 0, priced, date },
        reason: reasons[`${range as 'sale' | 'purchase'}s`][quantity < 0 ? 'out' : 'in'],
        document: `${range}:${id}`,
        referenceId: originalId ?? id,
        place: placeOf(next ?? into) - 0.5,
        isUncounted: true,
      }));
  });
  return [...rows.filter((row) => !taken.includes(row)), ...moved];
}

import type { StockAdjustment, StockMovementReason } from '../../../src/app/core/records/stock';
import type { StockRow } from '../../journals.ts';
import { convertPrice, exact, oldestFirst } from '../../money.ts';
import { notFound } from '../../refusals.ts';
import { route, signedIn } from '../../routes.ts';
import type { StoreData } from '../../state.ts';
import { lostAndFound } from '../accounting/profit.ts';

/** What was on hand after each movement, in the order of their dates. */
export function stockAfterEach(rows: StockRow[]): Map<StockRow, number> {
  const levels = new Map<number, number>();
  const after = new Map<StockRow, number>();
  for (const row of rows.toSorted(oldestFirst)) {
    const level = exact((levels.get(row.productId) ?? 0) + row.quantity);
    levels.set(row.productId, level);
    after.set(row, level);
  }
  return after;
}

/** Stock movements as the lists show them, newest first. */
function listMovements(data: StoreData, isWanted: (row: StockRow) => boolean): StockAdjustment[] {
  const wanted = data.stock.filter(isWanted);
  const productIds = new Set(wanted.map((row) => row.productId));
  const stockAfter = stockAfterEach(data.stock.filter((row) => productIds.has(row.productId)));
  return wanted
    .sort(oldestFirst)
    .reverse()
    .map((row) => {
      const product = data.products.find(({ id }) => id === row.productId)!;
      return {
        id: row.id,
        productName: product.name,
        quantityChange: row.quantity,
        reason: row.reason,
        note: row.note,
        createdAt: row.date,
        stockAfter: stockAfter.get(row)!,
        unitCost: convertPrice(data, row.unitCostBase, null, product.pricingCurrency),
        pricingCurrency: product.pricingCurrency,
        unitCostBase: row.unitCostBase,
        shareholderName: data.partners.find(({ id }) => id === row.shareholderId)?.name ?? null,
        referenceId: row.referenceId,
      };
    });
}

const takenByOwners: StockMovementReason[] = ['OWNER_WITHDRAWAL', 'OWNER_WITHDRAWAL_UNDO'];

export const movementRoutes = [
  route('GET', '/stock-adjustments', signedIn, ({ data }, { query }) => {
    const productId = query.num('productId');
    if (!data.products.some(({ id }) => id === productId)) throw notFound('Product');
    return listMovements(data, (row) => row.productId === productId);
  }),
  route('GET', '/stock-adjustments/range', { needs: ['PAGE_REPORTS'] }, ({ data }, { query }) => {
    const isInDays = query.days('start', 'end');
    return listMovements(data, (row) => lostAndFound.includes(row.reason) && isInDays(row.date));
  }),
  route('GET', '/stock-adjustments/owner-withdrawals', signedIn, ({ data }, { query }) => {
    const isInDays = query.days('from', 'to');
    return listMovements(data, (row) => takenByOwners.includes(row.reason) && isInDays(row.date));
  }),
];

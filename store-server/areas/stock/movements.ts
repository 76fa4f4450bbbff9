import { mayReadOwners } from '../cash/data.ts';
import type { StockAdjustment, StockMovementReason } from '../../../src/app/core/records/stock';
import type { StockRow } from '../../journals.ts';
import { convertPrice, exact, oldestFirst, sum } from '../../money.ts';
import { find, route } from '../../routes.ts';
import type { StoreData } from '../../state.ts';
import { productOf } from '../../stock-levels.ts';
import { Span, type Wanted } from '../../table.ts';
import { lostAndFound } from '../accounting/profit.ts';
import { quantityOf } from './counts.ts';

/** What was on hand after each movement, by its id, in the order of their dates. */
export function stockAfterEach(rows: StockRow[]): Map<number, number> {
  const levels = new Map<number, number>();
  const after = new Map<number, number>();
  for (const row of rows.toSorted(oldestFirst)) {
    const level = exact((levels.get(row.productId) ?? 0) + row.quantity);
    levels.set(row.productId, level);
    after.set(row.id, level);
  }
  return after;
}

/** What a stocktake has found and given up again never moved. */
export function withoutGivenUp(rows: StockRow[]): StockRow[] {
  const movements = Map.groupBy(rows, ({ id, reason, document, productId, lotId }) =>
    reason === 'MONTHLY_RECONCILIATION' ? `${document} ${productId} ${lotId}` : id,
  );
  return [...movements.values()].flatMap((same) => {
    if (same.length === 1) return same;
    const quantity = exact(quantityOf(same));
    const value = exact(sum(same, (row) => row.value));
    return quantity === 0 ? [] : { ...same[0]!, quantity, value };
  });
}

/** The goods had left before: only now it is known what their partner owes for them. */
export const isCharge = ({ quantity, shareholderId }: StockRow): boolean =>
  quantity === 0 && shareholderId !== null;

/** Of one base unit, with what was charged for it later. */
function costOf(
  data: StoreData,
  { document, lotId, unitCostBase, shareholderId }: StockRow,
): number {
  if (lotId === null || shareholderId === null) return unitCostBase;
  return data.stock.where({ document, lotId }).find(isCharge)?.unitCostBase ?? unitCostBase;
}

/** Stock movements as the lists show them, newest first. */
function listMovements(data: StoreData, wanted: Wanted<StockRow>): StockAdjustment[] {
  const rows = withoutGivenUp(data.stock.where(wanted)).filter((row) => !isCharge(row));
  const productId = [...new Set(rows.map((row) => row.productId))];
  const stockAfter = stockAfterEach(withoutGivenUp(data.stock.where({ productId })));
  return rows
    .sort(oldestFirst)
    .reverse()
    .map((row) => {
      const product = productOf(data, row.productId);
      const unitCostBase = costOf(data, row);
      return {
        id: row.id,
        productName: product.name,
        quantityChange: row.quantity,
        reason: row.reason,
        note: row.note,
        createdAt: row.date,
        stockAfter: stockAfter.get(row.id)!,
        unitCost: convertPrice(data, unitCostBase, null, product.pricingCurrency),
        pricingCurrency: product.pricingCurrency,
        unitCostBase,
        shareholderName: data.partners.find(({ id }) => id === row.shareholderId)?.name ?? null,
        referenceId: row.referenceId,
      };
    });
}

/** What was charged wrongly for goods that were sold, such as those of a purchase corrected since. */
export const chargedAnew: Wanted<StockRow> = {
  reason: 'COST_REVALUATION',
  referenceId: new Span(1, null),
};

export const takenByOwners: StockMovementReason[] = ['OWNER_WITHDRAWAL', 'OWNER_WITHDRAWAL_UNDO'];

export const movementRoutes = [
  route(
    'GET',
    '/stock-adjustments',
    { needs: ['PAGE_PRODUCTS', 'PAGE_PURCHASES'] },
    ({ data }, { query }) => {
      const productId = query.num('productId');
      return listMovements(data, { productId: find(data.products, productId ?? 0, 'Product').id });
    },
  ),
  route('GET', '/stock-adjustments/range', { needs: ['PAGE_REPORTS'] }, ({ data }, { query }) =>
    listMovements(data, { reason: lostAndFound, date: query.span('start', 'end') }),
  ),
  route(
    'GET',
    '/stock-adjustments/owner-withdrawals',
    { needs: mayReadOwners },
    ({ data }, { query }) =>
      listMovements(data, { reason: takenByOwners, date: query.span('from', 'to') }),
  ),
];

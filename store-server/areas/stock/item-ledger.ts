/*
 * Builds the stock card of one product from its stock movements and serves it as a report. The
 * movements are sorted once and then read in two parts: those before the first day make the
 * opening figures, and those within the days make the totals, the groups by reason and the list.
 * Nothing is stored or changed.
 */
import type { ItemLedger } from '../../../src/app/core/records/stock';
import type { StockRow } from '../../journals.ts';
import { exact, oldestFirst, sum } from '../../money.ts';
import { find, route, type Query } from '../../routes.ts';
import type { StoreData } from '../../state.ts';
import { stockOf } from '../../stock-levels.ts';
import { stockAfterEach, withoutGivenUp } from './movements.ts';

/** The stock card of one product. */
function itemLedger(data: StoreData, query: Query): ItemLedger {
  const product = find(data.products, query.num('productId') ?? 0, 'Product');
  const [startDate, endDate] = [query.requiredDay('startDate'), query.requiredDay('endDate')];
  // Sorted before the running stock is taken, and not yet cut to the days, so that stockAfter of
  // the first listed row includes what came earlier.
  const rows = withoutGivenUp(data.stock.where({ productId: product.id })).sort(oldestFirst);
  const stockAfter = stockAfterEach(rows);
  // Days are compared as text, without the time. A movement on startDate itself therefore belongs
  // to the range and not to the opening.
  const before = rows.filter((row) => row.date.slice(0, 10) < startDate);
  const isInDays = query.days('startDate', 'endDate');
  const within = rows.filter((row) => isInDays(row.date));
  // A movement of -4 gives 0 here and 4 in down, so totalIn and totalOut are both positive.
  const up = (amount: number) => Math.max(amount, 0);
  const down = (amount: number) => Math.max(-amount, 0);
  const openingQuantity = sum(before, (row) => row.quantity);
  const openingValue = sum(before, (row) => row.value);
  return {
    productName: product.name,
    barcode: product.barcode,
    baseUnit: product.baseUnit,
    startDate,
    endDate,
    openingQuantity,
    openingValue,
    totalIn: sum(within, (row) => up(row.quantity)),
    totalValueIn: sum(within, (row) => up(row.value)),
    totalOut: sum(within, (row) => down(row.quantity)),
    totalValueOut: sum(within, (row) => down(row.value)),
    closingQuantity: exact(openingQuantity + sum(within, (row) => row.quantity)),
    closingValue: exact(openingValue + sum(within, (row) => row.value)),
    currentStock: stockOf(data, product.id),
    inByReason: byReason(within.filter((row) => row.quantity > 0)),
    outByReason: byReason(within.filter((row) => row.quantity < 0)),
    movements: within.map((row) => ({
      id: row.id,
      date: row.date,
      reason: row.reason,
      note: row.note,
      quantityChange: row.quantity,
      stockBefore: exact(stockAfter.get(row.id)! - row.quantity),
      stockAfter: stockAfter.get(row.id)!,
      valueChange: row.value,
      referenceId: row.referenceId,
    })),
  };
}

/**
 * Callers pass rows of one sign, so nothing cancels out within a group and Math.abs merely drops
 * the minus: sales of -4 become SALE: 4.
 */
const byReason = (rows: StockRow[]): ItemLedger['inByReason'] =>
  Object.fromEntries(
    [...Map.groupBy(rows, (row) => row.reason)].map(([reason, group]) => [
      reason,
      Math.abs(sum(group, (row) => row.quantity)),
    ]),
  );

export const itemLedgerRoutes = [
  route('GET', '/reports/item-ledger', { needs: ['PAGE_ITEM_LEDGER'] }, ({ data }, { query }) =>
    itemLedger(data, query),
  ),
];

/*
 * Adds up the lines of the shown sales by name, in a separate group for each currency. Each sale
 * goes into its group as sold or as returned, and a sale cancelled within `all` is taken off again
 * through its reversal. Only then does `finish` drop empty rows, sort the rest and fill in the
 * totals.
 */
import type { CurrencyService } from '../../../core/money/currency.service';
import type { Sale } from '../../../core/records/sales';
import type { CurrencyCode } from '../../../core/records/values';
import type { SalesByProductGroup, SalesByProductRow } from '../../../printing/cash-book-summary';
import { isReturn, reversalOf } from './reversal-pairs';

interface Group extends Required<Omit<SalesByProductGroup, 'rows'>> {
  rows: Map<string, SalesByProductRow>;
}

/**
 * What was sold, one group for each currency, in its amounts. What was cancelled the same day was
 * never sold. `all` are the sales of the whole day.
 */
export function salesByProductGrouped(
  money: CurrencyService,
  shown: readonly Sale[],
  all: readonly Sale[],
): SalesByProductGroup[] {
  const groups = new Map<CurrencyCode, Group>();
  for (const sale of shown) {
    const currency = sale.currencyMode || money.getBaseCurrency();
    const group = groups.get(currency) ?? emptyGroup(currency);
    groups.set(currency, group);
    // A return adds to the returned quantity and count only; revenue and `netRevenue` stay as they
    // were.
    if (isReturn(sale)) {
      addReturned(group, sale);
      continue;
    }
    addSold(money, group, sale, 1);
    const reversal = reversalOf(sale, all, 'originalSaleId');
    // Takes off only what the reversal holds: of 10 sold, 3 returned before and 7 undone, 3 remain
    // as sold beside the 3 returned.
    if (reversal) addSold(money, group, reversal, -1);
  }
  // Groups are checked after `finish`, because dropping rows there can leave one empty.
  return [...groups.values()]
    .map(finish)
    .filter(({ rows }) => rows.length > 0)
    .sort((a, b) => a.currency.localeCompare(b.currency));
}

const emptyGroup = (currency: CurrencyCode): Group => ({
  currency,
  rows: new Map(),
  totalRevenue: 0,
  totalQuantitySold: 0,
  totalReturnedQuantity: 0,
  discounts: 0,
  settlementDiscounts: 0,
  rounding: 0,
  netRevenue: 0,
});

/** Lines of the same name count together, whichever product they are. */
function rowOf({ rows }: Group, { customName, productName }: Sale['items'][number]) {
  // A custom name goes before the product's own, so renamed lines get a row of their own.
  const name = customName || productName;
  const row = rows.get(name) ?? {
    name,
    quantitySold: 0,
    saleCount: 0,
    revenue: 0,
    returnedQuantity: 0,
    returnCount: 0,
  };
  rows.set(name, row);
  return row;
}

function addReturned(group: Group, sale: Sale): void {
  for (const item of sale.items ?? []) {
    const row = rowOf(group, item);
    row.returnedQuantity += item.quantity || 0;
    row.returnCount++;
  }
}

function addSold(money: CurrencyService, group: Group, sale: Sale, sign: 1 | -1): void {
  // Discounts, rounding and line prices are converted into the sale's currency; `totalAmount`
  // below is added as it is.
  const inSale = (base: number | null | undefined) => sign * money.toDocument(base || 0, sale);
  group.discounts += inSale(sale.discountAmount);
  group.settlementDiscounts += inSale(sale.settlementDiscountAmount);
  group.rounding += inSale(sale.roundingAmount);
  group.netRevenue += sign * sale.totalAmount;
  for (const item of sale.items ?? []) {
    const row = rowOf(group, item);
    row.quantitySold += sign * (item.quantity || 0);
    row.saleCount += sign;
    row.revenue += inSale(item.totalPrice);
  }
}

/** Less than this is a remainder of the arithmetic. */
const isNothing = (figure: number) => Math.abs(figure) < 0.0005;

function finish(group: Group): SalesByProductGroup {
  // Sums of fractions seldom end at exactly 0, hence the tolerance. A row with nothing left as
  // sold still stays if something was returned.
  const rows = [...group.rows.values()]
    .filter((row) => !isNothing(row.quantitySold) || row.returnCount > 0)
    .sort((a, b) => b.revenue - a.revenue || a.name.localeCompare(b.name));
  // These three totals stay 0 until here and cover only the rows kept.
  const total = (figure: 'revenue' | 'quantitySold' | 'returnedQuantity') =>
    rows.reduce((sum, row) => sum + row[figure], 0);
  return {
    ...group,
    rows,
    totalRevenue: total('revenue'),
    totalQuantitySold: total('quantitySold'),
    totalReturnedQuantity: total('returnedQuantity'),
  };
}

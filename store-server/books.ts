import type { CurrencyCode } from '../src/app/core/records/values';
import { standings } from './areas/accounts/balances.ts';
import type { Side } from './areas/accounts/data.ts';
import { landedTotal } from './areas/purchases/data.ts';
import { imbalance } from './journals.ts';
import { isNothing, sum } from './money.ts';
import type { StoreData } from './state.ts';
import { openBatches, stockLevels } from './stock-levels.ts';

/** The journals at a glance, for tests. */
export interface Books {
  /** What does not add up, in words; empty in sound books. */
  faults: string[];
  /** Cash in the safe. */
  cash: Record<CurrencyCode, number>;
  /** On hand, in base units. */
  stock(productId: number): number;
  /** Turnover of a ledger account, debits less credits, in base. */
  account(code: string): number;
}

export function checkBooks(data: StoreData): Books {
  const lines = data.ledger.flatMap((entry) => entry.lines);
  const account = (code: string) =>
    sum(
      lines.filter((line) => line.accountCode === code),
      (line) => line.debitAmount - line.creditAmount,
    );
  const levels = stockLevels(data);
  const inSafe = (currency: CurrencyCode) =>
    sum(
      data.cash.filter((row) => row.currency === currency),
      (row) => row.amount,
    );
  return {
    faults: [...wrongEntries(data), ...wrongStock(data, levels), ...wrongTotals(data, account)],
    cash: { USD: inSafe('USD'), SYP: inSafe('SYP') },
    stock: (productId) => levels.get(productId) ?? 0,
    account,
  };
}

const wrongEntries = (data: StoreData): string[] =>
  data.ledger
    .filter((entry) => !isNothing(imbalance(entry.lines)))
    .map((entry) => `${entry.document}: debits and credits differ by ${imbalance(entry.lines)}`);

/** Goods are either there, in a batch, or they could not have been sold. */
const wrongStock = (data: StoreData, levels: Map<number, number>): string[] =>
  [...levels].flatMap(([productId, level]) => {
    const rows = data.stock.filter((row) => row.productId === productId);
    const inBatches = sum(openBatches(rows), (batch) => batch.quantity);
    const name = data.products.find((product) => product.id === productId)?.name;
    return level === inBatches ? [] : `${name}: ${level} in stock, ${inBatches} in batches`;
  });

/** The ledger against the journals and accounts that it sums up. */
function wrongTotals(data: StoreData, account: Books['account']): string[] {
  // Services and recipes cost more than the goods that leave the shelves for them.
  const soldWithoutStock = sum(data.sales, ({ type, items }) => {
    const cost = sum(items, (item) => item.otherCost);
    return type === 'SALE' ? cost : -cost;
  });
  // Services that were bought count as stock in the ledger, but lie on no shelf.
  const boughtWithoutStock = sum(data.purchases, ({ type, items }) => {
    const cost = sum(items, (item) => (item.isStocked ? 0 : landedTotal(item)));
    return type === 'PURCHASE' ? cost : -cost;
  });
  const stockValue = sum(data.stock, (row) => row.value) - soldWithoutStock + boughtWithoutStock;
  const owed = (side: Side) => sum(standings(data, side).values(), ({ balance }) => balance);
  const totals: [what: string, total: number, inLedger: number][] = [
    ['Cash', sum(data.cash, (row) => row.baseAmount), account('1100')],
    ['Stock value', stockValue, account('1300')],
    ['What clients owe', owed('client'), account('1200')],
    ['What suppliers are owed', owed('supplier'), -account('2100')],
  ];
  return (
    totals
      // Many small roundings may add up; a cent is a mistake.
      .filter(([, total, inLedger]) => Math.abs(total - inLedger) >= 0.01)
      .map(([what, total, inLedger]) => `${what}: ${total}, in the ledger ${inLedger}`)
  );
}

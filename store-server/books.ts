import type { CurrencyCode } from '../src/app/core/records/values';
import { standings } from './areas/accounts/balances.ts';
import type { Side } from './areas/accounts/data.ts';
import { imbalance } from './journals.ts';
import { isNothing, sum } from './money.ts';
import type { StoreData } from './state.ts';

/** The journals at a glance, for tests. */
export interface Books {
  /** What does not add up, in words; empty in sound books. */
  faults: string[];
  /** Cash in the safe. */
  cash: Record<CurrencyCode, number>;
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
  const inSafe = (currency: CurrencyCode) =>
    sum(
      data.cash.filter((row) => row.currency === currency),
      (row) => row.amount,
    );

  const faults = data.ledger
    .filter((entry) => !isNothing(imbalance(entry.lines)))
    .map((entry) => `${entry.document}: debits and credits differ by ${imbalance(entry.lines)}`);
  const compare = (what: string, journal: number, ledger: number) => {
    if (!isNothing(journal - ledger)) faults.push(`${what}: ${journal}, in the ledger ${ledger}`);
  };
  compare(
    'Cash',
    sum(data.cash, (row) => row.baseAmount),
    account('1100'),
  );
  // Services and recipes cost more than the goods that leave the shelves for them.
  const soldWithoutStock = sum(data.sales, ({ type, items }) => {
    const cost = sum(items, (item) => item.otherCost);
    return type === 'SALE' ? cost : -cost;
  });
  compare('Stock value', sum(data.stock, (row) => row.value) - soldWithoutStock, account('1300'));
  const owed = (side: Side) => sum(standings(data, side).values(), ({ balance }) => balance);
  compare('What clients owe', owed('client'), account('1200'));
  compare('What suppliers are owed', owed('supplier'), -account('2100'));
  return { faults, cash: { USD: inSafe('USD'), SYP: inSafe('SYP') }, account };
}

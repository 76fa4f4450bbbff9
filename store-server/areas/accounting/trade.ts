import { exact, sum } from '../../money.ts';
import type { StoreData } from '../../state.ts';
import type { StoredInvoice } from '../accounts/invoices.ts';

/** What was sold, bought and taken in on some days; amounts in base. */
export interface Trade {
  /** Sales that stand. */
  salesCount: number;
  /** Packagings sold less those that came back. */
  itemsSold: number;
  purchasesCount: number;
  /** Less what was sent back. */
  purchasesAmount: number;
  /** All cash, in less out. */
  cashCollected: number;
}

export function tradeOf(data: StoreData, isWanted: (date: string) => boolean): Trade {
  const onTheDays = <Row extends { date: string }>(rows: Row[]) =>
    rows.filter(({ date }) => isWanted(date));
  const stands = ({ type, cancelled }: StoredInvoice) => type !== 'RETURN' && !cancelled;
  const sales = onTheDays(data.sales);
  const purchases = onTheDays(data.purchases);
  const cancelled = new Set(data.purchases.filter((each) => each.cancelled).map(({ id }) => id));
  const sentBack = purchases.filter(
    ({ originalId }) => originalId !== null && !cancelled.has(originalId),
  );
  const bought = purchases.filter(stands);
  const total = (invoices: StoredInvoice[]) => sum(invoices, ({ baseAmount }) => baseAmount);
  return {
    salesCount: sales.filter(stands).length,
    itemsSold: sum(sales, ({ type, items }) => {
      const quantity = sum(items, (item) => item.quantity);
      return type === 'SALE' ? quantity : -quantity;
    }),
    purchasesCount: bought.length,
    purchasesAmount: exact(total(bought) - total(sentBack)),
    cashCollected: sum(onTheDays(data.cash), ({ baseAmount }) => baseAmount),
  };
}

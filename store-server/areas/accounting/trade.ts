import { sum } from '../../money.ts';
import type { StoreData } from '../../state.ts';
import type { Span, Table } from '../../table.ts';
import type { StoredInvoice } from '../accounts/invoices.ts';
import type { StoredSale } from '../sales/data.ts';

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

/** Documents that stand, and what they come to less their returns, in base. */
interface Traded {
  count: number;
  total: number;
}

/** What some of the sales or purchases come to; a cancelled one takes its returns with it. */
export function traded(all: Pick<Table<StoredInvoice>, 'get'>, some: StoredInvoice[]): Traded {
  const live = some.filter(({ cancelled, originalId }) =>
    originalId === null ? !cancelled : !all.get(originalId)!.cancelled,
  );
  return {
    count: live.filter(({ type }) => type !== 'RETURN').length,
    total: sum(live, ({ type, baseAmount }) => (type === 'RETURN' ? -baseAmount : baseAmount)),
  };
}

/** Packagings sold less those that came back. */
export const itemsSoldIn = (sales: StoredSale[]): number =>
  sum(sales, ({ type, items }) => {
    const quantity = sum(items, (item) => item.quantity);
    return type === 'SALE' ? quantity : -quantity;
  });

export function tradeOf(data: StoreData, date: Span): Trade {
  const sales = data.sales.where({ date });
  const bought = traded(data.purchases, data.purchases.where({ date }));
  return {
    salesCount: traded(data.sales, sales).count,
    itemsSold: itemsSoldIn(sales),
    purchasesCount: bought.count,
    purchasesAmount: bought.total,
    cashCollected: data.cash.total('baseAmount', { date }),
  };
}

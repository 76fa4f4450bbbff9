import { exact } from '../../money.ts';
import type { StoreData } from '../../state.ts';
import { Span } from '../../table.ts';
import { lineTotal } from '../accounts/invoices.ts';
import type { StoredSale, StoredSaleItem } from './data.ts';

/** What somebody did for a customer, or what came back of it, with its share; in base. */
export interface Work {
  workerId: number;
  sale: StoredSale;
  item: StoredSaleItem;
  /** What the customer paid for it. Below 0 on a return, as is the commission. */
  amount: number;
  commission: number;
}

/** The lines that a worker is credited with. */
export function workIn(sale: StoredSale): Work[] {
  const { type, baseAmount, subtotalBase, items } = sale;
  // The invoice's discount is spread over its lines.
  const charged = subtotalBase ? baseAmount / subtotalBase : 0;
  const sign = type === 'RETURN' ? -1 : 1;
  return items.flatMap((item) => {
    const { workerId, commissionRate } = item;
    if (!workerId) return [];
    const amount = exact(sign * lineTotal(item) * charged);
    const commission = exact((amount * commissionRate) / 100);
    return [{ workerId, sale, item, amount, commission }];
  });
}

/** "3:12.5 4:2": worker and commission, line by line. Null where nobody earned anything. */
export const workText = (sale: StoredSale): string | null =>
  workIn(sale)
    .map(({ workerId, commission }) => `${workerId}:${commission}`)
    .join(' ') || null;

const someWork = new Span(null, null);

/** The work of some days. Cancelled sales earn nothing, nor do they take anything back. */
export function workOn(data: StoreData, date: Span): Work[] {
  return data.sales
    .where({ date, work: someWork, reversal: false, cancelled: false })
    .filter(({ originalId }) => originalId === null || !data.sales.get(originalId)!.cancelled)
    .flatMap(workIn);
}

/**
 * The commissions of some days by worker, years of them as well: no more is read than their figures,
 * and the few sales that were cancelled.
 */
export function commissionsOn(data: StoreData, date: Span): Map<number, number> {
  const earned = new Map<number, number>();
  const add = (text: string, times: number) => {
    for (const part of text.split(' ')) {
      const [workerId, commission] = part.split(':').map(Number) as [number, number];
      earned.set(workerId, (earned.get(workerId) ?? 0) + times * commission);
    }
  };
  const live = { date, work: someWork, reversal: false, cancelled: false };
  for (const [text, times] of data.sales.counts('work', live)) add(text!, times);
  // What had come back before the rest was cancelled.
  const cancelled = data.sales.where({ cancelled: true, work: someWork }).map(({ id }) => id);
  for (const taken of data.sales.where({ ...live, originalId: cancelled })) {
    add(workText(taken)!, -1);
  }
  for (const [workerId, commission] of earned) earned.set(workerId, exact(commission));
  return earned;
}

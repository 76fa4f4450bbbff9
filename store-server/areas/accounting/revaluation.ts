import type {
  FxRevaluationResult,
  LastRevaluation,
} from '../../../src/app/core/records/accounting';
import type { CurrencyCode } from '../../../src/app/core/records/values';
import { baseCurrency, businessDay, exact, sum, toBase, type Denomination } from '../../money.ts';
import { badRequest } from '../../refusals.ts';
import type { Query } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import type { StoreData } from '../../state.ts';
import { days, Span } from '../../table.ts';
import type { Side } from '../accounts/data.ts';
import { invoicesOf, Settlements } from '../accounts/invoices.ts';
import { bookValueChanges, type ValueChange } from '../accounts/revaluing.ts';
import { isEven } from './statements.ts';

export interface RevaluationData {
  lastRevaluation: LastRevaluation | null;
}

export const noRevaluation = (): RevaluationData => ({ lastRevaluation: null });

/** Books what a new rate makes of the open invoices in the other currency. */
export function revalue(shop: Shop, query: Query): FxRevaluationResult {
  const { data } = shop;
  const currency = query.currency('currency') ?? 'USD';
  const newRate = query.num('newRate') ?? 0;
  const asOf = businessDay(shop, query.requiredDay('asOf')).slice(0, 10);
  if (currency === baseCurrency(data)) throw badRequest('The base currency keeps its value.');
  if (newRate <= 0) throw badRequest('The rate must be above 0.');

  const money = { currencyMode: currency, currencyRate: poundsPerDollar(currency, newRate) };
  const [clients, suppliers] = [
    valueOf(data, 'client', asOf, money),
    valueOf(data, 'supplier', asOf, money),
  ];
  const isSame = isEven(clients.adjustment) && isEven(suppliers.adjustment);
  const entry = isSame
    ? null
    : bookValueChanges(shop, [...clients.changes, ...suppliers.changes], asOf);
  if (entry) {
    data.lastRevaluation = { currency, rate: newRate, asOf, journalEntryId: entry.id };
  }
  return {
    currency,
    newRate,
    asOf,
    arCurrentBase: clients.before,
    arNewBase: clients.after,
    arAdjustment: clients.adjustment,
    apCurrentBase: suppliers.before,
    apNewBase: suppliers.after,
    apAdjustment: suppliers.adjustment,
    netGainLoss: exact(clients.adjustment - suppliers.adjustment),
    journalEntryId: entry?.id ?? null,
  };
}

/** People type either how many pounds a dollar is, or what one pound is worth. */
const poundsPerDollar = (currency: CurrencyCode, typed: number): number =>
  currency === 'SYP' && typed < 1 ? 1 / typed : typed;

function valueOf(data: StoreData, side: Side, asOf: string, money: Denomination) {
  const settlements = new Settlements(data, side);
  const open = { remainder: new Span(Number.MIN_VALUE, null), date: days(null, asOf) };
  const valued = invoicesOf(data, side)
    .where(open)
    .filter((invoice) => invoice.currencyMode === money.currencyMode)
    .map((invoice) => {
      const { remainder, remainderNative } = settlements.of(invoice);
      const before = exact(remainder + (invoice.revalued?.amount ?? 0));
      return { invoice, before, after: toBase(data, remainderNative, money) };
    });
  const changes = valued.map(({ invoice, before, after }): ValueChange => ({
    side,
    invoice,
    amount: exact(after - before),
  }));
  return {
    changes,
    before: sum(valued, (each) => each.before),
    after: sum(valued, (each) => each.after),
    adjustment: sum(changes, ({ amount }) => amount),
  };
}

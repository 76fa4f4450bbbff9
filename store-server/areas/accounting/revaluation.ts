/*
 * Values the open invoices in one currency at a new rate and books the difference from their
 * present book value. revalue checks the request, has valueOf work out clients and suppliers
 * separately, and passes their changes on as one entry. When an entry was made, the parties
 * concerned are valued anew and the revaluation is remembered as the last one. The figures are
 * returned even if there was nothing to book.
 */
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
import { beginsWith } from '../accounts/balances.ts';
import { accountOf, type Side } from '../accounts/data.ts';
import { invoicesOf, Settlements } from '../accounts/invoices.ts';
import { keptOn } from '../accounts/on-account.ts';
import { bookValueChanges, valueAnew, type ValueChange } from '../accounts/revaluing.ts';
import { isEven } from './statements.ts';

/**
 * Null until a revaluation has booked an entry; one without effect leaves the earlier record in
 * place.
 */
export interface RevaluationData {
  lastRevaluation: LastRevaluation | null;
}

export const noRevaluation = (): RevaluationData => ({ lastRevaluation: null });

/** Books what a new rate makes of the open invoices in the other currency. */
export function revalue(shop: Shop, query: Query): FxRevaluationResult {
  const { data } = shop;
  const currency = query.currency('currency') ?? 'USD';
  // A missing rate becomes 0 and is refused below together with negative ones.
  const newRate = query.num('newRate') ?? 0;
  const asOf = businessDay(shop, query.requiredDay('asOf')).slice(0, 10);
  if (currency === baseCurrency(data))
    throw badRequest({
      en: 'The base currency keeps its value.',
      ar: 'لا تتغير قيمة العملة الأساسية.',
    });
  if (newRate <= 0)
    throw badRequest({ en: 'The rate must be above 0.', ar: 'أدخل سعر صرف أكبر من الصفر.' });

  // A typed 0.01 for pounds becomes 100 pounds per dollar. The answer and the stored record keep
  // the rate as it was typed.
  const money = { currencyMode: currency, currencyRate: poundsPerDollar(currency, newRate) };
  const [clients, suppliers] = [
    valueOf(data, 'client', asOf, money),
    valueOf(data, 'supplier', asOf, money),
  ];
  const changes = [...clients.changes, ...suppliers.changes];
  // The sides are tested separately: 5 more on both nets to no gain, yet both accounts have
  // changed and need the entry.
  const isSame = isEven(clients.adjustment) && isEven(suppliers.adjustment);
  const entry = isSame ? null : bookValueChanges(shop, changes, asOf);
  if (entry) {
    valueAnew(shop, ...changes.map(({ side, invoice }) => ({ side, id: invoice.partyId! })));
    data.lastRevaluation = { currency, rate: newRate, asOf, journalEntryId: entry.id };
  }
  // Higher claims on clients are a gain and higher debts to suppliers a loss: adjustments of 30
  // and 10 give a net gain of 20.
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
  // The span starts at the smallest number above 0, so invoices that are paid in full are left
  // out.
  const open = invoicesOf(data, side)
    .where({ remainder: new Span(Number.MIN_VALUE, null), date: days(null, asOf) })
    .filter((invoice) => invoice.currencyMode === money.currencyMode)
    .map((invoice) => ({ invoice, settled: settlements.of(invoice) }));
  const valued = [...Map.groupBy(open, ({ invoice }) => invoice.partyId!)].flatMap(([id, all]) => {
    // The party's whole balance in the invoice currency, taken from its account and not from the
    // invoices.
    const owed = keptOn(data, beginsWith(accountOf(data, { side, id }).standing)).native;
    // Money that is tied to no invoice has paid them as well.
    const isOpen = sum(all, ({ settled }) => settled.remainderNative);
    // Open invoices of 100 and 50 against 120 owed give 0.8, so 80 and 40 are valued. The limits
    // keep a party in credit at 0, and one that owes more than its invoices at their full
    // remainder.
    const share = Math.min(Math.max(owed / isOpen, 0), 1);
    // An earlier revaluation is part of the book value, so that a second one books just the rest.
    // With a remainder of 10, 2 added earlier and a new value of 15, the change is 3 and not 5.
    return all.map(({ invoice, settled: { remainder, remainderNative } }) => ({
      invoice,
      before: exact(remainder * share + (invoice.revalued?.amount ?? 0)),
      after: toBase(data, remainderNative * share, money),
    }));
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

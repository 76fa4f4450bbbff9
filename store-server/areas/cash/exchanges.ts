/*
 * Records a swap of cash between two currencies and lists past swaps. A request is first valued in
 * base on both sides at a single rate, and what they differ by is the gain or loss. The swap is
 * then stored, posted as two cash movements and entered in the ledger, in that order, because the
 * postings carry its new id.
 */
import type { CurrencyExchange, CurrencyExchangeRequest } from '../../../src/app/core/records/cash';
import { currency, optional, positive, record, text } from '../../fields.ts';
import { addCash, addEntry } from '../../journals.ts';
import { credit, debit } from '../../ledger-lines.ts';
import { baseCurrency, exact, known, sharedRate, toBase } from '../../money.ts';
import { badRequest } from '../../refusals.ts';
import { route, signedIn } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import { newId } from '../../state.ts';

/** Smaller differences come from rounding. */
const smallestDifference = 0.0001;

/** Swaps cash between the two currencies. Too little cash is no hindrance: the drawer is not counted. */
export function exchange(shop: Shop, request: CurrencyExchangeRequest): CurrencyExchange {
  const { data, now } = shop;
  const { fromCurrency, fromAmount, toCurrency, toAmount, note } = request;
  if (fromCurrency === toCurrency)
    throw badRequest({ en: 'Choose two different currencies.', ar: 'اختر عملتين مختلفتين.' });
  const base = baseCurrency(data);
  // The base currency needs no rate, so one given for it is dropped and kept as null. Otherwise it
  // would be taken for the rate of the other currency.
  const fromRate = fromCurrency === base ? null : (request.fromRate ?? null);
  const toRate = toCurrency === base ? null : (request.toRate ?? null);
  // A rate agreed for this swap goes before the shared one of the store.
  const currencyRate = fromRate ?? toRate ?? known(sharedRate(data).rate);
  // Both sides use the same rate, so a difference comes from the amounts alone: 100 USD for 13930
  // SYP at 140 is 99.5 - 100 = -0.5.
  const given = toBase(data, fromAmount, { currencyMode: fromCurrency, currencyRate });
  const received = toBase(data, toAmount, { currencyMode: toCurrency, currencyRate });
  const difference = exact(received - given);

  const made: CurrencyExchange = {
    id: newId(data, 'exchange'),
    effectiveDate: now.slice(0, 10),
    createdAt: now,
    fromCurrency,
    fromAmount,
    fromRate,
    toCurrency,
    toAmount,
    toRate,
    note: note?.trim() || null,
    realizedGainLoss: Math.abs(difference) < smallestDifference ? 0 : difference,
  };
  data.exchanges.push(made);

  // Ties both cash movements and the ledger entry to this swap.
  const document = `exchange:${made.id}`;
  addCash(shop, document, {
    kind: 'EXCHANGE_OUT',
    currency: fromCurrency,
    amount: -fromAmount,
    baseAmount: -given,
  });
  addCash(shop, document, {
    kind: 'EXCHANGE_IN',
    currency: toCurrency,
    amount: toAmount,
    baseAmount: received,
  });
  const description = `${fromAmount} ${fromCurrency} → ${toAmount} ${toCurrency}`;
  // Cash is debited with what came in and credited with what went out, and 5350 takes the rest, so
  // the entry balances: 99.5 = 100 - 0.5. It needs the exact difference; the one set to 0 for the
  // reply would leave the sides unequal by the rounding.
  addEntry(shop, document, {
    referenceType: 'CURRENCY_EXCHANGE',
    referenceId: made.id,
    currencyMode: fromCurrency === base ? toCurrency : fromCurrency,
    currencyRate,
    lines: [
      debit('1100', received, undefined, { description }),
      credit('1100', given, undefined, { description }),
      credit('5350', difference, undefined, { description }),
    ],
  });
  return made;
}

const body = record<CurrencyExchangeRequest>({
  fromCurrency: currency,
  fromAmount: positive,
  fromRate: optional(positive),
  toCurrency: currency,
  toAmount: positive,
  toRate: optional(positive),
  note: optional(text),
});

export const exchangeRoutes = [
  route('GET', '/currency-exchanges', signedIn, ({ data }, { query }) => {
    const isWanted = query.days('from', 'to');
    // Swaps are stored in the order they were made, so this puts the newest first.
    return data.exchanges.filter((each) => isWanted(each.effectiveDate)).toReversed();
  }),
  route(
    'POST',
    '/currency-exchanges',
    { needs: ['PAGE_CURRENCY_EXCHANGE', 'PAGE_ACCOUNTING'], body },
    (shop, call) => exchange(shop, call.body),
  ),
];

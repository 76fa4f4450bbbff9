import { valueAfter, type Kept, type KeptChange } from '../../../src/app/core/money/kept-value.ts';
import type { CurrencyCode } from '../../../src/app/core/records/values';
import { credit, debit, type LedgerEntry, type LedgerLine } from '../../ledger-lines.ts';
import {
  baseCurrency,
  cents,
  currencies,
  exact,
  fromBase,
  inCash,
  isNothing,
  otherCurrency,
  sum,
  toBase,
  type Denomination,
} from '../../money.ts';
import type { StoreData } from '../../state.ts';
import { beginsWith, effectOn, type Standing } from './balances.ts';
import { accountOf, type Party, type Side } from './data.ts';
import type { StoredInvoice } from './invoices.ts';

/** Something that raises what is owed on an account; below 0 it lowers it. */
export interface Movement extends KeptChange {
  currency: CurrencyCode;
  /** It repeats or takes back what was booked, whatever the account is kept at by now. */
  isExact?: boolean;
}

export const keptOn = (data: StoreData, standing: Standing): Kept => ({
  native: standing.native[otherCurrency(data)],
  value: standing.kept,
});

/** Both are above 0, below 0 or nothing. */
export const isSound = ({ native, value }: Kept): boolean =>
  Math.sign(cents(native)) === Math.sign(exact(value));

/** A ledger line that raises what is owed on an account; what only the rates have changed has no `money`. */
export function accountLine(
  { side, id }: Party,
  amount: number,
  descriptionKey: string,
  money: Pick<LedgerLine, 'currency' | 'native'> = {},
): LedgerLine {
  return side === 'client'
    ? debit('1200', amount, descriptionKey, { clientId: id, ...money })
    : credit('2100', amount, descriptionKey, { supplierId: id, ...money });
}

/**
 * The ledger lines of movements on an account: what they take off or add to it, and beside it what the
 * exchange rates have made of the money meanwhile. `receipt` is the group that a payment belongs to.
 */
export function onAccount(
  data: StoreData,
  party: Party,
  descriptionKey: string,
  movements: Movement[],
  receipt: string | null = null,
): LedgerLine[] {
  const base = baseCurrency(data);
  const kept = keptOn(data, beginsWith(accountOf(data, party).standing, receipt));
  let result = 0;
  const lines = movements.map((movement) => {
    const { currency, native, worth } = movement;
    if (currency === base) return accountLine(party, worth, descriptionKey, { currency, native });
    const value = exact(
      movement.isExact ? kept.value + movement.booked! : valueAfter(kept, movement),
    );
    const amount = exact(value - kept.value);
    kept.native += native;
    kept.value = value;
    result += worth - amount;
    return accountLine(party, amount, descriptionKey, { currency, native });
  });
  return [...lines, exchangeResult(party.side, result)];
}

/** What a document had on an account before it was corrected. */
export interface Before {
  creditApplied: number;
  /** In base, at the corrected rate. */
  writtenOff: number;
  /** Its ledger entries, when the money is still the same: they are repeated as they were. */
  entries: LedgerEntry[];
}

export const notPosted: Before = { creditApplied: 0, writtenOff: 0, entries: [] };

const money = ['currencyRate', 'totalAmount', 'baseAmount', 'cash', 'cashBase'] as const;

export function beforeEdit(
  data: StoreData,
  before: StoredInvoice,
  after: StoredInvoice,
  entries: LedgerEntry[],
  writtenOff: number,
): Before {
  if (before.partyId !== after.partyId) return notPosted;
  const isSame = money.every((field) => before[field] === after[field]);
  return {
    creditApplied: before.creditApplied,
    writtenOff: toBase(data, fromBase(data, writtenOff, before), after),
    entries: isSame ? entries : [],
  };
}

/**
 * Credit that has paid an invoice stays with it, as far as its new total has room for it. No other credit
 * pays what had been written off.
 */
export function creditFor(open: number, balance: number, before: Before): number {
  const { creditApplied, writtenOff, entries } = before;
  if (entries.length > 0) return creditApplied;
  const wanted = Math.max(open - writtenOff, Math.min(open, creditApplied));
  return exact(Math.max(Math.min(wanted, Math.max(-balance, creditApplied)), 0));
}

/**
 * What a new invoice does to an account. Credit that it uses up in the other currency is gone there, so
 * that the account owes what is open on its invoices.
 */
export function invoiceOnAccount(
  data: StoreData,
  party: Party,
  descriptionKey: string,
  { currencyMode, currencyRate, totalAmount, cash, creditApplied, ...invoice }: NewInvoice,
  before: Before,
): LedgerLine[] {
  if (before.entries.length > 0) {
    return onAccount(data, party, descriptionKey, putOn(data, party, before.entries));
  }
  const money = { currencyMode, currencyRate };
  const worth = exact(invoice.baseAmount - invoice.cashBase);
  const owed = { currency: currencyMode, native: cents(totalAmount - cash), worth };
  const all = takenToZero(data, party);
  const [same, other] = currencyMode === baseCurrency(data) ? all.reverse() : all;
  const sameCredit = Math.max(toBase(data, same!.native, money), 0);
  const otherCredit = Math.max(other!.worth, 0);
  const used = Math.min(Math.max(exact(creditApplied - sameCredit), 0), otherCredit);
  if (isNothing(used)) return onAccount(data, party, descriptionKey, [owed]);
  const native = cents((other!.native * used) / otherCredit);
  owed.native = cents(owed.native - fromBase(data, used, money));
  owed.worth = exact(worth - used);
  const credit = { currency: other!.currency, native, worth: used };
  return onAccount(data, party, descriptionKey, [credit, owed]);
}

type NewInvoice = Pick<
  StoredInvoice,
  | 'currencyMode'
  | 'currencyRate'
  | 'totalAmount'
  | 'baseAmount'
  | 'cash'
  | 'cashBase'
  | 'creditApplied'
>;

/** What some ledger entries have put on an account, to be repeated or taken back just so. */
function putOn(data: StoreData, party: Party, entries: LedgerEntry[]): Movement[] {
  const lines = entries.flatMap((entry) => entry.lines);
  const results = lines.filter(({ accountCode }) => accountCode === '5350');
  const loss = sum(results, (line) => line.debitAmount - line.creditAmount);
  return currencies(data).map((currency) => {
    const own = lines.filter((line) => line.currency === currency && effectOn(party, line) !== 0);
    const booked = sum(own, (line) => effectOn(party, line));
    const result = currency === baseCurrency(data) ? 0 : party.side === 'client' ? loss : -loss;
    const native = sum(own, (line) => line.native ?? 0);
    return { currency, native, worth: exact(booked + result), booked, isExact: true };
  });
}

/** Takes back what an invoice and its returns have put on an account, or as much of it as is left. */
export function takenBack(
  data: StoreData,
  party: Party,
  entries: LedgerEntry[],
  worth: number,
): Movement[] {
  const put = putOn(data, party, entries);
  const whole = sum(put, (movement) => movement.worth);
  const share = isNothing(whole) ? 0 : -worth / whole;
  return put.map(({ native, booked, ...movement }) => ({
    ...movement,
    native: cents(native * share),
    worth: exact(movement.worth * share),
    booked: exact(booked! * share),
  }));
}

/** What leaves nothing of an account, at the value that it is kept at. */
export function takenToZero(
  data: StoreData,
  party: Party,
  receipt: string | null = null,
): Movement[] {
  const { standing } = accountOf(data, party);
  const { native, value } = keptOn(data, beginsWith(standing, receipt));
  const rest = exact(standing.balance - value);
  return [
    { currency: otherCurrency(data), native: -native, worth: -value },
    { currency: baseCurrency(data), native: -rest, worth: -rest },
  ];
}

/** What leaves nothing of an account together with money of another worth: the rates have made the rest. */
export function allTaken(
  data: StoreData,
  party: Party,
  worth: number,
  receipt: string | null = null,
): Movement[] {
  const [own, rest] = takenToZero(data, party, receipt);
  return [{ ...own!, worth: exact(worth - rest!.worth) }, rest!];
}

/** What is owed on an account as people are told it in a currency: what is kept in it as it was promised. */
export function shownIn(
  data: StoreData,
  party: Party,
  money: Denomination,
): { all: number; part: number; isMixed: boolean } {
  const { balance, native } = beginsWith(accountOf(data, party).standing);
  const { currencyMode } = money;
  const part = native[currencyMode];
  const [base, other] = currencies(data) as [CurrencyCode, CurrencyCode];
  const all = currencyMode === base ? balance : part + fromBase(data, native[base], money);
  return { all, part, isMixed: native[currencyMode === base ? other : base] !== 0 };
}

/**
 * Whoever pays all that is shown owes nothing, also where some of it is owed in another currency than it is
 * paid in.
 */
export function isAllShown(
  data: StoreData,
  party: Party,
  amount: number,
  money: Denomination,
): boolean {
  const { all, isMixed } = shownIn(data, party, money);
  return isMixed && inCash(amount - all, money.currencyMode) === 0;
}

/** What is owed as an invoice counts it: what is kept in its own currency at its own rate. */
export function balanceFor(data: StoreData, party: Party, invoice: Denomination): number {
  const { standing } = accountOf(data, party);
  if (invoice.currencyMode === baseCurrency(data)) return standing.balance;
  const { native, value } = keptOn(data, beginsWith(standing));
  return exact(standing.balance - value + toBase(data, native, invoice));
}

/** Above 0 is a loss on what clients owe, and a gain on what suppliers are owed. */
export function exchangeResult(side: Side, amount: number): LedgerLine {
  return side === 'client'
    ? debit('5350', amount, amount > 0 ? 'RealizedFxLossAr' : 'RealizedFxGainAr')
    : credit('5350', amount, amount > 0 ? 'RealizedFxGainAp' : 'RealizedFxLossAp');
}

import { balanceIn } from '../../../core/money/account-balance';
import { convert } from '../../../core/money/conversion';
import { roundTo } from '../../../core/numbers/numbers';
import type { Account, AdjustmentDirection, Payment } from '../../../core/records/accounts';
import type { Purchase } from '../../../core/records/purchases';
import type { Sale } from '../../../core/records/sales';
import type { CurrencyCode, DateTime } from '../../../core/records/values';

export type AccountKind = 'CLIENT' | 'SUPPLIER';

/** The shop's currencies as the account dialog works with them; the rate is pounds per dollar. */
export interface Exchange {
  base: CurrencyCode;
  baseDecimals: number;
  /** What the user reads and types in. */
  display: CurrencyCode;
  displayDecimals: number;
  rate: number;
}

/** A balance as the server keeps it: above 0 it is owed, below 0 it is a credit. */
export type Standing = Pick<
  Account,
  'balance' | 'balanceByCurrency' | 'balanceMixed' | 'nativeBalanceAmount' | 'nativeBalanceCurrency'
>;

/** The invoice that a payment is for; amounts in the base currency. */
export interface LinkedInvoice {
  id: number;
  totalAmount: number;
  paidAmount: number;
  /** Still owed on it. */
  remaining: number;
  /** What it was made in; none is the base currency. */
  currencyMode: CurrencyCode | null;
  currencyRate: number | null;
  /**
   * Still owed in that currency. Payments at other rates than the invoice's pay more or less of its
   * base amount than of what was promised.
   */
  remainingNative?: number | null;
  /** What other rates have made of the remainder: so the balance shows it, and a general payment pays it. */
  revaluedBy?: number | null;
}

export interface UnpaidInvoiceRow extends LinkedInvoice {
  date: DateTime;
}

/** Decimals of amounts that were converted into what people pay with. */
export const COINS = 2;
/** Decimals of base amounts. */
const EXACT = 6;
/** Up to this much is left over by rounding. */
export const ROUNDING = 0.005;
/** An invoice on which no more than this is open counts as paid. */
export const PAID = 0.01;
/** Rates closer than this are one rate. */
const SAME_RATE = 1e-4;
/** Below this an account counts as cleared. */
const CLEARED = 0.00005;

export const inCoins = (amount: number): number => roundTo(amount, COINS);

export function toDisplay(amountBase: number, { base, display, rate }: Exchange): number {
  return convert(amountBase, base, display, rate);
}

/** A typed amount in the base currency, at today's rate or another. */
export function toBase(amount: number, exchange: Exchange, rate = exchange.rate): number {
  return convert(amount, exchange.display, exchange.base, rate);
}

// The balance

/** 1 owed, -1 a credit, 0 when nothing is left of it at the base currency's decimals. */
export function balanceSign(balance: number, { baseDecimals }: Exchange): number {
  return Math.sign(roundTo(balance, baseDecimals));
}

/** The balance in the one currency that all of it arose in; null where there is no such currency. */
export function nativeBalance(
  standing: Standing,
): { amount: number; currency: CurrencyCode } | null {
  const { balanceMixed, nativeBalanceAmount: amount, nativeBalanceCurrency: currency } = standing;
  return !balanceMixed && amount != null && currency ? { amount, currency } : null;
}

/** In the display currency: to the coin what is kept in it, the rest at today's rate. */
export function signedBalance(standing: Standing, exchange: Exchange): number {
  const native = nativeBalance(standing);
  if (native?.currency === exchange.display) return native.amount;
  const { balance, balanceMixed } = standing;
  if (balanceSign(balance, exchange) === 0) return 0;
  const { base, display: currency, rate } = exchange;
  return balanceMixed
    ? balanceIn(standing, { currency, base, rate })
    : toDisplay(balance, exchange);
}

// Invoices

/** What a sale or purchase still asks for. Returned goods and what was forgiven are owed by nobody. */
export function linkedInvoiceOf(document: Sale | Purchase): LinkedInvoice {
  const totalAmount = document.baseAmount ?? document.totalAmount ?? 0;
  const paidAmount = document.paidAmount ?? 0;
  // A purchase counts what the supplier waived among the paid.
  const writtenOff = 'writtenOffAmount' in document ? (document.writtenOffAmount ?? 0) : 0;
  const forgiven = (document.returnedDebtReduction ?? 0) + writtenOff;
  const remaining = Math.max(roundTo(totalAmount - paidAmount - forgiven, EXACT), 0);
  const { paidAmountDisplayTotal: paidNative } = document;
  const isPlain = forgiven === 0 && paidNative != null && remaining > 0;
  return {
    id: document.id,
    totalAmount,
    paidAmount,
    remaining,
    currencyMode: document.currencyMode ?? null,
    currencyRate: document.currencyRate ?? null,
    remainingNative: isPlain ? Math.max(inCoins(document.totalAmount - paidNative), 0) : null,
    revaluedBy: document.revaluedBy ?? null,
  };
}

/** A base amount of an invoice in the invoice's own currency, at the rate it was made at. */
export function inInvoiceCurrency(
  { currencyMode, currencyRate }: Pick<LinkedInvoice, 'currencyMode' | 'currencyRate'>,
  amountBase: number,
  { base, rate }: Exchange,
): { amount: number; currency: CurrencyCode } {
  const currency = currencyMode ?? base;
  return { amount: convert(amountBase, base, currency, currencyRate || rate), currency };
}

/** What is open on an invoice, in the invoice's own currency. */
export function nativeRemainder(
  invoice: LinkedInvoice,
  exchange: Exchange,
): { amount: number; currency: CurrencyCode } {
  const { amount, currency } = inInvoiceCurrency(invoice, invoice.remaining, exchange);
  return { amount: invoice.remainingNative ?? amount, currency };
}

/** What is open on an invoice, as it is paid in the display currency. */
export function remainderInMode(invoice: LinkedInvoice, exchange: Exchange): number {
  const own = nativeRemainder(invoice, exchange);
  return own.currency === exchange.display ? own.amount : toDisplay(invoice.remaining, exchange);
}

/** A rate that holds for payments in one currency only. */
export interface LockedRate {
  mode: CurrencyCode;
  rate: number;
}

/**
 * The rate that all open invoices were made at, if they are in the display currency: a payment at this
 * rate settles them to the coin. The base currency has no rate.
 */
export function sharedInvoiceRate(
  invoices: readonly LinkedInvoice[],
  { base, display }: Exchange,
): LockedRate | null {
  const rate = invoices[0]?.currencyRate;
  const isShared = invoices.every(
    ({ currencyMode, currencyRate }) =>
      currencyMode === display && Math.abs((currencyRate ?? 0) - (rate ?? 0)) <= SAME_RATE,
  );
  return rate && rate > 0 && display !== base && isShared ? { mode: display, rate } : null;
}

// A payment before it is recorded

export interface PaymentDraft {
  /** In the display currency. */
  amount: number | null;
  lockedRate: LockedRate | null;
}

export interface PaymentForecast {
  /** What the payment takes off the balance. */
  amountBase: number;
  isOverpayment: boolean;
  /** The amount is right for the invoices at their rate, and not the balance at today's. */
  isRateLockGap: boolean;
  clearsDebt: boolean;
  clearsLinkedSale: boolean;
  /** The invoice is paid in its own currency; this much is left of it, or paid too much, in base. */
  linkedSaleFxGap: number | null;
  /** The account is paid in its own currency; this much is left of its balance in base. */
  predictedFxResidualAfterPayment: number | null;
}

export function forecastPayment(
  { amount, lockedRate }: PaymentDraft,
  standing: Standing,
  linked: LinkedInvoice | null,
  exchange: Exchange,
): PaymentForecast {
  const inDisplay = (value: number) => roundTo(value, exchange.displayDecimals);
  const isLocked = lockedRate?.mode === exchange.display;
  const amountBase = toBase(amount ?? 0, exchange, isLocked ? lockedRate.rate : exchange.rate);
  const { balance, balanceMixed } = standing;

  const typed = amount === null ? null : inDisplay(amount);
  const owed = inDisplay(Math.abs(signedBalance(standing, exchange)));
  const remainder = linked ? inDisplay(linkedRemainder(linked, exchange)) : 0;
  const pays = (amount ?? 0) > 0;
  const clearsDebt = pays && typed === owed;
  const clearsLinkedSale = remainder > 0 && typed === remainder;

  const gap = linked ? roundTo(linked.remaining - amountBase, EXACT) : 0;
  const residual = balance - amountBase;
  const leavesResidual =
    pays &&
    clearsDebt &&
    !balanceMixed &&
    balanceSign(balance, exchange) === 1 &&
    balanceSign(residual, exchange) !== 0;
  return {
    amountBase,
    // What one invoice does not need pays the others.
    isOverpayment: typed !== null && typed > Math.max(owed, remainder),
    isRateLockGap: typed !== null && isLocked && Math.abs(typed - owed) > ROUNDING,
    clearsDebt,
    clearsLinkedSale,
    linkedSaleFxGap: pays && clearsLinkedSale && Math.abs(gap) > ROUNDING ? gap : null,
    predictedFxResidualAfterPayment: leavesResidual ? residual : null,
  };
}

/** What is open on the invoice that is being paid, in the display currency. */
export function linkedRemainder(linked: LinkedInvoice | null, exchange: Exchange): number {
  return linked && linked.remaining > 0 ? remainderInMode(linked, exchange) : 0;
}

/** The note that a payment is recorded with: what it was for, at which rate, and what the user typed. */
export function paymentNotes(
  notes: string,
  invoiceId: number | null,
  invoiceRate: number | null,
  rate: number,
): string | undefined {
  const isOtherRate = invoiceRate !== null && Math.abs(invoiceRate - rate) > SAME_RATE;
  const parts = [
    invoiceId === null ? '' : `[Sale #${invoiceId}]`,
    isOtherRate && `[Priced at invoice rate ${inCoins(invoiceRate)}, live rate ${inCoins(rate)}]`,
    notes.trim(),
  ];
  return parts.filter(Boolean).join(' ') || undefined;
}

// Exchange differences that payments leave behind

/** In dollars. A larger surprise is no rounding: somebody has booked something meanwhile. */
const RESIDUE_TOLERANCE = 0.05;

/** Whether a payment has left what was foretold, so that it can be settled without asking. */
export function isExpectedResidue(
  residue: number,
  predicted: number,
  { base, rate }: Exchange,
): boolean {
  const tolerance = convert(RESIDUE_TOLERANCE, 'USD', base, rate);
  return roundTo(Math.abs(residue - predicted) - tolerance, EXACT) <= 0;
}

/**
 * Whether the server has left the difference of the rates on the account for the dialog to settle. Ours
 * books it with the payment: the balance has fallen by all that was open on the invoice.
 */
export function leavesGap(fallenBy: number, gap: number, { remaining }: LinkedInvoice): boolean {
  const left = remaining - fallenBy;
  return Math.abs(left - gap) < Math.abs(left);
}

/** Nothing is owed in the account's own currency: what its base balance shows came from the rates. */
export function isPureFxResidual(standing: Standing, exchange: Exchange): boolean {
  const native = nativeBalance(standing);
  return (
    balanceSign(standing.balance, exchange) !== 0 && !!native && Math.abs(native.amount) < 0.01
  );
}

/** More than a normal change of the rate explains. */
export function isLargeFxDiff(balance: number, linked: LinkedInvoice | null): boolean {
  return Math.abs(balance) > (linked?.totalAmount ? linked.totalAmount * 0.01 : 2);
}

// Corrections

/** Directions mean the opposite on the two kinds of account. */
export const RAISES: Readonly<Record<AccountKind, AdjustmentDirection>> = {
  CLIENT: 'DEBIT',
  SUPPLIER: 'CREDIT',
};
export const LOWERS: Readonly<Record<AccountKind, AdjustmentDirection>> = {
  CLIENT: 'CREDIT',
  SUPPLIER: 'DEBIT',
};

export function towardZero(kind: AccountKind, balance: number): AdjustmentDirection {
  return balance > 0 ? LOWERS[kind] : RAISES[kind];
}

/** What makes one balance into another, signed; null when they are the same. */
export function changeToTarget(balance: number, target: number): number | null {
  const change = inCoins(target - balance);
  return Math.abs(change) < ROUNDING ? null : change;
}

// Clearing an account

export const isCleared = (balance: number): boolean => Math.abs(balance) < CLEARED;

/** Money that pays no invoice and can be given back. */
export function isStandingPayment({ status, saleId, purchaseId }: Payment): boolean {
  return status !== 'CANCELLED' && !saleId && !purchaseId;
}

/** The payments that can be taken back whole without paying out more than the credit. */
export function paymentsWithin(credit: number, payments: readonly Payment[]): Payment[] {
  let left = credit;
  return payments.filter((payment) => {
    const fits = isStandingPayment(payment) && payment.baseAmount < left + CLEARED;
    if (fits) left -= payment.baseAmount;
    return fits;
  });
}

/**
 * The size of a balance as a correction takes it to exactly 0: in the account's own currency, at the
 * rate at which both balances are the same money. Null when there is nothing to correct.
 */
export function correctionToZero(
  standing: Standing,
  base: CurrencyCode,
): { amount: number; currencyMode: CurrencyCode; currencyRate: number } | null {
  const balance = Math.abs(standing.balance ?? 0);
  if (isCleared(balance)) return null;
  const native = nativeBalance(standing);
  const amount = Math.abs(native?.amount ?? 0);
  if (!native || native.currency === base || isCleared(amount)) {
    return { amount: balance, currencyMode: base, currencyRate: 1 };
  }
  const [pounds, dollars] = native.currency === 'SYP' ? [amount, balance] : [balance, amount];
  return { amount, currencyMode: native.currency, currencyRate: pounds / dollars };
}

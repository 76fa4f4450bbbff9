import { valueAfter } from '../../../core/money/kept-value';
import { roundTo } from '../../../core/numbers/numbers';
import type { CurrencyCode } from '../../../core/records/values';
import {
  COINS,
  type Exchange,
  inCoins,
  isCleared,
  nativeRemainder,
  PAID,
  type PaymentDraft,
  ROUNDING,
  signedBalance,
  type Standing,
  toBase,
  toDisplay,
  type UnpaidInvoiceRow,
} from './ledger-money';

/** An invoice that will receive money from a general payment. */
export interface AllocationRow {
  id: number;
  /** In the display currency. */
  amount: number;
  fullyPaid: boolean;
}

/** Amounts in the display currency. */
export interface PaymentPlan {
  rows: AllocationRow[];
  /** What pays no invoice but the rest of the debt: an opening balance, a charge. */
  onAccount: number;
  /** What is more than the whole debt. */
  credit: number;
  /** Below 0 a credit. */
  balanceAfterPayment: number;
}

/**
 * How the server will spread a payment over the open invoices: first the one that was chosen, then the
 * oldest.
 */
export function simulateAllocation(
  { amount: total, lockedRate }: PaymentDraft,
  standing: Standing,
  invoices: readonly UnpaidInvoiceRow[],
  exchange: Exchange,
  chosenId: number | null = null,
): PaymentPlan {
  const { display } = exchange;
  const rate = lockedRate?.mode === display ? lockedRate.rate : exchange.rate;
  const at = { ...exchange, rate };
  const isCrumb = (amount: number) => toBase(amount, exchange, rate) <= ROUNDING;
  const debt = new Debt(standing, exchange);
  const rows: AllocationRow[] = [];
  let left = total ?? 0;

  /** In the invoice's own currency counts what was promised, else what the balance shows of it. */
  const neededBy = (invoice: UnpaidInvoiceRow, isAlone: boolean) => {
    const own = nativeRemainder(invoice, exchange);
    const value = isAlone ? invoice.remaining : shownOf(invoice);
    return own.currency === display ? own.amount : toDisplay(value, at);
  };
  const chosen = invoices.find(({ id }) => id === chosenId);
  const isForOne = !!chosen && neededBy(chosen, true) >= left;
  const isAll = !isForOne && isSame(left, signedBalance(standing, at), exchange.displayDecimals);
  const allOpen = invoices.reduce((sum, invoice) => sum + shownOf(invoice), 0);
  const closesAll = isAll && isSame(allOpen, standing.balance, exchange.baseDecimals);
  // Whoever pays all that is owed in one currency owes nothing in it afterwards.
  const isPart = chosenId === null && isSame(left, debt.owedIn(display), COINS);

  for (const invoice of [...invoices].sort(inTurn(chosenId))) {
    const own = nativeRemainder(invoice, exchange);
    if (isPart && own.currency !== display) continue;
    const needed = neededBy(invoice, invoice === chosen && !isAll);
    // Nothing is left to pay on an invoice that was just settled.
    const share = closesAll ? 1 : Math.min(left / needed, 1) || 0;
    if (isCrumb(needed * share)) continue;
    const amount = inCoins(needed * share);
    rows.push({ id: invoice.id, amount, fullyPaid: invoice.remaining * (1 - share) <= PAID });
    // What was revalued is worth again what it was made for.
    debt.revalue(-(invoice.revaluedBy ?? 0));
    const booked = invoice.remaining * share;
    debt.pay(own.currency, own.amount * share, toBase(needed * share, at), booked);
    left = inCoins(left - amount);
  }
  const last = rows.at(-1);
  if (isCrumb(left)) {
    // The last one takes the rounding, so that the parts add up to the money that changed hands.
    if (last) last.amount = inCoins(last.amount + left);
    left = 0;
  }
  if (left > 0) debt.pay(display, left, toBase(left, at));
  const balanceAfterPayment = isAll ? 0 : signedBalance(debt.standing(), exchange);
  const credit = Math.min(left, Math.max(-balanceAfterPayment, 0));
  return { rows, onAccount: inCoins(left - credit), credit: inCoins(credit), balanceAfterPayment };
}

const isSame = (a: number, b: number, decimals: number): boolean => roundTo(a - b, decimals) === 0;

/** What is open on an invoice, as the balance shows it: in base. */
const shownOf = ({ remaining, revaluedBy }: UnpaidInvoiceRow): number =>
  remaining + (revaluedBy ?? 0);

const inTurn =
  (chosenId: number | null) =>
  (a: UnpaidInvoiceRow, b: UnpaidInvoiceRow): number => {
    if (a.id === chosenId || b.id === chosenId) return a.id === chosenId ? -1 : 1;
    return a.date === b.date ? a.id - b.id : a.date < b.date ? -1 : 1;
  };

/** What is owed on an account by currency, while a payment is followed through it. */
class Debt {
  private readonly base: CurrencyCode;
  private readonly owed: Record<CurrencyCode, number> = { USD: 0, SYP: 0 };
  private balance: number;
  private latest: CurrencyCode;

  constructor(standing: Standing, { base, display }: Exchange) {
    this.base = base;
    this.balance = standing.balance;
    this.latest = display;
    for (const { currencyMode, amount } of standing.balanceByCurrency) {
      this.owed[currencyMode] += amount;
    }
  }

  owedIn(currency: CurrencyCode): number {
    return this.owed[currency];
  }

  revalue(amount: number): void {
    this.balance += amount;
  }

  /** `worth` is the money's value in base, `booked` that of what it pays. */
  pay(currency: CurrencyCode, amount: number, worth: number, booked?: number): void {
    const native = this.owed[currency];
    const value = this.balance - this.owed[this.base];
    const change = { native: -amount, worth: -worth, booked: booked && -booked };
    this.balance += currency === this.base ? -worth : valueAfter({ native, value }, change) - value;
    this.owed[currency] = inCoins(native - amount);
    this.latest = currency;
  }

  /** As the server will report it: settled in its own currency, it may still show in base. */
  standing(): Standing {
    const balanceByCurrency = (['USD', 'SYP'] as const)
      .map((currencyMode) => ({ amount: this.owed[currencyMode], currencyMode }))
      .filter(({ amount }) => Math.abs(amount) >= ROUNDING && !isCleared(this.balance));
    const [only = { amount: 0, currencyMode: this.latest }] = balanceByCurrency;
    const balanceMixed = balanceByCurrency.length > 1;
    return {
      balance: this.balance,
      balanceByCurrency,
      balanceMixed,
      nativeBalanceAmount: balanceMixed ? null : only.amount,
      nativeBalanceCurrency: balanceMixed ? null : only.currencyMode,
    };
  }
}

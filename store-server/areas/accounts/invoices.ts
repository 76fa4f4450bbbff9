import type { PaymentStatus } from '../../../src/app/core/records/values';
import {
  baseCurrency,
  cents,
  exact,
  fromBase,
  isNothing,
  oldestFirst,
  sum,
  type Denomination,
} from '../../money.ts';
import { badRequest } from '../../refusals.ts';
import { find } from '../../routes.ts';
import type { StoreData } from '../../state.ts';
import { Span, type Table } from '../../table.ts';
import type { Party, Side } from './data.ts';

/** What sales and purchases have in common: an invoice, or a return made against one. */
export interface StoredInvoice extends Denomination {
  /** One number range for invoices and their returns. */
  id: number;
  type: 'SALE' | 'PURCHASE' | 'RETURN';
  cancelled: boolean;
  /** The business date. */
  date: string;
  createdAt: string;
  username: string;
  partyId: number | null;
  /** On a return: the invoice it takes goods back from. */
  originalId: number | null;
  /** A return that undoes what was left of a cancelled invoice. */
  reversal: boolean;
  /** In its own currency. */
  totalAmount: number;
  /** The same in base, and the lines before discount. */
  baseAmount: number;
  subtotalBase: number;
  /** Money that changed hands with the document, in its own currency and in base. */
  cash: number;
  cashBase: number;
  creditApplied: number;
  /** Still to be paid, in base, and what that means; worked out anew whenever something settles it. */
  remainder: number;
  paymentStatus: PaymentStatus;
  /** On a return, in base: what came off the open remainder, and off an amount written off before. */
  debtReduction: number;
  writeOffUndone: number;
  /** What other exchange rates have made of the open remainder, in base, and the day of the latest. */
  revalued?: { amount: number; day: string } | null;
  items: StoredInvoiceItem[];
}

export interface StoredInvoiceItem {
  id: number;
  /** On a return: the line that the goods come from. */
  originalItemId: number | null;
  productId: number;
  /** As at the sale or purchase. */
  productName: string;
  customName: string | null;
  packaging: { id: number; name: string; barcode: string | null; conversionFactor: number } | null;
  baseUnit: string;
  /** In packagings. */
  quantity: number;
  /** In base, for one packaging. */
  unitPrice: number;
}

export const lineTotal = (item: { quantity: number; unitPrice: number }): number =>
  exact(item.quantity * item.unitPrice);

type ReturnedMoney = Pick<StoredInvoice, 'totalAmount' | 'cash' | 'writeOffUndone'> & Denomination;

/** What a return is worth to the account, in its own currency: all but what had been written off. */
export const creditedNative = (data: StoreData, taken: ReturnedMoney): number =>
  isNothing(taken.writeOffUndone)
    ? taken.totalAmount
    : cents(taken.totalAmount - fromBase(data, taken.writeOffUndone, taken));

/** What of that came off the debt, and was not handed back. */
export const debtReductionNative = (data: StoreData, taken: ReturnedMoney): number =>
  cents(creditedNative(data, taken) - taken.cash);

export const invoicesOf = (data: StoreData, side: Side): Table<StoredInvoice> =>
  (side === 'client' ? data.sales : data.purchases) as unknown as Table<StoredInvoice>;

/** How far an invoice is paid and returned; in base unless said. */
export interface Settled {
  /** Money, credit and exchange differences, but nothing written off. */
  paid: number;
  /** Money and credit, in the invoice's own currency. */
  paidNative: number;
  writtenOff: number;
  /** Payments made later; they stand in the way of cancelling and editing. */
  tiedPayments: number;
  /** Reversals are not among them. */
  returns: StoredInvoice[];
  returned: number;
  /** What the returns took off the debt. */
  debtReduction: number;
  /** Still to be paid, and the same in the invoice's own currency. */
  remainder: number;
  remainderNative: number;
  status: PaymentStatus;
}

/** What came after the invoices of one side. */
export class Settlements {
  private readonly data: StoreData;
  private readonly side: Side;

  constructor(data: StoreData, side: Side) {
    this.data = data;
    this.side = side;
  }

  of(invoice: StoredInvoice): Settled {
    const { data, side } = this;
    const payments = data.payments.where({ invoiceId: invoice.id, side, cancelled: false });
    const adjustments = adjustmentsOn(data, side, invoice);
    const returns = invoicesOf(data, side).where({ originalId: invoice.id, reversal: false });

    const differences = sum(adjustments, (each) =>
      each.type === 'FX_DIFFERENCE' ? each.amount : 0,
    );
    const writtenOff = sum(adjustments, (each) =>
      each.type === 'FX_DIFFERENCE' ? 0 : each.amount,
    );
    const debtReduction = sum(returns, (each) => each.debtReduction);
    const settled = sum(payments, (each) => each.settled) + differences;
    const paid = exact(invoice.cashBase + invoice.creditApplied + settled);
    const native = (amount: number) => fromBase(this.data, amount, invoice);
    const paidNative = cents(
      invoice.cash + native(invoice.creditApplied) + sum(payments, (each) => each.settledNative),
    );
    const due = exact(invoice.baseAmount - debtReduction - writtenOff);
    const loweredNative =
      sum(returns, (each) => debtReductionNative(data, each)) + native(writtenOff);
    const dueNative = cents(invoice.totalAmount - loweredNative);

    const owes = invoice.type !== 'RETURN' && !invoice.cancelled && invoice.partyId !== null;
    // What was promised in another currency and paid in it is paid, whatever that was worth.
    const isForeign = invoice.currencyMode !== baseCurrency(data);
    const isOpen = owes && paid < due && !(isForeign && paidNative >= dueNative);
    const remainder = isOpen ? exact(due - paid) : 0;
    return {
      // What was paid beyond the total of a corrected invoice is on the account.
      paid: owes && !isOpen ? due : paid,
      paidNative: owes ? Math.min(paidNative, dueNative) : paidNative,
      writtenOff,
      tiedPayments: sum(payments, (each) => each.baseAmount),
      returns,
      returned: sum(returns, (each) => each.baseAmount),
      debtReduction,
      remainder,
      remainderNative: isOpen ? Math.max(cents(dueNative - paidNative), 0) : 0,
      status: remainder <= 0.01 ? 'PAID' : paid > 0 ? 'PARTIAL' : 'UNPAID',
    };
  }
}

/** The parts of adjustments that settle an invoice. */
export const adjustmentsOn = (data: StoreData, side: Side, { id }: StoredInvoice) =>
  data.adjustments
    .where({ settledId: id, side })
    .flatMap(({ settles, type, date, note }) =>
      settles
        .filter(({ invoiceId }) => invoiceId === id)
        .map(({ amount }) => ({ amount, type, date, note })),
    );

/** What adjustments took off an invoice since it was recorded; that is no credit to be used again. */
export const clearedOn = (data: StoreData, side: Side, invoice: StoredInvoice): number =>
  sum(adjustmentsOn(data, side, invoice), ({ amount }) => amount);

/** Keeps with an invoice what is still open on it, after something was booked for it. */
export function noteSettled(data: StoreData, side: Side, invoiceId: number | null): void {
  const invoice = invoiceId === null ? undefined : invoicesOf(data, side).get(invoiceId);
  if (!invoice) return;
  const { remainder, status } = new Settlements(data, side).of(invoice);
  Object.assign(invoice, { remainder, paymentStatus: status });
}

/** An invoice of this account, or a refusal. */
export function findInvoice(data: StoreData, party: Party, invoiceId: number): StoredInvoice {
  const what = party.side === 'client' ? 'Sale' : 'Purchase';
  const invoice = find(invoicesOf(data, party.side), invoiceId, what);
  if (invoice.partyId !== party.id)
    throw badRequest({
      en: `This ${what.toLowerCase()} is on another account.`,
      ar: 'هذه الفاتورة على حساب آخر.',
    });
  return invoice;
}

/** The invoices of an account on which something is open, oldest first. */
export function openInvoices(
  data: StoreData,
  party: Party,
): { invoice: StoredInvoice; settled: Settled }[] {
  const settlements = new Settlements(data, party.side);
  return invoicesOf(data, party.side)
    .where({ partyId: party.id, remainder: new Span(Number.MIN_VALUE, null) })
    .map((invoice) => ({ invoice, settled: settlements.of(invoice) }))
    .sort((a, b) => oldestFirst(a.invoice, b.invoice));
}

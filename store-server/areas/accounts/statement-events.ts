import type { StatementMovementKind } from '../../../src/app/core/records/accounts';
import type { CurrencyCode } from '../../../src/app/core/records/values';
import { baseCurrency, exact, sum } from '../../money.ts';
import type { StoreData } from '../../state.ts';
import { effectOn } from './balances.ts';
import { raising, type Party, type StoredPayment } from './data.ts';
import { creditedNative, invoicesOf, type StoredInvoice } from './invoices.ts';

/** Something that happened on an account. Amounts above 0 raise its balance. */
export interface AccountEvent {
  date: string;
  /** A "CANCELLED_PAIR" stands for an invoice and its cancellation: it moves nothing. */
  kind: StatementMovementKind;
  documentId: number | null;
  base: number;
  /** The same in `currency`; null for a difference that exists in base alone. */
  native: number | null;
  currency: CurrencyCode;
  /** The invoice that a payment or an adjustment was made for. */
  invoiceId?: number | null;
  receiptNumber?: string;
  description?: string | null;
  /** The records of one receipt. */
  pieces?: StoredPayment[];
  /** The document whose lines can be shown. */
  document?: StoredInvoice;
}

/** What makes up the balance of an account, oldest first. */
export function accountEvents(data: StoreData, party: Party): AccountEvent[] {
  const invoices = invoicesOf(data, party.side).where({ partyId: party.id });
  const cancelled = new Set(invoices.filter((each) => each.cancelled).map(({ id }) => id));
  const isLive = (invoiceId: number | null) => invoiceId === null || !cancelled.has(invoiceId);
  return [
    ...invoices
      // With a cancelled invoice go its reversal and its earlier returns: together they are nothing.
      .filter((each) => isLive(each.originalId))
      .flatMap((each) => (each.type === 'RETURN' ? returned(data, each) : invoiced(each))),
    ...payments(data, party),
    ...adjustments(data, party, isLive),
    ...others(data, party),
  ].sort((a, b) => (a.date === b.date ? 0 : a.date < b.date ? -1 : 1));
}

function invoiced(invoice: StoredInvoice): AccountEvent[] {
  const { date, id: documentId, currencyMode: currency, cash, cashBase } = invoice;
  const event = { date, documentId, currency };
  const total = { base: invoice.baseAmount, native: invoice.totalAmount, document: invoice };
  if (invoice.cancelled) return [{ ...event, ...total, kind: 'CANCELLED_PAIR' }];
  const paid: AccountEvent = { ...event, kind: 'COUNTER_CASH', base: -cashBase, native: -cash };
  return [{ ...event, ...total, kind: 'SALE' }, ...(cash ? [paid] : [])];
}

function returned(data: StoreData, invoice: StoredInvoice): AccountEvent[] {
  const { date, id: documentId, currencyMode: currency, cash, cashBase } = invoice;
  const event = { date, documentId, currency };
  // Goods whose price had been written off lower the debt no second time.
  const value = exact(invoice.baseAmount - invoice.writeOffUndone);
  const native = creditedNative(data, invoice);
  const refund: AccountEvent = { ...event, kind: 'REFUND', base: cashBase, native: cash };
  return [
    { ...event, kind: 'RETURN', base: -value, native: -native, document: invoice },
    ...(cash ? [refund] : []),
  ];
}

/** One event for each receipt, however many invoices it paid. */
function payments(data: StoreData, { side, id }: Party): AccountEvent[] {
  const receipts = Map.groupBy(
    data.payments.where({ side, partyId: id, cancelled: false }),
    (payment) => payment.receiptNumber,
  );
  return [...receipts].map(([receiptNumber, pieces]) => ({
    date: pieces[0]!.date,
    kind: 'PAYMENT',
    documentId: pieces[0]!.id,
    base: -sum(pieces, (piece) => piece.baseAmount),
    native: -sum(pieces, (piece) => piece.totalAmount),
    currency: pieces[0]!.currencyMode,
    invoiceId: pieces.length === 1 ? pieces[0]!.invoiceId : null,
    receiptNumber,
    pieces,
  }));
}

function adjustments(
  data: StoreData,
  { side, id }: Party,
  isLive: (invoiceId: number | null) => boolean,
): AccountEvent[] {
  return data.adjustments
    .where({ side, partyId: id })
    .filter((each) => each.type === 'FX_DIFFERENCE' || isLive(each.invoiceId))
    .map(({ direction, amount, displayAmount, currencyMode, ...adjustment }) => {
      const sign = direction === raising[side] ? 1 : -1;
      return {
        date: adjustment.date,
        kind: 'ADJUSTMENT',
        documentId: adjustment.id,
        base: sign * amount,
        native: displayAmount === null ? null : sign * displayAmount,
        currency: currencyMode ?? baseCurrency(data),
        invoiceId: adjustment.invoiceId,
        description: adjustment.note,
      };
    });
}

const ownDocuments = ['sale', 'purchase', 'payment', 'adjustment', 'badDebt'];

/** What other areas wrote on the account, such as a revaluation. */
function others(data: StoreData, party: Party): AccountEvent[] {
  return data.ledger
    .where(party.side === 'client' ? { clientId: party.id } : { supplierId: party.id })
    .filter(({ document }) => !ownDocuments.includes(document.split(':')[0]!))
    .flatMap((entry) =>
      entry.lines
        .filter((line) => effectOn(party, line) !== 0)
        .map((line) => ({
          date: `${entry.entryDate}T00:00:00`,
          kind: 'ADJUSTMENT',
          documentId: entry.referenceId,
          base: effectOn(party, line),
          native: line.native ?? null,
          currency: line.currency ?? baseCurrency(data),
        })),
    );
}

import type { StatementMovementKind } from '../../../src/app/core/records/accounts';
import type { CurrencyCode } from '../../../src/app/core/records/values';
import type { LedgerEntry, LedgerLine } from '../../ledger-lines.ts';
import { baseCurrency, exact, isNothing, sum } from '../../money.ts';
import type { StoreData } from '../../state.ts';
import { effectOn } from './balances.ts';
import { raising, type Party, type StoredAdjustment, type StoredPayment } from './data.ts';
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
  /** Of the exchange rates alone; it belongs to what it was booked with. */
  isExchangeResult?: boolean;
}

/** Statements translate exactly this note. */
const exchangeNote = 'Realized FX rate difference at settlement';

/** What makes up the balance of an account, oldest first. */
export const accountEvents = (data: StoreData, party: Party): AccountEvent[] =>
  new AccountStory(data, party).events();

class AccountStory {
  private readonly data: StoreData;
  private readonly party: Party;
  private readonly invoices: StoredInvoice[];
  private readonly cancelled: Set<number | null>;
  /** On the account, by the document that wrote them. */
  private readonly entries: Map<string, LedgerEntry[]>;

  constructor(data: StoreData, party: Party) {
    const { side, id } = party;
    this.data = data;
    this.party = party;
    this.invoices = invoicesOf(data, side).where({ partyId: id });
    this.cancelled = new Set(this.invoices.filter((each) => each.cancelled).map(({ id }) => id));
    const entries = data.ledger.where(side === 'client' ? { clientId: id } : { supplierId: id });
    this.entries = Map.groupBy(entries, ({ document }) => document);
  }

  events(): AccountEvent[] {
    return [
      ...this.invoices.flatMap((each) => {
        if (each.cancelled) return this.undone(each);
        // With a cancelled invoice go its reversal and its earlier returns.
        if (this.cancelled.has(each.originalId)) return [];
        return each.type === 'RETURN' ? this.returned(each) : this.invoiced(each);
      }),
      ...this.payments(),
      ...this.adjustments(),
      ...this.others(),
    ].sort((a, b) => (a.date === b.date ? 0 : a.date < b.date ? -1 : 1));
  }

  private invoiced(invoice: StoredInvoice): AccountEvent[] {
    const { date, id: documentId, currencyMode: currency, cash, cashBase } = invoice;
    const event = { date, documentId, currency };
    const { baseAmount: base, totalAmount: native } = invoice;
    const paid: AccountEvent = { ...event, kind: 'COUNTER_CASH', base: -cashBase, native: -cash };
    return [
      { ...event, kind: 'SALE', base, native, document: invoice },
      ...(cash ? [paid] : []),
      ...this.exchangeResult({ date, invoiceId: documentId }, [this.nameOf(invoice)]),
    ];
  }

  private returned(taken: StoredInvoice): AccountEvent[] {
    const { date, id: documentId, currencyMode: currency, cash, cashBase } = taken;
    const event = { date, documentId, currency };
    // Goods whose price had been written off lower the debt no second time.
    const base = -exact(taken.baseAmount - taken.writeOffUndone);
    const native = -creditedNative(this.data, taken);
    const refund: AccountEvent = { ...event, kind: 'REFUND', base: cashBase, native: cash };
    return [
      { ...event, kind: 'RETURN', base, native, document: taken },
      ...(cash ? [refund] : []),
      ...this.exchangeResult({ date, invoiceId: taken.originalId }, [this.nameOf(taken)]),
    ];
  }

  /**
   * An invoice and its cancellation are nothing together, unless money went another way than it came:
   * paid on the account, and handed back in cash with a return.
   */
  private undone(invoice: StoredInvoice): AccountEvent[] {
    const { date, id: documentId, currencyMode: currency } = invoice;
    const pair: AccountEvent = {
      date,
      kind: 'CANCELLED_PAIR',
      documentId,
      base: invoice.baseAmount,
      native: invoice.totalAmount,
      currency,
      document: invoice,
    };
    const returns = this.invoices.filter(({ originalId }) => originalId === documentId);
    const writeOffs = this.data.adjustments
      .where({ side: this.party.side, settledId: documentId })
      .filter((each) => this.isUndone(each));
    const lines = this.linesOf([
      ...[invoice, ...returns].map((each) => this.nameOf(each)),
      ...writeOffs.map(({ id }) => `adjustment:${id}`),
    ]).filter((line) => effectOn(this.party, line) !== 0);
    // It may have used up credit in the other currency, and owes it there.
    const rests = [...Map.groupBy(lines, (line) => line.currency ?? currency)].map(
      ([currency, own]) => ({
        currency,
        base: sum(own, (line) => effectOn(this.party, line)),
        native: sum(own, (line) => line.native ?? 0),
      }),
    );
    if (isNothing(sum(rests, ({ base }) => base))) return [pair];
    const refund = returns.filter(({ cash }) => cash > 0).at(-1) ?? returns.at(-1)!;
    const event = { date: refund.date, documentId: refund.id, kind: 'REFUND' } as const;
    const left = rests.filter(({ base }) => !isNothing(base));
    return [pair, ...left.map((rest) => ({ ...event, ...rest }))];
  }

  /** One event for each receipt, however many invoices it paid. */
  private payments(): AccountEvent[] {
    const { side, id: partyId } = this.party;
    const receipts = Map.groupBy(
      this.data.payments.where({ side, partyId, cancelled: false }),
      (payment) => payment.receiptNumber,
    );
    return [...receipts].flatMap(([receiptNumber, pieces]): AccountEvent[] => {
      const { date, id: documentId, currencyMode: currency } = pieces[0]!;
      const invoiceId = pieces.length === 1 ? pieces[0]!.invoiceId : null;
      const names = pieces.map(({ id }) => `payment:${id}`);
      return [
        {
          date,
          kind: 'PAYMENT',
          documentId,
          base: -sum(pieces, (piece) => piece.baseAmount),
          native: -sum(pieces, (piece) => piece.totalAmount),
          currency,
          invoiceId,
          receiptNumber,
          pieces,
        },
        ...this.exchangeResult({ date, invoiceId }, names),
      ];
    });
  }

  private adjustments(): AccountEvent[] {
    const { side, id: partyId } = this.party;
    return this.data.adjustments
      .where({ side, partyId })
      .filter((each) => !this.isUndone(each))
      .flatMap((adjustment): AccountEvent[] => {
        const { date, id: documentId, invoiceId, note: description } = adjustment;
        const { amount, displayAmount, currencyMode } = adjustment;
        const sign = adjustment.direction === raising[side] ? 1 : -1;
        const currency = currencyMode ?? baseCurrency(this.data);
        const event = { date, kind: 'ADJUSTMENT', documentId, currency, invoiceId } as const;
        const native = displayAmount === null ? null : sign * displayAmount;
        const result = this.exchangeResult({ date, invoiceId }, [`adjustment:${documentId}`]);
        return adjustment.type === 'FX_DIFFERENCE' && result.length > 0
          ? [{ ...event, base: result[0]!.base, native, description }]
          : [{ ...event, base: sign * amount, native, description }, ...result];
      });
  }

  /** What was written off goes with its invoice. */
  private isUndone({ type, invoiceId }: StoredAdjustment): boolean {
    return type !== 'FX_DIFFERENCE' && invoiceId !== null && this.cancelled.has(invoiceId);
  }

  /** What the exchange rates had made of the money by then: it stands in the same ledger entries. */
  private exchangeResult(
    of: Pick<AccountEvent, 'date' | 'invoiceId'>,
    documents: string[],
  ): AccountEvent[] {
    const lines = this.linesOf(documents).filter(({ accountCode }) => accountCode === '5350');
    const loss = sum(lines, (line) => line.debitAmount - line.creditAmount);
    if (isNothing(loss)) return [];
    return [
      {
        ...of,
        kind: 'ADJUSTMENT',
        documentId: null,
        base: this.party.side === 'client' ? -loss : loss,
        native: null,
        currency: baseCurrency(this.data),
        description: exchangeNote,
        isExchangeResult: true,
      },
    ];
  }

  /** What other areas wrote on the account, such as a revaluation. */
  private others(): AccountEvent[] {
    const entries = [...this.entries]
      .filter(([document]) => !ownDocuments.includes(document.split(':')[0]!))
      .flatMap(([, each]) => each);
    return entries.flatMap((entry) => {
      const isExchangeResult = entry.document.startsWith('valuation:');
      return entry.lines
        .filter((line) => effectOn(this.party, line) !== 0)
        .map((line): AccountEvent => ({
          date: `${entry.entryDate}T00:00:00`,
          kind: 'ADJUSTMENT',
          documentId: entry.referenceId,
          base: effectOn(this.party, line),
          native: line.native ?? null,
          currency: line.currency ?? baseCurrency(this.data),
          description: isExchangeResult ? exchangeNote : null,
          isExchangeResult,
        }));
    });
  }

  private linesOf(documents: string[]): LedgerLine[] {
    // Where the rates had taken all that was owed, money is on no account but still belongs to this one.
    const entriesOf = (document: string) =>
      document.startsWith('payment:') ? this.data.ledger.where({ document }) : [];
    return documents
      .flatMap((document) => this.entries.get(document) ?? entriesOf(document))
      .flatMap(({ lines }) => lines);
  }

  private nameOf({ id }: StoredInvoice): string {
    return `${this.party.side === 'client' ? 'sale' : 'purchase'}:${id}`;
  }
}

const ownDocuments = ['sale', 'purchase', 'payment', 'adjustment', 'badDebt'];

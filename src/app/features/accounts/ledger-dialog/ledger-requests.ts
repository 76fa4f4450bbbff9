/*
 * Maps the party of the dialog, a client or a supplier, to the server calls for its account,
 * payments, adjustments and invoices. The methods read the party when they are called and hand
 * back an observable without subscribing, so errors reach the caller and nothing is remembered
 * between calls. Clearing an invoice is an ordinary adjustment sent through adjust. Open invoices
 * of both sides end in openRows, which gives them one row shape, one filter and one order.
 */
import { inject, Injectable } from '@angular/core';
import { forkJoin, map, type Observable } from 'rxjs';

import { ClientService } from '../../../core/data/client.service';
import { PaymentService } from '../../../core/data/payment.service';
import { PurchaseService } from '../../../core/data/purchase.service';
import { SupplierService } from '../../../core/data/supplier.service';
import { utcDay } from '../../../core/days/days';
import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import type {
  Account,
  BalanceAdjustment,
  BalanceAdjustmentRequest,
  InvoiceAdjustmentRequest,
  Payment,
} from '../../../core/records/accounts';
import type { Purchase } from '../../../core/records/purchases';
import type { Sale } from '../../../core/records/sales';
import type { DateTime } from '../../../core/records/values';
import { SaleService } from '../../../core/sales/sale.service';
import { linkedInvoiceOf, PAID, type UnpaidInvoiceRow } from './ledger-money';
import { LedgerParty } from './ledger-party';

/** Sales asked for in each payment status. */
const UNPAID_INVOICES_LIMIT = 50;

/**
 * For a client the rows come from two requests of up to 50 sales each; for a supplier truncated is
 * false, because no limit is sent with that request.
 */
export interface OpenInvoices {
  /** Newest first. */
  rows: UnpaidInvoiceRow[];
  /** There are more than the server was asked for. */
  truncated: boolean;
}

/** What the account dialog asks the store server: the same for clients and suppliers. */
@Injectable()
export class LedgerRequests {
  private readonly party = inject(LedgerParty);
  private readonly texts = inject(TranslationService);
  private readonly clients = inject(ClientService);
  private readonly suppliers = inject(SupplierService);
  private readonly paymentService = inject(PaymentService);
  private readonly sales = inject(SaleService);
  private readonly purchases = inject(PurchaseService);

  /**
   * Both services take the same arguments for getAdjustments and createAdjustment, so those calls
   * need no branch. The reads in account() do, because the two services name them differently.
   */
  private accounts(): ClientService | SupplierService {
    return this.party.pick<ClientService | SupplierService>(this.clients, this.suppliers);
  }

  account(): Observable<Account> {
    // The party id is taken at the call, not at the subscription: subscribing again to the same
    // observable asks for the same party.
    const { kind, partyId } = this.party.input();
    return kind === 'CLIENT'
      ? this.clients.getClientById(partyId)
      : this.suppliers.getById(partyId);
  }

  payments(): Observable<Payment[]> {
    const { kind, partyId } = this.party.input();
    return kind === 'CLIENT'
      ? this.paymentService.getClientPayments(partyId)
      : this.paymentService.getSupplierPayments(partyId);
  }

  adjustments(): Observable<BalanceAdjustment[]> {
    return this.accounts().getAdjustments(this.party.input().partyId);
  }

  adjust(request: BalanceAdjustmentRequest): Observable<BalanceAdjustment> {
    return this.accounts().createAdjustment(this.party.input().partyId, request);
  }

  /** Takes all that is open on an invoice: as a difference of the rates, else it is written off. */
  clearInvoice(
    invoiceId: number,
    type?: InvoiceAdjustmentRequest['type'],
  ): Observable<BalanceAdjustment> {
    // This key serves for anything but FX_DIFFERENCE, also when no type is given.
    const writeOffNote = this.party.pick<TextKey>(
      'writeOffRemainderNoteClient',
      'writeOffRemainderNote',
    );
    // No amount goes with the request, only the invoice it belongs to. The key of that field
    // depends on the party: invoice 4808 of a client is sent as saleId: 4808, of a supplier as
    // purchaseId: 4808. Under the wrong key the number would point to a different kind of record.
    return this.adjust({
      [this.party.pick('saleId', 'purchaseId')]: invoiceId,
      type,
      note: this.texts.instant(type === 'FX_DIFFERENCE' ? 'fxDiffNote' : writeOffNote),
      effectiveDate: utcDay(),
    });
  }

  /** As it stands now, whoever has paid or changed it meanwhile. */
  invoice(invoiceId: number): Observable<Sale | Purchase> {
    // Sales and purchases are looked up at different services, so an invoice id means something
    // only together with the party.
    return this.party.isClient()
      ? this.sales.getById(invoiceId)
      : this.purchases.getById(invoiceId);
  }

  openInvoices(): Observable<OpenInvoices> {
    const { kind, partyId } = this.party.input();
    if (kind === 'SUPPLIER') {
      // Each purchase is paired with its purchaseDate, because sales and purchases keep their date
      // under different names and openRows needs one.
      return this.purchases.getUnpaidForSupplier(partyId).pipe(
        map((purchases) => ({
          rows: openRows(purchases.map((each) => [each, each.purchaseDate])),
          truncated: false,
        })),
      );
    }
    // One call asks for one payment status, so unpaid and partly paid sales take two. Both ask for
    // the first page, newest first: if there are more than 50, it is the oldest that are left out.
    const salesThatAre = (status: 'UNPAID' | 'PARTIAL') =>
      this.sales.getSales(
        0,
        UNPAID_INVOICES_LIMIT,
        null,
        null,
        null,
        'date',
        'desc',
        partyId,
        status,
      );
    // forkJoin waits for both pages and fails if either fails, so half a list is not passed off as
    // the whole. The limit is checked per page: 50 unpaid and 50 partly paid sales give truncated
    // false, 51 in either status give true. totalElements is the server's count, taken before the
    // filter on status and type, so rows.length cannot stand in for it.
    return forkJoin([salesThatAre('UNPAID'), salesThatAre('PARTIAL')]).pipe(
      map((pages) => ({
        rows: openRows(
          pages
            .flatMap(({ content }) => content)
            .filter(({ status, type }) => status === 'ACTIVE' && type === 'SALE')
            .map((sale) => [sale, sale.saleDate]),
        ),
        truncated: pages.some(({ totalElements }) => totalElements > UNPAID_INVOICES_LIMIT),
      })),
    );
  }
}

/**
 * Merges the invoices into one list, newest first. The sort is needed even though the server
 * sorts: the client's two pages arrive one behind the other, so an old unpaid sale would otherwise
 * stand above a newer partly paid one. An earlier date gives 1 and moves down; equal dates give 0
 * and keep the order they came in. Invoices with nothing remaining are dropped, and an empty input
 * gives an empty list. The sort works in place, but on the array made by map, so the caller's
 * stays as it was.
 */
function openRows(invoices: readonly [Sale | Purchase, DateTime][]): UnpaidInvoiceRow[] {
  return invoices
    .map(([invoice, date]) => ({ ...linkedInvoiceOf(invoice), date }))
    .filter(({ remaining }) => remaining > PAID)
    .sort((a, b) => (a.date === b.date ? 0 : a.date < b.date ? 1 : -1));
}

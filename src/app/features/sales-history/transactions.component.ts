/*
 * Runs the page of past sales: it holds the filters, loads the list page by page and starts what
 * can be done with a row. The filter signals are read when the list loads, so a change takes
 * effect through `onFilterChange`. Printing, paying, editing, returning and cancelling are left to
 * helper objects, which get this component as their `ListPage` and use it to reload the list or
 * report an error. The methods that open the money, edit, return and cancel dialogs first ask the
 * shift notice whether it stops them.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import {
  ArrowDown,
  ArrowUp,
  Ban,
  FileDown,
  FileText,
  HandCoins,
  History,
  Pencil,
  Printer,
  Search,
  Undo2,
} from 'lucide';
import { catchError, of } from 'rxjs';

import { ClientConfigService } from '../../core/config/client-config.service';
import { ClientService } from '../../core/data/client.service';
import { PaymentService } from '../../core/data/payment.service';
import { dateText } from '../../core/days/days';
import type { Period } from '../../core/days/period-range';
import { accountsTexts } from '../../core/i18n/accounts-texts';
import { catalogueTexts } from '../../core/i18n/catalogue-texts';
import { addTexts } from '../../core/i18n/dictionary';
import { posTexts } from '../../core/i18n/pos-texts';
import { printingTexts } from '../../core/i18n/printing-texts';
import { salesHistoryTexts } from '../../core/i18n/sales-history-texts';
import { TranslationService } from '../../core/i18n/translation.service';
import { CurrencyService } from '../../core/money/currency.service';
import { returnedState } from '../../core/money/payment-status';
import type { Sale } from '../../core/records/sales';
import type { Day, PaymentStatus } from '../../core/records/values';
import { SaleService } from '../../core/sales/sale.service';
import { PermissionsService } from '../../core/session/permissions.service';
import { asFigure, asName } from '../../core/text/direction';
import { ShiftNoticeComponent } from '../../shell/shift/shift-notice.component';
import { AmountComponent } from '../../ui/amount/amount.component';
import { BannerComponent } from '../../ui/banner/banner.component';
import { FieldComponent } from '../../ui/field/field.component';
import { TextDirective } from '../../ui/form/text.directive';
import { IconDirective } from '../../ui/icon/icon.directive';
import { DayRangeComponent } from '../../ui/list/day-range/day-range.component';
import { ListFrameComponent } from '../../ui/list/list-frame/list-frame.component';
import { PagedList } from '../../ui/list/paged-list';
import { RowMenuComponent } from '../../ui/list/row-menu/row-menu.component';
import { MoneyInPipe, MoneyOfPipe } from '../../ui/pipes/money.pipes';
import { AccountLedgerComponent } from '../accounts/ledger-dialog/account-ledger.component';
import { InvoiceModalComponent } from '../accounts/ledger-dialog/papers/invoice-modal.component';
import { CancelDocumentDialogComponent } from '../documents/cancel-document-dialog/cancel-document-dialog.component';
import { DocumentCancelling } from '../documents/cancel-document-dialog/document-cancelling';
import type { ListPage } from '../documents/dialog-booking';
import { DocumentPaying } from '../documents/document-paying';
import { EditSaleModalComponent } from './edit-sale-modal/edit-sale-modal.component';
import { SaleEditing } from './edit-sale-modal/sale-editing';
import { HistoryModalComponent } from './history-modal/history-modal.component';
import { GoodsReturning } from '../documents/return-goods-dialog/goods-returning';
import { ReturnGoodsDialogComponent } from '../documents/return-goods-dialog/return-goods-dialog.component';
import { SaleLinesComponent } from './sale-lines/sale-lines.component';
import { SalePapers } from './sale-papers';
import { SalePaymentComponent } from './sale-payment/sale-payment.component';
import { SalePaymentsComponent } from './sale-payments/sale-payments.component';
import {
  saleCancelRequests,
  saleCancelWording,
  saleFacts,
  saleReturnRequests,
} from './sale-requests';
import { editButtonTitle, isOwed, isStandingSale } from './sale-state';

// Registers the texts when the module is loaded, ahead of the first translation the page asks for.
addTexts(accountsTexts, catalogueTexts, posTexts, printingTexts, salesHistoryTexts);

/**
 * Serves the request and the numbers in `range` alike; the two must agree or the range shown would
 * be wrong.
 */
const PAGE_SIZE = 10;

/** Past sales and returns: found, printed, paid, corrected, taken back, cancelled. */
@Component({
  selector: 'app-transactions',
  imports: [
    AccountLedgerComponent,
    AmountComponent,
    BannerComponent,
    CancelDocumentDialogComponent,
    DayRangeComponent,
    EditSaleModalComponent,
    FieldComponent,
    HistoryModalComponent,
    IconDirective,
    InvoiceModalComponent,
    ListFrameComponent,
    MoneyInPipe,
    MoneyOfPipe,
    ReturnGoodsDialogComponent,
    RowMenuComponent,
    SaleLinesComponent,
    SalePaymentComponent,
    SalePaymentsComponent,
    ShiftNoticeComponent,
    TextDirective,
  ],
  templateUrl: './transactions.component.html',
  styleUrl: './transactions.component.css',
})
export class TransactionsComponent implements ListPage {
  protected readonly icons = {
    arrowDown: ArrowDown,
    arrowUp: ArrowUp,
    ban: Ban,
    fileDown: FileDown,
    fileText: FileText,
    handCoins: HandCoins,
    history: History,
    pencil: Pencil,
    printer: Printer,
    search: Search,
    undo2: Undo2,
  };

  private readonly sales = inject(SaleService);
  private readonly permissions = inject(PermissionsService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);

  protected readonly searchQuery = signal('');
  protected readonly startDate = signal<Day | ''>('');
  protected readonly endDate = signal<Day | ''>('');
  /**
   * Kept as text and turned into a number, or null for no client, only when the list is requested.
   */
  protected readonly selectedClientId = signal('');
  protected readonly paymentStatusFilter = signal('');
  protected readonly sortBy = signal('date');
  protected readonly sortOrder = signal<'asc' | 'desc'>('desc');
  protected readonly datePresets: Period[] = ['today', 'yesterday', 'thisMonth', 'lastMonth'];
  /**
   * Sorting does not count as a filter, though `clearFilters` resets it as well.
   */
  protected readonly hasFilters = computed(
    () =>
      !!this.searchQuery() ||
      !!this.startDate() ||
      !!this.endDate() ||
      !!this.selectedClientId() ||
      !!this.paymentStatusFilter(),
  );
  private readonly clients = inject(ClientService);
  /**
   * A failed fetch gives an empty list. Without the `catchError`, reading the signal would throw
   * and the page would break over its client filter.
   */
  protected readonly allClients = toSignal(
    this.clients.getAllClients().pipe(catchError(() => of([]))),
    { initialValue: [] },
  );

  /** What went wrong in a dialog or with a paper. */
  protected readonly error = signal('');
  /**
   * Called for each page to be loaded. The details are folded first, as their row may not be on
   * the new page. Any sort other than 'amount' falls back to the date, and filters that are not
   * set go out as null where the service takes a client or a payment status.
   */
  protected readonly list = new PagedList<Sale>((page) => {
    this.expandedDetailsId.set(null);
    return this.sales.getSales(
      page,
      PAGE_SIZE,
      this.searchQuery().trim(),
      this.startDate(),
      this.endDate(),
      this.sortBy() === 'amount' ? 'amount' : 'date',
      this.sortOrder(),
      Number(this.selectedClientId()) || null,
      (this.paymentStatusFilter() || null) as PaymentStatus | null,
    );
  });
  /**
   * Pages count from 0: on page 2 with 4 rows, `first` is 2 × 10 + 1 = 21 and the text is `21-24`.
   * The end follows the rows really there, so a short last page is right too.
   */
  protected readonly range = computed(() => {
    const first = this.list.page() * PAGE_SIZE + 1;
    return `${first}-${first + this.list.rows().length - 1}`;
  });
  protected readonly expandedDetailsId = signal<number | null>(null);

  /**
   * The rights are asked once, while the component is being created, and kept in plain fields.
   */
  protected readonly showsCosts = this.permissions.hasPermission('SHOW_COSTS');
  protected readonly showsHistory = this.permissions.isAdmin();
  protected readonly canEdit = this.permissions.hasPermission('EDIT_SALE');
  protected readonly canReturn = this.permissions.hasPermission('RETURN_SALE');
  protected readonly canCancel = this.permissions.hasPermission('CANCEL_SALE');
  private readonly clientLedgerEnabled =
    inject(ClientConfigService).isFeatureEnabled('clientLedger');
  /**
   * Being a view query it can't be read before the view exists; the methods below read it only
   * when they are called to open a dialog.
   */
  private readonly shiftNotice = viewChild.required(ShiftNoticeComponent);

  /**
   * The helpers are created in field initialisers because some of them call `inject` themselves,
   * which works only while the component is being constructed.
   */
  protected readonly papers = new SalePapers(this);
  /**
   * For a sale without a client the callback returns null, so there is no fetch.
   */
  protected readonly paying = new DocumentPaying<Sale>(
    ({ clientId }) => (clientId ? this.clients.getClientById(clientId) : null),
    'errorLoadingClients',
    this,
  );
  protected readonly editing = new SaleEditing(this);
  /**
   * Uses `this.sales`, which therefore has to be declared further up, as fields are set in the
   * order they are written.
   */
  protected readonly returning = new GoodsReturning(saleReturnRequests(this.sales), this);
  protected readonly cancelling = new DocumentCancelling(
    saleCancelRequests(this.sales, inject(PaymentService)),
    this,
  );
  protected readonly cancelWording = saleCancelWording;
  protected readonly historyEntityId = signal<number | null>(null);

  /**
   * Plain functions held as fields, since a template reaches only members of its component.
   */
  protected readonly returnedState = returnedState;
  protected readonly isStandingSale = isStandingSale;
  protected readonly editButtonTitle = editButtonTitle;

  constructor() {
    // The first load waits for the constructor body, when all fields are set: the loader writes to
    // `expandedDetailsId`, which is declared after the list.
    this.list.load();
  }

  /**
   * Part of `ListPage`: the helpers call it after a change has been booked. It loads the list
   * without going back to the first page, unlike `onFilterChange`.
   */
  reload(): void {
    this.error.set('');
    this.list.load();
  }

  /**
   * Also part of `ListPage`. Helpers call it with an empty text as well, to take away an old
   * message before they start something new.
   */
  report(error: string): void {
    this.error.set(error);
  }

  // Finding

  protected onFilterChange(): void {
    this.error.set('');
    // A new filter can leave fewer pages than before, so the search starts over and does not keep
    // the current page number.
    this.list.first();
  }

  protected toggleSortOrder(): void {
    this.sortOrder.update((order) => (order === 'asc' ? 'desc' : 'asc'));
    this.onFilterChange();
  }

  /**
   * Sets all the signals first and loads once at the end. The argument lets a caller put a search
   * in place of the old one without a second request.
   */
  protected clearFilters(search = ''): void {
    this.searchQuery.set(search);
    this.startDate.set('');
    this.endDate.set('');
    this.selectedClientId.set('');
    this.paymentStatusFilter.set('');
    this.sortBy.set('date');
    this.sortOrder.set('desc');
    this.onFilterChange();
  }

  /** With its sign the number finds the document alone, and no telephone that holds the same digits. */
  protected goToReturn({ returnIds }: Sale): void {
    // The other filters have to go as well, since a period or a client left in place could hide
    // the return. With 57 as the first id the search becomes `#57`.
    this.clearFilters(`#${returnIds[0]}`);
  }

  // The rows

  protected formatDate({ saleDate }: Sale): string {
    return dateText(saleDate, 'dateTime', '-');
  }

  /** Where there is no room for the lines. */
  protected goodsOf({ items }: Sale): string {
    // The name typed for an item takes precedence over the product's; `asName` is applied to each
    // one before they are joined, not to the finished line.
    return (items ?? [])
      .map(({ customName, productName }) => asName(customName || productName))
      .join(' · ');
  }

  protected amountReturned(sale: Sale): string {
    const code = sale.currencyMode ?? this.money.getBaseCurrency();
    // `returnedAmount` is converted before it is formatted in the sale's currency; a missing one
    // counts as 0.
    const amount = this.money.toDocument(sale.returnedAmount ?? 0, sale);
    const label = this.texts.instant('amountReturned');
    return `${label}: ${this.money.formatInCurrency(amount, code)}`;
  }

  protected toggleDetails({ id }: Sale): void {
    // One id is kept, so opening the details of a sale folds those of another, and a second click
    // on the same sale folds its own.
    this.expandedDetailsId.update((expanded) => (expanded === id ? null : id));
  }

  protected canRecordPayment(sale: Sale): boolean {
    // `isOwed` asks for a sale that is neither a return nor cancelled, has a client, is UNPAID or
    // PARTIAL, and has more than 0.0001 remaining. A leftover of 0.00005 from a conversion
    // therefore offers no payment.
    return this.clientLedgerEnabled && isOwed(sale);
  }

  // What is done with a sale

  protected openPaymentModal(sale: Sale): void {
    if (!this.shiftNotice().stops()) this.paying.open(sale);
  }

  protected openEditModal(sale: Sale): void {
    // The sale's own `editable` flag is checked here too, so a blocked sale is not opened even if
    // the call gets through.
    if (!this.shiftNotice().stops() && sale.editable) this.editing.open(sale);
  }

  protected openReturnModal(sale: Sale): void {
    if (!this.shiftNotice().stops()) this.returning.open(sale);
  }

  protected openCancelModal(sale: Sale): void {
    // The date of the sale goes along, as the dialog's wording distinguishes a cancellation on
    // another day.
    if (!this.shiftNotice().stops()) this.cancelling.open(sale, sale.saleDate);
  }

  protected factsOf(sale: Sale) {
    return saleFacts(sale, this.money, this.texts);
  }

  protected subtitleOf({ id }: Sale): string {
    // The sign and the number go through `asFigure` together, so they stay in one piece beside
    // right-to-left text.
    return `${this.texts.instant('transactionId')}: ${asFigure(`#${id}`)}`;
  }
}

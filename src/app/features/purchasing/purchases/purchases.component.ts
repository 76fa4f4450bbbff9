/*
 * Runs the list of purchases and the dialogs opened from it. The filter signals supply both the
 * paged list and the sum of purchases, and after a change each is asked for again explicitly.
 * Returning, cancelling and paying report back to the page, which then loads anew or shows the
 * error. A recorded purchase refreshes list, sum and drafts. Correcting, paying, returning and
 * cancelling must first get past the shift notice, and all of these but paying then need the PIN.
 */
import { Component, computed, DestroyRef, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Ban, Barcode, Eye, FileDown, HandCoins, Pencil, Plus, Printer, Undo2, X } from 'lucide';
import { catchError, combineLatest, map, of, startWith, Subject, switchMap } from 'rxjs';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { PaymentService } from '../../../core/data/payment.service';
import { PurchaseService } from '../../../core/data/purchase.service';
import { SupplierService } from '../../../core/data/supplier.service';
import { dateText } from '../../../core/days/days';
import { PurchaseDraftService } from '../../../core/drafts/purchase-draft.service';
import { accountsTexts } from '../../../core/i18n/accounts-texts';
import { catalogueTexts } from '../../../core/i18n/catalogue-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { posTexts } from '../../../core/i18n/pos-texts';
import { printingTexts } from '../../../core/i18n/printing-texts';
import { purchasingTexts } from '../../../core/i18n/purchasing-texts';
import { salesHistoryTexts } from '../../../core/i18n/sales-history-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { returnedState } from '../../../core/money/payment-status';
import { NotificationService } from '../../../core/notifications/notification.service';
import { PinService } from '../../../core/pin/pin.service';
import type { Purchase, PurchaseDraft } from '../../../core/records/purchases';
import type { Day } from '../../../core/records/values';
import { LostEntries } from '../../../core/server/lost-entries';
import { asFigure } from '../../../core/text/direction';
import { foldText } from '../../../core/text/fold-text';
import type { LabelPrintItem } from '../../../printing/labels/label-page';
import { PrintBarcodesModalComponent } from '../../../printing/labels/print-barcodes-modal.component';
import { ReceiptPrintService } from '../../../printing/receipt-print.service';
import { QuickActionsService } from '../../quick-actions/quick-actions.service';
import { ShiftNoticeComponent } from '../../../shell/shift/shift-notice.component';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { DayRangeComponent } from '../../../ui/list/day-range/day-range.component';
import { FinderComponent } from '../../../ui/list/finder/finder.component';
import { ListFrameComponent } from '../../../ui/list/list-frame/list-frame.component';
import { PagedList } from '../../../ui/list/paged-list';
import { RowMenuComponent } from '../../../ui/list/row-menu/row-menu.component';
import { PaymentChipComponent } from '../../../ui/payment-chip/payment-chip.component';
import { MoneyInPipe, MoneyOfPipe } from '../../../ui/pipes/money.pipes';
import { TimedText } from '../../../ui/timed-text/timed-text';
import { AccountLedgerComponent } from '../../accounts/ledger-dialog/account-ledger.component';
import { CancelDocumentDialogComponent } from '../../documents/cancel-document-dialog/cancel-document-dialog.component';
import { DocumentCancelling } from '../../documents/cancel-document-dialog/document-cancelling';
import type { ListPage } from '../../documents/dialog-booking';
import { DocumentPaying } from '../../documents/document-paying';
import { GoodsReturning } from '../../documents/return-goods-dialog/goods-returning';
import { ReturnGoodsDialogComponent } from '../../documents/return-goods-dialog/return-goods-dialog.component';
import { PurchaseGoods } from '../purchase-goods.service';
import { barcodeItemsFor } from '../purchase-labels';
import {
  purchaseCancelRequests,
  purchaseCancelWording,
  purchaseFacts,
  purchaseReturnRequests,
} from '../purchase-requests';
import {
  effectivePaymentStatus,
  isCancellationRefundLeg,
  isOwed,
  isStanding,
} from '../purchase-state';
import { DraftBannerComponent } from './draft-banner/draft-banner.component';
import { PurchaseDetailComponent } from './purchase-detail/purchase-detail.component';
import { PurchaseEntryDialogComponent } from './purchase-entry-dialog/purchase-entry-dialog.component';

// Runs once when the module is loaded, before any component below is created, so the texts are
// there for the first rendering.
addTexts(
  accountsTexts,
  catalogueTexts,
  posTexts,
  printingTexts,
  purchasingTexts,
  salesHistoryTexts,
);

const PAGE_SIZE = 20;
const NOTICE_MS = 4000;

/** What the open entry is for: a new purchase, an unfinished one, or one to correct. */
interface Entry {
  /**
   * At most one of the two is set; with both null the entry is a new, empty purchase.
   */
  editSource: Purchase | null;
  draft: PurchaseDraft | null;
}

/**
 * The null id stands for all suppliers, the same value that the filter holds when none is chosen.
 */
interface SupplierChoice {
  id: number | null;
  name: string;
}

/** Goods received from suppliers: entered, found, paid, corrected, sent back, cancelled. */
@Component({
  selector: 'app-purchases',
  imports: [
    AccountLedgerComponent,
    AmountComponent,
    BannerComponent,
    CancelDocumentDialogComponent,
    DayRangeComponent,
    DraftBannerComponent,
    FieldComponent,
    FinderComponent,
    IconDirective,
    ListFrameComponent,
    MoneyInPipe,
    MoneyOfPipe,
    PaymentChipComponent,
    PrintBarcodesModalComponent,
    PurchaseDetailComponent,
    PurchaseEntryDialogComponent,
    ReturnGoodsDialogComponent,
    RowMenuComponent,
    ShiftNoticeComponent,
  ],
  templateUrl: './purchases.component.html',
  styleUrl: './purchases.component.css',
})
export class PurchasesComponent implements ListPage {
  protected readonly icons = {
    ban: Ban,
    barcode: Barcode,
    eye: Eye,
    fileDown: FileDown,
    handCoins: HandCoins,
    pencil: Pencil,
    plus: Plus,
    printer: Printer,
    undo2: Undo2,
    x: X,
  };

  /**
   * Field initialisers run from top to bottom and some below call these services at once, as the
   * supplier list does, so the injections have to stay above them.
   */
  private readonly purchases = inject(PurchaseService);
  private readonly supplierService = inject(SupplierService);
  private readonly money = inject(CurrencyService);
  private readonly goods = inject(PurchaseGoods);
  private readonly pin = inject(PinService);
  private readonly printing = inject(ReceiptPrintService);
  private readonly notifications = inject(NotificationService);
  private readonly drafts = inject(PurchaseDraftService);
  protected readonly texts = inject(TranslationService);

  protected readonly filterSupplierId = signal<number | null>(null);
  protected readonly startDate = signal<Day | ''>('');
  protected readonly endDate = signal<Day | ''>('');
  protected readonly supplierSearchText = signal('');
  /**
   * A failed request becomes an empty list, which leaves the choice of all suppliers usable.
   * Uncaught, the error would be thrown again at each read of the signal.
   */
  private readonly suppliers = toSignal(
    this.supplierService.getAll().pipe(catchError(() => of([]))),
    { initialValue: [] },
  );
  /**
   * Empty while no supplier is chosen, and also until the suppliers have arrived.
   */
  private readonly selectedSupplierName = computed(
    () => this.suppliers().find(({ id }) => id === this.filterSupplierId())?.name ?? '',
  );
  /**
   * With Nile chosen and its full name in the field, the whole list is offered, so another
   * supplier can be picked without emptying the field first. Shortened to Nil, it becomes a
   * search.
   */
  protected readonly filteredSuppliers = computed<readonly SupplierChoice[]>(() => {
    const search = foldText(this.supplierSearchText());
    const all = [{ id: null, name: this.texts.instant('allSuppliers') }, ...this.suppliers()];
    // The name of the chosen one stands in the field; it searches for nothing.
    if (!search || search === foldText(this.selectedSupplierName())) return all;
    // The entry for all suppliers is not among the matches; it comes back when the field is
    // emptied.
    return this.suppliers().filter(({ name }) => foldText(name).includes(search));
  });

  /** What went wrong in a dialog. */
  protected readonly error = signal('');
  /**
   * The filters are read inside the callback, at the moment a page is asked for, so a load uses
   * what is set by then.
   */
  protected readonly list = new PagedList<Purchase>((page) =>
    this.purchases
      .getAll(page, PAGE_SIZE, this.filterSupplierId(), this.startDate(), this.endDate())
      .pipe(
        map((reply) => {
          // The server has already cut the page when these rows are dropped, so a page can show
          // fewer than 20.
          const content = reply.content.filter((row) => !isCancellationRefundLeg(row));
          // The total is lowered by what this page hides: 20 rows with 2 hidden and a total of 45
          // leave 18 rows and a total of 43.
          const hidden = reply.content.length - content.length;
          return { ...reply, content, totalElements: Math.max(reply.totalElements - hidden, 0) };
        }),
      ),
  );

  /**
   * Asks for the sum again when currency and rate are unchanged; a change of either does so by
   * itself. The startWith below is needed because combineLatest waits for a first value from each
   * source. A failed request yields null and leaves the stream alive for the next one.
   */
  private readonly totalAsked = new Subject<void>();
  /** In the display currency, whatever the days; null while nobody knows. */
  protected readonly totalPurchasesAmount = toSignal(
    combineLatest([
      this.money.mode$,
      this.money.rate$,
      this.totalAsked.pipe(startWith(undefined)),
    ]).pipe(
      switchMap(([mode, rate]) =>
        this.purchases
          .getTotalAmount(this.filterSupplierId(), mode, rate)
          .pipe(catchError(() => of(null))),
      ),
    ),
    { initialValue: null },
  );

  protected readonly supplierLedgerEnabled =
    inject(ClientConfigService).isFeatureEnabled('supplierLedger');
  /**
   * Reading it before the view exists throws, so nothing that the constructor runs at once may use
   * it.
   */
  private readonly shiftNotice = viewChild.required(ShiftNoticeComponent);

  /**
   * Null while no entry is open, which is also what allows a new one to start.
   */
  protected readonly entry = signal<Entry | null>(null);
  /** Read when the page opens and whenever an entry has closed. */
  protected readonly unfinished = signal(this.drafts.list());
  protected readonly draftToast = new TimedText();

  protected readonly selectedPurchase = signal<Purchase | null>(null);
  protected readonly printBarcodeItems = signal<readonly LabelPrintItem[] | null>(null);
  /**
   * Bought for cash, a purchase has no supplier to fetch, and null is given instead of a request.
   * The reload passed here loads the list alone and leaves the sum as it is.
   */
  protected readonly paying = new DocumentPaying<Purchase>(
    ({ supplierId }) => (supplierId ? this.supplierService.getById(supplierId) : null),
    'errorLoadingSuppliers',
    { reload: () => this.list.load(), report: (error) => this.report(error) },
  );
  /**
   * The page passes itself to this and to the cancelling below, which is why reload and report are
   * public.
   */
  protected readonly returning = new GoodsReturning(purchaseReturnRequests(this.purchases), this);
  protected readonly cancelling = new DocumentCancelling(
    purchaseCancelRequests(this.purchases, inject(PaymentService)),
    this,
  );
  protected readonly cancelWording = purchaseCancelWording;

  protected readonly returnedState = returnedState;
  protected readonly isStanding = isStanding;
  protected readonly effectivePaymentStatus = effectivePaymentStatus;

  constructor() {
    this.list.load();
    // Needed for the product names in the draft banners and for barcodes that a packaging lacks.
    // The promise can be dropped because a failed load ends in the service's own state.
    void this.goods.load();
    // List and sum follow at once, while the drafts are read one turn later, when the other
    // handlers of the same event have run.
    this.purchases.recorded$.pipe(takeUntilDestroyed()).subscribe(() => {
      this.reload();
      // One whose answer came late is no longer unfinished.
      setTimeout(() => this.refreshDraftBanners());
    });
    inject(LostEntries)
      .changes$.pipe(takeUntilDestroyed())
      .subscribe(() => {
        // Only the sum and the drafts are read again here; the list is not reloaded.
        this.totalAsked.next();
        this.refreshDraftBanners();
      });
    const newPurchase = inject(QuickActionsService).on('newPurchase', () => this.openAddModal());
    // This subscription is ended by hand, since it does not come from a piped stream. Left open,
    // the quick action would go on opening entries on a page that is gone.
    inject(DestroyRef).onDestroy(() => newPurchase.unsubscribe());
  }

  reload(): void {
    this.error.set('');
    this.list.load();
    this.totalAsked.next();
  }

  /**
   * The message stays until the next reload or change of filter clears it.
   */
  report(error: string): void {
    this.error.set(error);
  }

  // Finding

  protected onFilterChange(): void {
    this.error.set('');
    // Back to the first page, as a narrower filter may not have as many pages as the one now open.
    this.list.first();
  }

  /**
   * The name written into the field must be exactly that of the supplier, by which the choices
   * tell it from a search. For all suppliers the field is emptied, or its label would be searched
   * for.
   */
  protected selectSupplierFilter({ id, name }: SupplierChoice): void {
    this.filterSupplierId.set(id);
    this.supplierSearchText.set(id === null ? '' : name);
    this.onFilterChange();
    // The sum depends on the supplier but not on the days, so it is asked for here and not in the
    // shared filter handler.
    this.totalAsked.next();
  }

  /**
   * Clears the days and keeps the supplier, which is why the sum need not be asked for again.
   */
  protected clearFilters(): void {
    this.startDate.set('');
    this.endDate.set('');
    this.onFilterChange();
  }

  // The rows

  protected formatDate({ purchaseDate }: Purchase): string {
    return `${dateText(purchaseDate, 'date', '—')} ${dateText(purchaseDate, 'clock')}`;
  }

  protected formatTotalPurchases(amount: number): string {
    return this.money.formatInMode(amount, true);
  }

  protected amountReturned({ returnedAmount }: Purchase): string {
    return `${this.texts.instant('amountReturned')}: ${this.money.formatBase(returnedAmount)}`;
  }

  protected paidPart(purchase: Purchase): string {
    // In every other state there is no part to show, and the text is empty.
    if (effectivePaymentStatus(purchase) !== 'PARTIAL') return '';
    const { currencyMode, totalAmount, paidAmount } = purchase;
    const code = currencyMode ?? this.money.getBaseCurrency();
    // What was paid is kept in the base currency and the total in the purchase's own. Converting
    // the first puts both sides of the slash in one currency.
    const paid = this.money.toDocument(paidAmount ?? 0, purchase);
    const format = (amount: number) => this.money.formatInCurrency(amount, code);
    return `${format(paid)} / ${format(totalAmount)}`;
  }

  /**
   * The same rule as in the detail dialog, but judged by the row as it was listed.
   */
  protected canRecordPayment(purchase: Purchase): boolean {
    return this.supplierLedgerEnabled && isOwed(purchase);
  }

  /**
   * Until the goods have loaded, a line whose packaging has no barcode gets no label, for the
   * product's own cannot be looked up.
   */
  protected barcodeItemsFor(purchase: Purchase): LabelPrintItem[] {
    return barcodeItemsFor(purchase, (id) => this.goods.product(id));
  }

  // Entering

  protected openAddModal(): void {
    // The quick action can arrive while an entry is open. Without this check it would replace that
    // entry, and a correction would turn into a new purchase.
    if (!this.entry()) this.entry.set({ editSource: null, draft: null });
  }

  protected resumeDraft(draft: PurchaseDraft): void {
    this.entry.set({ editSource: null, draft });
  }

  protected async openEditModal(purchase: Purchase): Promise<void> {
    // The shift is checked before the PIN, so nobody types one for a step that is then stopped.
    if (this.shiftNotice().stops()) return;
    if (await this.isGranted('pinRequiredEditPurchase')) {
      this.entry.set({ editSource: purchase, draft: null });
    }
  }

  protected closeAddModal(): void {
    // Has to be read before the next line empties the entry.
    const isNew = !this.entry()?.editSource;
    this.entry.set(null);
    // A refused correction was made of what is no longer so.
    if (!isNew) this.list.load();
    // Taken before the timeout, so that a draft written while the form closes is not older than
    // this.
    const closedAt = new Date().toISOString();
    // The entry keeps what was typed as it goes.
    setTimeout(() => {
      this.refreshDraftBanners();
      // Both times must be ISO texts in UTC of the same form, because they are compared as text.
      // Closed at 10:00:00.000Z, a draft of 09:58:00.000Z is an earlier one, while one of
      // 10:00:00.004Z belongs to this entry and brings up the notice.
      const isKept = this.unfinished().some(({ savedAt }) => savedAt >= closedAt);
      if (isNew && isKept) {
        this.draftToast.show(this.texts.instant('draftSavedToast'), 'info', NOTICE_MS);
      }
    });
  }

  /**
   * The list of drafts is a snapshot in a signal, so whatever may have changed the drafts has to
   * call this.
   */
  protected refreshDraftBanners(): void {
    this.unfinished.set(this.drafts.list());
  }

  // What is done with a purchase

  protected openPaymentModal(purchase: Purchase): void {
    // The selected purchase is let go first, even if the shift then stops the payment.
    this.selectedPurchase.set(null);
    if (!this.shiftNotice().stops()) this.paying.open(purchase);
  }

  protected async openReturnModal(purchase: Purchase): Promise<void> {
    if (this.shiftNotice().stops()) return;
    // Sending goods back asks for the PIN under the same title as cancelling does.
    if (await this.isGranted('pinRequiredCancelPurchase')) this.returning.open(purchase);
  }

  protected async openCancelModal(purchase: Purchase): Promise<void> {
    if (this.shiftNotice().stops()) return;
    if (await this.isGranted('pinRequiredCancelPurchase')) {
      // The purchase's own date goes along because a cancellation can be dated back to it.
      this.cancelling.open(purchase, purchase.purchaseDate);
    }
  }

  /** Whoever turns back at the PIN pad has changed their mind. */
  private isGranted(
    titleKey: 'pinRequiredEditPurchase' | 'pinRequiredCancelPurchase',
  ): Promise<boolean> {
    // Every rejection becomes false, so the callers need no try block and simply stop without a
    // message.
    return this.pin.requirePin(titleKey).then(
      () => true,
      () => false,
    );
  }

  protected async printPurchaseInvoice(purchase: Purchase): Promise<void> {
    this.tellUnlessPrinted(await this.printing.printPurchase(purchase));
  }

  protected async savePurchaseInvoiceAsPdf(purchase: Purchase): Promise<void> {
    this.tellUnlessPrinted(await this.printing.savePurchaseAsPdf(purchase));
  }

  /**
   * Printing and saving as PDF both end here: success stays silent, and a failure gives a passing
   * warning that leaves the page's error as it was.
   */
  private tellUnlessPrinted(isPrinted: boolean): void {
    if (isPrinted) return;
    this.notifications.showToast(this.texts.instant('printReceiptFailed'), 'warning');
  }

  /**
   * Supplies the currency and language services, which a template could not pass on itself because
   * the first is private.
   */
  protected factsOf(purchase: Purchase) {
    return purchaseFacts(purchase, this.money, this.texts);
  }

  protected subtitleOf({ id }: Purchase): string {
    return `${this.texts.instant('purchase')}: ${asFigure(`#${id}`)}`;
  }
}

import type { HttpErrorResponse } from '@angular/common/http';
import { computed, DestroyRef, inject, signal } from '@angular/core';
import { Subject } from 'rxjs';

import type { SaleCatalogue } from '../../../core/goods/sale-catalogue';
import { ClientConfigService } from '../../../core/config/client-config.service';
import { ShiftService } from '../../../core/data/shift.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { calendarDayKey } from '../../../core/days/days';
import { stockChangesAfter } from '../../../core/goods/stock-limits';
import { CurrencyService } from '../../../core/money/currency.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { SaleRequest } from '../../../core/records/sales';
import { isStockRefusal, saleRefusalText, stockToldBy } from '../../../core/sales/sale-refusal';
import { SaleService } from '../../../core/sales/sale.service';
import { AuthService } from '../../../core/session/auth.service';
import type { HeldCarts } from './held-carts';
import type { CartState, SaleCart } from './sale-cart';
import type { SaleCurrency } from './sale-currency';
import type { SalePayment } from './sale-payment';
import type { SalePrices } from './sale-prices';
import { saleRequest } from './sale-request';
import type { SaleResult } from './sale-result';
import type { SaleStock } from './sale-stock';
import { type SaleSummary, summaryLine } from './sale-summary';

/** Goods that would be sold for less than they cost. Amounts are in the base currency. */
interface SalePriceOutlier {
  lineId: number;
  productName: string;
  packagingName: string;
  cost: number;
  unitPrice: number;
}

/** From the cart to the sale: checks, confirmation, sending, and what comes back. */
export class SaleCheckout {
  private readonly texts = inject(TranslationService);
  private readonly currency = inject(CurrencyService);
  private readonly config = inject(ClientConfigService);
  private readonly shifts = inject(ShiftService);
  private readonly sales = inject(SaleService);
  private readonly notifications = inject(NotificationService);
  private readonly auth = inject(AuthService);

  readonly shiftsEnabled = computed(() => this.config.isFeatureEnabled('shifts'));
  /** Most likely none is open: the notice has its place before the server has said so. */
  readonly mayLackShift = computed(() => this.shiftsEnabled() && !this.shifts.activeShift());
  /** The server has said whether a shift is open; until then nobody is told to open one. */
  private readonly isShiftKnown = signal(false);
  readonly noShiftBlock = computed(() => this.isShiftKnown() && this.mayLackShift());

  /** The one message of the screen; a new refusal replaces it. */
  readonly error = signal<string | null>(null);
  readonly showConfirmationModal = signal(false);
  readonly salePriceOutliers = signal<readonly SalePriceOutlier[]>([]);
  /** How many sales are on their way. The cart on the screen is the next customer's by then. */
  private readonly underWay = signal(0);
  readonly loading = computed(() => this.underWay() > 0);

  /** A sale was made; its card is up. */
  readonly completed = new Subject<void>();
  /** There is less than the cart holds, and the figures on the screen say so by now. */
  readonly stockRefused = new Subject<void>();

  /** The lines as they would be sold now. */
  readonly saleSummary = computed<SaleSummary>(() => {
    const items = this.cart
      .lines()
      .filter(({ productId }) => productId !== null)
      .map((line) => summaryLine(line, this.stock, this.prices));
    return { items, total: this.prices.calculateTotal() };
  });

  readonly modalPricesInvalid = computed(() => {
    const { items } = this.saleSummary();
    return items.length === 0 || items.some(({ displayUnitPrice }) => displayUnitPrice === null);
  });

  private isLeft = false;

  constructor(
    private readonly cart: SaleCart,
    private readonly catalogue: SaleCatalogue,
    private readonly stock: SaleStock,
    private readonly prices: SalePrices,
    private readonly payment: SalePayment,
    private readonly heldCarts: HeldCarts,
    private readonly saleCurrency: SaleCurrency,
    private readonly result: SaleResult,
    /** The cashier is at something that a refused sale must not interrupt. */
    private readonly isBusy: () => boolean,
  ) {
    inject(DestroyRef).onDestroy(() => (this.isLeft = true));
    this.readShift();
  }

  private readShift(): void {
    const known = () => this.isShiftKnown.set(true);
    this.shifts.loadMyOpenShift().subscribe({ next: known, error: known });
  }

  // Opening and leaving the confirmation

  onSubmit(): void {
    if (this.showConfirmationModal()) return;
    // It may have been closed, or opened, on another device.
    if (this.shiftsEnabled()) this.readShift();
    this.cart.purgeEmptyRows();
    const refusal = this.whyNotOpen();
    this.error.set(refusal && this.texts.instant(refusal));
    if (refusal) return;
    this.payment.start();
    this.showConfirmationModal.set(true);
  }

  private whyNotOpen() {
    if (this.noShiftBlock()) return 'noOpenShiftError';
    if (!this.cart.hasCartLines()) return 'pleaseAddAtLeastOneItem';
    if (this.lacksRate()) return 'exchangeRateNotSetError';
    if (this.stock.hasShortLine()) return 'saleQtyExceedsStock';
    const isComplete =
      (this.cart.saleDateInput() ?? '') <= calendarDayKey(new Date()) &&
      !this.cart.lines().some((line) => this.stock.isQtyInvalid(line));
    return isComplete ? null : 'pleaseFillAllFields';
  }

  private lacksRate(): boolean {
    const products = this.cart.lines().map((line) => this.stock.getProduct(line));
    const isLacking = products.some((product) => product && !this.prices.hasRateFor(product));
    if (isLacking) void this.currency.refreshSharedRate();
    return isLacking;
  }

  closeConfirmationModal(): void {
    this.hideConfirmation();
    this.cart.changeLines((line) =>
      line.confirmedPrice === null ? line : { ...line, confirmedPrice: null },
    );
    this.payment.reset();
    this.error.set(null);
  }

  private hideConfirmation(): void {
    this.showConfirmationModal.set(false);
    this.salePriceOutliers.set([]);
  }

  /** Without a price above 0 the line goes back to the catalogue's. */
  onModalUnitPriceCommit(lineId: number, price: number | null): void {
    const confirmedPrice = this.prices.roundDisplay(price ?? 0);
    this.cart.changeLine(
      lineId,
      confirmedPrice > 0
        ? { confirmedPrice }
        : { confirmedPrice: null, sellingPriceOverride: null },
    );
  }

  // Sending

  confirmSale(sellAnyway = false): void {
    if (!this.showConfirmationModal() || this.modalPricesInvalid()) return;
    const refusal = this.whyNotSell();
    this.error.set(refusal);
    if (refusal) return;
    const outliers = sellAnyway ? [] : this.detectSalePriceOutliers();
    this.salePriceOutliers.set(outliers);
    if (outliers.length === 0) this.send(this.saleRequest());
  }

  private whyNotSell(): string | null {
    if (this.noShiftBlock()) return this.texts.instant('noOpenShiftError');
    // A client's price list may have come since.
    if (this.lacksRate()) return this.texts.instant('exchangeRateNotSetError');
    if (this.stock.hasShortLine()) return this.texts.instant('saleQtyExceedsStock');
    return (
      this.payment.saleDebtValidationError() ??
      (this.payment.roundingWithinCap() ? null : this.texts.instant('roundingCapExceeded'))
    );
  }

  confirmSalePriceWarning(): void {
    this.confirmSale(true);
  }

  cancelSalePriceWarning(): void {
    this.salePriceOutliers.set([]);
  }

  detectSalePriceOutliers(): SalePriceOutlier[] {
    const catalogueCosts = new Map(
      this.cart.lines().map((line) => [line.id, this.prices.getItemCostPrice(line)]),
    );
    // Typed prices are rounded as they are kept, those from the catalogue are not.
    const asKept = (amount: number) => this.currency.roundForBaseStorage(amount);
    return this.saleSummary().items.flatMap((line) => {
      const { lineId, productName, packagingName, unitPrice } = line;
      const cost = line.costOverride ?? catalogueCosts.get(lineId) ?? 0;
      const isOutlier = asKept(unitPrice) < asKept(cost);
      return isOutlier ? { lineId, productName, packagingName, cost, unitPrice } : [];
    });
  }

  private saleRequest(): SaleRequest {
    return saleRequest(this.cart, this.saleSummary().items, this.payment, this.currency, {
      language: this.texts.getCurrentLanguageValue(),
      shiftId: this.shiftsEnabled() ? this.shifts.activeShift()?.id : undefined,
      hasWorkers: this.config.isFeatureEnabled('commissions'),
    });
  }

  private send(request: SaleRequest): void {
    const sent = this.cart.snapshot();
    const goods = this.stock.takenGoods();
    const summary = this.saleSummary();
    const usedUp = this.result.getProductsGoingOutOfStock(summary);
    const card = this.result.cardOf(
      summary,
      this.payment.saleTotalForPaymentDisplay(),
      sent.selectedClient?.name ?? null,
    );
    this.hideConfirmation();
    this.underWay.update((count) => count + 1);
    // What is scanned from now on belongs to the next customer, in the shop's usual currency.
    this.heldCarts.startNew();
    this.saleCurrency.endTransactionCurrency();
    // Never unsubscribed: that would abort a sale that may already be booked.
    this.sales.createSale(request, sent.id).subscribe({
      next: (sale) => {
        this.underWay.update((count) => count - 1);
        this.result.show(sale, card);
        this.result.tellOutOfStock(usedUp);
        // Until the server has the sale, nobody else tells the till what is left.
        if (!('items' in sale)) this.catalogue.applyStockChanges(stockChangesAfter(goods));
        void this.catalogue.refresh();
        if (!this.isLeft) this.completed.next();
      },
      error: (failure: HttpErrorResponse) => {
        this.refuse(sent, failure);
        this.underWay.update((count) => count - 1);
      },
    });
  }

  // Refusals

  private refuse(sent: CartState, failure: HttpErrorResponse): void {
    const reason = saleRefusalText(failure, this.texts);
    const isStock = isStockRefusal(failure);
    if (isStock) console.warn('Sale refused on stock:', failure.error);
    else console.error('Error creating sale:', failure);
    if (this.isElsewhere()) {
      this.putAside(sent, reason);
    } else {
      this.takeBack(sent);
      this.error.set(reason);
      if (!isStock) this.showConfirmationModal.set(true);
      // A note was counted for the goods as they were; a debt stays one, whatever is sold instead.
      else if (!this.payment.rawShortfallExists()) this.payment.setPaidFull();
    }
    if (isStock) void this.showWhatIsLeft(failure);
  }

  /** Nobody looks at this screen any more, or somebody is already selling to the next customer. */
  private isElsewhere(): boolean {
    return (
      this.isLeft ||
      !this.auth.isAuthenticated() ||
      this.showConfirmationModal() ||
      this.underWay() > 1 ||
      this.isBusy()
    );
  }

  /** The cart waits among the held ones, and says why. */
  private putAside(sent: CartState, refusal: string): void {
    const slot = this.isLeft
      ? this.heldCarts.freeSlot()
      : this.heldCarts.freeSlot(this.cart.slot());
    this.heldCarts.hold({ ...sent, slot }, { isScreenGoing: true, refusal });
    this.notifications.showToast(refusal, 'critical');
  }

  /** The cart comes back as it was sent; what was scanned meanwhile gets a tab of its own. */
  private takeBack(sent: CartState): void {
    // In its own currency, before the screen goes back to that of the refused sale.
    const next = this.cart.snapshot();
    const hasNext = this.cart.cartHasContent();
    this.saleCurrency.setTransactionCurrency(sent.currencyMode);
    const { lines } = this.cart.snapshot();
    this.saleCurrency.bringBack(sent);
    const slot = this.heldCarts.freeSlot(sent.slot);
    if (hasNext && !this.heldCarts.hold({ ...next, slot })) {
      // Better two customers' goods in one cart than goods that nobody pays for.
      const back = this.cart.snapshot();
      this.cart.restore({ ...back, lines: [...back.lines, ...lines] });
    }
  }

  private async showWhatIsLeft(refusal: HttpErrorResponse): Promise<void> {
    this.catalogue.applyStockChanges(stockToldBy(refusal));
    this.stockRefused.next();
    await this.catalogue.pollStockChanges();
    this.stockRefused.next();
  }
}

import type { HttpErrorResponse } from '@angular/common/http';
import { computed, DestroyRef, inject, signal } from '@angular/core';
import { Subject } from 'rxjs';

import type { SaleCatalogue } from '../../../core/goods/sale-catalogue';
import { ClientConfigService } from '../../../core/config/client-config.service';
import { ShiftService } from '../../../core/data/shift.service';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { backdatedDateTime, calendarDayKey } from '../../../core/days/days';
import { errorText } from '../../../core/server/error-text';
import { roundTo } from '../../../core/numbers/numbers';
import { stockChangesAfter } from '../../../core/goods/stock-limits';
import { CurrencyService } from '../../../core/money/currency.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { SaleItemRequest, SaleRequest } from '../../../core/records/sales';
import type { ApiError } from '../../../core/records/server';
import { SaleService } from '../../../core/sales/sale.service';
import { AuthService } from '../../../core/session/auth.service';
import { RoundingSettingsService } from '../../../core/settings/rounding-settings.service';
import type { HeldCarts } from './held-carts';
import type { CartLine, CartState, SaleCart } from './sale-cart';
import type { SaleCurrency } from './sale-currency';
import type { SalePayment } from './sale-payment';
import type { SalePrices } from './sale-prices';
import type { SaleResult } from './sale-result';
import type { SaleStock } from './sale-stock';
import type { SaleSummary, SaleSummaryLine } from './sale-summary';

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
  private readonly roundingSettings = inject(RoundingSettingsService);
  private readonly notifications = inject(NotificationService);
  private readonly auth = inject(AuthService);

  readonly shiftsEnabled = computed(() => this.config.isFeatureEnabled('shifts'));
  /** The server has said whether a shift is open; until then nobody is told to open one. */
  private readonly isShiftKnown = signal(false);
  readonly noShiftBlock = computed(
    () => this.shiftsEnabled() && this.isShiftKnown() && !this.shifts.activeShift(),
  );

  /** The one message of the screen; a new refusal replaces it. */
  readonly error = signal<string | null>(null);
  readonly showConfirmationModal = signal(false);
  readonly salePriceOutliers = signal<readonly SalePriceOutlier[]>([]);
  /** A sale is on its way. The cart on the screen is the next customer's by then. */
  readonly loading = signal(false);

  /** A sale was made; its card is up. */
  readonly completed = new Subject<void>();
  /** There is less than the cart holds, and the figures on the screen say so by now. */
  readonly stockRefused = new Subject<void>();

  /** The lines as they would be sold now. */
  readonly saleSummary = computed<SaleSummary>(() => {
    const items = this.cart
      .lines()
      .filter(({ productId }) => productId !== null)
      .map((line) => this.summaryOf(line));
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
  ) {
    inject(DestroyRef).onDestroy(() => (this.isLeft = true));
    const known = () => this.isShiftKnown.set(true);
    this.shifts.loadMyOpenShift().subscribe({ next: known, error: known });
  }

  private summaryOf(line: CartLine): SaleSummaryLine {
    const product = this.stock.getProduct(line);
    const cost = line.costOverride ?? 0;
    return {
      lineId: line.id,
      productId: line.productId!,
      quantity: this.stock.readQty(line),
      productName: line.customName || product?.name || '',
      unitPrice: this.prices.getEffectivePrice(line),
      displayUnitPrice: this.prices.shownPrice(line),
      total: this.prices.calculateItemTotal(line),
      packagingId: line.packagingId,
      packagingName: this.stock.getPackagingForItem(line)?.name || product?.baseUnit || 'piece',
      customName: line.customName?.trim() || null,
      costOverride: cost > 0 ? this.prices.displayToUsd(cost) : null,
      workerId: line.workerId,
    };
  }

  // Opening and leaving the confirmation

  onSubmit(): void {
    if (this.loading() || this.showConfirmationModal()) return;
    this.cart.purgeEmptyRows();
    const refusal = this.whyNotOpen();
    this.error.set(refusal && this.texts.instant(refusal));
    if (refusal) return;
    this.payment.start(this.roundingSettings.get());
    this.showConfirmationModal.set(true);
  }

  private whyNotOpen() {
    if (this.noShiftBlock()) return 'noOpenShiftError';
    if (!this.cart.hasCartLines()) return 'pleaseAddAtLeastOneItem';
    if (this.lacksRate()) return 'exchangeRateNotSetError';
    if (this.hasShortLine()) return 'saleQtyExceedsStock';
    const isComplete =
      this.cart.saleDateInput() <= calendarDayKey(new Date()) &&
      !this.cart.lines().some((line) => this.isQtyInvalid(line));
    return isComplete ? null : 'pleaseFillAllFields';
  }

  isQtyInvalid(line: CartLine): boolean {
    return line.productId !== null && (line.quantity ?? 0) < this.stock.minQuantity(line);
  }

  private lacksRate(): boolean {
    const products = this.cart.lines().map((line) => this.stock.getProduct(line));
    const isLacking = products.some((product) => product && !this.prices.hasRateFor(product));
    if (isLacking) void this.currency.refreshSharedRate();
    return isLacking;
  }

  private hasShortLine(): boolean {
    return this.cart.lines().some((line) => this.stock.isQtyOverStock(line));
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
    if (this.loading() || !this.showConfirmationModal() || this.modalPricesInvalid()) return;
    const refusal = this.whyNotSell();
    this.error.set(refusal);
    if (refusal) return;
    const outliers = sellAnyway ? [] : this.detectSalePriceOutliers();
    this.salePriceOutliers.set(outliers);
    if (outliers.length === 0) this.send(this.saleRequest());
  }

  private whyNotSell(): string | null {
    // A client's price list may have come since.
    if (this.lacksRate()) return this.texts.instant('exchangeRateNotSetError');
    if (this.hasShortLine()) return this.texts.instant('saleQtyExceedsStock');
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
    const { cart, payment } = this;
    const hasWorkers = this.config.isFeatureEnabled('commissions');
    const discountType = cart.discountType();
    const items = this.saleSummary().items.map((line): SaleItemRequest => ({
      productId: line.productId,
      quantity: line.quantity,
      packagingId: line.packagingId ?? undefined,
      unitPrice: this.currency.roundForBaseStorage(line.unitPrice),
      customName: line.customName ?? undefined,
      costOverride: line.costOverride ?? undefined,
      workerId: (hasWorkers && line.workerId) || undefined,
    }));
    // By the cashier, or because the prices lose decimals as they are kept.
    const charged = payment.saleTotalForPaymentDisplay();
    const kept = items.reduce((total, { unitPrice, quantity }) => total + unitPrice * quantity, 0);
    const isRounded = charged !== payment.totalInCoins(kept);
    return {
      clientId: cart.selectedClient()?.id,
      priceListId: cart.activePriceListId() ?? undefined,
      items,
      saleDate: backdatedDateTime(cart.saleDateInput()),
      currencyMode: this.currency.getModeValue(),
      currencyRate: this.currency.getEffectiveRate(),
      language: this.texts.getCurrentLanguageValue(),
      paidAmount: payment.paidAmount(),
      shiftId: this.shiftsEnabled() ? this.shifts.activeShift()?.id : undefined,
      discountType,
      discountValue: (discountType !== 'NONE' && cart.discountValue()) || undefined,
      amountToCharge: isRounded ? charged : undefined,
      notes: cart.saleNote().trim() || undefined,
      workerId: (hasWorkers && cart.saleWorkerId()) || undefined,
    };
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
    this.loading.set(true);
    // What is scanned from now on belongs to the next customer, in the shop's usual currency.
    this.heldCarts.startNew();
    this.saleCurrency.endTransactionCurrency();
    // Never unsubscribed: that would abort a sale that may already be booked.
    this.sales.createSale(request, sent.id).subscribe({
      next: (sale) => {
        this.loading.set(false);
        this.result.show(sale, card);
        this.result.tellOutOfStock(usedUp);
        // Until the server has the sale, nobody else tells the till what is left.
        if (!('items' in sale)) this.catalogue.applyStockChanges(stockChangesAfter(goods));
        void this.catalogue.refresh();
        if (!this.isLeft) this.completed.next();
      },
      error: (failure: HttpErrorResponse) => {
        this.takeBack(sent);
        this.loading.set(false);
        this.explain(failure);
      },
    });
  }

  // Refusals

  /** The cart comes back as it was sent; what was scanned meanwhile gets a tab of its own. */
  private takeBack(sent: CartState): void {
    if (this.isLeft || !this.auth.isAuthenticated()) {
      // Nobody will look at this screen any more; the cart waits among the held ones.
      const slot = this.heldCarts.freeSlot();
      this.heldCarts.hold({ ...sent, slot }, { isScreenGoing: true });
      return;
    }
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

  private explain(failure: HttpErrorResponse): void {
    const body = failure.error as Partial<ApiError> | null;
    const isStock =
      body?.code === 'INSUFFICIENT_STOCK' || body?.code === 'OPTIMISTIC_LOCK_CONFLICT';
    if (isStock) {
      console.warn('Sale refused on stock:', body);
      // A note was counted for the goods as they were; a debt stays one, whatever is sold instead.
      if (!this.payment.rawShortfallExists()) this.payment.setPaidFull();
      void this.handleStockRefusal(body);
    } else {
      console.error('Error creating sale:', failure);
      this.error.set(this.failureText(failure, body));
      this.showConfirmationModal.set(true);
    }
    if (this.isLeft) this.notifications.showToast(this.error()!, 'critical');
  }

  private failureText(failure: HttpErrorResponse, body: Partial<ApiError> | null): string {
    if (failure.status === 401) return this.texts.instant('sessionExpired');
    return body?.code === 'EXCHANGE_RATE_NOT_SET'
      ? this.texts.instant('exchangeRateNotSetError')
      : errorText(failure, this.texts.instant('failedToCreateSale'));
  }

  private async handleStockRefusal(body: Partial<ApiError>): Promise<void> {
    const { productId, ingredientName } = body;
    const quantityInStock = Number(body.available);
    if (body.code !== 'INSUFFICIENT_STOCK') {
      this.error.set(this.texts.instant('stockConflictMessage'));
    } else {
      const key = ingredientName
        ? 'insufficientStockIngredientMessage'
        : 'insufficientStockMessage';
      const text = fillText(this.texts.instant(key), {
        name: body.productName ?? '',
        ingredient: ingredientName ?? '',
        available: Number.isFinite(quantityInStock) ? roundTo(quantityInStock, 3) : 0,
        unit: this.texts.unitLabel(body.baseUnit),
      });
      this.error.set(text.trim());
      if (!ingredientName && productId !== undefined && Number.isFinite(quantityInStock)) {
        const row = { id: productId, quantityInStock, deleted: false, created: false };
        this.catalogue.applyStockChanges([row]);
      }
    }
    this.stockRefused.next();
    await this.catalogue.pollStockChanges();
    this.stockRefused.next();
  }
}

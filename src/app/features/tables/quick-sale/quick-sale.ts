/*
 * Runs a till whose cart is filled, paid for and sent to the server as a sale. Dialogs keep what
 * they ask about in signals, and their result handlers read and clear these before adding to the
 * one cart that scanning and checkout share. The checkout takes its totals and request from that
 * cart, then calls back after the sale, which prints, empties the cart and gives the next one a
 * new id.
 */
import { computed, inject, Injectable, signal } from '@angular/core';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { DashboardService } from '../../../core/data/dashboard.service';
import { ProductService } from '../../../core/data/product.service';
import { ShiftService } from '../../../core/data/shift.service';
import { WorkerService } from '../../../core/data/worker.service';
import { resolvePackaging } from '../../../core/goods/packagings';
import { SaleCatalogue } from '../../../core/goods/sale-catalogue';
import { stockChangesAfter } from '../../../core/goods/stock-limits';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { holdRateWhile } from '../../../core/money/hold-rate';
import { NotificationService } from '../../../core/notifications/notification.service';
import { roundTo } from '../../../core/numbers/numbers';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import type { ProvisionalSale, Sale, SaleRequest } from '../../../core/records/sales';
import type { TableCheckoutRequest } from '../../../core/records/table-orders';
import { newSaleId } from '../../../core/sales/sale-posting';
import { SaleService } from '../../../core/sales/sale.service';
import { errorText } from '../../../core/server/error-text';
import { PermissionsService } from '../../../core/session/permissions.service';
import { KitchenSettingsService } from '../../../core/settings/kitchen-settings.service';
import type { KitchenTicketLine } from '../../../printing/kitchen-ticket';
import { ReceiptPrintService } from '../../../printing/receipt-print.service';
import { SaleCamera } from '../../pos/add-sale/sale-camera';
import { WorkerChoice } from '../../pos/add-sale/sale-workers';
import type { MiscItemResult } from '../../pos/misc-item-dialog/misc-item-dialog.component';
import type { TargetTotalResult } from '../../pos/target-total-dialog/target-total-dialog.component';
import { Checkout } from '../checkout/checkout';
import type { CardPriceEdit, QuickPickSelection } from '../quick-pick-grid/quick-pick-cards';
import type { WeighingResult } from '../weighing-dialog/weighing-dialog.component';
import { type LineFields, QuickSaleCart, type QuickSaleLine } from './quick-sale-cart';
import { QuickSaleScanning } from './quick-sale-scanning';

/** Goods that a dialog asks about before they go into the cart. */
interface AskedGoods {
  product: ProductLookupItem;
  packagingId: number | null;
}

/** The touch till: its cart, with everything that fills, pays and sends it. */
@Injectable()
export class QuickSale {
  readonly catalogue = inject(SaleCatalogue);
  private readonly currency = inject(CurrencyService);
  private readonly config = inject(ClientConfigService);
  private readonly texts = inject(TranslationService);
  private readonly notifications = inject(NotificationService);
  private readonly products = inject(ProductService);
  private readonly dashboard = inject(DashboardService);
  private readonly shifts = inject(ShiftService);
  private readonly sales = inject(SaleService);
  private readonly printing = inject(ReceiptPrintService);
  private readonly permissions = inject(PermissionsService);

  /**
   * The last argument is a function because `checkout` is set up further down and itself needs
   * `lines`; reading it here directly would give undefined.
   */
  readonly lines = new QuickSaleCart(
    this.catalogue,
    this.currency,
    this.config,
    this.texts,
    this.notifications,
    () => this.checkout.money.resetDiscount(),
  );
  readonly workers = new WorkerChoice(this.lines, inject(WorkerService), this.config);

  readonly checkout: Checkout = new Checkout({
    subtotalBase: this.lines.totalBase,
    // Adds up the rounded unit prices that `items()` sends, which can differ slightly from the
    // cart's own total in `subtotalBase`.
    sentSubtotalBase: () =>
      this.items().reduce((sum, { unitPrice, quantity }) => sum + unitPrice * quantity, 0),
    whyNot: () =>
      this.shiftsEnabled() && !this.shifts.activeShift()
        ? this.texts.instant('noOpenShiftError')
        : null,
    // The request is built from the cart at the moment of sending. The id changes only in
    // `onSold`, so another try after a failure carries the same one.
    send: (terms) => this.sales.createSale(this.saleRequest(terms), this.cartId),
    sold: (sale) => this.onSold(sale),
    failed: 'quickSaleCheckoutFailed',
  });

  readonly scanning = new QuickSaleScanning(
    this.lines,
    this.catalogue,
    this.currency,
    this.texts,
    () => this.checkout.checkingOut(),
    () => this.checkout.checkoutDialogStage() === 'confirm',
  );
  readonly camera = new SaleCamera(
    this.scanning,
    {
      // A missing packaging or price counts as 0.
      catalogPriceForPackaging: (packaging) =>
        this.currency.pricingToBase(packaging?.retailPrice ?? 0, packaging?.priceCurrency),
      formatCurrency: (price) => this.currency.format(price),
    },
    this.texts,
  );

  private readonly shiftsEnabled = computed(() => this.config.isFeatureEnabled('shifts'));
  /**
   * Stays false until the settings arrive, and for good if they cannot be read; sales made
   * meanwhile print no kitchen ticket.
   */
  private kitchenEnabled = false;
  /** Base; null until it is known, and for those who may not know. */
  readonly todaySales = signal<number | null>(null);
  /** Tells the server which cart it was, should it be sent again. */
  private cartId = newSaleId();

  readonly miscItemDialogOpen = signal(false);
  /**
   * A null `maxQuantity` means that there is no limit.
   */
  readonly weighing = signal<(AskedGoods & { maxQuantity: number | null }) | null>(null);
  readonly amountCardPick = signal<(AskedGoods & { price: number }) | null>(null);
  private readonly targetTotalLineId = signal<number | null>(null);
  /**
   * Looked up by id on each change of the cart, so it turns null if the line goes while the dialog
   * is open.
   */
  readonly targetTotalLine = computed(
    () => this.lines.cart().find(({ id }) => id === this.targetTotalLineId()) ?? null,
  );

  constructor() {
    holdRateWhile('quick-sale', () => !this.lines.isEmpty());
    this.catalogue.openProducts();
    this.readShift();
    inject(KitchenSettingsService)
      .get()
      .subscribe({
        next: ({ enabled }) => (this.kitchenEnabled = enabled),
        error: () => undefined,
      });
    this.loadTodaySales();
  }

  /**
   * Runs at the start and after each sale. A failed request leaves the last figure standing, and
   * an answer without revenue counts as 0.
   */
  private loadTodaySales(): void {
    if (!this.permissions.hasPermission('QUICK_SALE_TODAY_TOTAL')) return;
    this.dashboard.getBusinessMetrics().subscribe({
      next: ({ todayRevenue }) => this.todaySales.set(todayRevenue ?? 0),
      error: () => undefined,
    });
  }

  // What the cards ask for

  onMiscItem(result: MiscItemResult | null): void {
    this.miscItemDialogOpen.set(false);
    if (!result) return;
    // Every miscellaneous item is sold under this one catalogue product and differs only by its
    // note, quantity and price.
    const product = this.catalogue.miscItemProduct();
    if (!product) {
      this.notifications.showToast(this.texts.instant('failedToLoadProducts'), 'critical');
      return;
    }
    this.lines.addLine(product, null, {
      customName: result.note || null,
      quantity: result.quantity,
      price: result.price,
      priceCurrency: this.currency.getModeValue(),
    });
  }

  openWeighingDialog({ productId, packagingId }: QuickPickSelection): void {
    const product = this.catalogue.product(productId);
    if (!product || !this.lines.hasRateFor(product)) return;
    const available = this.lines.availableBase(product);
    // Infinity, for goods without a limit, becomes null, and stock below zero becomes 0: with -2
    // available the limit is 0.
    const maxQuantity = available === Infinity ? null : Math.max(available, 0);
    this.weighing.set({ product, packagingId, maxQuantity });
  }

  onWeighed(result: WeighingResult | null): void {
    // Must be read before the signal is cleared, since the result itself does not say which goods
    // were weighed.
    const asked = this.weighing();
    this.weighing.set(null);
    if (!asked || !result) return;
    const { product, packagingId } = asked;
    // `|| 1` covers both a missing packaging and a factor of 0, which would otherwise divide by
    // zero.
    const factor = resolvePackaging(product, packagingId)?.conversionFactor || 1;
    // Turns the weighed quantity into packagings: 0.75 with a factor of 0.5 gives 1.5, and 1 with
    // a factor of 3 gives 0.333333.
    const quantity = roundTo(result.quantity / factor, 6);
    this.addOrTell(asked, { quantity });
  }

  openAmountCardDialog({ productId, packagingId }: QuickPickSelection): void {
    const product = this.catalogue.product(productId);
    if (!product || !this.lines.hasRateFor(product)) return;
    // Without a packaging the price comes out as 0, and `addAmountCardLine` then adds nothing.
    const { retailPrice, priceCurrency } = resolvePackaging(product, packagingId) ?? {};
    const price = this.currency.productPriceToDisplay(retailPrice ?? 0, priceCurrency);
    this.amountCardPick.set({ product, packagingId, price });
  }

  addAmountCardLine(result: TargetTotalResult | null): void {
    const asked = this.amountCardPick();
    this.amountCardPick.set(null);
    if (!asked || result?.type !== 'quantity' || result.value <= 0 || asked.price <= 0) return;
    // The price is worked back from the total, so that the line comes to the amount asked for: a
    // total of 10 for a quantity of 4 gives 2.5, whatever the card's price. Without a total the
    // card's price stands.
    this.addOrTell(asked, {
      quantity: result.value,
      price: result.total > 0 ? result.total / result.value : asked.price,
      priceCurrency: this.currency.getModeValue(),
    });
  }

  /**
   * `addLine` reports by its result whether the goods went in; if not, the user is told the
   * maximum.
   */
  private addOrTell({ product, packagingId }: AskedGoods, fields: LineFields): void {
    if (!this.lines.addLine(product, packagingId, fields)) this.lines.tellMax(product);
  }

  onPriceEdited({ productId, packagingId, price }: CardPriceEdit): void {
    // The cards change only when the catalogue has been loaded again after the server's answer. A
    // failure leaves them as they are and shows the error.
    this.products.adjustSellingPrice(productId, { packagingId, price }).subscribe({
      next: () => void this.catalogue.loadProducts(),
      error: (failure) =>
        this.notifications.showToast(
          errorText(failure, this.texts.instant('priceUpdateFailed')),
          'critical',
        ),
    });
  }

  // The line calculator

  openTargetTotalDialog({ id }: QuickSaleLine): void {
    this.targetTotalLineId.set(id);
  }

  onTargetTotalResult(result: TargetTotalResult | null): void {
    // Read before the id is cleared, because this computed value is null as soon as the id is.
    const line = this.targetTotalLine();
    this.targetTotalLineId.set(null);
    if (!line || !result) return;
    // A quantity result changes how much is sold to reach the total; any other result is a new
    // price for the line.
    if (result.type === 'quantity') this.lines.sellForTotal(line, result.value, result.total);
    else this.lines.commitEditPrice(line, result.value);
  }

  // The sale

  private readShift(): void {
    this.shifts.loadMyOpenShift().subscribe({ error: () => undefined });
  }

  /**
   * The dialog opens without waiting for the shift. `whyNot` looks at the active shift when it is
   * called, so an answer that comes later still counts.
   */
  openCheckout(): void {
    // It may have been closed, or opened, on another device.
    if (this.shiftsEnabled()) this.readShift();
    this.checkout.openCheckoutConfirm();
  }

  /**
   * Serves both the request and `sentSubtotalBase`, so the total is worked out from exactly the
   * prices that are sent.
   */
  private items(): SaleRequest['items'] {
    return this.lines.cart().map((line) => ({
      productId: line.productId,
      packagingId: line.packagingId ?? undefined,
      quantity: line.quantity,
      unitPrice: this.currency.roundForBaseStorage(this.lines.pricePerItem(line)),
      customName: line.customName ?? undefined,
    }));
  }

  /**
   * The terms are spread first, so the cart's items, worker and shift win over fields of the same
   * name. Worker and shift stay undefined while their feature is off.
   */
  private saleRequest(terms: TableCheckoutRequest): SaleRequest {
    const hasWorkers = this.config.isFeatureEnabled('commissions');
    return {
      ...terms,
      items: this.items(),
      workerId: (hasWorkers && this.lines.saleWorkerId()) || undefined,
      shiftId: this.shiftsEnabled() ? this.shifts.activeShift()?.id : undefined,
    };
  }

  /**
   * The order matters: the ticket lines and the taken goods are read from the cart, so both must
   * come before `startNew` empties it. Printing is not awaited, so a slow printer does not hold up
   * the next customer.
   */
  private onSold(sale: Sale | ProvisionalSale): void {
    // Only a sale that the server has booked carries `items`; a provisional one gets no receipt
    // and lowers the stock on the device instead.
    const isBooked = 'items' in sale;
    if (this.kitchenEnabled) void this.printKitchenTicket(sale.id, this.ticketLines());
    if (isBooked) void this.printReceiptAtOnce(sale);
    // Until the server has the sale, nobody else tells the till what is left.
    else this.catalogue.applyStockChanges(stockChangesAfter(this.lines.takenGoods()));
    this.lines.startNew();
    // Without a new id the next cart would go out under the id of the one just sold.
    this.cartId = newSaleId();
    this.loadTodaySales();
    void this.catalogue.refresh();
  }

  /**
   * Copies the cart into plain lines that outlive its emptying. Ids are positions from 0, all
   * lines share one time, and a `sentQuantity` of 0 marks nothing as sent before.
   */
  private ticketLines(): KitchenTicketLine[] {
    const addedAt = new Date().toISOString();
    return this.lines.cart().map((line, id) => ({
      id,
      productId: line.productId,
      productName: line.productName,
      packagingId: line.packagingId,
      quantity: line.quantity,
      pricePerItem: this.lines.pricePerItem(line),
      customName: line.customName,
      notes: null,
      addedAt,
      sentQuantity: 0,
    }));
  }

  /**
   * A ticket that fails to print only brings up a message; the sale stands.
   */
  private async printKitchenTicket(saleId: number, lines: KitchenTicketLine[]): Promise<void> {
    const label = this.texts.instant('takeawayLabel');
    const isPrinted = await this.printing.printKitchenTicket(label, lines, saleId);
    if (!isPrinted) {
      this.notifications.showToast(this.texts.instant('sendToKitchenFailed'), 'critical');
    }
  }

  private async printReceiptAtOnce(sale: Sale): Promise<void> {
    if (await this.printing.printWithoutPreviewEnabled()) await this.printing.print(sale);
  }

  /** A sale that waits on the device has no receipt yet, and Android tills print none. */
  readonly canPrint = computed(() => this.printing.available && !!this.checkout.closedSale());

  /**
   * Does nothing when no closed sale is at hand.
   */
  printInvoice(): void {
    const sale = this.checkout.closedSale();
    if (sale) void this.printing.print(sale);
  }
}

/*
 * Builds the parts of one sale around a single shared cart and hands each part the others it
 * needs. Most of the work happens in those parts; what stays here are the actions that touch
 * several of them, such as adding a free line, applying the result of the target total dialog or
 * clearing the cart. The parts are plain classes made in field initializers, so the order of the
 * fields is the order of construction. Where a part needs one that is made later, it gets a
 * function that looks it up when called.
 */
import { computed, inject, Injectable, signal } from '@angular/core';

import { SaleCatalogue } from '../../../core/goods/sale-catalogue';
import { ClientConfigService } from '../../../core/config/client-config.service';
import { PaymentService } from '../../../core/data/payment.service';
import { PriceListService } from '../../../core/data/price-list.service';
import { WorkerService } from '../../../core/data/worker.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { mediaQuery } from '../../../core/run/media-query';
import { TillModeService } from '../../../core/run/till-mode.service';
import { PermissionsService } from '../../../core/session/permissions.service';
import { RoundingSettingsService } from '../../../core/settings/rounding-settings.service';
import { ShopProfileService } from '../../../shell/navigation/shop-profile.service';
import type { TargetTotalResult } from '../target-total-dialog/target-total-dialog.component';
import { BusyHands } from './busy-hands';
import { HeldCarts } from './held-carts';
import { HostedDialogs } from './hosted-dialogs';
import { ItemGrid } from './item-grid';
import { ProductSearch } from './product-search';
import { SaleCamera } from './sale-camera';
import { SaleCart } from './sale-cart';
import { SaleCheckout } from './sale-checkout';
import { SaleClient } from './sale-client';
import { SaleCurrency } from './sale-currency';
import { SaleLines } from './sale-lines';
import { SalePayment } from './sale-payment';
import { SalePriceLists } from './sale-price-lists';
import { SalePrices } from './sale-prices';
import { SaleResult } from './sale-result';
import { SaleScanning } from './sale-scanning';
import { SaleStock } from './sale-stock';
import { SaleWorkers } from './sale-workers';

/** One sale screen's cart with everything that works on it. The screen provides it to its parts. */
@Injectable()
export class SaleScreen {
  readonly catalogue = inject(SaleCatalogue);
  private readonly config = inject(ClientConfigService);
  private readonly texts = inject(TranslationService);
  private readonly currency = inject(CurrencyService);
  private readonly profile = inject(ShopProfileService);

  /** Lines have two rows then, and leave out what can wait. */
  readonly isNarrow = mediaQuery('(max-width: 700px)');

  /** The line that shows them then. */
  readonly detailsLineId = signal<number | null>(null);

  /**
   * Comes first because nearly everything below takes it. A part moved above one that it receives
   * directly would be given undefined.
   */
  readonly cart = new SaleCart();
  readonly stock = new SaleStock(this.cart, this.catalogue, this.config, this.texts);
  readonly prices = new SalePrices(this.cart, this.stock, this.currency);
  readonly lines = new SaleLines(this.cart, this.catalogue, this.stock, this.prices);
  readonly priceLists = new SalePriceLists(this.cart, inject(PriceListService), this.texts);
  readonly workers = new SaleWorkers(this.cart, inject(WorkerService), this.config);
  /**
   * The client gets only a way to apply a price list, not the price lists themselves, which must
   * already stand above for the callback to use.
   */
  readonly client = new SaleClient(this.cart, inject(PaymentService), (id) =>
    this.priceLists.applyPriceList(id),
  );
  /**
   * Injects a service of its own, so it has to be made while this class is being constructed,
   * where inject() is allowed.
   */
  readonly scanning = new SaleScanning(
    this.cart,
    this.catalogue,
    this.stock,
    this.lines,
    this.prices,
    this.texts,
  );
  readonly camera = new SaleCamera(this.scanning, this.prices, this.texts);
  readonly search = new ProductSearch(this.cart, this.catalogue, this.stock, this.profile);
  readonly grid = new ItemGrid(
    this.cart,
    this.stock,
    this.search,
    this.texts,
    inject(PermissionsService),
  );
  readonly dialogs = new HostedDialogs(inject(PermissionsService), inject(TillModeService));
  /**
   * Keeps the id and not the line, so that the line is looked up in the cart and not remembered
   * from the moment the dialog was opened. Null means that the dialog has no line.
   */
  private readonly targetTotalLineId = signal<number | null>(null);
  /** The line whose quantity or price is worked out from an amount. */
  readonly targetTotalLine = computed(() => {
    const lineId = this.targetTotalLineId();
    return lineId === null ? null : this.cart.line(lineId);
  });
  /**
   * Together with the confirmation and the hosted dialogs this decides whether the cashier may be
   * interrupted. SaleResult holds a success card back while any of the three applies.
   */
  private readonly hands = new BusyHands();
  /**
   * The checkout is made further down, which works because it is read only when the function is
   * called. Calling this during construction, before the checkout exists, would throw.
   */
  private readonly isBusy = (): boolean =>
    this.hands.areBusy() || this.checkout.showConfirmationModal() || this.dialogs.open() !== null;
  /**
   * A function for the same reason: the sale currency is made before the checkout whose loading
   * state it asks for.
   */
  private readonly isSending = (): boolean => this.checkout.loading();
  readonly saleCurrency = new SaleCurrency(
    this.cart,
    this.catalogue,
    this.currency,
    this.isSending,
  );
  readonly heldCarts = new HeldCarts(
    this.cart,
    this.catalogue,
    this.saleCurrency,
    this.client,
    this.priceLists,
  );
  readonly payment = new SalePayment(
    this.cart,
    this.prices,
    this.currency,
    this.config,
    this.texts,
    inject(RoundingSettingsService),
  );
  /**
   * Registers an effect in its constructor, which Angular allows only in an injection context such
   * as this initializer. It must stand before the checkout, which receives it.
   */
  readonly result = new SaleResult(this.catalogue, this.prices, this.isBusy);
  /**
   * Last, because it takes finished parts from all over this class, the payment, the held carts
   * and the result among them.
   */
  readonly checkout = new SaleCheckout(
    this.cart,
    this.catalogue,
    this.stock,
    this.prices,
    this.payment,
    this.heldCarts,
    this.saleCurrency,
    this.result,
    this.isBusy,
  );

  /** Where the next goods are looked for. */
  focusProductSearch(): void {
    // Looked up in the whole document at each call, as the bar is not owned by this class and may
    // be absent. Without it the product search takes over below.
    const bar = document.querySelector<HTMLInputElement>('#barcode-bar');
    bar?.focus();
    // The next scan takes the place of what stands there.
    bar?.select();
    if (!bar) this.search.addSaleItemSmart();
  }

  /** A line for something that is in no catalogue. */
  async addMiscItemInline(): Promise<void> {
    // An empty list can mean that the products are still loading, and the product behind free
    // lines would then not be found. A list that is already there costs no wait.
    if (this.catalogue.products().length === 0) await this.catalogue.firstLoaded();
    // Without a line there is nothing to focus, so the reason goes to the checkout's error
    // instead.
    const line = this.lines.addMiscItem();
    if (line) this.grid.focusSoon(line.id, 'product');
    else this.checkout.error.set(this.texts.instant('miscProductMissing'));
  }

  openTargetTotalDialog(lineId: number): void {
    this.targetTotalLineId.set(lineId);
  }

  closeTargetTotalDialog(): void {
    this.targetTotalLineId.set(null);
  }

  /** More than there is in stock is left to the cashier, who sees it on the line. */
  onTargetTotalResult(result: TargetTotalResult | null): void {
    // Read before closing, since closing sets the id to null and the result would then have no
    // line to go to.
    const lineId = this.targetTotalLineId();
    this.closeTargetTotalDialog();
    // A null result closes the dialog and leaves the cart as it was.
    if (lineId === null || !result) return;
    // The quantity is written to the line without a cap. With 5 in stock and a result of 8 the
    // line holds 8, and SaleStock then reports it as over stock. A price goes through SaleLines,
    // like one that is typed.
    if (result.type === 'quantity') this.cart.changeLine(lineId, { quantity: result.value });
    else this.lines.typePrice(lineId, result.value);
  }

  /**
   * The new cart gets a fresh id but keeps its slot, and so its tab. The error belongs to the
   * checkout and not to the cart, so it has to be cleared separately.
   */
  clearCart(): void {
    // Another cart in the same tab: what was tried with the old one is over.
    this.cart.startNew(this.heldCarts.newId(), this.cart.slot());
    this.checkout.error.set(null);
  }
}

import type { HttpErrorResponse } from '@angular/common/http';
import { computed, effect, inject, signal, untracked } from '@angular/core';

import type { SaleCatalogue } from '../../../core/goods/sale-catalogue';
import { ClientService } from '../../../core/data/client.service';
import { ParkedCartService } from '../../../core/drafts/parked-cart.service';
import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { askYesNo } from '../../../core/run/ask-yes-no';
import { calendarDayKey } from '../../../core/days/days';
import { MAX_CARTS } from '../../../core/drafts/parked-carts';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { ParkedCart, ParkedCartLine } from '../../../core/records/sales';
import type { Day } from '../../../core/records/values';
import { asName } from '../../../core/text/direction';
import { type CartLine, type CartState, newLine, type SaleCart } from './sale-cart';
import type { SaleClient } from './sale-client';
import type { SaleCurrency } from './sale-currency';
import type { SalePriceLists } from './sale-price-lists';

/** One of the carts that are open, held or live. */
export interface CartTab {
  id: string;
  slot: number;
  label: string;
  /** Lines with a product. */
  count: number;
  isLive: boolean;
}

/** Carts put aside while other customers are served. They wait on the device, and survive a reload. */
export class HeldCarts {
  private readonly storage = inject(ParkedCartService);
  private readonly clients = inject(ClientService);
  private readonly notifications = inject(NotificationService);
  private readonly texts = inject(TranslationService);

  /** By slot. */
  readonly parkedCarts = this.storage.carts;
  readonly canOpenAnotherCart = computed(() => this.parkedCarts().length < MAX_CARTS - 1);
  /** What has become of the cart that was taken up last; empty when it came back as it was. */
  readonly parkedCartNotice = signal('');

  readonly cartTabs = computed<CartTab[]>(() => {
    const { cart } = this;
    const held = this.parkedCarts().map(({ id, slot, clientName, lines }) => {
      return {
        id,
        slot,
        label: this.tabLabel(clientName, slot),
        count: lines.length,
        isLive: false,
      };
    });
    const live = {
      id: cart.id(),
      slot: cart.slot(),
      label: this.tabLabel(cart.selectedClient()?.name, cart.slot()),
      count: cart.cartItemCount(),
      isLive: true,
    };
    return [...held, live].sort((a, b) => a.slot - b.slot);
  });

  constructor(
    private readonly cart: SaleCart,
    private readonly catalogue: SaleCatalogue,
    private readonly currency: SaleCurrency,
    private readonly client: SaleClient,
    private readonly priceLists: SalePriceLists,
  ) {
    // A sale refused after its screen was left is held from there, and may take the live cart's slot.
    effect(() => {
      const isTaken = this.parkedCarts().some(
        ({ id, slot }) => slot === cart.slot() && id !== cart.id(),
      );
      if (isTaken) untracked(() => cart.set({ slot: this.freeSlot() }));
    });
  }

  private tabLabel(clientName: string | null | undefined, slot: number): string {
    return clientName?.trim() || `${this.texts.instant('cartTabLabel')} ${slot}`;
  }

  /** Begins with an empty cart. Returns the function that ends the till's hold on the storage. */
  start(): () => void {
    this.storage.list();
    this.startNew();
    this.storage.registerLiveCartParker(() => {
      if (this.cart.cartHasContent()) this.parkLiveCart({ isScreenGoing: true });
    });
    // Before the last reload there were five carts: the live one was put aside after the others.
    const [latest] = [...this.parkedCarts()].sort((a, b) => (a.savedAt < b.savedAt ? 1 : -1));
    if (this.parkedCarts().length >= MAX_CARTS) void this.switchToCart(latest!.id);
    return () => this.storage.registerLiveCartParker(null);
  }

  /** An empty cart for the next customer. */
  startNew(): void {
    this.cart.startNew(this.newId(), this.freeSlot());
  }

  newId(): string {
    return this.storage.newId();
  }

  /** The lowest slot that neither a held cart nor one of `others` has. */
  freeSlot(...others: number[]): number {
    return this.storage.nextSlot([...this.parkedCarts().map(({ slot }) => slot), ...others]);
  }

  // Putting aside

  holdCartAndStartNew(): void {
    if (!this.cart.cartHasContent()) this.tell('nothingToHold', 'info');
    else if (!this.canOpenAnotherCart()) this.tell('maxOpenSalesReached');
    else if (!this.parkLiveCart()) this.tell('heldSaleNotKept', 'critical');
  }

  /** An empty cart takes its place, also before a reload: that may not come, and goods must not be sold twice. */
  private parkLiveCart({ isScreenGoing = false } = {}): boolean {
    const isKept = this.hold(this.cart.snapshot(), { isScreenGoing });
    if (isKept) {
      this.startNew();
      this.parkedCartNotice.set('');
    }
    return isKept;
  }

  /** False when the device can't keep the cart: it must stay on the screen then, if that stays. */
  hold(
    cart: CartState,
    { isScreenGoing = false, refusal }: { isScreenGoing?: boolean; refusal?: string } = {},
  ): boolean {
    const parked = { ...this.snapshotCart(cart), refusal };
    if (!isScreenGoing) return this.storage.save(parked);
    this.storage.saveAnyhow(parked);
    return true;
  }

  discardParkedCart(id: string): void {
    if (!askYesNo(this.texts.instant('discardHeldSaleConfirm'))) return;
    this.storage.remove(id);
  }

  private tell(key: TextKey, tone: 'info' | 'warning' | 'critical' = 'warning'): void {
    this.notifications.showToast(this.texts.instant(key), tone);
  }

  // Taking up

  /** The live cart changes places with a held one; when it is empty, it just goes. */
  async switchToCart(id: string): Promise<void> {
    // A cart that comes back before the products would lose its lines.
    await this.catalogue.firstLoaded();
    if (this.catalogue.failed()) {
      this.tell('failedToLoadProducts');
      return;
    }
    // What was taken up on another page is no longer here.
    const target = this.storage.list().find((cart) => cart.id === id);
    if (!target) return;

    const live = this.cart.cartHasContent() ? this.snapshotCart(this.cart.snapshot()) : null;
    if (this.storage.exchange(id, live)) this.restoreCart(target);
    else this.tell('heldSaleNotKept', 'critical');
  }

  switchToCartSlot(slot: number): void {
    const cart = this.parkedCarts().find((held) => held.slot === slot);
    if (cart) void this.switchToCart(cart.id);
  }

  cycleToNextCart(): void {
    const tabs = this.cartTabs();
    const next = tabs[(tabs.findIndex(({ isLive }) => isLive) + 1) % tabs.length]!;
    if (!next.isLive) void this.switchToCart(next.id);
  }

  private restoreCart(held: ParkedCart): void {
    const isGone = (line: ParkedCartLine) => !this.catalogue.product(Number(line.productId));
    const lines = held.lines.filter((line) => !isGone(line)).map(lineOf);
    this.cart.startNew(held.id, held.slot);
    const fresh = this.cart.snapshot();
    this.currency.bringBack({
      ...fresh,
      currencyMode: held.currencyMode,
      currencyRate: held.currencyRate,
      lines: lines.length > 0 ? lines : fresh.lines,
      selectedClient: held.client ?? null,
      discountType: held.discountType ?? 'NONE',
      discountValue: held.discountValue,
      saleNote: held.saleNote ?? '',
      paidAmountInput: held.paidAmountInput,
      amountToCharge: held.amountToCharge,
      saleDateInput: chosenDay(held),
    });
    const listPrices = held.listPrices?.map((price) => [price.packagingId, price] as const);
    this.priceLists.applyPriceList(held.priceListId, false, new Map(listPrices));
    if (held.clientId !== null) this.loadClient(held.clientId);
    this.parkedCartNotice.set(this.noticeOf(held, held.lines.filter(isGone)));
  }

  private noticeOf(
    { currencyMode, currencyRate, refusal }: ParkedCart,
    gone: ParkedCartLine[],
  ): string {
    const { cart, texts } = this;
    const { currencyMode: mode, currencyRate: rate } = cart.snapshot();
    const isConverted = currencyMode !== mode || currencyRate !== rate;
    const names = gone
      .map(({ productName, productId }) => asName(productName || productId))
      .join(', ');
    return [
      refusal,
      isConverted && texts.instant('heldSaleRateUpdated'),
      names && `${texts.instant('heldSaleItemsDropped')} ${names}`,
    ]
      .filter(Boolean)
      .join(' ');
  }

  /** The client may have changed, or gone, while the cart was waiting. */
  private loadClient(id: number): void {
    const cartId = this.cart.id();
    const shown = this.cart.selectedClient();
    const isWanted = () => cartId === this.cart.id() && shown === this.cart.selectedClient();
    this.clients.getClientById(id).subscribe({
      next: (client) => {
        if (!isWanted()) return;
        this.cart.set({ selectedClient: client });
        this.client.loadCredit();
      },
      error: ({ status }: HttpErrorResponse) => {
        // While the server is out of reach, the client stays as last seen.
        if (!isWanted() || (shown && status !== 404)) return;
        this.client.clearClient();
        const missing = this.texts.instant('heldSaleClientMissing');
        this.parkedCartNotice.update((notice) => `${notice} ${missing}`.trim());
      },
    });
  }

  /** Only of the goods in the cart: whole lists would fill the device. */
  private listPricesOf({ lines, priceListPriceMap }: CartState): ParkedCart['listPrices'] {
    const products = lines.map(({ productId }) => this.catalogue.product(productId));
    const packagingIds = products.flatMap(
      (product) => product?.packagings.map(({ id }) => id) ?? [],
    );
    return [...new Set(packagingIds)].flatMap((packagingId) => {
      const listed = priceListPriceMap.get(packagingId);
      return listed ? [{ packagingId, price: listed.price, currency: listed.currency }] : [];
    });
  }

  private snapshotCart(cart: CartState): ParkedCart {
    const { selectedClient: client } = cart;
    return {
      id: cart.id,
      slot: cart.slot,
      savedAt: new Date().toISOString(),
      currencyMode: cart.currencyMode,
      currencyRate: cart.currencyRate,
      clientId: client?.id ?? null,
      clientName: client?.name ?? null,
      client,
      priceListId: cart.activePriceListId,
      listPrices: this.listPricesOf(cart),
      discountType: cart.discountType,
      discountValue: cart.discountValue,
      saleNote: cart.saleNote,
      paidAmountInput: cart.paidAmountInput,
      amountToCharge: cart.amountToCharge,
      saleDate: cart.saleDateInput || calendarDayKey(new Date()),
      lines: cart.lines
        .filter(({ productId }) => productId !== null)
        .map((line) => ({
          productId: String(line.productId),
          quantity: line.quantity,
          packagingId: line.packagingId,
          sellingPriceOverride: line.confirmedPrice ?? line.sellingPriceOverride,
          customName: line.customName,
          costOverride: line.costOverride,
          productName: this.catalogue.product(line.productId)?.name ?? null,
        })),
    };
  }
}

/** What was put aside yesterday is sold today, unless it had another day then. */
function chosenDay({ saleDate, savedAt }: ParkedCart): Day | null {
  const isOfItsDay = saleDate === calendarDayKey(new Date(savedAt));
  return isOfItsDay ? null : (saleDate ?? null);
}

function lineOf(held: ParkedCartLine): CartLine {
  return newLine({
    productId: Number(held.productId),
    quantity: held.quantity,
    packagingId: held.packagingId,
    sellingPriceOverride: held.sellingPriceOverride,
    customName: held.customName,
    costOverride: held.costOverride,
  });
}

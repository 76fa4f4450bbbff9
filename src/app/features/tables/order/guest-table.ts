/*
 * Runs the page of one table: loads its order, turns taps, typed figures, notes and picked goods
 * into requests, and tells the waiter when one fails. All of it rests on one shared OpenOrder.
 * Single steps and added goods go through OrderTaps, whose waiting counts are added to the figures
 * on the screen, while typed quantities, prices and whole-line notes go through the change queue
 * of the order and are compared with the line as it stands when their turn comes. The kitchen and
 * the bill work on that same order.
 */
import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { firstValueFrom, from } from 'rxjs';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { ProductService } from '../../../core/data/product.service';
import { TableOrderService } from '../../../core/data/table-order.service';
import { resolvePackaging } from '../../../core/goods/packagings';
import { SaleCatalogue } from '../../../core/goods/sale-catalogue';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import { roundTo } from '../../../core/numbers/numbers';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import type {
  TableOrder,
  TableOrderItem,
  TableOrderItemRequest,
} from '../../../core/records/table-orders';
import { EntryKeys } from '../../../core/server/entry-keys';
import { errorText } from '../../../core/server/error-text';
import {
  isUnanswered,
  PATIENCE_MS,
  untilAnswered,
  withPatience,
} from '../../../core/server/patience';
import { presentRecord } from '../../../core/server/present-record';
import type { MiscItemResult } from '../../pos/misc-item-dialog/misc-item-dialog.component';
import { GoodsNotices } from '../goods-notices';
import { totalBaseAvailable } from '../quick-pick-grid/card-stock';
import type { CardPriceEdit, QuickPickSelection } from '../quick-pick-grid/quick-pick-cards';
import { readAnew } from '../read-anew';
import type { WeighingResult } from '../weighing-dialog/weighing-dialog.component';
import { canSplitNote } from './note-dialog/note-split';
import { isNotThere, type OrderChange, OpenOrder } from './open-order';
import { grownLine, lineName, takesOffUnseen } from './order-figures';
import { OrderTaps } from './order-taps';
import { TableBill } from './table-bill';
import { TableKitchen } from './table-kitchen';

const FLASH_MS = 900;

/** Goods that the scale is asked about. */
interface WeighedGoods {
  product: ProductLookupItem;
  packagingId: number | null;
  /** In base units; null where nothing limits it. */
  maxQuantity: number | null;
}

/** What became of a note: another one stands there, which the waiter did not know. */
export type NoteOutcome = 'saved' | 'failed' | { other: string };

/** The guests of one table: what they order, what the kitchen gets of it, and their bill. */
@Injectable()
export class GuestTable {
  readonly catalogue = inject(SaleCatalogue);
  private readonly service = inject(TableOrderService);
  private readonly products = inject(ProductService);
  private readonly notifications = inject(NotificationService);
  private readonly currency = inject(CurrencyService);
  private readonly config = inject(ClientConfigService);
  private readonly texts = inject(TranslationService);
  private readonly router = inject(Router);
  /**
   * Field initialisers run from top to bottom, so the three services handed over here have to be
   * declared above this line.
   */
  private readonly notices = new GoodsNotices(this.currency, this.texts, this.notifications);

  /**
   * The id is read once from the route snapshot, so this object keeps to one table for its whole
   * life. Taps, kitchen and bill receive the order in their own initialisers and must stay below
   * it.
   */
  readonly order = new OpenOrder(
    Number(inject(ActivatedRoute).snapshot.paramMap.get('id')),
    this.service,
  );
  readonly table = this.order.table;
  private readonly taps = new OrderTaps(this.order, this.service, (line) => this.tellCooked(line));
  readonly kitchen = new TableKitchen(this.order);
  readonly bill = new TableBill(this.order, this.kitchen, () => this.backToTables());
  readonly loadFailed = signal(false);

  /** Newest first. */
  readonly displayItems = computed(() =>
    this.order
      .items()
      .filter((line) => this.quantityOf(line) > 0)
      .sort((a, b) => b.id - a.id),
  );

  /**
   * The line to highlight after goods were added, or null when there is none. `isNew` tells a
   * fresh line from one that only grew.
   */
  readonly justAdded = signal<{ id: number; isNew: boolean } | null>(null);
  private flashTimer: ReturnType<typeof setTimeout> | undefined;

  readonly miscItemDialogOpen = signal(false);
  /**
   * Holds the goods while the scale is being asked about them; onWeighingResult sets it back to
   * null.
   */
  readonly weighing = signal<WeighedGoods | null>(null);

  constructor() {
    this.catalogue.openProducts();
    const life = inject(DestroyRef);
    // What startStockSync returns is run on destroy, which is why the call itself stands inside
    // onDestroy.
    life.onDestroy(this.catalogue.startStockSync());
    life.onDestroy(() => clearTimeout(this.flashTimer));
    readAnew(() => this.order.readSoon());
  }

  /** True once the order is there. */
  async load(): Promise<boolean> {
    this.loadFailed.set(false);
    // Both outcomes are turned into a boolean, so a failed read does not reject.
    return this.order.read().then(
      () => true,
      (failure) => {
        // An order that is not there gives false as well, but leaves loadFailed down; callers can
        // tell the two cases apart by that signal.
        this.loadFailed.set(!isNotThere(failure));
        return false;
      },
    );
  }

  backToTables(): void {
    void this.router.navigate(['/table-orders']);
  }

  /**
   * Without an answer nobody knows whether the server has recorded the change, so the text says
   * that it may have, and the fallback text is not used.
   */
  private tellFailure(failure: unknown, otherwise = this.texts.instant('tableChangeFailed')): void {
    const text = isUnanswered(failure)
      ? this.texts.instant('maybeRecorded')
      : errorText(failure, otherwise);
    this.notifications.showToast(text, 'critical');
  }

  // Lines

  /** As it will be once the taps on it have reached the order. */
  quantityOf(line: TableOrderItem): number {
    // Six decimals remove the noise of binary fractions: 2.3 with one tap less would otherwise
    // read 1.2999999999999998 and not 1.3.
    return roundTo(line.quantity + this.taps.ofLine(line), 6);
  }

  increment(line: TableOrderItem): void {
    // Counts the waiting taps too: with 4 on the line and 2 under way, this asks whether there is
    // stock for 7.
    const isThere = !this.stockCapExceeded(line, this.quantityOf(line) + 1);
    if (isThere) this.taps.onLine(line, 1).catch((failure) => this.tellFailure(failure));
  }

  /** The last one takes the line along. */
  decrement(line: TableOrderItem): void {
    this.taps.onLine(line, -1).catch((failure) => this.tellFailure(failure));
  }

  /** Done once the server has it, or it was refused. */
  async commitQuantity(item: TableOrderItem, typed: number | null): Promise<void> {
    // The figure the waiter saw while typing, waiting taps included. It is compared again below,
    // once the change has its turn.
    const before = this.quantityOf(item);
    // Untouched, a weight in boxes keeps all its decimals.
    if (typed === before) return;
    // An empty field and a negative figure both become 0. Otherwise 2.4 is rounded to 2 for goods
    // sold whole, and 1.2346 to 1.235 where fractions are sold.
    const quantity = roundTo(Math.max(typed ?? 0, 0), this.sellsFractions(item) ? 3 : 0);
    const isMore = quantity > before;
    // Typing 0 does not remove a line; decrement is the way to do that. Stock is checked for
    // increases only, so a line that already exceeds it can still be lowered.
    if (quantity === 0 || (isMore && this.stockCapExceeded(item, quantity))) return;
    await this.changeLine(item, (line, table, key) => {
      // Enter and leaving the field both commit what was typed.
      if (line.quantity === quantity) return null;
      // With 3 on the screen and 5 typed, a line that stands at 4 by now was changed by something
      // else; the typed figure is dropped and the waiter is told.
      if (line.quantity !== before) return this.showChange();
      if (takesOffUnseen(item, line, quantity)) return this.tellCooked(line);
      return this.service.updateItem(table, line.id, { quantity }, key);
    });
  }

  /** The price as a field holds it, in the display currency. */
  shownPrice({ pricePerItem }: TableOrderItem): number {
    // commitPrice compares with this same rounded figure, so a field left untouched does not write
    // a rounded price back.
    return this.currency.roundPriceForField(this.currency.toDisplay(pricePerItem));
  }

  /** For this line only. Nothing above 0, or what stood there before: the price stays as it is. */
  commitPrice(item: TableOrderItem, typed: number | null): void {
    if (typed === null || typed <= 0 || typed === this.shownPrice(item)) return;
    // With all decimals: a hundred times 8,000 pounds must come to 800,000.
    const unitPrice = this.currency.toBase(typed);
    // Both prices are in the base currency here. If the price has moved since the waiter saw the
    // line, nothing is sent and the toast says so.
    void this.changeLine(item, (line, table, key) =>
      line.pricePerItem === item.pricePerItem
        ? this.service.updateItem(table, line.id, { unitPrice }, key)
        : this.showChange(),
    );
  }

  /**
   * For so many of the line; all of it takes the note over. "" removes it. `line.notes` is the note that
   * the waiter knows: somebody else's is not written over before he has been told of it.
   */
  async saveNote(line: TableOrderItem, notes: string, quantity: number): Promise<NoteOutcome> {
    // Of 3 teas, a note for 1 parts the line, while a note for 3 goes on the whole line. Removing
    // a note concerns the whole line, whatever the quantity.
    const isPart = notes !== '' && canSplitNote(line) && quantity < line.quantity;
    let other: string | null = null;
    const saving = isPart
      ? this.order.partLine({ line, quantity, notes })
      : this.order.change((table, key) => {
          const present = table.items.find(({ id }) => id === line.id);
          // The wanted note already stands there, so there is nothing to send and it counts as
          // saved.
          if (present && present.notes === notes) return null;
          if (present?.notes && present.notes !== line.notes) {
            // Kept outside the callback because returning null ends the change without an error;
            // this variable is how the method learns below that nothing was written. If the waiter
            // knew "no milk" and "no ice" stands there now, "no ice" is what comes back.
            other = present.notes;
            return null;
          }
          return this.service.updateItem(table, line.id, { notes }, key);
        });
    // It goes on waiting by itself; the dialog does not.
    const outcome = await firstValueFrom(withPatience(from(saving))).then(
      () => 'saved' as const,
      (failure) => {
        this.tellFailure(failure, this.texts.instant('itemNoteSaveFailed'));
        // Without an answer the saving is still going on, so it counts as saved and the dialog may
        // close; the toast has said that it is uncertain.
        return isUnanswered(failure) ? 'saved' : 'failed';
      },
    );
    if (other === null) return outcome;
    const text = fillText(this.texts.instant('itemNoteMeanwhile'), { note: other });
    this.notifications.showToast(text);
    return { other };
  }

  /** Changes a line as it is when its turn has come. */
  private changeLine(
    { id }: TableOrderItem,
    request: (line: TableOrderItem, ...now: Parameters<OrderChange>) => ReturnType<OrderChange>,
  ): Promise<void> {
    // Looks the line up by id at that moment, since the object from the caller may be outdated. A
    // line that has gone leads to the toast and no request. Failures are told here, so callers
    // need not catch them.
    return this.order
      .change((table, key) => {
        const line = table.items.find((each) => each.id === id);
        return line ? request(line, table, key) : this.showChange();
      })
      .catch((failure) => this.tellFailure(failure));
  }

  /** What was typed was meant for another figure: the line shows what is there now. */
  private showChange(): null {
    // Returns null so that a change can end with this call in place of a request.
    this.notifications.showToast(this.texts.instant('orderChangedMeanwhile'));
    return null;
  }

  private tellCooked(line: TableOrderItem): null {
    const text = this.texts.instant('kitchenHasDish');
    this.notifications.showToast(fillText(text, { name: lineName(line) }));
    return null;
  }

  private sellsFractions({ productId }: TableOrderItem): boolean {
    // Goods that the catalogue does not know count as not weighed; the shop setting can still
    // allow fractions for them.
    const isWeighed = !!this.catalogue.product(productId)?.weighed;
    return isWeighed || this.config.isFeatureEnabled('fractionalQuantity');
  }

  /** Each line by itself, in its own units; says so when there is not so much of it. */
  private stockCapExceeded({ productId }: TableOrderItem, quantity: number): boolean {
    const product = this.catalogue.product(productId);
    // Goods missing from the catalogue are not limited, and taking exactly what is left is
    // allowed.
    if (!product || quantity <= totalBaseAvailable(product)) return false;
    this.notices.tellMax(product);
    return true;
  }

  unitOf({ productId, customName }: TableOrderItem): string {
    return customName ? '' : this.texts.unitLabel(this.catalogue.product(productId)?.baseUnit);
  }

  // Adding

  /** For the cards. */
  readonly quantityInCart = (productId: number, packagingId: number | null): number =>
    this.order
      .items()
      .reduce(
        (sum, item) =>
          sum +
          (item.productId === productId && item.packagingId === packagingId ? item.quantity : 0),
        this.taps.ofGoods(productId, packagingId),
      );

  /**
   * Just the part of quantityInCart that has not reached the order yet.
   */
  readonly quantityWaiting = (productId: number, packagingId: number | null): number =>
    this.taps.ofGoods(productId, packagingId);

  private async add(item: TableOrderItemRequest): Promise<void> {
    // Remembered before the request, because the only way to find the line to highlight is to
    // compare the order before and after.
    const before = this.table();
    try {
      await this.taps.onCard(item);
    } catch (failure) {
      this.tellFailure(failure);
      return;
    }
    const after = this.table();
    const line = before && after && grownLine(before, after);
    if (line) this.flashAddedLine(line, before);
  }

  private flashAddedLine({ id }: TableOrderItem, before: TableOrder): void {
    // Without this, a second addition 600 ms after the first would lose its highlight after 300
    // ms, when the first timer ran out.
    clearTimeout(this.flashTimer);
    this.justAdded.set({ id, isNew: !before.items.some((each) => each.id === id) });
    this.flashTimer = setTimeout(() => this.justAdded.set(null), FLASH_MS);
  }

  private addGoods(product: ProductLookupItem, packagingId: number | null, quantity: number): void {
    // The check shows its own toast, so it is enough to stop here.
    if (!this.notices.hasRateFor(product)) return;
    const { retailPrice, priceCurrency } = resolvePackaging(product, packagingId) ?? {};
    // The retail price may be kept in another currency than the base one, while the request
    // carries base currency. A packaging that is not found, or has no retail price, gives 0.
    const unitPrice = this.currency.pricingToBase(retailPrice ?? 0, priceCurrency);
    void this.add({ productId: product.id, packagingId, quantity, unitPrice });
  }

  onItemPicked({ productId, packagingId }: QuickPickSelection): void {
    const product = this.catalogue.product(productId);
    if (product) this.addGoods(product, packagingId, 1);
  }

  onMaxStockReached(product: ProductLookupItem): void {
    this.notices.tellMax(product);
  }

  onMiscItemResult(result: MiscItemResult | null): void {
    // Closed first, so that cancelling, which brings null, closes the dialog too.
    this.miscItemDialogOpen.set(false);
    if (!result) return;
    // Free items are all booked on one catalogue product, and a note on the item becomes the name
    // of the line. Without that product there is nothing to book on.
    const product = this.catalogue.miscItemProduct();
    if (!product) {
      this.notifications.showToast(this.texts.instant('failedToLoadProducts'), 'critical');
      return;
    }
    void this.add({
      productId: product.id,
      packagingId: product.packagings[0]?.id ?? null,
      quantity: result.quantity,
      unitPrice: this.currency.toBase(result.price),
      ...(result.note && { customName: result.note }),
    });
  }

  openWeighingDialog({ productId, packagingId }: QuickPickSelection): void {
    const product = this.catalogue.product(productId);
    // The rate is checked before weighing, so that nobody weighs goods that addGoods would then
    // turn down.
    if (!product || !this.notices.hasRateFor(product)) return;
    // Order quantities count packagings, stock counts base units: 2 boxes of 12 are 24, which
    // leaves 6 of 30. Waiting taps are included.
    const ordered =
      this.quantityInCart(productId, packagingId) * this.factorOf(product, packagingId);
    const left = roundTo(Math.max(totalBaseAvailable(product) - ordered, 0), 6);
    // Unlimited stock stays Infinity through the subtraction and is handed over as null.
    this.weighing.set({ product, packagingId, maxQuantity: left === Infinity ? null : left });
  }

  onWeighingResult(result: WeighingResult | null): void {
    const asked = this.weighing();
    // Read before it is cleared, since the goods are still needed below to turn the weight into a
    // quantity.
    this.weighing.set(null);
    if (!asked || !result) return;
    const { product, packagingId } = asked;
    // 0.75 kg are not 0.75 boxes.
    const quantity = roundTo(result.quantity / this.factorOf(product, packagingId), 6);
    this.addGoods(product, packagingId, quantity);
  }

  private factorOf(product: ProductLookupItem, packagingId: number | null): number {
    // `||` rather than `??`, so that a factor of 0 also becomes 1 and onWeighingResult does not
    // divide by zero.
    return resolvePackaging(product, packagingId)?.conversionFactor || 1;
  }

  /**
   * Changes the price of the goods themselves, unlike commitPrice, which concerns one line. The
   * catalogue is loaded again so that the cards show it.
   */
  onPriceEdited({ productId, packagingId, price }: CardPriceEdit): void {
    this.products.adjustSellingPrice(productId, { packagingId, price }).subscribe({
      next: () => void this.catalogue.loadProducts(),
      error: (failure) => this.tellFailure(failure, this.texts.instant('priceUpdateFailed')),
    });
  }

  // Giving up the table

  readonly cancelConfirmOpen = signal(false);
  readonly cancelling = signal(false);
  readonly cancelError = signal('');
  private readonly cancelKeys = new EntryKeys();

  /** With what the table has ordered by now: others may have taken the order of a table that looks empty. */
  async openCancelConfirm(): Promise<void> {
    // One flag guards both the reading before the question and the cancelling itself, so neither
    // starts while the other runs.
    if (this.cancelling()) return;
    this.cancelling.set(true);
    this.cancelError.set('');
    // The question opens only after a successful read. A failure is handled here as well, so the
    // flag is lowered in either case.
    await this.order.read().then(
      () => this.cancelConfirmOpen.set(true),
      (failure) => this.tellFailure(failure, this.texts.instant('tableLoadFailed')),
    );
    this.cancelling.set(false);
  }

  async cancelTable(): Promise<void> {
    const table = this.table();
    if (!table || this.cancelling()) return;
    this.cancelling.set(true);
    const cancel = this.cancelKeys.once(this.service.cancel(table));
    try {
      await firstValueFrom(untilAnswered(cancel, PATIENCE_MS));
      this.backToTables();
    } catch (failure) {
      const present = presentRecord<TableOrder>(failure);
      // A refusal can bring the present order along, which is then shown at once. Otherwise it is
      // read again without waiting, and a failure of that read stays silent because cancelError
      // already tells of the first one.
      if (present) this.order.takeOver(present);
      else this.order.read().catch(() => undefined);
      const otherwise = this.texts.instant(
        isUnanswered(failure) ? 'sendAgain' : 'tableChangeFailed',
      );
      this.cancelError.set(
        present ? this.texts.instant('orderChangedMeanwhile') : errorText(failure, otherwise),
      );
    }
    this.cancelling.set(false);
  }
}

/*
 * Keeps the state of changing a card as signals: the open menu, the price editor, the picture
 * waiting for a yes and the one being viewed. From the menu the way leads to the price or to a
 * picture. A new price is converted back to the product's own currency and handed to the callback
 * given at construction, while pictures are saved and removed through the image service. A chosen
 * file is first made small, then waits in pendingImage, and is sent on confirmation.
 */
import { inject, signal } from '@angular/core';
import type { Observable } from 'rxjs';

import { ProductImageService } from '../../../../core/data/product-image.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { NotificationService } from '../../../../core/notifications/notification.service';
import { roundTo } from '../../../../core/numbers/numbers';
import type { CurrencyCode } from '../../../../core/records/values';
import { PermissionsService } from '../../../../core/session/permissions.service';
import { placeMenu } from '../../../../ui/layer/placement';
import type { CardPriceEdit, QuickPickCard } from '../quick-pick-cards';
import { PictureTooLargeError, shrinkPictureToDataUrl } from './shrink-picture';

const MENU_WIDTH = 260;

/** The product's picture is shown by all its cards that have none of their own. */
export type PictureLevel = 'product' | 'packaging';

interface Place {
  left: number;
  top: number;
}

export interface PendingImage {
  card: QuickPickCard;
  level: PictureLevel;
  image: string;
}

/** Price and pictures of goods, changed right on their cards. */
export class CardEditing {
  /**
   * The inject calls run while the object is being built, so it has to be created in an injection
   * context, such as a field of a component.
   */
  private readonly pictures = inject(ProductImageService);
  private readonly currency = inject(CurrencyService);
  private readonly texts = inject(TranslationService);
  private readonly notifications = inject(NotificationService);
  private readonly permissions = inject(PermissionsService);

  readonly canEditCardPrice = this.permissions.hasPermission('EDIT_CARD_PRICE');
  readonly canEditCardImage = this.permissions.hasPermission('EDIT_CARD_IMAGE');
  readonly isAllowed = this.canEditCardPrice || this.canEditCardImage;

  readonly menu = signal<(Place & { card: QuickPickCard }) | null>(null);
  /**
   * The price is in the given currency and already rounded; the commit compares against exactly
   * this number.
   */
  readonly priceEditor = signal<
    (Place & { card: QuickPickCard; price: number; currency: CurrencyCode }) | null
  >(null);

  /** The card whose picture is being prepared or saved. */
  readonly uploadingCardKey = signal<string | null>(null);
  /** Waits for a yes. */
  readonly pendingImage = signal<PendingImage | null>(null);
  /**
   * While true, a second confirmation and a cancel are both ignored.
   */
  readonly savingPendingImage = signal(false);
  readonly viewingImage = signal<{ address: string; card: QuickPickCard } | null>(null);

  constructor(private readonly tellPrice: (edit: CardPriceEdit) => void) {}

  // The menu

  openCardMenu(card: QuickPickCard, button: HTMLElement): void {
    // Read before the menu is set, so that a second press on the same card's button closes it,
    // while another card's button moves it there.
    const isOpen = this.menu()?.card.key === card.key;
    const view = { width: document.documentElement.clientWidth, height: window.innerHeight };
    const place = placeMenu(button.getBoundingClientRect(), view, true, MENU_WIDTH);
    // The menu and the price editor are never opened side by side; this closes the one,
    // beginPriceEdit the other.
    this.priceEditor.set(null);
    this.menu.set(isOpen ? null : { ...place, card });
  }

  closeMenu(): void {
    this.menu.set(null);
  }

  // The price

  beginPriceEdit({ card, left, top }: Place & { card: QuickPickCard }): void {
    // The editor opens where the menu stood, since left and top are taken over from it.
    this.closeMenu();
    const { retailPrice, priceCurrency } = card.packaging ?? {};
    const own = this.currency.resolvePricingCurrency(priceCurrency);
    // Without a rate it can only be changed as it is kept.
    const currency = this.currency.isUsable(own) ? this.currency.getModeValue() : own;
    const price = this.currency.productPriceToCurrency(retailPrice ?? 0, priceCurrency, currency);
    // Rounded to what the currency can show: with two decimals 1/3 becomes 0.33. If 0.33 is then
    // committed, it equals the editor's price and the kept 1/3 isn't touched.
    const inCoins = roundTo(price, this.currency.decimalPlaces(currency));
    this.priceEditor.set({ card, left, top, price: inCoins, currency });
  }

  commitEditPrice(value: number | null): void {
    const editor = this.priceEditor();
    // Closed before the checks, so the editor goes away even if nothing is changed, and a second
    // commit finds null and does nothing.
    this.priceEditor.set(null);
    const packaging = editor?.card.packaging;
    // What was only looked at stays as it is kept, with all its decimals.
    if (!packaging || value === null || value < 0 || value === editor.price) return;
    const { priceCurrency } = packaging;
    // Converts from the currency the editor was opened with, so a switch of the display currency
    // in the meantime doesn't distort the number.
    const price = this.currency.currencyToProductPrice(value, priceCurrency, editor.currency);
    this.tellPrice({
      productId: editor.card.product.id,
      packagingId: packaging.id,
      price: this.currency.roundForBaseStorage(price),
    });
  }

  cancelEditPrice(): void {
    this.priceEditor.set(null);
  }

  // The picture

  async onImageChosen(card: QuickPickCard, level: PictureLevel, file: File): Promise<void> {
    this.uploadingCardKey.set(card.key);
    try {
      // Nothing is sent yet: the small picture waits here until confirmPendingImage.
      this.pendingImage.set({ card, level, image: await shrinkPictureToDataUrl(file) });
    } catch (error) {
      this.tellFailure(
        error instanceof PictureTooLargeError ? 'productImageTooLarge' : 'productImageFailed',
      );
    }
    // Also reached after a failure, because the catch doesn't throw again; the card doesn't stay
    // marked as busy.
    this.uploadingCardKey.set(null);
  }

  /**
   * For the packaging level the card must have a packaging, whose id is used without a check.
   */
  confirmPendingImage(): void {
    const pending = this.pendingImage();
    if (!pending || this.savingPendingImage()) return;
    const { card, level, image } = pending;
    this.savingPendingImage.set(true);
    this.uploadingCardKey.set(card.key);
    const request: Observable<unknown> =
      level === 'packaging'
        ? this.pictures.setPackaging(card.packaging!.id, image)
        : this.pictures.set(card.product.id, image);
    const end = () => {
      this.savingPendingImage.set(false);
      this.uploadingCardKey.set(null);
    };
    request.subscribe({
      next: () => {
        end();
        this.pendingImage.set(null);
      },
      // The pending picture stays, so the user can confirm once more without choosing the file
      // again.
      error: () => {
        end();
        this.tellFailure('productImageFailed');
      },
    });
  }

  cancelPendingImage(): void {
    // Once saving has begun, the picture stays until the outcome is known.
    if (!this.savingPendingImage()) this.pendingImage.set(null);
  }

  /**
   * Takes effect without asking for a yes. Success needs no step here; a failure is told in a
   * toast.
   */
  removeImage(card: QuickPickCard, level: PictureLevel): void {
    this.closeMenu();
    const request =
      level === 'packaging'
        ? this.pictures.removePackaging(card.packaging!.id)
        : this.pictures.remove(card.product.id);
    request.subscribe({ error: () => this.tellFailure('productImageFailed') });
  }

  openImageViewer(card: QuickPickCard, address: string | null): void {
    this.closeMenu();
    // A card without a picture has no address, which leaves the viewer closed.
    this.viewingImage.set(address ? { address, card } : null);
  }

  closeImageViewer(): void {
    this.viewingImage.set(null);
  }

  private tellFailure(key: 'productImageTooLarge' | 'productImageFailed'): void {
    this.notifications.showToast(this.texts.instant(key), 'critical');
  }
}

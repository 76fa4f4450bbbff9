/*
 * Connects the template to a CardEditing object, which holds the menu, the price editor and the
 * waiting picture; user actions are passed on to it. Kept here are just the price being typed and
 * the card for which a file is being chosen. A picture takes two steps: the card and level are
 * noted before the file chooser opens, and are joined with the file when it arrives. The rest
 * works out which pictures a card offers and how they are labelled.
 */
import { Component, inject, input, linkedSignal } from '@angular/core';
import { Check, Eye, ImageOff, ImageUp, Pencil, X } from 'lucide';

import { ProductImageService } from '../../../../core/data/product-image.service';
import { takeFile } from '../../../../core/files/files';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { BusyComponent } from '../../../../ui/busy/busy.component';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { OnTopDirective } from '../../../../ui/layer/on-top.directive';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { isOneOfSeveral, packagingText, type QuickPickCard } from '../quick-pick-cards';
import type { CardEditing, PendingImage, PictureLevel } from './card-editing';
import { ACCEPTED_IMAGE_TYPES } from './shrink-picture';

/** What opens over the cards while one of them is being changed. */
@Component({
  selector: 'app-card-editing',
  imports: [
    BusyComponent,
    DialogComponent,
    FocusSoonDirective,
    IconDirective,
    NumberDirective,
    OnTopDirective,
  ],
  templateUrl: './card-editing.component.html',
  styleUrl: './card-editing.component.css',
})
export class CardEditingComponent {
  protected readonly icons = {
    check: Check,
    eye: Eye,
    imageOff: ImageOff,
    imageUp: ImageUp,
    pencil: Pencil,
    x: X,
  };

  readonly editing = input.required<CardEditing>();
  /**
   * While this is off, cards offer the product's picture alone, even where a product has several
   * packagings.
   */
  readonly packagingCards = input(false);

  protected readonly texts = inject(TranslationService);
  private readonly pictures = inject(ProductImageService);
  protected readonly acceptedImageTypes = ACCEPTED_IMAGE_TYPES;
  /**
   * Can be typed into, yet starts afresh from the editor's price whenever the editor opens, closes
   * or moves to another card.
   */
  protected readonly price = linkedSignal<number | null>(
    () => this.editing().priceEditor()?.price ?? null,
  );

  /** Whose picture the file chooser is for. */
  private target: { card: QuickPickCard; level: PictureLevel } | null = null;

  private offersPackagingImage(card: QuickPickCard): boolean {
    return this.packagingCards() && isOneOfSeveral(card);
  }

  /** The pictures that can be set from a card, first its own. */
  protected levels(card: QuickPickCard) {
    const { product, packaging } = card;
    const ofProduct = { level: 'product', hasImage: this.pictures.hasImage(product.id) } as const;
    // With a single level there is nothing to tell apart, so its label stays empty.
    if (!this.offersPackagingImage(card)) return [{ ...ofProduct, label: '' }];
    const hasImage = this.pictures.hasPackagingImage(packaging?.id);
    return [
      { level: 'packaging', hasImage, label: this.packagingLabel(card) } as const,
      { ...ofProduct, label: this.texts.instant('productImageAllUnits') },
    ];
  }

  /**
   * Empty unless the card offers a picture of its own packaging; the caption relies on that.
   */
  protected packagingLabel(card: QuickPickCard): string {
    const { packaging } = card;
    return packaging && this.offersPackagingImage(card)
      ? packagingText(packaging, (unit) => this.texts.unitLabel(unit))
      : '';
  }

  /**
   * Without a packaging picture on offer the packaging isn't passed on, so that the lookup goes by
   * the product.
   */
  protected pictureOf(card: QuickPickCard): string | null {
    const packagingId = this.offersPackagingImage(card) ? card.packaging?.id : null;
    return this.pictures.urlForCard(card.product.id, packagingId);
  }

  protected captionOf(card: QuickPickCard): string {
    // The filter drops an empty label, so a plain product shows its name without a trailing dash.
    return [card.product.name, this.packagingLabel(card)].filter(Boolean).join(' — ');
  }

  protected beginSetImage(card: QuickPickCard, level: PictureLevel, chooser: HTMLElement): void {
    // Must be noted before the click: the later change event brings a file but not the card it is
    // for. If the chooser is dismissed, the next call simply overwrites it.
    this.target = { card, level };
    this.editing().closeMenu();
    chooser.click();
  }

  protected onImageChosen(event: Event): void {
    const file = takeFile(event);
    const { target } = this;
    // Cleared at once, so one choice of card serves for one file at most.
    this.target = null;
    if (file && target) void this.editing().onImageChosen(target.card, target.level, file);
  }

  /** What else will show the picture. */
  protected scopeOf({ card, level }: PendingImage): string {
    return this.levels(card).find((each) => each.level === level)?.label ?? '';
  }

  /**
   * Arrow functions keep their object when they are handed over as the action of a key press.
   */
  protected readonly commitPrice = () => this.editing().commitEditPrice(this.price());
  protected readonly cancelPrice = () => this.editing().cancelEditPrice();

  /** Used up: a dialog or screen beneath would take the keys for its own. */
  protected pressInPrice(event: Event, act: () => void): void {
    event.preventDefault();
    event.stopPropagation();
    act();
  }
}

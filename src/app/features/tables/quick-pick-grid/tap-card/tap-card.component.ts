/*
 * Works out what one tile shows from its card, the host's cart and the picture service. Stock is
 * reckoned once, and the classes for out and full as well as the stock line follow from that one
 * result. Label and picture likewise share the decision whether the card stands for a unit of its
 * own. Taps and requests for the menu go out as events; the tile itself checks no limits before it
 * tells them.
 */
import {
  booleanAttribute,
  Component,
  computed,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { EllipsisVertical, Scale } from 'lucide';

import { ProductImageService } from '../../../../core/data/product-image.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { formatQty, roundTo } from '../../../../core/numbers/numbers';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { cardStock, type QuantityInCart } from '../card-stock';
import {
  cardInitial,
  categoryColor,
  isOneOfSeveral,
  packagingText,
  type QuickPickCard,
} from '../quick-pick-cards';

/** More digits than these make a figure on a card no clearer. */
const shown = (quantity: number) => formatQty(roundTo(quantity, 2));

/**
 * One tile of the grid: what is sold, for how much, and how many are left. Thousands may stand there, so
 * that each works out by itself whether there is anything to draw anew.
 */
@Component({
  selector: 'app-tap-card',
  imports: [AmountComponent, IconDirective],
  templateUrl: './tap-card.component.html',
  styleUrl: './tap-card.component.css',
  host: {
    class: 'tap',
    '[class.is-out]': 'isOut()',
    '[class.is-max]': 'isFull()',
    '[style.--cat-bg]': 'color().background',
    '[style.--cat-line]': 'isByAmount() ? null : color().border',
    '[style.--cat-ink]': 'color().ink',
    '[class.is-by-amount]': 'isByAmount()',
  },
})
export class TapCardComponent {
  protected readonly icons = { ellipsisVertical: EllipsisVertical, scale: Scale };

  readonly card = input.required<QuickPickCard>();
  readonly quantityInCart = input.required<QuantityInCart>();
  readonly quantityWaiting = input<QuantityInCart>(() => 0);
  readonly weighingEnabled = input(false);
  /** Every unit has a card of its own, which then says which it is. */
  readonly packagingCards = input(false);
  /** Its picture is being prepared or saved. */
  readonly busy = input(false);
  readonly editable = input(false, { transform: booleanAttribute });

  readonly picked = output();
  readonly menuAsked = output<HTMLElement>();

  protected readonly texts = inject(TranslationService);
  private readonly currency = inject(CurrencyService);
  private readonly pictures = inject(ProductImageService);

  /**
   * Signals that the host's function reads while it runs are tracked here too, so a changed cart
   * can renew the stock without a new function.
   */
  private readonly stock = computed(() =>
    cardStock(this.card(), this.quantityInCart(), this.weighingEnabled()),
  );
  protected readonly isOut = computed(() => this.stock().state === 'out');
  /**
   * "short" looks the same as "full", though there may be pieces left: neither lets another of
   * this unit be added.
   */
  protected readonly isFull = computed(() => ['full', 'short'].includes(this.stock().state));
  protected readonly isByAmount = computed(() => this.card().mode === 'amount');
  protected readonly color = computed(() => categoryColor(this.card().product.categoryName));
  protected readonly initial = computed(() => cardInitial(this.card()));

  /**
   * Null while the product has a single card for its units. The card then has no unit label and
   * asks for the product's picture without naming a unit.
   */
  private readonly ownPackaging = computed(() =>
    this.packagingCards() && isOneOfSeveral(this.card()) ? this.card().packaging : null,
  );
  protected readonly cardPackagingLabel = computed(() => {
    const packaging = this.ownPackaging();
    return packaging && packagingText(packaging, (unit) => this.texts.unitLabel(unit));
  });

  /** An address under which there was no picture after all. */
  private readonly brokenPicture = signal<string | null>(null);
  /**
   * Compares addresses rather than keeping a flag, so a picture at a new address is tried again
   * after an earlier one has failed.
   */
  protected readonly picture = computed(() => {
    const address = this.pictures.urlForCard(this.card().product.id, this.ownPackaging()?.id);
    return address === this.brokenPicture() ? null : address;
  });

  /**
   * Counts this card's unit alone: two boxes show ×2 on the box and nothing on the piece. An
   * amount card shows no count, since it shares its unit with the usual card, which has it
   * already.
   */
  protected readonly cartCount = computed(() => {
    const { product, packaging } = this.card();
    const count = this.isByAmount() ? 0 : this.quantityInCart()(product.id, packaging?.id ?? null);
    return count > 0 ? `×${shown(count)}` : '';
  });

  protected readonly isWaiting = computed(() => {
    const { product, packaging } = this.card();
    // Tests for other than 0 and not for more than 0, so a negative quantity counts as waiting
    // too.
    return this.quantityWaiting()(product.id, packaging?.id ?? null) !== 0;
  });

  protected readonly price = computed(() => {
    const { packaging } = this.card();
    return this.currency.formatProductPrice(packaging?.retailPrice, packaging?.priceCurrency);
  });

  /** Figures apart from words, which may run the other way. */
  protected readonly stockLine = computed(() => {
    // The figure goes before or after the words: 6 left gives "6" before them, while 6 pieces that
    // make no box give "(6)" after them. Those are base units, not units of the card.
    const { state, quantity } = this.stock();
    switch (state) {
      case 'out':
        return { text: this.texts.instant('outOfStock') };
      case 'short':
        return { text: this.texts.instant('notEnoughStock'), after: `(${shown(quantity)})` };
      case 'full':
        return { text: this.texts.instant('maxInCart') };
      case 'left':
        return { before: shown(quantity), text: this.texts.instant('inStock') };
      case 'unlimited':
        return { text: '' };
    }
  });

  protected forgetPicture(): void {
    // The address has to be read before it is marked, because picture gives null as soon as it is.
    this.brokenPicture.set(this.picture());
  }
}

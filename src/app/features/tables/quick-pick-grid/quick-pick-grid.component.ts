/*
 * Shows the products as tappable cards and turns a tap into one of several events for the host.
 * The products pass through the filters for kind, category and search, become cards, and are then
 * cut to the range that the card window says is in sight. A tap is checked against the stock and
 * the host's cart before it is told. State runs through signals, so a changed input or filter
 * reaches the drawn cards by itself; two effects after rendering keep the measurements and the
 * scroll position in step.
 */
import {
  afterRenderEffect,
  booleanAttribute,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { Droplets, Scissors, Search, SquarePen, X } from 'lucide';

import { ProductImageService } from '../../../core/data/product-image.service';
import { ProductIndex } from '../../../core/goods/product-index';
import { addTexts } from '../../../core/i18n/dictionary';
import { posTexts } from '../../../core/i18n/pos-texts';
import { tablesTexts } from '../../../core/i18n/tables-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import { ScanInText } from '../../../core/scanning/scan-in-text';
import { ShopProfileService } from '../../../shell/navigation/shop-profile.service';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { CardEditing } from './card-editing/card-editing';
import { CardEditingComponent } from './card-editing/card-editing.component';
import { cardStock, type QuantityInCart } from './card-stock';
import { CardWindow } from './card-window';
import {
  buildCards,
  type CardPriceEdit,
  qualifiesForAmountCard,
  type QuickPickCard,
  type QuickPickSelection,
  selectionOf,
} from './quick-pick-cards';
import { cardsPerRowOptions, QuickPickPreferences } from './quick-pick-preferences';
import { TapCardComponent } from './tap-card/tap-card.component';

addTexts(posTexts, tablesTexts);

const FLASH_MS = 260;

type Kind = 'all' | 'service' | 'goods';

/**
 * Goods to tap on. It tells its host what was chosen and changes no cart. Beside the settings it takes
 * `gridTitle` and `gridToolbar`.
 */
@Component({
  selector: 'app-quick-pick-grid',
  imports: [CardEditingComponent, IconDirective, TapCardComponent, TextDirective],
  templateUrl: './quick-pick-grid.component.html',
  styleUrl: './quick-pick-grid.component.css',
})
export class QuickPickGridComponent {
  protected readonly icons = { search: Search, squarePen: SquarePen, x: X };

  readonly products = input<readonly ProductLookupItem[]>([]);
  /**
   * Without a host's function the cart counts as empty, so the stock alone limits a tap.
   */
  readonly quantityInCart = input<QuantityInCart>(() => 0);
  /** How much of that the host's server has not taken yet. */
  readonly quantityWaiting = input<QuantityInCart>(() => 0);
  /** Weighed goods go to the scale first. */
  readonly weighingEnabled = input(false, { transform: booleanAttribute });
  readonly isAdmin = input(false, { transform: booleanAttribute });
  /**
   * The host's leave for amount cards. They appear when the device's own preference is on as well.
   */
  readonly amountCardsEnabled = input(false, { transform: booleanAttribute });

  /** A code scanned into the search is told to the host, and the search stays as it was. */
  readonly takesScans = input(false, { transform: booleanAttribute });

  readonly itemPicked = output<QuickPickSelection>();
  readonly weighedItemRequested = output<QuickPickSelection>();
  readonly amountItemRequested = output<QuickPickSelection>();
  readonly customItemRequested = output();
  /** There is no more of it than the cart holds. */
  readonly maxReached = output<ProductLookupItem>();
  readonly priceEdited = output<CardPriceEdit>();
  readonly codeScanned = output<string>();

  protected readonly texts = inject(TranslationService);
  protected readonly preferences = new QuickPickPreferences();
  protected readonly editing = new CardEditing((edit) => this.priceEdited.emit(edit));
  protected readonly cardsPerRowOptions = cardsPerRowOptions;

  // What is on offer

  protected readonly splitsKinds = inject(ShopProfileService).splitServicesAndGoods;
  /**
   * The labels are keys of texts, not words to show.
   */
  protected readonly kinds = [
    { kind: 'all', label: 'all', icon: null },
    { kind: 'service', label: 'navServices', icon: Scissors },
    { kind: 'goods', label: 'navSalonGoods', icon: Droplets },
  ] as const;
  protected readonly kindFilter = signal<Kind>('all');
  protected readonly searchText = signal('');

  private readonly index = computed(() => new ProductIndex(this.products()));
  /**
   * System products get no card while nothing is searched for, and they add no category.
   */
  private readonly goods = computed(() => this.products().filter(({ system }) => !system));
  private readonly ofKind = computed(() => this.goods().filter((each) => this.isOfKind(each)));

  /**
   * Taken from the chosen kind but not from the search, so the tabs stay in place while someone
   * types. Goods without a category add no tab; they are found under all.
   */
  protected readonly categories = computed(() =>
    [...new Set(this.ofKind().map(({ categoryName }) => categoryName ?? ''))]
      .filter((name) => name !== '')
      .sort(),
  );
  private readonly chosenCategory = signal<string | null>(null);
  /** A category that is gone, or is none of this kind's, gives way to all. */
  protected readonly selectedCategory = computed(() => {
    const chosen = this.chosenCategory();
    return chosen !== null && this.categories().includes(chosen) ? chosen : null;
  });

  /**
   * An empty or blank search skips the index and takes the goods as they come. Kind and category
   * narrow the found products too, so a search stays within the chosen tab.
   */
  private readonly matchingProducts = computed(() => {
    const category = this.selectedCategory();
    const found = this.searchText().trim()
      ? this.index().search(this.searchText(), 'name', 'barcode', 'categoryName')
      : this.goods();
    return found.filter(
      (each) => this.isOfKind(each) && (category === null || each.categoryName === category),
    );
  });

  protected readonly visibleCards = computed(() =>
    buildCards(this.matchingProducts(), {
      packagingCards: this.preferences.showPackagingCards(),
      amountCards: this.amountCardsEnabled() && this.preferences.showAmountCards(),
    }),
  );

  private readonly tiles = viewChild.required<ElementRef<HTMLElement>>('tiles');
  /** The tile for a custom item is the first of all. */
  protected readonly window = new CardWindow(
    computed(() => this.tiles().nativeElement),
    computed(() => this.visibleCards().length + 1),
  );
  /**
   * The range counts the custom tile as number 0, so card n is tile n + 1 and both ends move back
   * by one. From 0 to 80 gives cards 0 to 78, which is 79 cards beside the custom tile; from 24 to
   * 96 gives cards 23 to 94. The count is at least 1, so the end can't fall below 0 and make slice
   * count from the back.
   */
  protected readonly drawn = computed(() => {
    const { from, to } = this.window.range();
    return this.visibleCards().slice(Math.max(from - 1, 0), to - 1);
  });

  /** All cards are equally high: where some have to say which unit they are, all have room for it. */
  protected readonly hasPackRow = computed(
    () =>
      this.preferences.showPackagingCards() &&
      this.goods().some(({ packagings }) => packagings.length > 1),
  );

  /**
   * Looks at the goods on offer and not at the filtered ones, so the switch doesn't come and go
   * with a search.
   */
  protected readonly offersPackagingCards = computed(
    () => this.isAdmin() && this.goods().some(({ packagings }) => packagings.length > 1),
  );
  protected readonly offersAmountCards = computed(
    () => this.amountCardsEnabled() && this.goods().some(qualifiesForAmountCard),
  );

  private readonly page: HTMLElement = inject(ElementRef).nativeElement;

  /**
   * The effects have to be set up here, in the injection context.
   */
  constructor() {
    // Without them the cards show initials.
    inject(ProductImageService)
      .load()
      .subscribe({ error: () => undefined });
    // The two reads do nothing but make the effect run again when the tile size or the columns may
    // have changed. It runs after rendering because measuring reads the laid-out page, and
    // untracked so that signals read while measuring don't become further triggers.
    afterRenderEffect(() => {
      this.preferences.cardsPerRow();
      this.hasPackRow();
      untracked(this.window.measure);
    });
    // These reads name what makes another list: text, category and kind. New stock or prices are
    // left out on purpose, or the grid would jump to its top while someone is scrolling.
    afterRenderEffect(() => {
      this.searchText();
      this.selectedCategory();
      this.kindFilter();
      this.window.toTop();
    });
  }

  /**
   * A service is what has trackStock exactly false; a missing value counts as goods. Where the
   * shop doesn't split the kinds, the filter is passed over and everything fits.
   */
  private isOfKind({ trackStock }: ProductLookupItem): boolean {
    const kind = this.splitsKinds ? this.kindFilter() : 'all';
    return kind === 'all' || (trackStock === false) === (kind === 'service');
  }

  /**
   * One instance serves the search field for as long as the grid lives, so successive key presses
   * reach the same object.
   */
  private readonly scans = new ScanInText();

  protected pressInSearch(event: KeyboardEvent): void {
    if (!this.takesScans()) return;
    // Null means that there is no code to tell, and the key press goes on as typing.
    const code = this.scans.takeOut(event, event.target as HTMLInputElement);
    if (code !== null) this.codeScanned.emit(code);
  }

  /**
   * The kind has to be set first: selectedCategory then answers for the new kind, and its answer
   * is stored. If "Bakery" has no services, choosing services stores null, and going back to all
   * doesn't bring "Bakery" back.
   */
  protected selectKind(kind: Kind): void {
    this.kindFilter.set(kind);
    this.chosenCategory.set(this.selectedCategory());
  }

  protected selectCategory(name: string | null): void {
    this.chosenCategory.set(name);
  }

  /** A wheel turns down; the row of categories runs sideways. */
  protected onTabsWheel(event: WheelEvent): void {
    const tabs = event.currentTarget as HTMLElement;
    const isSideways = Math.abs(event.deltaY) < Math.abs(event.deltaX);
    // Where the row has nothing to scroll, or the gesture is sideways already, the browser keeps
    // the event and the page can still scroll.
    if (tabs.scrollWidth <= tabs.clientWidth || isSideways) return;
    const isRtl = getComputedStyle(tabs).direction === 'rtl';
    // In a right-to-left row scrollLeft starts at 0 and becomes negative towards the end, so a
    // turn of 100 down has to take 100 away.
    tabs.scrollLeft += isRtl ? -event.deltaY : event.deltaY;
    // Otherwise the page would scroll down along with the row.
    event.preventDefault();
  }

  /**
   * The stock comes first, so "out", "short" and "full" end in maxReached whatever the card's
   * mode. The amount check has to precede the one for weighing: cheese by the kilogram can be
   * both, and its amount card must ask for money rather than go to the scale. The flash belongs to
   * the last branch, where the tap itself picks the item.
   */
  protected pick(card: QuickPickCard): void {
    const { state } = cardStock(card, this.quantityInCart(), this.weighingEnabled());
    if (state !== 'left' && state !== 'unlimited') this.maxReached.emit(card.product);
    else if (card.mode === 'amount') this.amountItemRequested.emit(selectionOf(card));
    else if (card.product.weighed && this.weighingEnabled()) {
      this.weighedItemRequested.emit(selectionOf(card));
    } else {
      this.flashAdded(card.product.id);
      this.itemPicked.emit(selectionOf(card));
    }
  }

  /** Every card of the product shows that the tap has arrived. Nothing is drawn anew for it. */
  private flashAdded(productId: number): void {
    const flash = [{ boxShadow: '0 0 0 4px var(--focus)' }, { boxShadow: '0 0 0 1px transparent' }];
    // Finds the cards that are drawn at this moment within this grid. One product can have
    // several, such as piece, box and amount.
    for (const card of this.page.querySelectorAll(`[data-product="${productId}"]`)) {
      // Where the platform has no Web Animations, the flash is left out and the tap still counts.
      card.animate?.(flash, FLASH_MS);
    }
  }

  /**
   * The menu is closed first, since the card it was opened on may be gone from the new list.
   */
  protected togglePackagingCards(): void {
    this.editing.closeMenu();
    this.preferences.togglePackagingCards();
  }

  protected toggleAmountCards(): void {
    this.editing.closeMenu();
    this.preferences.toggleAmountCards();
  }
}

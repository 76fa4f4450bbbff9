import { Component, computed, ElementRef, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Calculator, ChevronDown, UserCog, X } from 'lucide';
import { filter, fromEvent, take } from 'rxjs';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { isSquareMetreUnit } from '../../../../core/goods/area-goods';
import { PermissionsService } from '../../../../core/session/permissions.service';
import { asName } from '../../../../core/text/direction';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { NearDirective } from '../../../../ui/layer/near.directive';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { QuantityComponent } from '../../../../ui/quantity/quantity.component';
import { RowMenuComponent } from '../../../../ui/list/row-menu/row-menu.component';
import { PricePickerComponent } from '../price-picker/price-picker.component';
import { ProductSearchPanelComponent } from '../product-search-panel/product-search-panel.component';
import { AreaSplitComponent } from '../area-split/area-split.component';
import { SaleScreen } from '../sale-screen';
import type { CartLine } from '../sale-cart';

/**
 * One line of the cart. Figures that depend on the other lines are computed values: a line is drawn
 * again only when one of them changes.
 */
@Component({
  selector: 'li[appCartLine]',
  imports: [
    AmountComponent,
    AreaSplitComponent,
    IconDirective,
    NumberDirective,
    PricePickerComponent,
    ProductSearchPanelComponent,
    QuantityComponent,
    RowMenuComponent,
  ],
  templateUrl: './cart-line.component.html',
  styleUrl: './cart-line.component.css',
  hostDirectives: [NearDirective],
  host: {
    '[id]': "'item-row-' + index()",
    '[class.is-searching]': 'isSearching()',
    '[class.is-empty]': 'line().productId === null',
    '[class.is-long]': 'total().length > 13',
    '(click)': 'onItemRowTap($event)',
    '(focusin)': 'isLookedAt.set(true)',
  },
})
export class CartLineComponent {
  protected readonly icons = {
    calculator: Calculator,
    chevronDown: ChevronDown,
    userCog: UserCog,
    x: X,
  };
  protected readonly asName = asName;

  readonly line = input.required<CartLine>();
  readonly index = input.required<number>();
  readonly removable = input.required<boolean>();

  protected readonly sale = inject(SaleScreen);
  protected readonly texts = inject(TranslationService);
  protected readonly near = inject(NearDirective);
  private readonly permissions = inject(PermissionsService);

  protected readonly showsCosts = computed(() => this.permissions.hasPermission('SHOW_COSTS'));
  /** On a narrow window the cost has no room until it is asked for. */
  protected readonly hasDetails = computed(() => this.sale.detailsLineId() === this.line().id);

  /** The prices of other lists are asked for only then: most lines come and go without. */
  protected readonly isLookedAt = signal(false);

  protected readonly product = computed(() => this.sale.stock.getProduct(this.line()));
  protected readonly isMisc = computed(() => !!this.product()?.system);
  protected readonly packaging = computed(() => this.sale.stock.getPackagingForItem(this.line()));
  /** All that a line has to know of the others: what they leave of its goods. */
  protected readonly cap = computed(() => this.sale.stock.getQtyCap(this.line()));
  private readonly quantity = computed(() => this.sale.stock.readQty(this.line()));
  protected readonly isAtCap = computed(() => this.quantity() >= (this.cap() ?? Infinity));
  protected readonly isOverStock = computed(() => this.quantity() > (this.cap() ?? Infinity));
  protected readonly isQtyInvalid = computed(() => this.sale.stock.isQtyInvalid(this.line()));
  protected readonly unitLabel = computed(() => this.sale.stock.getItemUnitLabel(this.line()));
  protected readonly price = computed(() => this.sale.prices.shownPrice(this.line()));
  protected readonly total = computed(() =>
    this.sale.prices.formatCurrency(this.sale.prices.calculateItemTotal(this.line())),
  );
  protected readonly cost = computed(() =>
    this.sale.prices.formatCurrency(
      this.sale.prices.getItemCostInNativeCurrency(this.line()),
      this.product()?.pricingCurrency,
    ),
  );
  protected readonly margin = computed(() => this.sale.prices.getItemMargin(this.line()));
  protected readonly isSearching = computed(() => this.sale.search.isDropdownOpen(this.line()));

  protected readonly isSoldByArea = computed(() => isSquareMetreUnit(this.product()?.baseUnit));

  protected readonly workerId = computed(() => this.sale.workers.lineWorkerId(this.line()));
  /** With a single list, its prices are the retail prices. */
  protected readonly hasPriceLists = computed(
    () => this.sale.priceLists.availablePriceLists().length > 1,
  );

  constructor() {
    const row: HTMLElement = inject(ElementRef).nativeElement;
    // Also lines that scroll past a resting mouse hear of it, and nobody looks at those.
    fromEvent<PointerEvent>(row, 'pointermove')
      .pipe(
        filter(({ movementX, movementY }) => movementX !== 0 || movementY !== 0),
        take(1),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.isLookedAt.set(true));
  }

  protected toggleLineDetails(): void {
    this.sale.detailsLineId.set(this.hasDetails() ? null : this.line().id);
  }

  /** On a narrow window a tap beside the fields shows what the line has no room for. */
  protected onItemRowTap({ target }: Event): void {
    const isOnControl = (target as Element).closest('input, select, textarea, button, a, label');
    if (this.sale.isNarrow() && !isOnControl) this.toggleLineDetails();
  }

  protected pickWorker(select: HTMLSelectElement): void {
    this.sale.workers.setLineWorker(this.line().id, Number(select.value) || null);
    // "Nobody" is not kept while the sale has a worker, and the list must not claim it.
    select.value = String(this.workerId() ?? '');
  }

  protected typed(amount: number | null): number | null {
    return amount === null ? null : this.sale.prices.roundKeepingPrecision(amount);
  }

  protected selectedProductName(): string {
    if (this.line().productId === null) return this.texts.instant('selectProduct');
    return this.product()?.name ?? '';
  }
}

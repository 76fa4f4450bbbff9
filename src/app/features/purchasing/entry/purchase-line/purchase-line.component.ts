import { Component, computed, inject, input, signal } from '@angular/core';
import { ChevronDown, X } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { asName } from '../../../../core/text/direction';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { ProductPanelComponent } from '../product-panel/product-panel.component';
import type { PurchaseLine } from '../purchase-lines';
import { costForTotal, lineTotal } from '../purchase-money';
import { PurchaseScreen } from '../purchase-screen';

/** One line of the purchase; drawn again only when it changes itself. */
@Component({
  selector: 'li[appPurchaseLine]',
  imports: [IconDirective, NumberDirective, ProductPanelComponent],
  templateUrl: './purchase-line.component.html',
  styleUrl: './purchase-line.component.css',
  host: {
    '[id]': "'purchase-item-row-' + index()",
    '[class.is-searching]': 'isSearching()',
    '[class.is-empty]': 'line().productId === null',
  },
})
export class PurchaseLineComponent {
  protected readonly icons = { chevronDown: ChevronDown, x: X };
  protected readonly asName = asName;

  readonly line = input.required<PurchaseLine>();
  readonly index = input.required<number>();
  readonly removable = input.required<boolean>();

  protected readonly screen = inject(PurchaseScreen);
  protected readonly texts = inject(TranslationService);

  protected readonly product = computed(() => this.screen.filling.productOf(this.line()));
  protected readonly name = computed(() => this.screen.filling.nameOf(this.line()));
  protected readonly isSearching = computed(() => this.screen.search.isDropdownOpen(this.line()));
  protected readonly isLocked = computed(() => this.line().recorded !== null);
  protected readonly lockHint = computed(() =>
    this.isLocked() ? this.texts.instant('editPurchaseProductLockedHint') : '',
  );
  protected readonly typedIn = computed(() => this.screen.currency.typedIn(this.product()));
  /** Marked where it is not the purchase's. */
  protected readonly ownCurrency = computed(() => this.screen.currency.lockedTo(this.product()));
  protected readonly presentPrice = computed(() => this.screen.filling.presentPrice(this.line()));

  /** As it is being typed: the cost that follows from it may come to a little more or less. */
  private readonly typedTotal = signal<{ total: number | null } | null>(null);
  protected readonly total = computed(() => {
    const typed = this.typedTotal();
    return typed ? typed.total : lineTotal(this.line());
  });

  protected change(changes: Partial<PurchaseLine>): void {
    this.screen.lines.change(this.line().id, changes);
  }

  /** The price that stands there anyway is rounded for the screen; typed, it would be a new one. */
  protected onPriceChange(price: number | null): void {
    this.change({ sellingPriceOverride: price === this.presentPrice() ? null : price });
  }

  protected onItemTotalChange(total: number | null): void {
    this.typedTotal.set({ total });
    const costPerItem = costForTotal(total, this.line().quantity);
    if (costPerItem !== null) this.change({ costPerItem });
  }

  protected endTotal(): void {
    this.typedTotal.set(null);
  }

  protected onExpiryChange({ value, validity }: HTMLInputElement): void {
    // Half a date is none yet, and while 2026 is being typed, browsers report the years 0002 and 0020.
    if (!validity.badInput && !value.startsWith('0')) this.change({ expiryDate: value || null });
  }
}

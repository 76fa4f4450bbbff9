/*
 * Shows one line of the cart and hands the taps on it to the cart that `QuickSale` holds. The line
 * comes in as an input and what is derived from it is computed, so it follows when the cart puts a
 * changed copy in place of the old line. No quantity is kept here: a step goes to the cart, which
 * may refuse it, and the result comes back through the input.
 */
import { Component, computed, inject, input } from '@angular/core';
import { Calculator, Trash2 } from 'lucide';

import { packagingBaseEquivalent } from '../../../../core/i18n/units';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { PermissionsService } from '../../../../core/session/permissions.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { QuantityComponent } from '../../../../ui/quantity/quantity.component';
import { AreaSplitComponent } from '../../../pos/add-sale/area-split/area-split.component';
import { LinePriceComponent } from '../../line-price.component';
import { QuickSale } from '../quick-sale';
import type { QuickSaleLine } from '../quick-sale-cart';

/** One row of the cart. */
@Component({
  selector: 'li[appQuickSaleLine]',
  imports: [
    AmountComponent,
    AreaSplitComponent,
    IconDirective,
    LinePriceComponent,
    QuantityComponent,
  ],
  templateUrl: './quick-sale-line.component.html',
  styleUrl: './quick-sale-line.component.css',
  host: { '[class.is-new]': 'isJustAdded()' },
})
export class QuickSaleLineComponent {
  protected readonly icons = { calculator: Calculator, trash2: Trash2 };

  readonly line = input.required<QuickSaleLine>();

  protected readonly sale = inject(QuickSale);
  protected readonly lines = this.sale.lines;
  protected readonly texts = inject(TranslationService);
  protected readonly currency = inject(CurrencyService);

  /**
   * Compared by id, because a change of quantity or price makes a new line object. The cart sets
   * this back to null after a moment, which takes the class off the row again.
   */
  protected readonly isJustAdded = computed(
    () => this.lines.justAddedItem()?.id === this.line().id,
  );

  /** What the quantity counts; a free item counts nothing in particular. */
  protected readonly unit = computed(() => {
    const { customName, packagingName } = this.line();
    // The packaging has a name here only when its product has several; otherwise the base unit
    // stands in.
    const unit = packagingName ?? this.lines.product(this.line())?.baseUnit;
    return customName ? '' : this.texts.unitLabel(unit);
  });
  /** "24 piece" beside two boxes; an area says more than that. */
  protected readonly baseEquivalent = computed(() => {
    const line = this.line();
    if (line.customName || !line.packagingName || this.lines.isSoldByArea(line)) return '';
    const { quantity } = line;
    const baseUnit = this.lines.product(line)?.baseUnit;
    const packaging = this.lines.packaging(line);
    const language = this.texts.getCurrentLanguageValue();
    return packagingBaseEquivalent({ quantity, baseUnit, packaging }, language);
  });

  /**
   * Asked once for each row. Without the permission the cost counts as 0 below, and so there is no
   * margin.
   */
  private readonly showsCosts = inject(PermissionsService).hasPermission('SHOW_COSTS');
  /** What the price adds to the cost; null where one of them is unknown. */
  protected readonly margin = computed(() => {
    const cost = this.showsCosts ? this.lines.unitCost(this.line()) : 0;
    const price = this.lines.pricePerItem(this.line());
    // The cost is the divisor, so 0 has to stop here. Both are for one packaging in the base
    // currency: cost 8 and price 10 give "25.0", price 6 gives "-25.0".
    if (cost <= 0 || price <= 0) return null;
    return {
      cost: this.currency.format(cost),
      percent: (((price - cost) / cost) * 100).toFixed(1),
    };
  });

  protected step(by: -1 | 1): void {
    if (by > 0) this.lines.incrementItem(this.line());
    else this.lines.decrementItem(this.line());
  }

  /** The field then shows what the line holds, whether or not it took what was typed. */
  protected leaveField({ target }: Event): void {
    (target as HTMLElement).blur();
  }
}

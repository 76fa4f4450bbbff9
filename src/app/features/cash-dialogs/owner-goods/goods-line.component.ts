import { Component, computed, ElementRef, inject, input, output, viewChild } from '@angular/core';
import { Trash2 } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import { formatQty } from '../../../core/numbers/numbers';
import { CurrencyService } from '../../../core/money/currency.service';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { NumberDirective } from '../../../ui/number/number.directive';
import {
  exceedsStockOf,
  isChargedLater,
  lineValue,
  missingCostOf,
  type OwnerGoodsLine,
  quantityOf,
  stockAfterOf,
} from './goods-lines';

/** One product that an owner takes. */
@Component({
  selector: 'li[appGoodsLine]',
  imports: [AmountComponent, IconDirective, NumberDirective],
  templateUrl: './goods-line.component.html',
  styleUrl: './goods-line.component.css',
  host: { '[class.is-wrong]': 'exceedsStock() || missingCost()' },
})
export class GoodsLineComponent {
  protected readonly icons = { trash2: Trash2 };

  readonly line = input.required<OwnerGoodsLine>();
  readonly quantityChanged = output<number | null>();
  /** Enter: on to the next product. */
  readonly entered = output();
  readonly removed = output();

  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  protected readonly unit = computed(() =>
    this.texts.unitLabel(this.line().product.baseUnit || 'piece'),
  );
  protected readonly exceedsStock = computed(() => exceedsStockOf(this.line()));
  protected readonly missingCost = computed(() => missingCostOf(this.line().product));
  protected readonly chargedLater = computed(() => isChargedLater(this.line().product));
  protected readonly stock = computed(() => formatQty(this.line().product.quantityInStock));
  protected readonly stockAfter = computed(() =>
    quantityOf(this.line()) > 0 && !this.exceedsStock() ? formatQty(stockAfterOf(this.line())) : '',
  );
  protected readonly lineValueFormatted = computed(() => {
    const value = lineValue(this.line());
    return value > 0
      ? `−${this.money.formatProductPrice(value, this.line().product.pricingCurrency)}`
      : '';
  });

  /** Selected, also where it has the focus already: the next digit begins another quantity. */
  focusQuantity(): void {
    const field = this.field().nativeElement;
    field.focus({ preventScroll: true });
    field.select();
    this.host.scrollIntoView?.({ block: 'nearest' });
  }

  protected pressEnter(event: Event): void {
    event.preventDefault();
    this.entered.emit();
  }
}

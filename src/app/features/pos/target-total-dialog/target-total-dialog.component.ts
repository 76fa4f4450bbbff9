import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { Scale, Tag, TriangleAlert } from 'lucide';

import { addTexts } from '../../../core/i18n/dictionary';
import { posTexts } from '../../../core/i18n/pos-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import { roundTo } from '../../../core/numbers/numbers';
import { CurrencyService } from '../../../core/money/currency.service';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../ui/field/field.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { NumberDirective } from '../../../ui/number/number.directive';

addTexts(posTexts);

/** What a line should become so that it comes to the amount typed; in the display currency. */
export type TargetTotalResult =
  /** `total` is what was typed: the rounded quantity alone may miss it by a little. */
  { type: 'quantity'; value: number; total: number } | { type: 'price'; value: number };

/** Turns an amount for a whole line into its quantity ("for 10, please") or its unit price. */
@Component({
  selector: 'app-target-total-dialog',
  imports: [
    BannerComponent,
    DialogComponent,
    FieldComponent,
    FocusSoonDirective,
    IconDirective,
    NumberDirective,
  ],
  templateUrl: './target-total-dialog.component.html',
  styleUrl: './target-total-dialog.component.css',
})
export class TargetTotalDialogComponent {
  protected readonly icons = { scale: Scale, tag: Tag, triangleAlert: TriangleAlert };

  /** Of one unit as the line sells it, like all amounts here in the display currency. */
  readonly unitPrice = input(0);
  readonly quantity = input(1);
  /** 0 where no cost is known. */
  readonly unitCostPrice = input(0);
  readonly allowFractional = input(true);
  readonly allowDiscount = input(true);
  readonly itemName = input('');
  /** Null when the cashier changed their mind. */
  readonly result = output<TargetTotalResult | null>();

  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);

  protected readonly currency = computed(() => this.money.getModeValue());
  protected readonly targetTotal = linkedSignal(() => {
    const hasTotal = this.unitPrice() > 0 && this.quantity() > 0;
    return hasTotal ? this.rounded(this.unitPrice() * this.quantity()) : null;
  });
  protected readonly hasValidTotal = computed(() => (this.targetTotal() ?? 0) > 0);
  /** Selling at a loss takes a second click. */
  protected readonly discountBelowCost = signal(false);

  protected onTotalChange(total: number | null): void {
    this.targetTotal.set(total);
    this.discountBelowCost.set(false);
  }

  protected onInputKeydown(event: Event): void {
    event.preventDefault();
    // A held key is no second answer.
    if ((event as KeyboardEvent).repeat) return;
    if (this.allowFractional()) this.sellByAmount();
    else if (this.allowDiscount()) this.applyDiscount();
  }

  protected sellByAmount(): void {
    const total = this.targetTotal() ?? 0;
    if (total <= 0 || this.unitPrice() <= 0) return;
    this.result.emit({ type: 'quantity', value: roundTo(total / this.unitPrice(), 3), total });
  }

  protected applyDiscount(): void {
    const total = this.targetTotal() ?? 0;
    if (total <= 0 || this.quantity() <= 0) return;
    const price = this.rounded(total / this.quantity());
    const isLoss = this.unitCostPrice() > 0 && price < this.unitCostPrice();
    const isAsked = isLoss && !this.discountBelowCost();
    this.discountBelowCost.set(isAsked);
    if (!isAsked) this.result.emit({ type: 'price', value: price });
  }

  protected cancel(): void {
    this.result.emit(null);
  }

  private rounded(amount: number): number {
    return roundTo(amount, this.money.decimalPlaces(this.currency()));
  }
}

/*
 * Supplies the sample values bound to the field components, for money, currency, day and quantity.
 * Each value is a signal of its own, so a change in one field leaves the others alone. Only the
 * quantity passes through a method, because it is capped by the available stock.
 */
import { Component, signal } from '@angular/core';

import type { CurrencyCode, Day } from '../../core/records/values';
import { DayFieldComponent } from '../../ui/day-field/day-field.component';
import { FieldComponent } from '../../ui/field/field.component';
import { FocusNextDirective } from '../../ui/focus-next/focus-next.directive';
import { MoneyEntryComponent } from '../../ui/money-entry/money-entry.component';
import { NumberDirective } from '../../ui/number/number.directive';
import { OtherCurrencyComponent } from '../../ui/other-currency/other-currency.component';
import { QuantityComponent } from '../../ui/quantity/quantity.component';
import { injectSay } from '../say';

@Component({
  selector: 'app-gallery-fields',
  imports: [
    DayFieldComponent,
    FieldComponent,
    FocusNextDirective,
    MoneyEntryComponent,
    NumberDirective,
    OtherCurrencyComponent,
    QuantityComponent,
  ],
  templateUrl: './fields.component.html',
  styleUrl: '../gallery-section.css',
})
export class GalleryFieldsComponent {
  protected readonly say = injectSay();
  protected readonly price = signal<number | null>(1260);
  /**
   * Starts as null, the state of an empty number field, beside price, which starts filled.
   */
  protected readonly paid = signal<number | null>(null);
  protected readonly currency = signal<CurrencyCode>('SYP');
  protected readonly day = signal<Day | ''>('2026-03-07');
  protected readonly quantity = signal(6);
  protected readonly available = 12;

  protected take(quantity: number | null): void {
    // An emptied field counts as 0 and anything above the stock is cut to it: 15 becomes 12.
    this.quantity.set(Math.min(quantity ?? 0, this.available));
  }
}

/*
 * Hands the day's metrics, along with the currency they were fetched in, to its template, and
 * neither loads nor converts anything itself.
 */
import { Component, inject, input } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import type { BusinessMetrics } from '../../../core/records/dashboard';
import type { CurrencyCode } from '../../../core/records/values';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { MoneyInPipe, MoneyPipe } from '../../../ui/pipes/money.pipes';

/** How the day goes, and what is owed in all. */
@Component({
  selector: 'app-performance-cards',
  imports: [AmountComponent, MoneyInPipe, MoneyPipe],
  templateUrl: './performance-cards.component.html',
  styleUrl: './performance-cards.component.css',
})
export class PerformanceCardsComponent {
  readonly metrics = input.required<BusinessMetrics & { currency: CurrencyCode }>();

  protected readonly texts = inject(TranslationService);
  /**
   * Drops the sign so that it can be written apart from the amount: -2.5 becomes 2.5.
   */
  protected readonly size = Math.abs;
}

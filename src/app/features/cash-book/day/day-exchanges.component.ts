/*
 * Lists the day's currency exchanges and adds up what was gained or lost on them. It reads the
 * rows as loaded, so the chosen user does not narrow them.
 */
import { Component, computed, inject, input } from '@angular/core';

import { dateText } from '../../../core/days/days';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BaseMoneyPipe, MoneyInPipe } from '../../../ui/pipes/money.pipes';
import { exchangeRate, gainText, gainTone } from '../exchanges/exchange-figures';
import type { CashBookDay } from './cash-book-day';
import { formatEntryTime } from './day-dates';
import { DayPartComponent } from './day-part.component';

/** Cash that was changed into the other currency that day. */
@Component({
  selector: 'app-day-exchanges',
  imports: [AmountComponent, BaseMoneyPipe, DayPartComponent, MoneyInPipe],
  templateUrl: './day-exchanges.component.html',
  styleUrl: './day-table.css',
})
export class DayExchangesComponent {
  readonly day = input.required<CashBookDay>();

  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);

  /**
   * A gain or loss that is missing or no number counts as 0, so one such row cannot turn the sum
   * into NaN: 2.5, null and -1 give 1.5.
   */
  protected readonly exchangeRealizedGainLossTotal = computed(() =>
    this.day()
      .exchanges.rows()
      .reduce((sum, { realizedGainLoss }) => sum + (Number(realizedGainLoss) || 0), 0),
  );

  /**
   * Templates reach members of the class alone, so the imported functions are held as fields.
   */
  protected readonly dateText = dateText;
  protected readonly formatEntryTime = formatEntryTime;
  protected readonly rate = exchangeRate;
  protected readonly gainTone = gainTone;
  protected gain = (amount: number) => gainText(this.money, amount);
}

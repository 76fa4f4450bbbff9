/*
 * Asks the server for the complete set of currency exchanges and narrows it in the browser by two
 * day signals, so a new range costs no request. The net total is summed from the rows that remain,
 * which keeps it in step with the list. Each event on the exchange service's change stream loads
 * the whole set again. Rates and gains get their wording from plain functions that are exposed to
 * the template as fields.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Plus } from 'lucide';

import { CurrencyExchangeService } from '../../../core/data/currency-exchange.service';
import { dateText } from '../../../core/days/days';
import { cashBookTexts } from '../../../core/i18n/cash-book-texts';
import { cashDialogsTexts } from '../../../core/i18n/cash-dialogs-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { CurrencyExchange } from '../../../core/records/cash';
import type { Day } from '../../../core/records/values';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { DayRangeComponent } from '../../../ui/list/day-range/day-range.component';
import { ListFrameComponent } from '../../../ui/list/list-frame/list-frame.component';
import { WholeList } from '../../../ui/list/whole-list';
import { BaseMoneyPipe, MoneyInPipe } from '../../../ui/pipes/money.pipes';
import { CurrencyExchangeModalComponent } from '../../cash-dialogs/currency-exchange/currency-exchange-modal.component';
import { exchangeRate, gainText, gainTone } from './exchange-figures';

addTexts(cashBookTexts, cashDialogsTexts);

/** Every exchange between the two currencies, with what it gained or lost; new ones are recorded here. */
@Component({
  selector: 'app-currency-exchange-history',
  imports: [
    AmountComponent,
    BaseMoneyPipe,
    CurrencyExchangeModalComponent,
    DayRangeComponent,
    IconDirective,
    ListFrameComponent,
    MoneyInPipe,
  ],
  templateUrl: './currency-exchange-history.component.html',
  styleUrl: './currency-exchange-history.component.css',
})
export class CurrencyExchangeHistoryComponent {
  protected readonly icons = { plus: Plus };

  private readonly service = inject(CurrencyExchangeService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);

  /**
   * An empty string leaves that end of the range open; with both empty, every exchange is listed.
   */
  protected readonly filterFrom = signal<Day | ''>('');
  protected readonly filterTo = signal<Day | ''>('');
  /**
   * The filter reads both day signals through isInRange, so the rows follow the range without
   * another load.
   */
  protected readonly exchanges = new WholeList<CurrencyExchange>(
    () => this.service.findAll(),
    (all) => all.filter(({ effectiveDate }) => this.isInRange(effectiveDate)),
  );
  /**
   * Exchanges without a realized figure count as 0. March alone with -0.5 and 2 gives 1.5.
   */
  protected readonly totalGainLoss = computed(() =>
    this.exchanges.rows().reduce((sum, { realizedGainLoss }) => sum + (realizedGainLoss ?? 0), 0),
  );
  protected readonly showModal = signal(false);

  constructor() {
    this.exchanges.load();
    // Also from the quick actions, and from a dialog that was closed before the reply came.
    this.service.changes$.pipe(takeUntilDestroyed()).subscribe(() => this.exchanges.load());
  }

  protected readonly rate = exchangeRate;
  protected readonly gainTone = gainTone;
  /**
   * Bound to the currency service here, because gainText needs it and the template has only the
   * amount to pass.
   */
  protected readonly gainOrLoss = (amount: number) => gainText(this.money, amount);

  protected formatDate(day: Day): string {
    return dateText(day, 'medium', '-');
  }

  /**
   * Days are compared as text, which matches calendar order because year, month and day come in
   * that order with leading zeros. Both ends belong to the range: up to '2025-03-31', that day
   * passes and '2025-04-01' does not. A start later than the end lets nothing through.
   */
  private isInRange(day: Day): boolean {
    const [from, to] = [this.filterFrom(), this.filterTo()];
    return (!from || day >= from) && (!to || day <= to);
  }
}

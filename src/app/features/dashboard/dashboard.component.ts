/*
 * Puts the home page together and decides when its figures are loaded. DayFigures holds the data,
 * including both alert lists; this component starts it, loads it again when currency mode, rate or
 * day change, and ends it on leaving. A query parameter can open one of the alert lists, whose
 * card then scrolls into view.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { combineLatest, skip } from 'rxjs';

import { ClientConfigService } from '../../core/config/client-config.service';
import { DashboardService } from '../../core/data/dashboard.service';
import { TranslationService } from '../../core/i18n/translation.service';
import { dateText } from '../../core/days/days';
import { todayByClock } from '../../core/days/today';
import { CurrencyService } from '../../core/money/currency.service';
import { appMode } from '../../core/run/run-settings';
import { TillModeService } from '../../core/run/till-mode.service';
import { PermissionsService } from '../../core/session/permissions.service';
import { deviceStorage } from '../../core/storage/device-storage';
import { AmountComponent } from '../../ui/amount/amount.component';
import { BannerComponent } from '../../ui/banner/banner.component';
import { MoneyInPipe } from '../../ui/pipes/money.pipes';
import { StateComponent } from '../../ui/state/state.component';
import { AddSaleComponent } from '../pos/add-sale/add-sale.component';
import { ExpiryAlertsComponent } from './alerts/expiry-alerts.component';
import { StockAlertsComponent } from './alerts/stock-alerts.component';
import { CashDrawerCardComponent } from './cash-drawer-card/cash-drawer-card.component';
import { DayFigures } from './day-figures';
import { HomeHeaderComponent } from './home-header/home-header.component';
import { PerformanceCardsComponent } from './performance-cards/performance-cards.component';
import { TodayTransactionsCardComponent } from './today-transactions-card/today-transactions-card.component';

const SHIFTS_NUDGE_DISMISSED_KEY = 'pos_shifts_nudge_dismissed';

/** The home page: the till, and below it how the day goes. */
@Component({
  selector: 'app-dashboard',
  imports: [
    AddSaleComponent,
    AmountComponent,
    BannerComponent,
    CashDrawerCardComponent,
    ExpiryAlertsComponent,
    HomeHeaderComponent,
    MoneyInPipe,
    PerformanceCardsComponent,
    StateComponent,
    StockAlertsComponent,
    TodayTransactionsCardComponent,
  ],
  templateUrl: './dashboard.component.html',
  styleUrl: './dashboard.component.css',
})
export class DashboardComponent {
  protected readonly texts = inject(TranslationService);
  protected readonly permissions = inject(PermissionsService);
  protected readonly till = inject(TillModeService);
  private readonly money = inject(CurrencyService);

  /** A terminal that sells stays one when a manager has unlocked it. */
  protected readonly isTill = appMode() === 'pos';
  /**
   * Uses the money field, which therefore has to stand above it: fields are set in the order in
   * which they are written.
   */
  protected readonly figures = new DayFigures(inject(DashboardService), this.money);
  /**
   * Shown only on a till whose shop works without shifts, and only until it is dismissed on this
   * device. This is decided once, when the page is made.
   */
  protected readonly showShiftsNudge = signal(
    this.isTill &&
      !inject(ClientConfigService).get().features.shifts &&
      !deviceStorage.read(SHIFTS_NUDGE_DISMISSED_KEY),
  );

  constructor() {
    // The first load does not wait for currency or clock; the subscription at the end covers only
    // later changes.
    this.loadDashboardData();
    // Replies that are still on their way must not reach a page that has gone.
    inject(DestroyRef).onDestroy(() => this.figures.end());

    // Emits the present parameters at once and again on each change, so a link to the alerts also
    // works while this page is already open. Any other value of "alerts" opens nothing.
    inject(ActivatedRoute)
      .queryParamMap.pipe(takeUntilDestroyed())
      .subscribe((query) => {
        // Opens the list and marks it as sought; the card clears that mark when it scrolls, so it
        // does so once per request.
        if (query.get('alerts') === 'expiry') this.figures.expiryAlerts.show();
        if (query.get('alerts') === 'stock') this.figures.lowStock.show();
      });

    // The amounts depend on mode and rate, and the figures on the day, so a till that stays on
    // overnight loads again when the date changes. The first combination is skipped, because the
    // load above stands for it. The order matters little, but all of this has to run in the
    // constructor, where injection is possible.
    combineLatest([this.money.getMode(), this.money.getRate(), toObservable(todayByClock())])
      .pipe(skip(1), takeUntilDestroyed())
      .subscribe(() => this.loadDashboardData());
  }

  protected loadDashboardData(): void {
    this.figures.load();
  }

  protected dismissShiftsNudge(): void {
    // The signal hides the banner now, and the stored value keeps it away when the page is next
    // opened.
    this.showShiftsNudge.set(false);
    deviceStorage.write(SHIFTS_NUDGE_DISMISSED_KEY, '1');
  }

  protected getCurrentDate(): string {
    // Reads the clock at each call, so the date is not fixed to the moment when the page was
    // opened.
    return dateText(new Date(), 'weekday');
  }
}

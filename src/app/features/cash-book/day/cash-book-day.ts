/*
 * Gathers what moved cash on the selected day into separately loaded parts, and narrows some of
 * them to one user. The settings answer, or its failure, sets the hours and starts a load of the
 * whole day; later a new date, a retry or a change notice from a service asks again. The loaders
 * read the date and hours signals when they run, so both must be set before a load starts. User
 * filtering happens afterwards, in computed signals over the loaded rows, and asks the server for
 * nothing. Since fields and constructor call inject(), an instance must be created in an injection
 * context.
 */
import { computed, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { map, type Observable } from 'rxjs';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { CashRefundService } from '../../../core/data/cash-refund.service';
import { CurrencyExchangeService } from '../../../core/data/currency-exchange.service';
import { DashboardService } from '../../../core/data/dashboard.service';
import { ExpenseService } from '../../../core/data/expense.service';
import { PaymentService } from '../../../core/data/payment.service';
import { PurchaseService } from '../../../core/data/purchase.service';
import { ShareholderService } from '../../../core/data/shareholder.service';
import {
  businessDayRange,
  nextCalendarDate,
  withinBusinessDay,
} from '../../../core/days/business-hours';
import { calendarDayKey } from '../../../core/days/days';
import type { Shareholder } from '../../../core/records/equity';
import type { PagedResult } from '../../../core/records/server';
import type { CashBookSettings } from '../../../core/records/settings';
import type { DateTime, Day } from '../../../core/records/values';
import { SaleService } from '../../../core/sales/sale.service';
import { LostEntries } from '../../../core/server/lost-entries';
import { CashBookSettingsService } from '../../../core/settings/cash-book-settings.service';
import { DayPart, everyPage } from './day-part';
import { isPhantomReversal } from './reversal-pairs';

/**
 * Used twice: as the size of a requested page and as the number of rows shown() leaves on a
 * calendar day. A change here moves both.
 */
const PAGE_SIZE = 500;
/**
 * The start value of the hours, the fallback when the settings request fails, and the base under
 * an answer that lacks fields.
 */
const CALENDAR_DAYS: CashBookSettings = { businessDayStartHour: 0, openHour: null };

/** Everything that moved cash on one day, as far as one user recorded it. */
export class CashBookDay {
  private readonly dashboard = inject(DashboardService);
  private readonly saleService = inject(SaleService);
  private readonly purchaseService = inject(PurchaseService);
  private readonly expenseService = inject(ExpenseService);
  private readonly paymentService = inject(PaymentService);
  private readonly exchangeService = inject(CurrencyExchangeService);
  private readonly shareholderService = inject(ShareholderService);
  private readonly refundService = inject(CashRefundService);
  private readonly config = inject(ClientConfigService);

  readonly selectedDate = signal<Day>(calendarDayKey(new Date()));
  readonly hours = signal(CALENDAR_DAYS);
  /** Null: calendar days. */
  readonly businessDay = computed(() => businessDayRange(this.selectedDate(), this.hours()));
  /** Empty: everybody. */
  readonly selectedUsername = signal('');

  /**
   * The server works out these figures, so the raw hours go along even when businessDay() is null.
   * The chosen user has no influence on them.
   */
  readonly cashDrawer = new DayPart(() => {
    const { businessDayStartHour, openHour } = this.hours();
    return this.dashboard.getCashDrawer(this.selectedDate(), businessDayStartHour, openHour);
  });
  /**
   * The last argument also asks for the reversals of cancelled sales, which filteredSales has to
   * see to sort out the phantom ones.
   */
  readonly sales = this.timed(
    (page, from, to) =>
      this.saleService.getSales(page, PAGE_SIZE, null, from, to, 'date', 'desc', null, null, true),
    (sale) => sale.saleDate,
  );
  readonly purchases = this.timed(
    (page, from, to) => this.purchaseService.getAll(page, PAGE_SIZE, null, from, to, true),
    (purchase) => purchase.purchaseDate,
  );
  readonly expenses = this.timed(
    (page, from, to) => this.expenseService.getAll(page, PAGE_SIZE, from, to),
    (expense) => expense.expenseDate,
  );
  readonly payments = this.timed(
    (page, from, to) => this.paymentService.search({ from, to, page, size: PAGE_SIZE }),
    (payment) => payment.paymentDate,
  );
  // Of these only the day is known, so they keep to the calendar.
  readonly cashRefunds = new DayPart(() =>
    this.refundService.findInRange(this.selectedDate(), this.selectedDate()),
  );
  readonly exchanges = new DayPart(() =>
    this.exchangeService.findAll(this.selectedDate(), this.selectedDate()).pipe(map(byEntryTime)),
  );
  readonly shareholderTxs = new DayPart(() =>
    this.shareholderService
      .getCashMovingTransactions(this.selectedDate(), this.selectedDate())
      .pipe(map(byEntryTime)),
  );
  /** As they stand on the page. */
  private readonly parts: readonly DayPart<unknown>[] = [
    this.cashDrawer,
    this.sales,
    this.purchases,
    this.expenses,
    this.payments,
    this.cashRefunds,
    this.exchanges,
    this.shareholderTxs,
  ];
  /**
   * One part that is loading or failed is enough to make the day incomplete. Printing depends on
   * this.
   */
  readonly isComplete = computed(() => !this.parts.some((part) => part.loading() || part.failed()));

  readonly shareholders = signal<readonly Shareholder[]>([]);
  /**
   * Counts distinct ids among active shareholders and those who moved cash that day, so an
   * inactive partner with a movement still counts. With 1 active and a movement by inactive 2, the
   * set is {1, 2} and the result true; with movements by 1 alone it is false. A missing active
   * flag counts as active.
   */
  readonly hasMultipleShareholders = computed(() => {
    if (!this.config.isFeatureEnabled('shareholders')) return false;
    const active = this.shareholders().filter((partner) => partner.active !== false);
    const moved = this.shareholderTxs.rows().map(({ shareholderId }) => shareholderId);
    return new Set([...active.map(({ id }) => id), ...moved]).size > 1;
  });

  /**
   * Reversals are judged against the whole day's rows, so this has to come before ofUser(): a sale
   * and its reversal may carry different usernames.
   */
  readonly filteredSales = computed(() =>
    this.ofUser(
      this.sales.rows().filter((sale, _, all) => !isPhantomReversal(sale, all, 'originalSaleId')),
    ),
  );
  readonly filteredPurchases = computed(() =>
    this.ofUser(
      this.purchases
        .rows()
        .filter((purchase, _, all) => !isPhantomReversal(purchase, all, 'originalPurchaseId')),
    ),
  );
  readonly filteredExpenses = computed(() => this.ofUser(this.expenses.rows()));
  readonly filteredPayments = computed(() => this.ofUser(this.payments.rows()));
  /** Whoever recorded something that day, and who was chosen before. */
  readonly availableUsernames = computed(() => {
    // Reads the unfiltered rows; with the filtered ones, choosing a user would remove everybody
    // else from the choice.
    const rows = [this.sales, this.purchases, this.expenses, this.payments].flatMap(
      (part): readonly { username: string }[] => part.rows(),
    );
    // The chosen name stays in even if the new day has no row of that user, or the selection would
    // have no matching option. The empty name for everybody is filtered out below.
    const names = new Set([this.selectedUsername(), ...rows.map(({ username }) => username)]);
    return [...names].filter((name) => name).sort((a, b) => a.localeCompare(b));
  });

  constructor() {
    // Belongs to whatever creates this object, so the subscriptions and parts below end together
    // with it.
    const ofPage = inject(DestroyRef);
    inject(CashBookSettingsService)
      .get()
      .pipe(takeUntilDestroyed(ofPage))
      .subscribe({ next: (hours) => this.begin(hours), error: () => this.begin(CALENDAR_DAYS) });
    // Pressing retry on one part loads every part that has failed at that moment; those that came
    // keep what they have.
    for (const part of this.parts) {
      part.retry = () => this.parts.filter(({ failed }) => failed()).forEach((each) => each.load());
    }
    ofPage.onDestroy(() => this.parts.forEach((part) => part.stop()));

    // A new entry changes its own list and also the drawer, whose totals come from the server, so
    // both are read again.
    const takeIn = (changes: Observable<unknown>, part: { refresh(): void }) =>
      changes.pipe(takeUntilDestroyed(ofPage)).subscribe(() => {
        part.refresh();
        this.cashDrawer.refresh();
      });
    // Recorded with the quick actions of the top bar.
    takeIn(this.expenseService.changes$, this.expenses);
    takeIn(this.purchaseService.recorded$, this.purchases);
    takeIn(this.exchangeService.changes$, this.exchanges);
    takeIn(this.shareholderService.cashChanges$, this.shareholderTxs);
    // Any of them may hold what was recorded without an answer.
    inject(LostEntries)
      .changes$.pipe(takeUntilDestroyed(ofPage))
      .subscribe(() => this.parts.forEach((part) => part.refresh()));
  }

  /** Calendar days are cut after the first rows, which are counted all the same; business hours never. */
  shown<T>(rows: readonly T[]): readonly T[] {
    // With 620 expenses on a calendar day the table gets 500 rows, while totals taken from the
    // filtered list cover 620.
    return this.businessDay() ? rows : rows.slice(0, PAGE_SIZE);
  }

  /** What is still to come above it would push it away from whoever reads it. */
  isWaiting(part: DayPart<unknown>): boolean {
    // Relies on parts being in page order. The first part has nothing before it and never waits;
    // the argument must be one of the parts, as indexOf would otherwise give -1 and slice would
    // take the wrong ones.
    return this.parts.slice(0, this.parts.indexOf(part)).some(({ loading }) => loading());
  }

  /**
   * The date is set first because the loaders read it as they start.
   */
  show(day: Day): void {
    this.selectedDate.set(day);
    this.loadAll();
  }

  loadAll(): void {
    this.parts.forEach((part) => part.load());
  }

  private begin(hours: CashBookSettings): void {
    // Other servers leave out what was never set.
    this.hours.set({ ...CALENDAR_DAYS, ...hours });
    this.loadAll();
    // Without the names their numbers show.
    this.shareholderService
      .getAll()
      .subscribe({ next: (all) => this.shareholders.set(all), error: () => undefined });
  }

  /** A list that can be held to the hours of the business day. */
  private timed<T extends { id: number }>(
    ask: (page: number, from: Day, to: Day) => Observable<PagedResult<T>>,
    timeOf: (row: T) => DateTime,
  ): DayPart<T> {
    return new DayPart(() => {
      // Day and hours are read once per load, so later pages keep the range of the first even if
      // another date is chosen meanwhile.
      const day = this.selectedDate();
      const hours = this.businessDay();
      // A business day can run past midnight, so the next date is asked for too and the surplus
      // dropped by time. Opening at 10 and ending at 2 on 7 March, 7 to 8 March is requested;
      // 01:59 on the 8th stays, 02:00 goes.
      const lastDay = hours ? nextCalendarDate(day) : day;
      return everyPage((page) => ask(page, day, lastDay)).pipe(
        map((rows) => rows.filter((row) => !hours || withinBusinessDay(timeOf(row), hours))),
      );
    });
  }

  private ofUser<T extends { username: string }>(rows: readonly T[]): readonly T[] {
    const name = this.selectedUsername();
    return name ? rows.filter(({ username }) => username === name) : rows;
  }
}

/** Oldest first; what has no time comes last. */
function byEntryTime<T extends { createdAt: DateTime | null }>(rows: readonly T[]): T[] {
  // "~" sorts after digits, which puts rows without a time behind the ISO times.
  const timeOf = ({ createdAt }: T) => createdAt || '~';
  // Sorts a copy, leaving the given rows untouched. Equal times compare as 0 and so keep the order
  // in which they came.
  return [...rows].sort((a, b) => (timeOf(a) === timeOf(b) ? 0 : timeOf(a) < timeOf(b) ? -1 : 1));
}

import { computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import {
  catchError,
  EMPTY,
  interval,
  map,
  type Observable,
  of,
  Subject,
  switchMap,
  tap,
} from 'rxjs';

import { WorkerService } from '../../../core/data/worker.service';
import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { roundTo } from '../../../core/numbers/numbers';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { Revised } from '../../../core/records/server';
import type {
  Worker,
  WorkerCommissionSummary,
  WorkerLogin,
  WorkerPaymentRequest,
  WorkerRequest,
  WorkerStatement,
} from '../../../core/records/workers';
import { NewestReply } from '../../../core/server/newest-reply';
import { withPatience } from '../../../core/server/patience';
import { asFigure } from '../../../core/text/direction';
import { WholeList } from '../../../ui/list/whole-list';
import { daysOf, monthLabel, monthOf, monthsLater, totals } from './worker-figures';

const CLOCK_MS = 10_000;

type Rates = Pick<Worker, 'serviceRate' | 'goodsRate'>;

/**
 * The workers' month, and what is done to it. What was done is told and all figures follow, also when
 * the dialog that asked for it has been closed meanwhile.
 */
export class WorkerDesk {
  private readonly workerService = inject(WorkerService);
  private readonly money = inject(CurrencyService);
  private readonly notifications = inject(NotificationService);
  private readonly texts = inject(TranslationService);

  readonly month = signal(monthOf(new Date()));
  /** Follows the clock: on the evening of pay day the page stays open into the next month. */
  private readonly presentMonth = toSignal(
    interval(CLOCK_MS).pipe(map(() => monthOf(new Date()).getTime())),
    { initialValue: this.month().getTime() },
  );
  readonly monthLabel = computed(() =>
    monthLabel(this.month(), this.texts.getCurrentLanguageValue()),
  );
  readonly summary = new WholeList<WorkerCommissionSummary>(
    () => this.workerService.summary(...daysOf(this.month())),
    (rows) => [...rows],
  );
  readonly totals = computed(() => totals(this.summary.rows()));

  private readonly workersAsked = new Subject<void>();
  /** A failure leaves those known before. */
  readonly workers = toSignal(
    this.workersAsked.pipe(
      switchMap(() => this.workerService.list().pipe(catchError(() => EMPTY))),
    ),
    { initialValue: [] as Worker[] },
  );
  readonly activeWorkers = computed(() => this.workers().filter(({ active }) => active));
  readonly logins = toSignal(
    this.workerService.logins().pipe(catchError(() => of([] as WorkerLogin[]))),
    { initialValue: [] as WorkerLogin[] },
  );

  /** The worker's month that is open, with the month it was asked for. */
  readonly statement = signal<{ month: string; of: WorkerStatement } | null>(null);
  private readonly statementReply = new NewestReply();

  load(): void {
    this.summary.load();
    this.workersAsked.next();
  }

  shiftMonth(step: number): void {
    if (step > 0 && this.isCurrentMonth()) return;
    this.month.update((month) => monthsLater(month, step));
    this.load();
  }

  isCurrentMonth(): boolean {
    return this.month().getTime() >= this.presentMonth();
  }

  openStatementFor(workerId: number): void {
    const isWanted = this.statementReply.next();
    const month = this.monthLabel();
    this.workerService.statement(workerId, ...daysOf(this.month())).subscribe({
      next: (statement) => {
        if (isWanted()) this.statement.set({ month, of: statement });
      },
      error: () => {
        if (isWanted()) this.tell('wkLoadFailed', 'critical');
      },
    });
  }

  closeStatement(): void {
    this.statementReply.end();
    this.statement.set(null);
  }

  /** The worker as the server has them now. */
  present(workerId: number): Observable<Worker | undefined> {
    return this.workerService
      .list()
      .pipe(map((workers) => workers.find(({ id }) => id === workerId)));
  }

  /** Null for a new worker. */
  save(id: number | null, request: WorkerRequest & Revised): Observable<void> {
    const saved =
      id === null ? this.workerService.create(request) : this.workerService.update(id, request);
    return this.done(saved, 'wkSaved').pipe(
      tap(() => {
        // The selling screens offer the workers as they are now.
        this.workerService.refreshPicker();
      }),
    );
  }

  pay(workerId: number, request: WorkerPaymentRequest): Observable<void> {
    return this.done(this.workerService.pay(workerId, request), 'wkPaid');
  }

  move(saleItemId: number, workerId: number | null): Observable<void> {
    return this.done(this.workerService.reassign(saleItemId, workerId), 'wkMoved');
  }

  private done(request: Observable<void>, text: TextKey): Observable<void> {
    return withPatience(request).pipe(
      tap({
        next: () => {
          this.tell(text, 'info');
          this.refresh();
        },
        // It may have been done: nobody is to be paid again by figures of before. After a refusal they
        // may be old as well.
        error: () => this.refresh(),
      }),
    );
  }

  private refresh(): void {
    this.load();
    const open = this.statement();
    if (open) this.openStatementFor(open.of.worker.id);
  }

  tell(text: TextKey, variant: 'info' | 'critical'): void {
    this.notifications.showToast(this.texts.instant(text), variant);
  }

  // How figures read

  rateLabel({ serviceRate, goodsRate }: Rates): string {
    const goods =
      goodsRate > 0 ? ` (${this.texts.instant('wkGoodsShort')} ${asFigure(`${goodsRate}%`)})` : '';
    return asFigure(`${serviceRate}%`) + goods;
  }

  /** What a balance comes to in notes and coins: pounds have no decimals. */
  toDisplay(amount: number): number {
    return roundTo(this.money.toDisplay(amount), this.coinDecimals());
  }

  /** -1 for an advance. What no coin can pay is nothing, or somebody paid in full would still read as owed. */
  balanceSign(balance: number): number {
    const coins = this.money.toDisplay(balance) * 10 ** this.coinDecimals();
    return Math.abs(coins) > 0.5 + 1e-6 ? this.money.baseAmountSign(balance) : 0;
  }

  private coinDecimals(): number {
    return this.money.getModeValue() === 'SYP' ? 0 : 2;
  }

  formatMoney(amount: number): string {
    return this.money.format(amount, true);
  }
}

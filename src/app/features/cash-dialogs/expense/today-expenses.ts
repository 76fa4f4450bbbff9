/*
 * Keeps the list of today's expenses in signals and cancels single ones after the supervisor's
 * PIN. Loads go through one subject, so a newer load drops the one before; a successful
 * cancellation puts the server's copy into the list and calls back the owner. It must be created
 * in an injection context, whose end stops the subscriptions and leaves a late PIN without effect.
 */
import { DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { catchError, finalize, of, Subject, switchMap } from 'rxjs';

import { ExpenseService } from '../../../core/data/expense.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { LostEntries } from '../../../core/server/lost-entries';
import { NewestReply } from '../../../core/server/newest-reply';
import { takePresent } from '../../../core/server/error-text';
import { withPatience } from '../../../core/server/patience';
import { PinService } from '../../../core/pin/pin.service';
import type { Expense } from '../../../core/records/cash';
import { FormSaving } from '../../../ui/form/form-saving';

/** The expenses of the day; the supervisor can cancel them. Belongs to the dialog that creates it. */
export class TodayExpenses {
  private readonly expenses = inject(ExpenseService);
  private readonly pin = inject(PinService);
  private readonly texts = inject(TranslationService);

  readonly todayExpenses = signal<readonly Expense[]>([]);
  readonly loadingToday = signal(false);
  /**
   * Set from the press until the request ends, so it also covers the wait for the PIN, which
   * isSending does not.
   */
  readonly cancellingId = signal<number | null>(null);
  private readonly saving = new FormSaving({ inList: true });
  /** Not while the supervisor is still awaited. */
  readonly isSending = this.saving.busy;
  readonly error = this.saving.error;

  private readonly loads = new Subject<void>();
  private readonly reply = new NewestReply();

  constructor(private readonly cancelled: () => void) {
    inject(DestroyRef).onDestroy(() => this.reply.end());
    // The error is caught inside switchMap, so the outer stream survives a failed load; null then
    // means no page and the old list stays.
    this.loads
      .pipe(
        switchMap(() => this.expenses.getTodayExpenses().pipe(catchError(() => of(null)))),
        takeUntilDestroyed(),
      )
      .subscribe((page) => {
        this.loadingToday.set(false);
        if (page) this.todayExpenses.set(page.content);
      });
    inject(LostEntries)
      .changes$.pipe(takeUntilDestroyed())
      .subscribe(() => this.load());
  }

  /** A failure leaves the list as it was. */
  load(): void {
    this.loadingToday.set(true);
    this.loads.next();
  }

  async cancelExpense(expense: Expense): Promise<void> {
    // One at a time: a second press, on any row, is ignored until the first has ended.
    if (this.cancellingId() !== null) return;
    const { id } = expense;
    this.cancellingId.set(id);
    this.saving.refuse('');
    const isAwaited = this.reply.next();
    try {
      await this.pin.requirePin('cancelExpense');
    } catch {
      this.cancellingId.set(null);
      return;
    }
    // The dialog may have closed while the PIN was awaited; nothing is sent then.
    if (!isAwaited()) return;
    this.saving.send(
      withPatience(this.expenses.cancel(expense)).pipe(
        takePresent(() => this.load()),
        finalize(() => this.cancellingId.set(null)),
      ),
      this.texts.instant('expenseCancelFailed'),
      (cancelled) => {
        // Swapped by id, so the row keeps its place.
        this.todayExpenses.update((expenses) =>
          expenses.map((each) => (each.id === id ? cancelled : each)),
        );
        // A list that is on its way may still hold it as it was.
        if (this.loadingToday()) this.load();
        this.cancelled();
      },
    );
  }
}

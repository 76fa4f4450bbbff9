import { DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { catchError, of, Subject, switchMap } from 'rxjs';

import { ExpenseService } from '../../../core/data/expense.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { errorText } from '../../../core/server/error-text';
import { NewestReply } from '../../../core/server/newest-reply';
import { withPatience } from '../../../core/server/patience';
import { PinService } from '../../../core/pin/pin.service';
import type { Expense } from '../../../core/records/cash';

/** The expenses of the day; the supervisor can cancel them. Belongs to the dialog that creates it. */
export class TodayExpenses {
  private readonly expenses = inject(ExpenseService);
  private readonly pin = inject(PinService);
  private readonly texts = inject(TranslationService);

  readonly todayExpenses = signal<readonly Expense[]>([]);
  readonly loadingToday = signal(false);
  readonly cancellingId = signal<number | null>(null);
  /** Not while the supervisor is still awaited. */
  readonly isSending = signal(false);
  readonly error = signal('');

  private readonly loads = new Subject<void>();
  private readonly reply = new NewestReply();

  constructor(private readonly cancelled: () => void) {
    inject(DestroyRef).onDestroy(() => this.reply.end());
    this.loads
      .pipe(
        switchMap(() => this.expenses.getTodayExpenses().pipe(catchError(() => of(null)))),
        takeUntilDestroyed(),
      )
      .subscribe((page) => {
        this.loadingToday.set(false);
        if (page) this.todayExpenses.set(page.content);
      });
  }

  /** A failure leaves the list as it was. */
  load(): void {
    this.loadingToday.set(true);
    this.loads.next();
  }

  async cancelExpense({ id }: Expense): Promise<void> {
    if (this.cancellingId() !== null) return;
    this.cancellingId.set(id);
    this.error.set('');
    const isAwaited = this.reply.next();
    try {
      await this.pin.requirePin('cancelExpense');
    } catch {
      this.cancellingId.set(null);
      return;
    }
    if (!isAwaited()) return;
    this.isSending.set(true);
    withPatience(this.expenses.cancel(id)).subscribe({
      next: (cancelled) => {
        if (!isAwaited()) return;
        this.isSending.set(false);
        this.cancellingId.set(null);
        this.todayExpenses.update((expenses) =>
          expenses.map((expense) => (expense.id === id ? cancelled : expense)),
        );
        // A list that is on its way may still hold it as it was.
        if (this.loadingToday()) this.load();
        this.cancelled();
      },
      error: (error: unknown) => {
        this.isSending.set(false);
        this.cancellingId.set(null);
        this.error.set(errorText(error, this.texts.instant('expenseCancelFailed')));
      },
    });
  }
}

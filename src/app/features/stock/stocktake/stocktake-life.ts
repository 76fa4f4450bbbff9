/*
 * Drives a stocktake through its page states and owns the `StocktakeCount` that holds what is
 * typed. `begin` looks for an open session, which leads to the resume prompt or to idle; `start`
 * and `resume` both end in `activate`, where counting begins. From there `cancel` leads back to
 * idle and `postReconciliation` to the result. Two private flags remember what a failed request
 * left uncertain, so that a later step asks the server instead of assuming.
 */
import { inject, signal } from '@angular/core';
import { catchError, finalize, of, tap, throwError } from 'rxjs';

import { StocktakeSessionService } from '../../../core/data/stocktake-session.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { StocktakeSession, StocktakeSubmitRequest } from '../../../core/records/stocktake';
import { isUnanswered } from '../../../core/server/patience';
import { FormSaving } from '../../../ui/form/form-saving';
import { StocktakeCount } from './stocktake-count';
import { WaitingCounts } from './waiting-counts';

/** It is long, and whoever misses it believes that all was recorded. */
const WARNING_MS = 15_000;

/** Where the stocktake stands: from the look for an open session to the result of an approved one. */
export class StocktakeLife {
  private readonly sessions = inject(StocktakeSessionService);
  private readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);
  private readonly notifications = inject(NotificationService);

  readonly pageState = signal<'checking' | 'idle' | 'resume-prompt' | 'counting' | 'result'>(
    'checking',
  );
  /** Somebody opened it and has not finished. */
  readonly foundSession = signal<StocktakeSession | null>(null);
  readonly currentSession = signal<StocktakeSession | null>(null);
  readonly approvedSessionId = signal<number | null>(null);
  readonly sessionNote = signal('');
  readonly count = new StocktakeCount(this.money);
  /**
   * The id is passed as a function because this object outlives single sessions: each call reads
   * whichever session is current, or undefined.
   */
  private readonly waiting = new WaitingCounts(this.count, () => this.currentSession()?.id);

  readonly opening = new FormSaving();
  readonly cancelling = new FormSaving();
  readonly submitting = new FormSaving();

  /** A session may be open though none was found: the server did not say, or did not close it. */
  private mayBeOpen = false;
  /** Counts were sent, and no answer came. */
  private mayBeApproved = false;

  /** Looks for an open session; without one, `otherwise` goes on. */
  check(otherwise: () => void, failure = ''): void {
    this.pageState.set('checking');
    this.sessions.getActiveSession().subscribe({
      next: (session) => {
        this.mayBeOpen = false;
        this.foundSession.set(session);
        if (session) this.pageState.set('resume-prompt');
        else otherwise();
      },
      error: () => {
        // With the flag set, the next `start` looks again before it opens a session, so one that
        // exists already is offered for resuming.
        this.mayBeOpen = true;
        this.pageState.set('idle');
        this.opening.refuse(failure);
      },
    });
  }

  begin(): void {
    this.check(() => this.pageState.set('idle'));
  }

  start(): void {
    // Leaving `idle` right away, as both branches below do, makes a second click while the request
    // runs do nothing.
    if (this.pageState() !== 'idle') return;
    this.opening.refuse('');
    this.cancelling.refuse('');
    if (this.mayBeOpen) this.check(() => this.open(), this.texts.instant('stocktakeFailed'));
    else this.open();
  }

  private open(): void {
    this.pageState.set('checking');
    const body = {
      note: this.sessionNote().trim() || undefined,
      currencyRate: this.money.getRateValue(),
    };
    const request = this.sessions.openSession(body).pipe(
      tap({
        error: () => {
          // Another till may have opened one.
          this.mayBeOpen = true;
          this.pageState.set('idle');
        },
      }),
    );
    this.opening.send(
      request,
      () => this.texts.instant('stocktakeFailed'),
      (session) => this.activate(session),
    );
  }

  resume(): void {
    const found = this.foundSession();
    if (!found || this.pageState() !== 'resume-prompt') return;
    // This also blocks a second `resume`, since the guard above demands the prompt state.
    this.pageState.set('checking');
    this.opening.refuse('');
    this.sessions.getSession(found.id).subscribe({
      next: (session) => {
        if (session.status === 'OPEN') this.activate(session);
        // Finished on another device meanwhile.
        else this.begin();
      },
      error: () => {
        // The found session is still held, so going back to the prompt lets the user try again.
        this.pageState.set('resume-prompt');
        this.opening.refuse(this.texts.instant('stocktakeFailed'));
      },
    });
  }

  private activate(session: StocktakeSession): void {
    this.currentSession.set(session);
    this.submitting.refuse('');
    this.mayBeApproved = false;
    // `begin` empties all typed counts, so whatever `waiting` puts back for this session must come
    // after it.
    this.count.begin(session.items);
    this.waiting.takeUp(session.id);
    this.pageState.set('counting');
  }

  cancel(): void {
    // Cancelling works from counting and also from the resume prompt, where only a found session
    // exists.
    const session = this.currentSession() ?? this.foundSession();
    if (!session) {
      this.pageState.set('idle');
      return;
    }
    this.opening.refuse('');
    const request = this.sessions.cancelSession(session.id).pipe(
      catchError((error: { status?: number }) => {
        // This is set for every failure, a 409 included: whether a session is open is now unknown,
        // so the next `start` checks first. The 409 itself is turned into a success and shows no
        // error.
        this.mayBeOpen = true;
        // Nothing to cancel: it was approved or cancelled on another device.
        return error.status === 409 ? of(null) : throwError(() => error);
      }),
      finalize(() => {
        // `finalize` runs after success and failure alike, so the page returns to idle even when
        // the server did not cancel.
        this.forgetSession();
        this.pageState.set('idle');
      }),
    );
    this.cancelling.send(request, () => this.texts.instant('stocktakeCancelFailed'));
  }

  postReconciliation(items: StocktakeSubmitRequest['items']): void {
    const session = this.currentSession();
    if (!session) return;
    const currencyRate = this.money.getRateValue();
    const request = this.sessions.submitSession(session.id, { items, currencyRate }).pipe(
      tap({
        error: (error: unknown) => {
          // Say a first send gets no answer, a count is changed and the second send is refused.
          // The first may have been approved, so the refusal triggers a look at the session. A
          // refusal with no unanswered send before it is just reported.
          if (isUnanswered(error)) this.mayBeApproved = true;
          else if (this.mayBeApproved) this.lookForApproval(session.id);
        },
      }),
    );
    this.submitting.send(request, this.texts.instant('stocktakeFailed'), ({ sessionId }) =>
      this.showResult(sessionId),
    );
  }

  /** Counts that got no answer, changed since and refused: the earlier ones had arrived. */
  private lookForApproval(sessionId: number): void {
    this.sessions.getSession(sessionId).subscribe({
      next: ({ status }) => {
        // The user may have cancelled or moved to another session while the answer was on its way;
        // a late one must not replace that page.
        if (status !== 'APPROVED' || this.currentSession()?.id !== sessionId) return;
        this.showResult(sessionId);
        const text = this.texts.instant('stocktakeRecordedBeforeChange');
        this.notifications.showToast(text, 'warning', WARNING_MS);
      },
      // The refusal is told already.
      error: () => undefined,
    });
  }

  private showResult(sessionId: number): void {
    // The session and its counts are dropped here, so the result page has only the approved id to
    // go by.
    this.forgetSession();
    this.sessionNote.set('');
    this.approvedSessionId.set(sessionId);
    this.pageState.set('result');
  }

  finishResult(): void {
    this.pageState.set('idle');
  }

  private forgetSession(): void {
    this.foundSession.set(null);
    // The id is cleared before the count is emptied, so `waiting` no longer sees a session when
    // the counts vanish.
    this.currentSession.set(null);
    this.count.begin([]);
  }
}

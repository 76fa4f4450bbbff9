import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';
import { dematerialize, forkJoin, map, materialize, type Observable, take, tap, timer } from 'rxjs';

import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import { EntryKeys } from '../../../core/server/entry-keys';
import { errorText } from '../../../core/server/error-text';
import { isUnanswered, withPatience } from '../../../core/server/patience';

/** A busy state that is gone sooner only flickers. */
export const MIN_SAVE_MS = 550;

interface Booking<Reply> {
  /** Shown when the server gives no reason. */
  fallback: TextKey;
  done: (reply: Reply) => void;
  /** What the user has to know besides: it was booked before this failed. */
  stands?: TextKey;
}

/**
 * One booking at a time, whichever view it was started from, and why the last one failed. Unlike the
 * saving of a form it goes on when the dialog has gone: a payment may still need its difference settled.
 */
@Injectable()
export class LedgerSaving {
  private readonly texts = inject(TranslationService);
  private readonly notifications = inject(NotificationService);
  private readonly keys = new EntryKeys();
  private isGone = false;
  private readonly running = signal<'payment' | 'adjustment' | null>(null);
  readonly busy = computed(() => this.running() !== null);
  readonly savingPayment = computed(() => this.running() === 'payment');
  readonly savingAdj = computed(() => this.running() === 'adjustment');
  readonly error = signal<string | null>(null);
  /** The same can be sent once more, to make sure. */
  isUnanswered = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.isGone = true;
      this.keys.renew();
    });
  }

  /** Never unsubscribed: whatever becomes of the dialog, the booking is made. */
  send<Reply>(
    what: 'payment' | 'adjustment',
    request: Observable<Reply>,
    { fallback, done, stands }: Booking<Reply>,
  ): void {
    if (this.busy()) return;
    this.running.set(what);
    this.error.set(null);
    this.isUnanswered = false;
    // At once: until the error shows, the account may have been read again.
    const note = (error: unknown) => (this.isUnanswered = isUnanswered(error));
    const sent = this.keys.once(withPatience(request)).pipe(tap({ error: note }));
    forkJoin([sent.pipe(materialize(), take(1)), timer(MIN_SAVE_MS)])
      .pipe(
        map(([reply]) => reply),
        dematerialize(),
      )
      .subscribe({
        next: (reply) => {
          this.running.set(null);
          this.keys.renew();
          done(reply);
        },
        error: (error: unknown) => {
          this.running.set(null);
          const reason = this.isUnanswered
            ? this.texts.instant(this.isGone ? 'maybeRecorded' : 'sendAgain')
            : errorText(error, this.texts.instant(fallback));
          const text = stands ? `${this.texts.instant(stands)}\n${reason}` : reason;
          if (this.isGone) this.notifications.showToast(text, 'critical');
          else this.error.set(text);
        },
      });
  }
}

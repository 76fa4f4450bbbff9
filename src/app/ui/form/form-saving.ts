import { DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Observable } from 'rxjs';

import type { TextKey } from '../../core/i18n/dictionary';
import { TranslationService } from '../../core/i18n/translation.service';
import { NotificationService } from '../../core/notifications/notification.service';
import { EntryKeys } from '../../core/server/entry-keys';
import { refusalText } from '../../core/server/error-text';
import { LostEntries } from '../../core/server/lost-entries';
import { NewestReply } from '../../core/server/newest-reply';
import { isUnanswered } from '../../core/server/patience';

/**
 * Saves what a form holds: one request at a time, and a refusal leaves everything as typed. Belongs to
 * the component that creates it. Once that has gone, or `restart` has begun another opening, the request
 * runs on and its success changes nothing here; a failure is still told, to people who believe that it
 * was saved.
 */
export class FormSaving {
  private readonly busySignal = signal(false);
  readonly busy = this.busySignal.asReadonly();
  private readonly errorSignal = signal('');
  readonly error = this.errorSignal.asReadonly();

  private readonly unansweredSignal = signal(false);
  /** The error is that no answer came: what was entered may be saved all the same. */
  readonly unanswered = this.unansweredSignal.asReadonly();

  private readonly notifications = inject(NotificationService);
  private readonly texts = inject(TranslationService);
  private readonly keys = new EntryKeys();
  private readonly reply = new NewestReply();

  /**
   * `inToasts` is for what is done at a touch and has no place of its own to say what went wrong,
   * `inList` for what is done to a row: once the list is read again, it says what became of it.
   */
  constructor(private readonly options: { inToasts?: boolean; inList?: boolean } = {}) {
    inject(DestroyRef).onDestroy(() => {
      this.reply.end();
      this.keys.renew();
    });
    if (!options.inList) return;
    inject(LostEntries)
      .changes$.pipe(takeUntilDestroyed())
      .subscribe(() => this.unanswered() && this.restart());
  }

  /**
   * `failure` is what a refusal without a text of the server's says, or makes that text. Where no answer
   * came, nobody knows whether it was saved, and the error says that instead.
   */
  send<Reply>(
    request: Observable<Reply>,
    failure: string | ((error: unknown) => string),
    saved?: (reply: Reply) => void,
  ): void {
    if (this.busy()) return;
    this.busySignal.set(true);
    this.errorSignal.set('');
    // What it asked for is being done.
    if (this.options.inToasts && this.unanswered()) this.notifications.dismissToast();
    this.unansweredSignal.set(false);
    const isAwaited = this.reply.next();
    const take = (reply: Reply) => {
      if (!isAwaited()) return;
      this.busySignal.set(false);
      this.keys.renew();
      saved?.(reply);
    };
    const refuse = (error: unknown) => {
      const isUnknown = isUnanswered(error);
      const text = (unknown: TextKey) =>
        isUnknown ? this.texts.instant(unknown) : refusalText(error, failure);
      if (!isAwaited()) {
        this.notifications.showToast(text('maybeRecorded'), 'critical');
        return;
      }
      this.busySignal.set(false);
      this.unansweredSignal.set(isUnknown);
      if (this.options.inToasts) this.notifications.showToast(text('sendAgain'), 'critical');
      else this.errorSignal.set(text('sendAgain'));
    };
    // Never unsubscribed: that would abort a request that may already be booked.
    this.once(request).subscribe({ next: take, error: refuse });
  }

  /** For what is sent later within a request: that, too, is booked once. */
  once<Reply>(request: Observable<Reply>): Observable<Reply> {
    return this.keys.once(request);
  }

  /** Says what is wrong with the entry before it is sent; nothing clears it. */
  refuse(text: string): void {
    this.errorSignal.set(text);
  }

  /** For a form that stays in the page between its openings. */
  restart(): void {
    this.reply.end();
    this.keys.renew();
    this.busySignal.set(false);
    this.errorSignal.set('');
    this.unansweredSignal.set(false);
  }
}

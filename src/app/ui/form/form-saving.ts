import { DestroyRef, inject, signal } from '@angular/core';
import type { Observable } from 'rxjs';

import { NotificationService } from '../../core/notifications/notification.service';
import { errorText } from '../../core/server/error-text';
import { NewestReply } from '../../core/server/newest-reply';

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

  private readonly notifications = inject(NotificationService);
  private readonly reply = new NewestReply();

  constructor() {
    inject(DestroyRef).onDestroy(() => this.reply.end());
  }

  /** `failure` is what a refusal without a text of the server's says, or makes that text. */
  send<Reply>(
    request: Observable<Reply>,
    failure: string | ((error: unknown) => string),
    saved?: (reply: Reply) => void,
  ): void {
    if (this.busy()) return;
    this.busySignal.set(true);
    this.errorSignal.set('');
    const isAwaited = this.reply.next();
    // Never unsubscribed: that would abort a request that may already be booked.
    request.subscribe({
      next: (reply) => {
        if (!isAwaited()) return;
        this.busySignal.set(false);
        saved?.(reply);
      },
      error: (error: unknown) => {
        const text = typeof failure === 'string' ? errorText(error, failure) : failure(error);
        if (!isAwaited()) {
          this.notifications.showToast(text, 'critical');
          return;
        }
        this.busySignal.set(false);
        this.errorSignal.set(text);
      },
    });
  }

  /** Says what is wrong with the entry before it is sent; nothing clears it. */
  refuse(text: string): void {
    this.errorSignal.set(text);
  }

  /** For a form that stays in the page between its openings. */
  restart(): void {
    this.reply.end();
    this.busySignal.set(false);
    this.errorSignal.set('');
  }
}

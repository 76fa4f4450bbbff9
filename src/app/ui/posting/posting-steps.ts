import { DestroyRef, inject, signal } from '@angular/core';
import type { Observable } from 'rxjs';

import { errorText } from '../../core/server/error-text';
import { NewestReply } from '../../core/server/newest-reply';

export type PostingStep = 'form' | 'confirm' | 'sending' | 'done';

interface PostingOptions<Reply> {
  /** At once: others reload their lists. */
  saved: (reply: Reply) => void;
  /** Once the success has been read. */
  closed?: () => void;
  /** Null leaves the dialog open. A function answers once it is known what was booked. */
  closeAfterMs?: number | null | (() => number);
}

/**
 * The way of a dialog that books something: form, question, sending, done. A failure leads back to
 * the form. Belongs to the component that creates it: once that has gone, or `restart` has begun
 * another opening, late replies and timers change nothing, while the request itself runs on.
 */
export class PostingSteps<Reply = unknown> {
  private readonly stepSignal = signal<PostingStep>('form');
  readonly step = this.stepSignal.asReadonly();
  private readonly errorSignal = signal('');
  readonly error = this.errorSignal.asReadonly();

  private readonly reply = new NewestReply();

  constructor(private readonly options: PostingOptions<Reply>) {
    inject(DestroyRef).onDestroy(() => this.reply.end());
  }

  ask(): void {
    if (this.step() !== 'form') return;
    this.errorSignal.set('');
    this.stepSignal.set('confirm');
  }

  back(): void {
    if (this.step() === 'confirm') this.stepSignal.set('form');
  }

  /** For a dialog that stays in the page between its openings. */
  restart(): void {
    this.reply.end();
    this.errorSignal.set('');
    this.stepSignal.set('form');
  }

  send(request: Observable<Reply>, fallback: string): void {
    if (this.step() === 'sending' || this.step() === 'done') return;
    this.errorSignal.set('');
    this.stepSignal.set('sending');
    const current = this.reply.next();
    // Never unsubscribed: that would abort a request that may already be booked.
    request.subscribe({
      next: (reply) => {
        if (!current()) return;
        this.stepSignal.set('done');
        this.options.saved(reply);
        const { closed, closeAfterMs = 1800 } = this.options;
        const delay = typeof closeAfterMs === 'function' ? closeAfterMs() : closeAfterMs;
        if (closed && delay !== null) setTimeout(() => current() && closed(), delay);
      },
      error: (error: unknown) => {
        if (!current()) return;
        this.errorSignal.set(errorText(error, fallback));
        this.stepSignal.set('form');
      },
    });
  }
}

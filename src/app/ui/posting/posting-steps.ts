import { computed, DestroyRef, inject, signal } from '@angular/core';
import type { Observable } from 'rxjs';

import { withPatience } from '../../core/server/patience';
import { FormSaving } from '../form/form-saving';

export type PostingView = 'form' | 'confirm' | 'done';
export type PostingStep = PostingView | 'sending';

interface PostingOptions<Reply> {
  /** At once: others reload their lists. */
  saved?: (reply: Reply) => void;
  /** Once the success has been read. */
  closed?: () => void;
  /** Null leaves the dialog open. A function answers once it is known what was booked. */
  closeAfterMs?: number | null | (() => number);
}

/**
 * The way of a dialog that books something: form, question, sending, done. A refusal leads back to
 * the form; without an answer the same can be sent once more, and is booked once. Belongs to the component that creates it, as `FormSaving` does.
 */
export class PostingSteps<Reply = unknown> {
  private readonly saving = new FormSaving();
  readonly error = this.saving.error;
  private readonly shown = signal<PostingView>('form');
  /** What is in the dialog, also while it sends. */
  readonly view = computed<PostingView>(() =>
    this.error() && !this.saving.unanswered() ? 'form' : this.shown(),
  );
  /** Stands at the question until it is sent again: no answer has come. */
  readonly isUnanswered = computed(() => this.saving.unanswered() && this.view() === 'confirm');
  readonly step = computed<PostingStep>(() => (this.saving.busy() ? 'sending' : this.view()));

  private closing: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly options: PostingOptions<Reply>) {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.closing));
  }

  ask(): void {
    if (this.step() !== 'form') return;
    this.saving.refuse('');
    this.shown.set('confirm');
  }

  back(): void {
    if (this.step() === 'confirm') this.shown.set('form');
  }

  /** For a dialog that stays in the page between its openings. */
  restart(): void {
    clearTimeout(this.closing);
    this.saving.restart();
    this.shown.set('form');
  }

  /** `refusal` is what a refusal without a text of the server's says, or makes that text. */
  send(request: Observable<Reply>, refusal: string | ((error: unknown) => string)): void {
    if (this.step() === 'sending' || this.step() === 'done') return;
    this.saving.send(withPatience(request), refusal, (reply) => this.finish(reply));
  }

  private finish(reply: Reply): void {
    this.shown.set('done');
    this.options.saved?.(reply);
    const { closed, closeAfterMs = 1800 } = this.options;
    const delay = typeof closeAfterMs === 'function' ? closeAfterMs() : closeAfterMs;
    if (closed && delay !== null) this.closing = setTimeout(closed, delay);
  }
}

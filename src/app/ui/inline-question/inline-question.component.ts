import {
  afterRenderEffect,
  booleanAttribute,
  Component,
  DOCUMENT,
  ElementRef,
  inject,
  input,
  model,
  output,
} from '@angular/core';

import { BusyComponent } from '../busy/busy.component';

/**
 * A question that takes the place of the button that asked it, written inside. The host holds which
 * row is asked, so that asking another moves the question.
 */
@Component({
  selector: 'app-inline-question',
  imports: [BusyComponent],
  template: `
    @if (asked()) {
      @if (question()) {
        <span>{{ question() }}</span>
      }
      <span class="yes-no">
        <button
          type="button"
          class="btn btn--sm btn--quiet"
          [disabled]="busy()"
          (click)="asked.set(false)"
        >
          {{ noText() }}
        </button>
        <button
          type="button"
          class="btn btn--sm btn--danger"
          [appBusy]="busy()"
          (click)="confirmed.emit()"
        >
          {{ yesText() }}
        </button>
      </span>
    } @else {
      <ng-content />
    }
  `,
  host: { '[class.is-asked]': 'asked()', '(keydown.escape)': 'leave($event)' },
  styles: `
    :host {
      display: inline-flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--s1) var(--s2);
    }
    .yes-no {
      display: inline-flex;
      gap: var(--s2);
    }
    @media (max-width: 700px) {
      /* Beside each other they would lie over the figures of their row. */
      :host-context(td) .yes-no {
        flex-direction: column;
        gap: var(--s1);
      }
      :host-context(td) .btn {
        padding-inline: 8px;
      }
    }
  `,
})
export class InlineQuestionComponent {
  readonly question = input('');
  readonly yesText = input.required<string>();
  readonly noText = input.required<string>();
  readonly busy = input(false, { transform: booleanAttribute });
  readonly asked = model(false);
  readonly confirmed = output();

  constructor() {
    const host: HTMLElement = inject(ElementRef).nativeElement;
    const document = inject(DOCUMENT);
    let wasAsked = false;
    // The pressed button has gone, and the focus with it: it moves to "no", or back to the button.
    afterRenderEffect(() => {
      const isAsked = this.asked();
      if (isAsked !== wasAsked && document.activeElement === document.body) {
        const answer = isAsked ? '.yes-no button' : 'button:last-of-type';
        host.querySelector<HTMLButtonElement>(answer)?.focus();
      }
      wasAsked = isAsked;
    });
  }

  /** The key answers "no"; a dialog around the question stays open. */
  protected leave(event: Event): void {
    if (!this.asked()) return;
    event.preventDefault();
    if (!this.busy()) this.asked.set(false);
  }
}

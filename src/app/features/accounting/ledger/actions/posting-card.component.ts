/*
 * Draws the three views of a booking and turns clicks into steps, while the parent keeps the data
 * and sends the request. Submitting the form calls `ask` on the shared `posting` object, which
 * leads to the question. Saying yes only emits `confirmed`; the parent must then send through the
 * same `posting`, whose step locks the buttons and whose view brings up the result. Cancel and
 * Escape both go back through `posting`, and `again` leaves clearing the form to the parent.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { CircleCheck } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { BusyComponent } from '../../../../ui/busy/busy.component';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { ignoreHeld } from '../../../../ui/dialog/ignore-held';
import { refusesHalfTypedDay } from '../../../../ui/form/half-typed-day';
import { SubmitDirective } from '../../../../ui/form/submit.directive';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import type { PostingSteps } from '../../../../ui/posting/posting-steps';
import { ActionCardComponent, type EntryLine } from './action-card.component';

/**
 * A card in the page that books something: form, question, result. It takes the fields of the form,
 * `beforeForm` for what comes first, and `outcome` for more than a sentence about what was booked.
 */
@Component({
  selector: 'app-posting-card',
  imports: [
    ActionCardComponent,
    BannerComponent,
    BusyComponent,
    FocusSoonDirective,
    IconDirective,
    SubmitDirective,
  ],
  template: `
    <app-action-card
      [heading]="heading()"
      [description]="description()"
      [entryLines]="entryLines()"
    >
      <ng-content select="[beforeForm]" />
      @switch (posting().view()) {
        @case ('form') {
          <app-banner [text]="posting().error()" />
          @if (hasForm()) {
            <form #form class="stack" (appSubmit)="submit(form)">
              <ng-content />
              <button type="submit" class="btn btn--primary btn--lg" [disabled]="!canSubmit()()">
                {{ submitText() }}
              </button>
            </form>
          }
        }
        @case ('confirm') {
          <app-banner tone="warn" [text]="posting().error()" />
          <p>{{ question() }}</p>
          @if (amounts()) {
            <p>
              <b
                ><bdi>{{ amounts() }}</bdi></b
              >
            </p>
          }
          <div class="acts">
            <button type="button" class="btn" [disabled]="isSending()" (click)="posting().back()">
              {{ texts.instant('accCancel') }}
            </button>
            <button
              appFocusSoon
              type="button"
              class="btn btn--primary btn--lg"
              [appBusy]="isSending()"
              [busyText]="texts.instant('accProcessing')"
              (keydown.enter)="ignoreHeld($event)"
              (click)="confirmed.emit()"
            >
              {{ yesText() }}
            </button>
          </div>
        }
        @case ('done') {
          <p class="done" role="status">
            <svg [appIcon]="icons.circleCheck" class="i up"></svg>
            <b
              ><bdi>{{ doneText() }}</bdi></b
            >
          </p>
          <ng-content select="[outcome]" />
          <button type="button" class="btn again" (click)="again.emit()">
            {{ texts.instant('accCapitalAnother') }}
          </button>
        }
      }
    </app-action-card>
  `,
  host: { '(keydown.escape)': 'posting().back()' },
  styleUrl: './actions.css',
})
export class PostingCardComponent {
  protected readonly icons = { circleCheck: CircleCheck };

  /**
   * Owned by the parent and shared with it, so both sides see the same step. The card never
   * touches the booked result, hence `never` as its type.
   */
  readonly posting = input.required<PostingSteps<never>>();
  readonly heading = input.required<string>();
  readonly description = input.required<string>();
  readonly entryLines = input.required<readonly EntryLine[]>();
  /** There is something to fill in; before, only `beforeForm` shows. */
  readonly hasForm = input(true);
  /** Asked when it counts: quick hands press Enter before anything is redrawn. */
  readonly canSubmit = input.required<() => boolean>();
  /**
   * Shown on the button of the form, which leads to the question and books nothing yet.
   */
  readonly submitText = input.required<string>();
  readonly question = input.required<string>();
  /** What is about to be booked, as the question repeats it. */
  readonly amounts = input('');
  /**
   * Shown on the button that really books; it takes the focus when the question appears, and
   * `ignoreHeld` sees each Enter keydown on it first.
   */
  readonly yesText = input.required<string>();
  /**
   * Stands in the result view, where `role="status"` lets screen readers announce it.
   */
  readonly doneText = input.required<string>();

  /**
   * Nothing has been sent when this fires. A parent that does not answer it with a request leaves
   * the card at the question.
   */
  readonly confirmed = output();
  /** The next one of its kind. */
  readonly again = output();

  protected readonly texts = inject(TranslationService);
  protected readonly ignoreHeld = ignoreHeld;
  /**
   * The question stays on screen while the request runs, so the view alone cannot tell the two
   * apart; the step can. It disables Cancel and marks the yes button as busy.
   */
  protected readonly isSending = computed(() => this.posting().step() === 'sending');

  /**
   * Takes the form element itself, because a date field with only part of a day typed reports an
   * empty value, and the parent's signals cannot tell that from a field left blank.
   */
  protected submit(form: HTMLFormElement): void {
    // The first pair of brackets reads the input, the second runs the parent's function at this
    // very moment. The disabled button alone would not do, as it shows the state of the last
    // redraw.
    if (this.canSubmit()() && !refusesHalfTypedDay(form)) this.posting().ask();
  }
}

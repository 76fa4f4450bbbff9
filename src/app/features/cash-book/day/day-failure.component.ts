/*
 * Shows that a part of the day could not be loaded, with a button to try again.
 */
import { Component, inject, input } from '@angular/core';
import { CircleAlert } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import { IconDirective } from '../../../ui/icon/icon.directive';
import type { DayPart } from './day-part';

/** A part of the day that did not come. It stays where it is: several may fail at once. */
@Component({
  selector: 'app-day-failure',
  imports: [IconDirective],
  template: `
    <p class="banner tone-bad" role="status">
      <svg [appIcon]="icon" class="i"></svg>{{ texts.instant('cashBookLoadError') }}
    </p>
    <button type="button" class="btn btn--sm" (click)="part().retry()">
      {{ texts.instant('retry') }}
    </button>
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 8px;
      padding: 0 14px 12px;
    }
    p {
      flex: 1 1 240px;
    }
  `,
})
export class DayFailureComponent {
  /**
   * The button calls whatever retry the part holds at the time of the click. CashBookDay puts in
   * one that loads every failed part, so one press serves for several failures.
   */
  readonly part = input.required<DayPart<unknown>>();

  protected readonly icon = CircleAlert;
  protected readonly texts = inject(TranslationService);
}

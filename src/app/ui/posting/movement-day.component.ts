/*
 * Binds a day field to the host's day and adds a hint below it when that day is before today. The
 * hint about the shift sits inside the same condition, so an active shift matters only for an
 * earlier day.
 */
import { Component, inject, input, model } from '@angular/core';

import { ClientConfigService } from '../../core/config/client-config.service';
import { ShiftService } from '../../core/data/shift.service';
import { TranslationService } from '../../core/i18n/translation.service';
import { calendarDayKey } from '../../core/days/days';
import type { Day } from '../../core/records/values';
import { DayFieldComponent } from '../day-field/day-field.component';

/** The day on which an owner's cash moved, and what follows from an earlier one. */
@Component({
  selector: 'app-movement-day',
  imports: [DayFieldComponent],
  template: `
    <app-day-field [label]="label()" [(value)]="day" />
    @if (isPast()) {
      <p class="hint">{{ texts.instant('backdatedMovementHint') }}</p>
      @if (skipsOpenShift()) {
        <p class="care">{{ texts.instant('backdatedMovementShiftHint') }}</p>
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--s1);
      align-content: start;
    }
    .care {
      font-size: var(--text-sm);
    }
  `,
})
export class MovementDayComponent {
  readonly day = model.required<Day | ''>();
  readonly label = input.required<string>();

  protected readonly texts = inject(TranslationService);
  private readonly shifts = inject(ShiftService);
  private readonly config = inject(ClientConfigService);

  /**
   * The empty day is ruled out first, since an empty string sorts before any day key. Today is
   * read anew at each call, so a page left open over midnight doesn't compare with an old date.
   */
  protected isPast(): boolean {
    return this.day() !== '' && this.day() < calendarDayKey(new Date());
  }

  protected skipsOpenShift(): boolean {
    return this.config.isFeatureEnabled('shifts') && !!this.shifts.activeShift();
  }
}

import { booleanAttribute, Component, inject, input, model } from '@angular/core';
import { LucideRotateCcw } from '@lucide/angular';

import { TranslationService } from '../../core/i18n/translation.service';
import { calendarDayKey, isOtherDay } from '../../core/logic/days';
import type { Day } from '../../core/records/values';
import { FieldComponent } from '../field/field.component';

/**
 * A day that may lie in the past. A later one than today is not offered but can be typed; it shows as
 * invalid, and the host refuses it.
 */
@Component({
  selector: 'app-day-field',
  imports: [FieldComponent, LucideRotateCcw],
  templateUrl: './day-field.component.html',
  styles: `
    .is-past {
      border-color: var(--warn-solid);
      background: var(--warn-soft);
    }
  `,
})
export class DayFieldComponent {
  readonly value = model.required<Day | ''>();
  readonly label = input.required<string>();
  readonly locked = input(false, { transform: booleanAttribute });
  /** Why it is locked. */
  readonly lockHint = input('');
  readonly emptyIsMarked = input(false, { transform: booleanAttribute });

  protected readonly texts = inject(TranslationService);

  /** Asked at each drawing: a field left open over midnight is in the past. */
  protected today(): Day {
    return calendarDayKey(new Date());
  }

  protected isOtherDay(): boolean {
    return this.value() === '' ? this.emptyIsMarked() : isOtherDay(this.value());
  }

  protected type(day: string): void {
    // While 2026 is being typed, browsers report the years 0002, 0020 and 0202.
    if (!day.startsWith('0')) this.value.set(day);
  }
}

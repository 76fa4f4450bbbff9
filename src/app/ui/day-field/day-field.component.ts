import { booleanAttribute, Component, computed, inject, input, model } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { LucideRotateCcw } from '@lucide/angular';
import { interval, map } from 'rxjs';

import { TranslationService } from '../../core/i18n/translation.service';
import { calendarDayKey } from '../../core/days/days';
import type { Day } from '../../core/records/values';
import { FieldComponent } from '../field/field.component';

const CLOCK_MS = 10_000;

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

  /** Follows the clock: the day of a till left open over midnight has to show as past. */
  protected readonly today = toSignal(
    interval(CLOCK_MS).pipe(map(() => calendarDayKey(new Date()))),
    { initialValue: calendarDayKey(new Date()) },
  );

  protected readonly isOtherDay = computed(() =>
    this.value() === '' ? this.emptyIsMarked() : this.value() !== this.today(),
  );

  protected type(day: string): void {
    // While 2026 is being typed, browsers report the years 0002, 0020 and 0202.
    if (!day.startsWith('0')) this.value.set(day);
  }
}

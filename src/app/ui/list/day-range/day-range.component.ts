import { booleanAttribute, Component, computed, inject, input, model, output } from '@angular/core';

import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { calendarDayKey } from '../../../core/days/days';
import { type Period, periodRange } from '../../../core/days/period-range';
import type { Day } from '../../../core/records/values';
import { isDayHalfTyped } from '../../form/half-typed-day';

export type PeriodChoice = Period | 'custom';

/**
 * From and to, with buttons for common periods. With `custom` among the periods the two fields show
 * only for that one, and what is typed there is loaded by a button of the host's, written inside.
 * Without it the active period follows from the two days, and pressing it again clears them.
 */
@Component({
  selector: 'app-day-range',
  templateUrl: './day-range.component.html',
  styleUrl: './day-range.component.css',
  host: { '[class.is-dense]': 'dense()', '[class.is-line]': 'line()' },
})
export class DayRangeComponent {
  readonly from = model<Day | ''>('');
  readonly to = model<Day | ''>('');
  readonly fromLabel = input('');
  readonly toLabel = input('');
  readonly max = input<Day | ''>('');
  readonly periods = input<readonly PeriodChoice[]>([]);
  /** For many periods on one line with other fields. */
  readonly dense = input(false, { transform: booleanAttribute });
  /** The labels stand before the fields, where there is room. */
  readonly line = input(false, { transform: booleanAttribute });
  readonly period = model<PeriodChoice | null>(null);
  /** The days are new and the list can be loaded. */
  readonly changed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly hasCustom = computed(() => this.periods().includes('custom'));
  protected readonly active = computed(() => {
    if (this.hasCustom()) return this.period();
    const today = calendarDayKey(new Date());
    const isShown = (period: PeriodChoice) =>
      period !== 'custom' && periodRange(period, today).join() === `${this.from()},${this.to()}`;
    return this.periods().find(isShown) ?? null;
  });
  protected readonly showsFields = computed(() => !this.hasCustom() || this.active() === 'custom');

  protected label(period: PeriodChoice): string {
    const key: TextKey = period === 'custom' ? 'customRange' : period;
    return this.texts.instant(key);
  }

  protected choose(period: PeriodChoice): void {
    const isSecondPress = !this.hasCustom() && this.active() === period;
    this.period.set(isSecondPress ? null : period);
    if (period === 'custom') return;
    const [from, to] = isSecondPress ? ['', ''] : periodRange(period, calendarDayKey(new Date()));
    this.from.set(from);
    this.to.set(to);
    this.changed.emit();
  }

  protected type(end: 'from' | 'to', field: HTMLInputElement): void {
    const day = field.value;
    if (isDayHalfTyped(field) || day === this[end]()) return;
    this[end].set(day);
    if (!this.hasCustom()) this.changed.emit();
  }
}

import {
  afterRenderEffect,
  booleanAttribute,
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  model,
  viewChild,
} from '@angular/core';
import { RotateCcw } from 'lucide';

import { TranslationService } from '../../core/i18n/translation.service';
import { UNFINISHED_DAY } from '../../core/days/days';
import { todayByClock } from '../../core/days/today';
import type { Day } from '../../core/records/values';
import { FieldComponent } from '../field/field.component';
import { IconDirective } from '../icon/icon.directive';

/**
 * A day that may lie in the past; empty means today. A later one is not offered but can be typed: it
 * shows as invalid, and the host refuses it. So it does with a date that is half typed or impossible.
 */
@Component({
  selector: 'app-day-field',
  imports: [FieldComponent, IconDirective],
  templateUrl: './day-field.component.html',
  styles: `
    .is-past {
      border-color: var(--warn-solid);
      background: var(--warn-soft);
    }
  `,
})
export class DayFieldComponent {
  protected readonly icons = { rotateCcw: RotateCcw };

  readonly value = model.required<Day | ''>();
  readonly label = input.required<string>();
  readonly locked = input(false, { transform: booleanAttribute });
  /** Why it is locked. */
  readonly lockHint = input('');
  /** The day of a record that is being changed; it takes the place of today. */
  readonly recorded = input<Day | ''>('');
  readonly emptyIsMarked = input(false, { transform: booleanAttribute });

  protected readonly texts = inject(TranslationService);

  protected readonly today = todayByClock();

  protected readonly usualDay = computed(() => this.recorded() || this.today());
  protected readonly isOtherDay = computed(() =>
    this.value() === '' ? this.emptyIsMarked() : this.value() !== this.usualDay(),
  );

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  constructor() {
    afterRenderEffect(() => {
      const value = this.value();
      // Writing would wipe out what is half typed.
      if (value === this.typed()) return;
      this.field().nativeElement.value = value === UNFINISHED_DAY ? '' : value;
    });
  }

  /** Also after each key: browsers tell of no input when the last piece of half a date is deleted. */
  protected type(): void {
    this.value.set(this.typed());
  }

  /** The button goes, and with it the focus would. */
  protected reset(): void {
    this.value.set(this.usualDay());
    this.field().nativeElement.focus();
  }

  private typed(): Day | '' {
    const { value, validity } = this.field().nativeElement;
    // While 2026 is being typed, browsers report the years 0002, 0020 and 0202.
    return validity.badInput || value.startsWith('0') ? UNFINISHED_DAY : value;
  }
}

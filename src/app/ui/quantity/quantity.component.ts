import { booleanAttribute, Component, input, output } from '@angular/core';
import { Minus, Plus, Trash2 } from 'lucide';

import { IconDirective } from '../icon/icon.directive';
import { NumberDirective } from '../number/number.directive';

/** Minus, number, plus. The host does the arithmetic: steps, decimals, what happens at the last piece. */
@Component({
  selector: 'app-quantity',
  imports: [IconDirective, NumberDirective],
  template: `
    <button
      type="button"
      [attr.aria-label]="'− ' + label()"
      [disabled]="disabled()"
      [attr.aria-disabled]="(value() ?? 1) <= min() || null"
      (click)="step(-1)"
    >
      <svg [appIcon]="removes() ? icons.trash2 : icons.minus" class="i i--s"></svg>
    </button>
    <input
      [id]="inputId()"
      [attr.aria-label]="label()"
      [appNumber]="value()"
      [unit]="unit()"
      [commitOnly]="commitOnly()"
      [disabled]="disabled()"
      (appNumberChange)="typed.emit($event)"
      (committed)="committed.emit($event)"
    />
    <button
      type="button"
      [attr.aria-label]="'+ ' + label()"
      [disabled]="disabled()"
      [attr.aria-disabled]="isFull() || null"
      (click)="step(1)"
    >
      <svg [appIcon]="icons.plus" class="i i--s"></svg>
    </button>
  `,
  host: { class: 'qty', '[class.is-cap]': 'capped()' },
})
export class QuantityComponent {
  protected readonly icons = { minus: Minus, plus: Plus, trash2: Trash2 };

  /** Null while the field is empty. */
  readonly value = input.required<number | null>();
  readonly min = input(0);
  readonly max = input<number | null>(null);
  readonly label = input.required<string>();
  /** What is counted. */
  readonly unit = input<string | null>('');
  readonly inputId = input('');
  /** At or over what is there. */
  readonly capped = input(false, { transform: booleanAttribute });
  /** The host does not follow every key. */
  readonly commitOnly = input(false, { transform: booleanAttribute });
  /** The next minus takes the last of it away. */
  readonly removes = input(false, { transform: booleanAttribute });
  readonly disabled = input(false, { transform: booleanAttribute });

  readonly stepped = output<-1 | 1>();
  readonly typed = output<number | null>();
  readonly committed = output<number | null>();

  /** At the limit a button keeps the focus: a disabled one would drop it, and the keys with it. */
  protected step(by: -1 | 1): void {
    if (by > 0 ? !this.isFull() : (this.value() ?? 1) > this.min()) this.stepped.emit(by);
  }

  protected isFull(): boolean {
    const max = this.max();
    return max !== null && (this.value() ?? 1) >= max;
  }
}

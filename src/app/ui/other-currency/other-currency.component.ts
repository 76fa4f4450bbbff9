/*
 * Shows an amount converted at the current rate, and turns a figure typed here back into the
 * amount. Outside the focus the field follows the amount; from focus to blur it shows what was
 * typed, so that the amount on its way back through the conversion cannot rewrite the figure under
 * the user's hands. The focus has to come before the typing, because it keeps the state that a
 * withdrawn figure returns to.
 */
import { booleanAttribute, Component, computed, inject, input, model, signal } from '@angular/core';

import { roundTo } from '../../core/numbers/numbers';
import { convert } from '../../core/money/conversion';
import { CurrencyService } from '../../core/money/currency.service';
import type { CurrencyCode } from '../../core/records/values';
import { NumberDirective } from '../number/number.directive';

/** The "≈" field under a price: the same amount in the other currency, to read and to type. */
@Component({
  selector: 'app-other-currency',
  imports: [NumberDirective],
  template: `
    <span aria-hidden="true">≈</span>
    <input
      placeholder="—"
      data-enter-passes
      [attr.aria-label]="'≈ ' + other()"
      [appNumber]="shown()"
      [disabled]="disabled()"
      (appNumberChange)="type($event)"
      (focus)="enter()"
      (blur)="typed.set(undefined)"
    />
    <small>{{ other() }}</small>
  `,
  styles: `
    :host {
      flex: 1;
      display: flex;
      align-items: center;
      gap: 4px;
      min-inline-size: 0;
      padding-inline: 4px;
      color: var(--text-3);
      font-size: var(--text-sm);
    }
    input {
      flex: 1;
      inline-size: 100%;
      min-inline-size: 0;
      min-block-size: calc(var(--ctl-sm) - 8px);
      padding: 0 4px;
      border: 0;
      border-block-end: 1px dashed var(--field-border);
      background: none;
      direction: ltr;
      text-align: right;
      font-variant-numeric: tabular-nums;
      /* clear of the signs beside it */
      outline-offset: 0;
    }
    input:hover:enabled {
      border-block-end-style: solid;
      color: var(--text);
    }
    input:disabled {
      border-block-end-color: transparent;
    }
    small {
      font-size: 11px;
      font-weight: var(--medium);
    }
  `,
})
export class OtherCurrencyComponent {
  readonly amount = model.required<number | null>();
  /** The currency of the amount. */
  readonly currency = input.required<CurrencyCode>();
  /** To 6 decimals, as amounts are stored. */
  readonly rounded = input(true, { transform: booleanAttribute });
  readonly disabled = input(false, { transform: booleanAttribute });

  private readonly money = inject(CurrencyService);
  protected readonly other = computed(() => (this.currency() === 'USD' ? 'SYP' : 'USD'));
  /** What the user has typed while the field has the focus. */
  protected readonly typed = signal<number | null | undefined>(undefined);
  /**
   * Undefined means that nobody is typing, while null is a field the user has emptied and stays
   * empty. An amount that is missing, 0 or negative shows as an empty field too.
   */
  protected readonly shown = computed(() => {
    const typed = this.typed();
    if (typed !== undefined) return typed;
    const amount = this.amount() ?? 0;
    if (amount <= 0) return null;
    return roundTo(
      this.convert(amount, this.currency(), this.other()),
      this.money.decimalPlaces(this.other()),
    );
  });

  /** What stood here when the user came: figures typed and taken back have changed nothing. */
  private before: { amount: number | null; shown: number | null } = { amount: null, shown: null };

  protected enter(): void {
    // Has to be read before the first key, which already changes the amount.
    this.before = { amount: this.amount(), shown: this.shown() };
    this.typed.set(this.shown());
  }

  protected type(typed: number | null): void {
    this.typed.set(typed);
    // An emptied field, a negative figure or the one that stood here brings back the exact old
    // amount. Converting again would lose some of it: at 15000 to the dollar, 10000 pounds shown
    // as 0.67 would come back as 10050.
    if (typed === null || typed < 0 || typed === this.before.shown) {
      this.amount.set(this.before.amount);
    } else {
      const amount = this.convert(typed, this.other(), this.currency());
      // Without `rounded` the amount keeps whatever decimals the conversion gives.
      this.amount.set(this.rounded() ? this.money.roundForBaseStorage(amount) : amount);
    }
  }

  private convert(amount: number, from: CurrencyCode, to: CurrencyCode): number {
    return convert(amount, from, to, this.money.getRateValue());
  }
}

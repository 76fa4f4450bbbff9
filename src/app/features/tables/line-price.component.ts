/*
 * Shows a price as a button and, once pressed, swaps it for a number field that reports what was
 * typed. The parent owns the price: it brings the figure in twice, in the base currency for the
 * button and in the display currency for the field. The output hands the typed figure back without
 * changing either, so the button shows a new price once the parent passes one in.
 */
import { Component, inject, input, output, signal } from '@angular/core';
import { Pencil } from 'lucide';

import { TranslationService } from '../../core/i18n/translation.service';
import { CurrencyService } from '../../core/money/currency.service';
import { AmountComponent } from '../../ui/amount/amount.component';
import { FocusSoonDirective } from '../../ui/dialog/focus-soon.directive';
import { IconDirective } from '../../ui/icon/icon.directive';
import { NumberDirective } from '../../ui/number/number.directive';

/** The price on a line: a button that turns into its field. */
@Component({
  selector: 'app-line-price',
  imports: [AmountComponent, FocusSoonDirective, IconDirective, NumberDirective],
  template: `
    @if (isEditing()) {
      <label class="input">
        <input
          appFocusSoon
          commitOnly
          min="0"
          [attr.aria-label]="texts.instant('price')"
          [appNumber]="fieldPrice()"
          (committed)="commit($event)"
          (keydown.escape)="isEditing.set(false)"
        />
      </label>
    } @else {
      <button
        type="button"
        class="btn btn--quiet"
        [class.is-missing]="price() <= 0"
        [title]="texts.instant('editPrice')"
        (click)="isEditing.set(true)"
      >
        <app-amount [text]="currency.format(price())" />
        <svg [appIcon]="icons.pencil" class="i i--s"></svg>
      </button>
    }
  `,
  styles: `
    :host {
      flex: 1 1 60px;
      display: flex;
      justify-content: center;
      min-inline-size: min-content;
    }
    .btn {
      padding-inline: 6px;
      font-size: var(--text-sm);
    }
    /* Nobody has said what it costs. */
    .is-missing {
      color: var(--bad-ink);
    }
    .input {
      flex: 1 1 auto;
      /* ten digits */
      min-inline-size: 108px;
      margin-inline: 6px;
    }
  `,
})
export class LinePriceComponent {
  protected readonly icons = { pencil: Pencil };

  /** In the base currency. */
  readonly price = input.required<number>();
  /** The same as a field holds it, in the display currency. */
  readonly fieldPrice = input.required<number>();
  /** What stands in the field when it is left, in the display currency. */
  readonly committed = output<number | null>();

  protected readonly texts = inject(TranslationService);
  protected readonly currency = inject(CurrencyService);
  protected readonly isEditing = signal(false);

  /**
   * Escape lowers the flag without emitting, so a commit that still arrives after it is dropped
   * here as well.
   */
  protected commit(typed: number | null): void {
    // Enter and leaving the field both commit.
    if (!this.isEditing()) return;
    // Lowered before emitting, so that a second commit of the same edit finds the flag down and
    // the parent hears of it once.
    this.isEditing.set(false);
    // Nothing is checked here: null, 0 and an unchanged price are passed on, and the listener has
    // to sort them out.
    this.committed.emit(typed);
  }
}

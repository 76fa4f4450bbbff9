/*
 * Offers a fixed set of icons as buttons and marks the chosen one as pressed. The choice is a
 * two-way model: a click sets it and thereby tells the parent, and a value set by the parent moves
 * the mark.
 */
import { Component, model } from '@angular/core';

import { EXPENSE_TYPE_ICONS } from '../../../core/data/expense-categories';

/** The small pictures that an expense type can have. */
@Component({
  selector: 'app-type-icon-choice',
  template: `
    @for (choice of icons; track choice) {
      <button
        type="button"
        class="btn btn--icon"
        [attr.aria-pressed]="choice === icon()"
        (click)="icon.set(choice)"
      >
        {{ choice }}
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(6, auto);
      justify-content: start;
      gap: var(--s1);
    }
    .btn {
      font-size: 18px;
    }
  `,
})
export class TypeIconChoiceComponent {
  readonly icon = model.required<string>();

  protected readonly icons = EXPENSE_TYPE_ICONS;
}

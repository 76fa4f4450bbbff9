/*
 * Shows a tick or a cross with a text beside it, and room for projected content after that; `ok`
 * picks both the icon and the tone classes of the host.
 */
import { Component, input } from '@angular/core';
import { Check, X } from 'lucide';

import { IconDirective } from '../../../../ui/icon/icon.directive';

/** Whether the books add up, as the server sees it. */
@Component({
  selector: 'app-check-line',
  imports: [IconDirective],
  template: `<svg [appIcon]="ok() ? icons.check : icons.x" class="i i--s"></svg>
    <span>{{ text() }}</span>
    <ng-content />`,
  host: { '[class]': "ok() ? 'ok tone-ok' : 'fail tone-bad'" },
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 4px 8px;
      padding: 10px 16px 0;
      color: var(--tone-ink);
      font-size: var(--text-sm);
      font-weight: var(--bold);
    }
    span {
      flex: 1 1 200px;
    }
  `,
})
export class CheckLineComponent {
  protected readonly icons = { check: Check, x: X };

  /**
   * The text does not follow from this flag, so the parent has to choose a wording that fits it.
   */
  readonly ok = input.required<boolean>();
  readonly text = input.required<string>();
}

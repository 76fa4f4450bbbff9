import { Component, input } from '@angular/core';

/** Which side of which account is written on: "DR 1100", and what that is called. */
export interface EntryLine {
  side: string;
  label: string;
}

/** A card of the actions tab: what it does, and the entry that it writes. */
@Component({
  selector: 'app-action-card',
  template: `
    <header>
      <h2>{{ heading() }}</h2>
      <p class="muted">{{ description() }} <ng-content select="[inDescription]" /></p>
      @for (line of entryLines(); track line.side) {
        <p class="hint">
          <span class="n">{{ line.side }}</span> — {{ line.label }}
        </p>
      }
    </header>
    <div class="pad stack"><ng-content /></div>
  `,
  // Its buttons change places under the hand: the second half of a double click counts for none.
  host: { class: 'card', 'data-asks': '' },
  styleUrl: './actions.css',
})
export class ActionCardComponent {
  readonly heading = input.required<string>();
  readonly description = input.required<string>();
  readonly entryLines = input<readonly EntryLine[]>([]);
}

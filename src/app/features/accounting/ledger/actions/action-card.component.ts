import { afterEveryRender, Component, DOCUMENT, ElementRef, inject, input } from '@angular/core';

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
  host: {
    class: 'card',
    'data-asks': '',
    tabindex: '-1',
    '(focusin)': 'focused = $event.target',
  },
  styleUrl: './actions.css',
})
export class ActionCardComponent {
  readonly heading = input.required<string>();
  readonly description = input.required<string>();
  readonly entryLines = input<readonly EntryLine[]>([]);

  protected focused: EventTarget | null = null;

  constructor() {
    const card: HTMLElement = inject(ElementRef).nativeElement;
    const document = inject(DOCUMENT);
    // Each step takes the pressed button away, and the focus with it: it moves to the next field.
    afterEveryRender(() => {
      if (!this.focused || card.contains(this.focused as Element)) return;
      this.focused = null;
      if (document.activeElement !== document.body) return;
      (card.querySelector<HTMLElement>('form input') ?? card).focus({ preventScroll: true });
    });
  }
}

import { Component, computed, input } from '@angular/core';

export interface Fact {
  label: string;
  /** Null leaves the row out. */
  value: string | null;
  /** Good, bad, worth a look or nothing to see, see the colours of figures. */
  tone?: 'up' | 'down' | 'care' | 'balance-zero';
}

/** Label and value rows: what a question repeats, or what a document says about itself. */
@Component({
  selector: 'app-facts',
  template: `
    <dl>
      @for (row of shown(); track row.label) {
        <dt>{{ row.label }}</dt>
        <dd>
          <bdi [class]="row.tone">{{ row.value }}</bdi>
        </dd>
      }
    </dl>
  `,
  styleUrl: './facts.component.css',
})
export class FactsComponent {
  readonly rows = input.required<readonly Fact[]>();

  protected readonly shown = computed(() => this.rows().filter((row) => row.value !== null));
}

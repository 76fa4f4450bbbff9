import { Component, computed, input } from '@angular/core';

/** An amount as the formatters write it, with a small currency code: "SYP 1,260". */
@Component({
  selector: 'app-amount',
  template: `{{ parts()[0] }}<small>{{ parts()[1] }}</small
    >{{ parts()[2] }}`,
  host: { class: 'n', '[style.--chars]': 'text().length' },
})
export class AmountComponent {
  readonly text = input.required<string>();

  protected readonly parts = computed(() => {
    const [, before, code, after] = /^(.*?)\b(SYP|USD)\b(.*)$/.exec(this.text()) ?? [];
    return code ? [before, code, after] : [this.text(), '', ''];
  });
}

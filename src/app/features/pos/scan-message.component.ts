import { Component, computed, input } from '@angular/core';

/** "Product found: Cola 330 ml" on one line. Where it has no room, the name loses its own end. */
@Component({
  selector: 'app-scan-message',
  template: `{{ parts()[0] }}<bdi class="clip">{{ parts()[1] }}</bdi>`,
  styles: `
    :host {
      display: flex;
      min-inline-size: 0;
      white-space: pre;
    }
  `,
})
export class ScanMessageComponent {
  readonly text = input.required<string>();

  protected readonly parts = computed(() => /^(.*?: |)(.*)$/s.exec(this.text())!.slice(1));
}

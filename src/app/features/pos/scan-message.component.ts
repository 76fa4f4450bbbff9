import { Component, computed, input } from '@angular/core';

/** "Product found: Cola 330 ml". Where it has no room, the name loses its own end; a sentence goes on below. */
@Component({
  selector: 'app-scan-message',
  template: `{{ parts()[0] }}<bdi class="clip" [class.is-all]="!parts()[0]">{{ parts()[1] }}</bdi>`,
  styles: `
    :host {
      display: flex;
      min-inline-size: 0;
      white-space: pre;
    }
    /* A phone has no room for one line beside a button, and the till stays where it is with two. */
    @media (max-width: 700px) {
      :host,
      .clip {
        display: block;
      }
      .is-all {
        display: -webkit-box;
        white-space: normal;
        -webkit-box-orient: vertical;
        -webkit-line-clamp: 2;
      }
    }
  `,
})
export class ScanMessageComponent {
  readonly text = input.required<string>();

  protected readonly parts = computed(() => /^(.{1,20}?: |)(.*)$/s.exec(this.text())!.slice(1));
}

import { Component, input } from '@angular/core';
import { LucideCircleAlert, LucideCircleCheck } from '@lucide/angular';

import type { SectionSaving } from './section-saving';

/** What became of the last save of a section. */
@Component({
  selector: 'app-section-message',
  imports: [LucideCircleAlert, LucideCircleCheck],
  template: `
    @if (saving().error(); as error) {
      <p class="settings-message is-error" role="alert">
        <svg lucideCircleAlert class="i i--s"></svg>{{ error }}
      </p>
    } @else if (saving().savedText(); as saved) {
      <p class="settings-message is-success" role="status">
        <svg lucideCircleCheck class="i i--s"></svg>{{ saved }}
      </p>
    }
  `,
  styleUrl: './section-message.component.css',
})
export class SectionMessageComponent {
  readonly saving = input.required<SectionSaving>();
}

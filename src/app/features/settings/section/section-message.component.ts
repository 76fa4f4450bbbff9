/*
 * Shows either the error or the success text of the `SectionSaving` it is given, and nothing when
 * both are empty. An error takes precedence. It is announced as an alert, which interrupts a
 * screen reader, while success is a status that waits its turn.
 */
import { Component, input } from '@angular/core';
import { CircleAlert, CircleCheck } from 'lucide';

import { IconDirective } from '../../../ui/icon/icon.directive';
import type { SectionSaving } from './section-saving';

/** What became of the last save of a section. */
@Component({
  selector: 'app-section-message',
  imports: [IconDirective],
  template: `
    @if (saving().error(); as error) {
      <p class="settings-message is-error" role="alert">
        <svg [appIcon]="icons.circleAlert" class="i i--s"></svg>{{ error }}
      </p>
    } @else if (saving().savedText(); as saved) {
      <p class="settings-message is-success" role="status">
        <svg [appIcon]="icons.circleCheck" class="i i--s"></svg>{{ saved }}
      </p>
    }
  `,
  styleUrl: './section-message.component.css',
})
export class SectionMessageComponent {
  protected readonly icons = { circleAlert: CircleAlert, circleCheck: CircleCheck };

  readonly saving = input.required<SectionSaving>();
}

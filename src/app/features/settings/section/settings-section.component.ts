/*
 * Frames projected content with an icon, a heading and an optional explanation, and makes the
 * whole a region named by that heading.
 */
import { Component, input } from '@angular/core';
import type { IconNode } from 'lucide';

import { IconDirective } from '../../../ui/icon/icon.directive';

/**
 * Shared by all instances, so that two sections on one page never get the same id.
 */
let count = 0;

/** Name and explanation of a section, with its card beside them. */
@Component({
  selector: 'app-settings-section',
  imports: [IconDirective],
  template: `
    <header>
      <svg [appIcon]="icon()" class="i"></svg>
      <h2 [id]="id">{{ heading() }}</h2>
      @if (text()) {
        <p>{{ text() }}</p>
      }
    </header>
    <ng-content />
  `,
  styleUrl: './settings-section.component.css',
  host: { class: 'section', role: 'region', '[attr.aria-labelledby]': 'id' },
})
export class SettingsSectionComponent {
  readonly icon = input.required<IconNode>();
  readonly heading = input.required<string>();
  readonly text = input('');

  /**
   * Used on the heading and in the host's `aria-labelledby`; the two must match for the region to
   * have a name.
   */
  protected readonly id = `settings-section-${++count}`;
}

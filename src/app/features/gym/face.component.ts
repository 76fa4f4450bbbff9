/*
 * Draws a round badge with a name's initials on a colour worked out from the same name. Both are
 * computed from `name`, so they follow it when it changes, and equal names get equal colours.
 */
import { Component, computed, input } from '@angular/core';

import { avatarHue, initials } from './gym-rules';

/** Stands in for a member's picture. */
@Component({
  selector: 'app-face',
  template: `{{ letters() }}`,
  styles: `
    :host {
      flex: none;
      display: grid;
      place-items: center;
      inline-size: 36px;
      block-size: 36px;
      border-radius: 50%;
      background: hsl(var(--hue) 60% 92%);
      color: hsl(var(--hue) 45% 30%);
      font-size: var(--text-sm);
      font-weight: var(--heavy);
    }
    :host(.is-large) {
      inline-size: 60px;
      block-size: 60px;
      font-size: 22px;
    }
  `,
  host: { 'aria-hidden': 'true', '[style.--hue]': 'hue()' },
})
export class FaceComponent {
  readonly name = input.required<string>();

  protected readonly letters = computed(() => initials(this.name()));
  /**
   * A hue from 0 to 359: "ab" gives (97 * 31 + 98) % 360 = 225.
   */
  protected readonly hue = computed(() => avatarHue(this.name()));
}

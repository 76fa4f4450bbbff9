/*
 * Draws one of three states by `kind`: a spinner with the heading while loading, otherwise an icon
 * with a bold heading, then the text and the host's own content. It holds no state of its own:
 * `retry` only reports the click, and the host has to change `kind` itself. A failure has the role
 * of an alert, the other two that of a status.
 */
import { Component, input, output } from '@angular/core';
import { CloudOff, type IconNode } from 'lucide';

import { IconDirective } from '../icon/icon.directive';

/** An area that loads, is empty or could not be loaded. Takes one button of the host's. */
@Component({
  selector: 'app-state',
  imports: [IconDirective],
  template: `
    @if (kind() === 'loading') {
      <span class="spin spin--l" aria-hidden="true"></span>
      <span>{{ heading() }}</span>
    } @else {
      @if (icon() ?? (kind() === 'failed' ? cloudOff : null); as icon) {
        <svg [appIcon]="icon" class="i"></svg>
      }
      <b>{{ heading() }}</b>
    }
    @if (text()) {
      <span>{{ text() }}</span>
    }
    @if (kind() === 'failed' && retryText()) {
      <button type="button" class="btn btn--sm" (click)="retry.emit()">{{ retryText() }}</button>
    }
    <ng-content />
  `,
  host: { class: 'state', '[attr.role]': "kind() === 'failed' ? 'alert' : 'status'" },
})
export class StateComponent {
  readonly kind = input.required<'loading' | 'empty' | 'failed'>();
  readonly heading = input.required<string>();
  readonly text = input('');
  /**
   * Null gives a failed area the cloud and an empty one no icon; while loading it is not read.
   */
  readonly icon = input<IconNode | null>(null);
  /**
   * Left empty, a failed area has no button.
   */
  readonly retryText = input('');
  readonly retry = output();

  protected readonly cloudOff = CloudOff;
}

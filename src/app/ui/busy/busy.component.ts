import {
  afterRenderEffect,
  booleanAttribute,
  Component,
  computed,
  DOCUMENT,
  ElementRef,
  inject,
  input,
} from '@angular/core';

/**
 * Button that waits for a request. `disabled` is for all other reasons. It does not keep two quick
 * clicks apart: they come before any redraw, so the method behind it has a guard of its own.
 */
@Component({
  selector: 'button[appBusy]',
  template: `
    @if (appBusy()) {
      <span class="spin" aria-hidden="true"></span>
    }
    @if (appBusy() && busyText()) {
      {{ busyText() }}
    } @else {
      <ng-content />
    }
  `,
  host: {
    '[disabled]': 'isOff()',
    '[attr.aria-busy]': 'appBusy() || null',
  },
})
export class BusyComponent {
  readonly appBusy = input.required({ transform: booleanAttribute });
  readonly busyText = input('');
  readonly disabled = input(false, { transform: booleanAttribute });

  protected readonly isOff = computed(() => this.appBusy() || this.disabled());

  constructor() {
    const button: HTMLButtonElement = inject(ElementRef).nativeElement;
    const document = inject(DOCUMENT);
    let hadFocus = false;
    // A disabled button loses the focus to its dialog or the page, and the keyboard would start at the top.
    afterRenderEffect(() => {
      if (this.isOff()) {
        hadFocus = document.activeElement === button;
      } else if (hadFocus && document.activeElement?.matches('body, .dialog')) {
        button.focus({ preventScroll: true });
      }
    });
  }
}

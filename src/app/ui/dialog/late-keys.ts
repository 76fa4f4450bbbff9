import type { ApplicationRef } from '@angular/core';

import { isFunctionKey } from '../../core/scanning/typed-keys';

/** By then nobody expects a dialog any more, and the keys are needed elsewhere. */
const PATIENCE_MS = 10_000;

const STOPS = 'input, select, textarea, button';

/**
 * A key belongs to what the click or the key before it has opened, however soon it comes. So the page is
 * drawn before each key, and the keys for a dialog that still loads wait until it is there.
 */
export class LateKeys {
  /** The keys for what still loads; null while nothing does. */
  private waiting: KeyboardEvent[] | null = null;
  /** The key that is being pressed once more. */
  private own: Event | null = null;

  constructor(private readonly application: ApplicationRef) {}

  /** To be told of each key before anybody else. */
  readonly take = (event: KeyboardEvent): void => {
    if (event === this.own) return;
    const focused = document.activeElement;
    this.application.tick();
    if (this.waiting) {
      this.waiting.push(event);
      event.preventDefault();
    } else if (document.activeElement === focused || isFunctionKey(event)) {
      return;
    } else if (!this.repeat(event)) {
      event.preventDefault();
    }
    // What had the focus before does not hear of it.
    event.stopImmediatePropagation();
  };

  /** Keys wait from now on, after the `first`, until the function that comes back is called. */
  hold(first?: KeyboardEvent): () => void {
    const focused = first ? null : document.activeElement;
    const keys = (this.waiting ??= []);
    if (first) keys.push(first);
    const patience = setTimeout(() => {
      if (this.waiting === keys) this.waiting = null;
    }, PATIENCE_MS);
    return () => {
      clearTimeout(patience);
      void this.pressWaiting(keys, focused);
    };
  }

  private async pressWaiting(keys: KeyboardEvent[], focused: Element | null): Promise<void> {
    await this.isDrawn();
    // Nothing has come, and the keys were not for what was there before.
    if (document.activeElement === focused) keys.length = 0;
    while (keys.length > 0 && this.waiting === keys) {
      this.press(keys.shift()!);
      await this.isDrawn();
    }
    if (this.waiting === keys) this.waiting = null;
  }

  /** What the last key has opened, also where that takes a moment, such as a look for the PIN. */
  private async isDrawn(): Promise<void> {
    await new Promise((resolve) => setTimeout(resolve));
    this.application.tick();
  }

  /** Does what the browser would do, which does nothing for a key that it has not seen itself. */
  private press(event: KeyboardEvent): void {
    const { key } = event;
    if (!this.repeat(event) || event.ctrlKey || event.metaKey) return;
    const focused = document.activeElement as HTMLElement;
    const isButton = focused.tagName === 'BUTTON';
    if (key === 'Tab') focusNext(focused, event.shiftKey ? -1 : 1);
    else if (isButton && (key === 'Enter' || key === ' ')) focused.click();
    else if (key === 'Backspace') document.execCommand('delete');
    else if (key.length === 1) document.execCommand('insertText', false, key);
  }

  /** For whoever has the focus by now. False when the key was used. */
  private repeat(event: KeyboardEvent): boolean {
    this.own = new KeyboardEvent(event.type, event);
    // A scanner is known by the times of its keys.
    Object.defineProperty(this.own, 'timeStamp', { value: event.timeStamp });
    return (document.activeElement ?? document.body).dispatchEvent(this.own);
  }
}

function focusNext(focused: Element, step: 1 | -1): void {
  const stops = focused.closest('.dialog')?.querySelectorAll<HTMLElement>(STOPS) ?? [];
  const places = [...stops].filter((each) => each.matches(':enabled') && each.checkVisibility());
  places[places.indexOf(focused as HTMLElement) + step]?.focus();
}

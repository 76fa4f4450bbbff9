import type { ApplicationRef } from '@angular/core';

import { isFunctionKey, SCANNER_GAP_MS } from '../../core/scanning/typed-keys';

/** By then nobody expects a dialog any more, and the keys are needed elsewhere. */
const PATIENCE_MS = 10_000;

const STOPS = 'input, select, textarea, button';
const MIN_SCAN_LENGTH = 3;

/** Whether a key has to wait. */
type Hold = (event: KeyboardEvent) => boolean;

/**
 * A key belongs to what the click or the key before it has opened, however soon it comes. So the page is
 * drawn before each key, and the keys for a dialog that still loads wait until it is there.
 */
export class LateKeys {
  /** Those that wait, in the order they were pressed. */
  private keys: KeyboardEvent[] = [];
  /** What they wait for. While one of them is pressed, it may open something that the others wait for. */
  private readonly holds = new Set<Hold>();
  /** What had the focus before all that they wait for. */
  private before: Element | null = null;
  private isPressing = false;
  /** The key that is being pressed once more. */
  private own: Event | null = null;

  constructor(private readonly application: ApplicationRef) {}

  /** To be told of each key before anybody else. */
  readonly take = (event: KeyboardEvent): void => {
    if (event === this.own) return;
    const focused = document.activeElement;
    this.application.tick();
    if (this.isPressing || this.hasToWait(event, this.keys.at(-1))) {
      this.keys.push(event);
      event.preventDefault();
    } else if (document.activeElement === focused || isFunctionKey(event)) {
      return;
    } else if (!this.repeat(event)) {
      event.preventDefault();
    }
    // What had the focus before does not hear of it.
    event.stopImmediatePropagation();
  };

  areWaiting(): boolean {
    return this.isPressing || this.holds.size > 0;
  }

  /**
   * Keys wait from now on, after the `first`, until the function that comes back is called. A question
   * that somebody has to answer first lets those pass that it has a use for, and takes its time.
   */
  hold(first?: KeyboardEvent, isForLater?: Hold): () => void {
    const hold: Hold = (event) => !isForLater || isForLater(event);
    if (this.holds.size === 0) this.before = first ? null : document.activeElement;
    this.holds.add(hold);
    // It may have waited itself, before the others.
    if (first) this.keys.unshift(first);
    const end = () => {
      clearTimeout(patience);
      if (this.holds.delete(hold)) void this.pressWaiting();
    };
    const patience = isForLater ? undefined : setTimeout(end, PATIENCE_MS);
    return end;
  }

  private hasToWait(event: KeyboardEvent, before: KeyboardEvent | undefined): boolean {
    // The Enter of a scan answers no question.
    const gap = event.timeStamp - (before?.timeStamp ?? -Infinity);
    const isScanned = this.holds.size > 0 && gap <= SCANNER_GAP_MS;
    return isScanned || [...this.holds].some((hold) => hold(event));
  }

  private async pressWaiting(): Promise<void> {
    if (this.isPressing || this.keys.length === 0) return;
    this.isPressing = true;
    await this.isDrawn();
    // Nothing has come, or it was left: what was typed is not for what was there before, but goods are.
    const isBack = document.activeElement === this.before && this.before !== document.body;
    if (this.holds.size === 0 && isBack) this.keys = scannedOf(this.keys);
    for (let event = this.nextKey(); event; event = this.nextKey()) {
      if (isFunctionKey(event)) await this.endScan();
      this.press(event);
      // Letters and digits open nothing, and a slow till must catch up with a quick scanner.
      if (/^\S$/.test(event.key)) this.application.tick();
      else await this.isDrawn();
    }
    this.isPressing = false;
  }

  /** A question may have come up that some of the keys are for. */
  private nextKey(): KeyboardEvent | undefined {
    const at = this.keys.findIndex((key, place) => !this.hasToWait(key, this.keys[place - 1]));
    return at < 0 ? undefined : this.keys.splice(at, 1)[0];
  }

  /**
   * A code without Enter ends with the next key that no scanner presses. Its goods come a moment later, which
   * the browser allows for within a key, but not within one that is pressed here.
   */
  private async endScan(): Promise<void> {
    this.repeat(new KeyboardEvent('keydown', { key: 'F0', bubbles: true }));
    await this.isDrawn();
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
    if (key === 'Tab') focusNext(focused, event.shiftKey ? -1 : 1);
    else if (focused.tagName === 'BUTTON' && (key === 'Enter' || key === ' ')) focused.click();
    // The browser would type into the field that had the focus last.
    else if (!focused.matches('input, textarea')) return;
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

function scannedOf(keys: readonly KeyboardEvent[]): KeyboardEvent[] {
  const bursts: KeyboardEvent[][] = [];
  for (const key of keys) {
    const burst = bursts.at(-1);
    if (burst && key.timeStamp - burst.at(-1)!.timeStamp <= SCANNER_GAP_MS) burst.push(key);
    else bursts.push([key]);
  }
  return bursts.filter(({ length }) => length > MIN_SCAN_LENGTH).flat();
}

function focusNext(focused: Element, step: 1 | -1): void {
  const stops = focused.closest('.dialog')?.querySelectorAll<HTMLElement>(STOPS) ?? [];
  const places = [...stops].filter((each) => each.matches(':enabled') && each.checkVisibility());
  places[places.indexOf(focused as HTMLElement) + step]?.focus();
}

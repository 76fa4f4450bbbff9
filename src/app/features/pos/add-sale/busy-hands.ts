import { afterEveryRender, computed, DestroyRef, DOCUMENT, inject, signal } from '@angular/core';

import { isField } from '../../../core/scanning/scanner-fields';
import { DialogStack } from '../../../ui/dialog/dialog-stack';

/** Knows when the cashier is at something: what comes by itself must not take the keys from it. */
export class BusyHands {
  private readonly document = inject(DOCUMENT);
  private readonly dialogs = inject(DialogStack);
  /** In a field other than the one that waits for the scanner. */
  private readonly isTyping = signal(false);

  constructor() {
    const look = () => {
      const { activeElement } = this.document;
      this.isTyping.set(isField(activeElement) && activeElement.id !== 'barcode-bar');
    };
    const ended = new AbortController();
    const { signal: end } = ended;
    this.document.addEventListener('focusin', look, { signal: end });
    // A field may also leave the page together with the focus.
    afterEveryRender(look);
    inject(DestroyRef).onDestroy(() => ended.abort());
  }

  readonly areBusy = computed(() => this.isTyping() || this.dialogs.needsKeys());
}

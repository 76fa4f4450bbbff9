import { DestroyRef, DOCUMENT, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent, interval, merge } from 'rxjs';

import { DialogStack } from '../../ui/dialog/dialog-stack';

const READ_ANEW_MS = 15_000;

/**
 * Others serve the same tables: the page reads again when somebody looks at it again, and every 15 s.
 * Nothing changes under the hand of who has a dialog open or is typing.
 */
export function readAnew(read: () => void): void {
  const dialogs = inject(DialogStack);
  const page = inject(DOCUMENT);
  // What is searched for changes nothing.
  const isTyping = () => !!page.activeElement?.matches('input:not([type="search"]), textarea');
  merge(interval(READ_ANEW_MS), fromEvent(page, 'visibilitychange'), fromEvent(window, 'focus'))
    .pipe(takeUntilDestroyed(inject(DestroyRef)))
    .subscribe(() => {
      if (!page.hidden && !dialogs.isOpen() && !isTyping()) read();
    });
}

import { ApplicationRef, DestroyRef, DOCUMENT, inject } from '@angular/core';

import { IDLE_REFOCUS_MS, type ScanFocusTrigger, shouldReclaimScanFocus } from './scan-focus-rules';
import { CameraScannerService } from '../../../../core/scanning/camera-scanner.service';

/**
 * A dialog, or an open list or menu of the sale: the scan focus would close it. The help stands open
 * beside the sale, and keeps the focus only while somebody asks it.
 */
const OVERLAYS =
  '.modal-overlay, [role="dialog"]:not(.assistant), .assistant:focus-within, dialog[open], app-add-sale [aria-expanded="true"]';

/** Brings the focus back to the barcode field, where a scanner types, whenever nobody else needs it. */
export class ScanFocus {
  private readonly document = inject(DOCUMENT);
  private readonly scanner = inject(CameraScannerService);
  private readonly application = inject(ApplicationRef);
  private idleTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly field: () => HTMLInputElement) {
    const ended = new AbortController();
    const listen = (type: string, listener: (event: Event) => void) =>
      this.document.addEventListener(type, listener, {
        capture: true,
        passive: true,
        signal: ended.signal,
      });
    for (const type of ['keydown', 'mousedown', 'wheel', 'touchstart']) {
      listen(type, () => this.waitForIdle());
    }
    // After the click has moved the focus, if it does.
    listen('mouseup', () => setTimeout(() => this.afterClick()));
    // What had the focus has gone, with its cart or with its list.
    listen('focusout', (event) => {
      if (!(event as FocusEvent).relatedTarget) setTimeout(() => this.afterLoss());
    });
    setTimeout(() => this.reclaimScanFocus('open'));
    this.waitForIdle();
    inject(DestroyRef).onDestroy(() => {
      ended.abort();
      clearTimeout(this.idleTimer);
    });
  }

  reclaimScanFocus(trigger: ScanFocusTrigger): void {
    const field = this.field();
    const { activeElement, hidden } = this.document;
    const isWanted =
      field.isConnected &&
      shouldReclaimScanFocus({
        trigger,
        barcodeEnabled: true,
        mobileDevice: this.scanner.isMobileDevice(),
        documentHidden: hidden,
        overlayOpen: this.isOverlayOpen(),
        alreadyFocused: activeElement === field,
        activeTag: activeElement?.tagName ?? null,
        activeIsEditable: activeElement instanceof HTMLElement && activeElement.isContentEditable,
        hasTextSelection: this.document.getSelection()?.isCollapsed === false,
      });
    if (!isWanted) return;
    // Whoever comes from the bell is looking at the alerts below the till.
    field.focus({ preventScroll: trigger !== 'saleCompleted' });
    field.select();
  }

  /** A button that the mouse has pressed has no use for the next Enter, unless it has opened something. */
  private afterClick(): void {
    this.application.tick();
    const pressed = this.document.querySelector<HTMLElement>('app-add-sale button:focus');
    if (pressed && !this.isOverlayOpen()) pressed.blur();
    this.reclaimScanFocus('loose');
  }

  private afterLoss(): void {
    // What comes instead may want the focus for itself.
    this.application.tick();
    this.reclaimScanFocus('loose');
  }

  private isOverlayOpen(): boolean {
    return this.document.querySelector(OVERLAYS) !== null;
  }

  private waitForIdle(): void {
    clearTimeout(this.idleTimer);
    this.idleTimer = setTimeout(() => this.reclaimScanFocus('idle'), IDLE_REFOCUS_MS);
  }
}

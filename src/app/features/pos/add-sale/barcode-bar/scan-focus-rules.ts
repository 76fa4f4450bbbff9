/** After this time without a key, a click or a touch, the next thing to come is a scan. */
export const IDLE_REFOCUS_MS = 6000;

/**
 * When the barcode field may ask for the focus: the till opened, a sale is finished, nobody has done
 * anything for a while, or a click has left the focus nowhere.
 */
export const TRIGGERS = ['open', 'saleCompleted', 'idle', 'loose'] as const;
export type ScanFocusTrigger = (typeof TRIGGERS)[number];

export interface ScanFocusState {
  trigger: ScanFocusTrigger;
  barcodeEnabled: boolean;
  mobileDevice: boolean;
  documentHidden: boolean;
  /** Something lies over the cart, or a list is open in it. */
  overlayOpen: boolean;
  alreadyFocused: boolean;
  /** Of the element with the focus; null without one. */
  activeTag: string | null;
  activeIsEditable: boolean;
  hasTextSelection: boolean;
}

export function isLooseFocus(tag: string | null): boolean {
  return tag === null || tag === 'BODY' || tag === 'HTML';
}

/** Whether the barcode field takes the focus, so that a scanner types into it. */
export function shouldReclaimScanFocus(state: ScanFocusState): boolean {
  const isBusy =
    state.documentHidden ||
    state.overlayOpen ||
    state.activeIsEditable ||
    state.activeTag === 'TEXTAREA' ||
    state.hasTextSelection;
  // On a phone, the focus would bring up the keyboard.
  if (!state.barcodeEnabled || state.mobileDevice || state.alreadyFocused || isBusy) return false;
  return state.trigger !== 'loose' || isLooseFocus(state.activeTag);
}

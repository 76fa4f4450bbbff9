/*
 * Puts the rule for the barcode field's focus through one situation per row. Each row overrides a
 * few fields of a common state for which the answer is yes.
 */
import { type ScanFocusState, shouldReclaimScanFocus } from './scan-focus-rules';

/**
 * Nothing here speaks against the focus. The tag is INPUT so that a loose trigger alone turns the
 * answer to no: that trigger needs null, BODY or HTML.
 */
const resting: ScanFocusState = {
  trigger: 'idle',
  barcodeEnabled: true,
  mobileDevice: false,
  documentHidden: false,
  overlayOpen: false,
  alreadyFocused: false,
  activeTag: 'INPUT',
  activeIsEditable: false,
  hasTextSelection: false,
};

it.each<[string, Partial<ScanFocusState>, boolean]>([
  ['a field that nobody types in', {}, true],
  ['a click on nothing', { trigger: 'loose', activeTag: 'BODY' }, true],
  ['a click that took the focus away altogether', { trigger: 'loose', activeTag: null }, true],
  ['a click into a field', { trigger: 'loose' }, false],
  ['a note being written', { activeTag: 'TEXTAREA' }, false],
  ['text being copied', { hasTextSelection: true }, false],
  ['an open dialog', { trigger: 'open', overlayOpen: true }, false],
  ['a phone', { trigger: 'saleCompleted', mobileDevice: true }, false],
])('gives the focus back to the scanner after %s: %o → %s', (_, state, expected) => {
  expect(shouldReclaimScanFocus({ ...resting, ...state })).toBe(expected);
});

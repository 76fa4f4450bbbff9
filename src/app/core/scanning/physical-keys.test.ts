/*
 * Checks that the physical key and Shift decide the character, whatever the layout made of it, and
 * that an unmapped key with a longer name gives null.
 */
import { physicalKeyChar } from './physical-keys';

it.each([
  ['an Arabic letter', 'KeyA', 'ش', false, 'a'],
  ['two Arabic letters on one key', 'KeyB', 'لا', false, 'b'],
  ['a capital', 'KeyB', 'لآ', true, 'B'],
  ['an Arabic digit', 'Digit7', '٧', false, '7'],
  ['a sign above a digit', 'Digit9', '(', true, '('],
  ['a sign', 'Slash', 'ظ', false, '/'],
  ['the numeric keypad', 'Numpad5', '5', false, '5'],
  ['an arrow', 'ArrowLeft', 'ArrowLeft', false, null],
])('reads what the scanner meant: %s', (_, code, key, shiftKey, char) => {
  expect(physicalKeyChar({ code, key, shiftKey })).toBe(char);
});

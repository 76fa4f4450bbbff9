/*
 * Replays key presses at invented times through a `TypedKeys` and checks which code it reads when
 * Enter comes. The helper types pieces of text into one field at a given pace; the table sets fast
 * scans against slow typing, alone and after leftovers.
 */
import { TypedKeys } from './typed-keys';

const tea = '6210010000011';
const isKnown = (code: string) => code === tea || code === '1042';

/** Words and codes, each with the milliseconds between its keys; a second passes before the next. */
function type(...pieces: [text: string, gapMs: number][]) {
  const keys = new TypedKeys();
  const field = document.createElement('input');
  let timeStamp = 0;
  let gap = 0;
  for (const [text, gapMs] of pieces) {
    timeStamp += 1000;
    gap = gapMs;
    for (const key of text) {
      timeStamp += gapMs;
      // Told before the value grows: `press` compares the selection with the old value to see
      // whether the key replaces it all.
      keys.press({ key, timeStamp } as KeyboardEvent, field);
      field.value += key;
    }
  }
  // Enter keeps the pace of the last piece. After 62, a gap of 1010 ms begins a new run, so 1042
  // at 10 ms passes as a scan despite its four keys.
  const enter = { key: 'Enter', timeStamp: timeStamp + gap } as KeyboardEvent;
  return keys.codeAt(field.value, isKnown, enter);
}

it.each<[string, Parameters<typeof type>, string | null]>([
  ['a scan', [[tea, 10]], tea],
  ['a code typed by hand', [['1042', 120]], '1042'],
  ['a name', [['tea', 90]], null],
  [
    'a scan after a word that was left standing',
    [
      ['te', 120],
      [tea, 10],
    ],
    tea,
  ],
  [
    'a short one after half a code',
    [
      ['62', 120],
      ['1042', 10],
    ],
    '1042',
  ],
  [
    'an unknown one after a word',
    [
      ['te', 120],
      ['777', 10],
    ],
    '777',
  ],
  [
    'a code typed with a pause',
    [
      ['10', 90],
      ['42', 90],
    ],
    '1042',
  ],
])('reads %s', (_, pieces, code) => {
  expect(type(...pieces)).toBe(code);
});

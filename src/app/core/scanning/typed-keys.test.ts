import { TypedKeys } from './typed-keys';

const tea = '6210010000011';
const isKnown = (code: string) => code === tea || code === '1042';

type Piece = [text: string, gapMs: number];

/** Words and codes, each with the milliseconds between its keys; a second passes before the next. */
function press(...pieces: Piece[]) {
  const keys = new TypedKeys();
  const field = document.createElement('input');
  let timeStamp = 0;
  let gap = 0;
  for (const [text, gapMs] of pieces) {
    timeStamp += 1000;
    gap = gapMs;
    for (const key of text) {
      timeStamp += gapMs;
      keys.press({ key, timeStamp } as KeyboardEvent, field);
      field.value += key;
    }
  }
  return { keys, field, enter: { key: 'Enter', timeStamp: timeStamp + gap } as KeyboardEvent };
}

function type(...pieces: Piece[]) {
  const { keys, field, enter } = press(...pieces);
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

it.each<[string, Piece, boolean]>([
  ['a short scan', ['1042', 10], true],
  ['a code typed by hand', ['1042', 60], false],
  ['three letters in one roll of the hand', ['tea', 20], false],
  ['a slow scanner', [tea, 45], true],
])('tells without an Enter: %s', (_, piece, isScan) => {
  expect(press(piece).keys.isScan()).toBe(isScan);
});

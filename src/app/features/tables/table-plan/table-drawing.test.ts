/*
 * Checks the limits on seats, the table sizes, the chair positions and the wording of chair
 * counts.
 */
import { chairCountLabel, clampSeatCount, tableDrawing } from './table-drawing';

/**
 * Leaves out `h`, which is 10 for every chair; a row reads x, y, width, turn.
 */
const places = (seats: number, shape: string) =>
  tableDrawing(seats, shape).chairs.map(({ x, y, w, rot }) => [x, y, w, rot]);

// An empty string converts to 0 and so ends as 1, while 'abc' and Infinity are not finite and fall
// back to 4.
it.each([
  [0, 1],
  ['', 1],
  [2.5, 3],
  [13, 12],
  ['6', 6],
  ['abc', 4],
  [Infinity, 4],
])('a table for %j has chairs: %i', (value, expected) => {
  expect(clampSeatCount(value)).toBe(expected);
});

// Only 'ROUND' in capitals is round: 'round' with 7 chairs gets one at the end and 3 per side, so
// 28 × 3 + 12 = 96 wide.
it.each([
  [3, 'SQUARE', 62, 62],
  [5, 'SQUARE', 68, 62],
  [7, 'round', 96, 62],
  [12, 'SQUARE', 152, 62],
  [4, 'ROUND', 64, 64],
  [6, 'ROUND', 72, 72],
  [8, 'ROUND', 80, 80],
  [12, 'ROUND', 88, 88],
])('%i chairs at a %s table of %i × %i', (seats, shape, width, height) => {
  const drawing = tableDrawing(seats, shape);
  expect(drawing).toMatchObject({ width, height });
  expect(drawing.chairs).toHaveLength(seats);
});

it('puts the chairs around the table', () => {
  expect(places(3, 'SQUARE')).toEqual([
    [31, -9, 26, 0],
    [31, 71, 26, 180],
    [71, 31, 26, 90],
  ]);
  expect(places(5, 'SQUARE')).toEqual([
    [17, -9, 22, 0],
    [51, -9, 22, 0],
    [17, 71, 22, 180],
    [51, 71, 22, 180],
    [77, 31, 26, 90],
  ]);
  expect(places(3, 'ROUND')).toEqual([
    [32, -9, 24, 0],
    [67.51, 52.5, 24, 120],
    [-3.51, 52.5, 24, 240],
  ]);
  expect(places(12, 'ROUND')[1]).toEqual([70.5, -1.9, 17.21, 30]);
});

it.each([
  [1, 'كرسي واحد', '1 chair'],
  [2, 'كرسيان', '2 chairs'],
  [10, '10 كراسي', '10 chairs'],
  [11, '11 كرسيًا', '11 chairs'],
])('%i chairs in words', (count, arabic, english) => {
  expect(chairCountLabel(count, 'ar')).toBe(arabic);
  expect(chairCountLabel(count, 'en')).toBe(english);
});

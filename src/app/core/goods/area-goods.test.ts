/*
 * Checks how an area splits into boxes, loose pieces and a rest, and how it becomes a quantity of
 * one packaging. The factors come partly as numbers and partly as text, as forms hold them.
 */
import { isSquareMetreUnit, quantityForArea, splitAreaIntoBoxes } from './area-goods';

const metre = { name: 'م²', conversionFactor: 1 };
const box = { name: 'box', conversionFactor: '1.44' };
const piece = { name: 'piece', conversionFactor: 0.36 };

// For 5 m², 3 boxes take 4.32 and 1 piece takes 0.36 of the remaining 0.68, which leaves 0.32.
// Rounded up, that is 4 boxes or 14 pieces. 1.4404 is first rounded to 1.44, one exact box, while
// 1.4406 becomes 1.441 and needs a second.
it.each([
  // area, boxes, pieces, remainder, whole boxes, whole pieces, full boxes, full pieces
  [5, 3, 1, 0.32, false, false, 5.76, 5.04],
  [3.6, 2, 2, 0, false, true, 4.32, 3.6],
  [0.5, 0, 1, 0.14, false, false, 1.44, 0.72],
  [4.32, 3, 0, 0, true, true, 4.32, 4.32],
  [1.4404, 1, 0, 0, true, true, 1.44, 1.44],
  [1.4406, 1, 0, 0.001, false, false, 2.88, 1.8],
])('%s m² of tiles', (area, boxes, pieces, remainderArea, wholeBoxes, wholePieces, full, fullP) => {
  expect(splitAreaIntoBoxes(area, [metre, piece, box])).toMatchObject({
    boxes,
    pieces,
    remainderArea,
    wholeBoxes,
    wholePieces,
    fullBoxesArea: full,
    fullPiecesArea: fullP,
  });
});

// Without a piece size there is nothing to cut into, so wholePieces stays true.
it('leaves loose pieces out where there are none', () => {
  expect(splitAreaIntoBoxes(5, [metre, box])).toEqual({
    area: 5,
    boxName: 'box',
    boxFactor: 1.44,
    boxes: 3,
    pieceName: null,
    pieceFactor: null,
    pieces: 0,
    remainderArea: 0.68,
    wholeBoxes: false,
    wholePieces: true,
    fullBoxesArea: 5.76,
    fullPiecesArea: null,
  });
});

it.each([
  ['no boxes', 5, [metre, piece, { name: 'roll', conversionFactor: 'x' }]],
  ['no packagings', 5, undefined],
  ['no area', 0, [box]],
  ['an area that is none', NaN, [box]],
])('has no breakdown for %s', (_, area, packagings) => {
  expect(splitAreaIntoBoxes(area, packagings)).toBeNull();
});

// 1 / 0.3 goes up to 3.334, since 3.333 would cover only 0.9999.
it.each([
  ['whole boxes sold by the box', 5.76, 1.44, 4],
  ['whole pieces sold by the box', 5.04, 1.44, 3.5],
  ['a quantity that no third decimal meets', 1, 0.3, 3.334],
  ['no usable factor', 5.76, 0, 5.76],
])('quantity for %s', (_, area, factor, quantity) => {
  expect(quantityForArea(area, factor)).toBe(quantity);
});

it('knows the square metre by its stored name only', () => {
  expect([' م² ', 'm²', null].map(isSquareMetreUnit)).toEqual([true, false, false]);
});

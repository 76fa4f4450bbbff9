/*
 * Checks the arithmetic behind small card pictures.
 */
import { dataUrlByteSize, fitWithin } from './shrink-picture';

// A side never falls below 1: 3000 × 1 scales by 256 / 3000, and the short side would round to 0.
it.each([
  [100, 50, 100, 50],
  [1000, 500, 256, 128],
  [3000, 1, 256, 1],
  [0, 0, 1, 1],
])('a picture of %d × %d fits a card', (width, height, fitWidth, fitHeight) => {
  expect(fitWithin(width, height, 256)).toEqual({ width: fitWidth, height: fitHeight });
});

// Eight base64 characters carry 8 × 3 / 4 = 6 bytes.
it('knows about how many bytes a data URL carries', () => {
  expect(dataUrlByteSize('data:image/jpeg;base64,AAAAAAAA')).toBe(6);
});

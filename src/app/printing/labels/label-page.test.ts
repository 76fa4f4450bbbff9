/*
 * Checks the arithmetic behind printed labels: how many fit on a sheet, how often each is
 * repeated, and that bars come out in whole printer dots.
 */
import { printed } from '../testing/printed';
import { barcodeDrawing } from './barcode-drawing';
import { a4Grid, labelsMarkup } from './label-page';

// For 40×30 the usable width is 210 - 10 + 2 = 202 mm, and 202 / 42 gives 4 columns; downwards 289
// / 32 gives 9 rows.
it.each([
  [40, 30, 4, 9],
  [50, 30, 3, 9],
  [50, 40, 3, 6],
  [10, 10, 16, 24],
  [150, 150, 1, 1],
])('an A4 sheet takes labels of %s×%s mm in %s columns and %s rows', (w, h, columns, rows) => {
  expect(a4Grid({ widthMm: w, heightMm: h })).toEqual({ columns, rows });
});

it('prints a label without bars where no scanner could read them, and all others whole', () => {
  const items = [
    { name: 'شاي', barcode: 'شاي-١', quantity: 1 },
    { name: 'A & <b>', barcode: '6210001', quantity: 2 },
  ];
  const labels = `<body>${labelsMarkup(items, { widthMm: 40, heightMm: 30 })}</body>`;
  expect(printed(labels, '.label')).toEqual(['شاي', 'A & <b> 6210001', 'A & <b> 6210001']);
});

it.each([
  ['6210010000011', 40, 2],
  ['ABC123DEF456', 40, 1],
  ['ABC123DEF456', 50, 2],
  ['1042', 150, 4],
  ['PRODUCT-CODE-1234567890', 20, null],
])('draws %s on a label of %s mm with bars of whole dots: %s', (code, widthMm, thinnest) => {
  const drawing = String(barcodeDrawing(code, { widthMm, heightMm: 30 }));
  // Each bar is drawn 0.1 dots narrower on both sides, so 0.2 is added back to get its full width.
  const bars = Array.from(drawing.matchAll(/h([\d.]+)v/g), ([, width]) => Number(width) + 0.2);
  // Takes away floating-point noise, which would upset the remainder below.
  const dots = bars.map((width) => Math.round(width * 1000) / 1000);
  expect(dots.length ? Math.min(...dots) : null).toBe(thinnest);
  // Bars must be multiples of the thinnest one. Without a drawing the list is empty, so the null
  // is not used as a divisor.
  expect(dots.filter((width) => width % thinnest!)).toEqual([]);
});

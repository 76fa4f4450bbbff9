import { printed } from '../testing/printed';
import { a4Grid, labelsMarkup } from './label-page';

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
  const labels = `<body>${labelsMarkup(items)}</body>`;
  expect(printed(labels, '.label')).toEqual(['شاي', 'A & <b> 6210001', 'A & <b> 6210001']);
});

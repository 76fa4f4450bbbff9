/*
 * Reads a written PDF back from its raw bytes, and checks the visual order of mixed Arabic and
 * English text.
 */
import { expect, it } from 'vitest';

import { inVisualOrder, writePdf } from './pdf.ts';

it('writes as many pages as the lines need, each object where the file says it is', () => {
  // With the title, a blank line and the column heads these make 63 lines; an upright page holds
  // 33.
  const rows = Array.from({ length: 60 }, (_, index) => [`شاي (${index}) Tea`, '1.50']);
  const file = writePdf({
    title: 'فاتورة',
    lines: [],
    columns: ['', ''],
    rows,
    isRightToLeft: true,
  });
  // One character for each byte, so byte offsets work as indexes into the text.
  const text = file.toString('latin1');
  expect(text).toMatch(/^%PDF-1\.4\n/);
  expect(text).toContain('/Count 2 ');
  const offsets = [...text.matchAll(/^(\d{10}) 00000 n $/gm)].map(([, offset]) => Number(offset));
  // Catalog and page list, then two objects for each of two pages.
  expect(offsets).toHaveLength(6);
  offsets.forEach((offset, index) => {
    expect(text.slice(offset)).toMatch(new RegExp(`^${index + 1} 0 obj\n`));
  });
  const table = Number(/startxref\n(\d+)/.exec(text)![1]);
  expect(text.slice(table)).toMatch(/^xref\n0 7\n/);
});

it.each([
  ['الفترة: 2027-01-01 – 2027-01-31', '2027-01-01 – 2027-01-31 :الفترة'],
  ['شاي (200 g) - Tea: خمسة', 'خمسة :Tea - (200 g) شاي'],
  ['Tea: 12:30 - green', 'Tea: 12:30 - green'],
  ['Client: شاي 24 (خمسة)', 'Client: (خمسة) 24 شاي'],
  ['Tea (شاي) 200 g', 'Tea (شاي) 200 g'],
])('puts a sign behind the phrase that it closes: %s', (text, expected) => {
  expect(inVisualOrder(text).join('')).toBe(expected);
});

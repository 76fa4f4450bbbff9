import type { Page } from '@playwright/test';

import { renderPdf } from '../scripts/stand-in-shell.ts';
import { sampleLabels, samplePages } from './support/sample-pages.ts';
import { expect, test } from './support/shop.ts';

/** Width between the margins in CSS pixels; a roll brings its own. */
const PRINTABLE = { 148: 483, 210: 657 } as Record<number, number>;

/** The texts that reach over the edge of the paper or into its margin. */
function cutOff(page: Page): Promise<string[]> {
  return page.evaluate(() => {
    const { body } = document;
    const paper = body.getBoundingClientRect();
    // The body's padding serves as the margin. Half a pixel is allowed for, so rounding in the
    // layout does not count as a fault.
    const margin = parseFloat(getComputedStyle(body).paddingLeft) - 0.5;
    return [...body.querySelectorAll('*:not(.iv-watermark)')]
      .filter((element) => {
        const { left, right } = element.getBoundingClientRect();
        return left < paper.left + margin || right > paper.right - margin;
      })
      .map((element) => element.textContent.trim());
  });
}

test('no document is cut off at the edge of its paper', async ({ page }) => {
  const faults: Record<string, string[]> = {};
  for (const sample of [...samplePages(), ...sampleLabels()]) {
    // The page is laid out as wide as the printable part of its paper; widths missing from the
    // table, such as those of rolls, get 420 pixels.
    await page.setViewportSize({ width: PRINTABLE[sample.widthMm] ?? 420, height: 640 });
    await page.setContent(sample.page);
    const texts = await cutOff(page);
    if (texts.length) faults[sample.name] = texts;
  }
  expect(faults).toEqual({});
});

/** Millimetres, "width×height", of each sheet that a page fills. */
async function sheets(page: string): Promise<string[]> {
  // Latin-1 turns each byte into one character, so a pattern can search the binary file. Sizes
  // there are in points, 72 to the inch: 595 by 842 comes out as 210×297.
  const pdf = Buffer.from(await renderPdf(page)).toString('latin1');
  return Array.from(pdf.matchAll(/\/MediaBox \[0 0 ([\d.]+) ([\d.]+)\]/g), ([, ...sides]) =>
    sides.map((side) => Math.round((Number(side) / 72) * 25.4)).join('×'),
  );
}

test('a receipt of a hundred lines is one piece of paper', async () => {
  const receipt = samplePages().find(({ name }) => name === 'sale of 100 lines, 72 mm, ar');
  expect(await sheets(receipt!.page)).toHaveLength(1);
});

test('totals and notes are not torn apart at the end of a page', async ({ page }) => {
  const invoice = samplePages().find(({ name }) => name === 'sale of 100 lines, 210 mm, ar');
  await page.setContent(invoice!.page);
  const torn = await page.evaluate(() => {
    // Columns break like pages, and their parts can be measured.
    const paper = 'height: 261mm; columns: 174mm; column-gap: 0; column-fill: auto';
    document.documentElement.setAttribute('style', paper);
    const rows = [...document.querySelectorAll('tbody:first-of-type > tr')];
    const parts = ['.iv-totals > tr', '.iv-note > div'];
    // Taking away one row at a time moves the end of the table up, so totals and notes meet the
    // page break in up to 40 different positions. After the first removal 99 lines are left.
    return rows.slice(0, 40).flatMap((row, removed) => {
      row.remove();
      return parts
        .filter((part) => {
          // Parts in the same column have about the same right edge. The next column is 174 mm
          // away, roughly 658 pixels or 65 of these steps, so a spread above 20 means a torn part.
          const pages = [...document.querySelectorAll(part)].map((element) =>
            Math.floor(element.getBoundingClientRect().right / 10),
          );
          return Math.max(...pages) - Math.min(...pages) > 20;
        })
        .map((part) => `${part} after ${99 - removed} lines`);
    });
  });
  expect(torn).toEqual([]);
});

test('each label has a page of its own, or its place on a sheet', async () => {
  // Taken by position, so the order in which the samples are listed matters.
  const [label, sheet, roll] = sampleLabels();
  expect(await sheets(label!.page)).toEqual(['40×32', '40×32', '40×32']);
  expect(await sheets(sheet!.page)).toEqual(['210×297']);
  expect(await sheets(roll!.page)).toEqual(['72×32', '72×32', '72×32']);
});

test('the stand-in shell makes PDF files, and can say no', async ({ page }) => {
  await page.goto('/?shell&refuse=printSilent');
  const answers = await page.evaluate(async () => {
    const pdf = await window.tavro?.renderPdf?.('<p>فاتورة</p>');
    const printed = await window.tavro?.printSilent?.('<p>Receipt</p>');
    // The first four bytes are enough to tell a PDF file, and spare sending the whole of it out of
    // the page.
    return { pdf: pdf && String.fromCharCode(...pdf.slice(0, 4)), printed };
  });
  expect(answers).toEqual({ pdf: '%PDF', printed: false });
});

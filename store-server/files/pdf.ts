import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { deflateSync } from 'node:zlib';

import { create, type Font, type Path } from 'fontkit';

/** A plain document: a title, some lines under it and a table. */
export interface PlainDocument {
  title: string;
  lines: string[];
  columns: string[];
  rows: string[][];
  /** Starts at the right, as Arabic is read. */
  isRightToLeft: boolean;
}

const { resolve } = createRequire(import.meta.url);

const fontPart = (letters: 'arabic' | 'latin'): Font => {
  const name = `noto-kufi-arabic-${letters}-wght-normal.woff2`;
  return create(
    readFileSync(resolve(`@fontsource-variable/noto-kufi-arabic/files/${name}`)),
  ) as Font;
};

// The application's own font; it comes in parts.
const arabic = fontPart('arabic');
const latin = fontPart('latin');

const isArabic = (text: string): boolean => /[\u0600-\u06ff]/.test(text);

const arabicWord = '[\\u0600-\\u06ff]+';
const signs = '[:–—-]+';
/** Signs inside a word belong to it, as in 12:30 and 2027-01-31; those behind it do not. */
const otherWord = '[^\\s()[\\]·\\u0600-\\u06ff]*[^\\s()[\\]·\\u0600-\\u06ff:–—-]';

/** Phrases of either direction, and between them blanks, brackets and signs, which follow the line's. */
const phrases = new RegExp(
  [
    `(?<=${arabicWord})${signs}`,
    `${arabicWord}(?:\\s+${arabicWord})*`,
    `${otherWord}(?:\\s+(?:${signs}\\s+)?${otherWord})*`,
    signs,
    '\\s+',
    '[()[\\]·]',
  ].join('|'),
  'g',
);

/** Brackets open towards the text that they hold. */
const mirrored: Record<string, string> = { '(': ')', ')': '(', '[': ']', ']': '[' };

const isOpening = (part = ''): boolean => /^[([]$/.test(part);
const isClosing = (part = ''): boolean => /^[)\]]$/.test(part);

const turned = (parts: string[]): string[] => parts.map((part) => mirrored[part] ?? part).reverse();

/**
 * The phrases from left to right. The first letter says which way a text reads: behind "Client:" only the
 * Arabic name is turned. Numbers and foreign names keep their own direction.
 */
export function inVisualOrder(text: string): string[] {
  const parts = text.match(phrases) ?? [];
  const first = parts.findIndex(isArabic);
  if (first < 0) return parts;
  if (!/^\P{L}*[A-Za-z]/u.test(text)) return turned(parts);
  let end = parts.findLastIndex(isArabic) + 1;
  if (isClosing(parts[end]) && parts.slice(first, end).some(isOpening)) end++;
  return [...parts.slice(0, first), ...turned(parts.slice(first, end)), ...parts.slice(end)];
}

/** The outline of a glyph, in units of its font. */
function outline({ commands }: Path): string {
  let [x, y] = [0, 0];
  const drawn = commands.map(({ command, args }) => {
    const [a = 0, b = 0, toX = a, toY = b] = args;
    const [fromX, fromY] = [x, y];
    [x, y] = command === 'bezierCurveTo' ? [args[4]!, args[5]!] : [toX, toY];
    switch (command) {
      case 'moveTo':
        return `${a} ${b} m`;
      case 'lineTo':
        return `${a} ${b} l`;
      case 'bezierCurveTo':
        return `${args.join(' ')} c`;
      case 'quadraticCurveTo': {
        // A PDF only knows curves with two control points.
        const toward = (end: number, control: number) => (end + 2 * control) / 3;
        const first = `${toward(fromX, a)} ${toward(fromY, b)}`;
        return `${first} ${toward(toX, a)} ${toward(toY, b)} ${toX} ${toY} c`;
      }
      case 'closePath':
        return 'h';
    }
  });
  return drawn.join(' ');
}

/**
 * Text as filled outlines, and its width. The fonts that every PDF reader has know no Arabic, and
 * this way nothing needs to be embedded.
 */
function draw(text: string, size: number): { width: number; shape: string } {
  let shape = '';
  let width = 0;
  for (const part of inVisualOrder(text)) {
    const font = isArabic(part) ? arabic : latin;
    const scale = size / font.unitsPerEm;
    const { glyphs, positions } = font.layout(part);
    glyphs.forEach((glyph, index) => {
      const { xAdvance, xOffset, yOffset } = positions[index]!;
      const place = `${scale} 0 0 ${scale} ${width + xOffset * scale} ${yOffset * scale}`;
      shape += `q ${place} cm ${outline(glyph.path)} f Q\n`;
      width += xAdvance * scale;
    });
  }
  return { width, shape };
}

interface Page {
  width: number;
  height: number;
}

const upright: Page = { width: 595, height: 842 };
const lying: Page = { width: 842, height: 595 };
const margin = 48;
const lineHeight = 22;
const figureWidth = 92;
/** So many columns need a page that lies on its side. */
const mostUpright = 5;

interface Line {
  cells: string[];
  size: number;
}

/** The first cell takes the room that the others, which hold figures, leave. */
function drawLine(page: Page, { cells, size }: Line, row: number, isRightToLeft: boolean): string {
  const firstWidth = page.width - 2 * margin - (cells.length - 1) * figureWidth;
  const y = page.height - margin - (row + 1) * lineHeight;
  return cells
    .map((cell, column) => {
      const start = margin + (column === 0 ? 0 : firstWidth + (column - 1) * figureWidth);
      const room = column === 0 ? firstWidth : figureWidth;
      const drawn = draw(cell, size);
      // A long name is drawn smaller, not over the figures beside it.
      const scale = Math.min((room - 8) / (drawn.width || 1), 1);
      const width = drawn.width * scale;
      // Figures end at the right in both directions.
      const left = column === 0 ? start : start + room - width;
      const x = isRightToLeft ? page.width - start - width : left;
      return `q ${scale} 0 0 ${scale} ${x} ${y} cm\n${drawn.shape}Q\n`;
    })
    .join('');
}

export function writePdf({ title, lines, columns, rows, isRightToLeft }: PlainDocument): Buffer {
  const all: Line[] = [
    { cells: [title], size: 18 },
    ...lines.map((line) => ({ cells: [line], size: 11 })),
    { cells: [''], size: 11 },
    ...[columns, ...rows].map((cells) => ({ cells, size: 11 })),
  ];
  const page = columns.length > mostUpright ? lying : upright;
  const linesOnPage = Math.floor((page.height - 2 * margin) / lineHeight);
  const pages: string[] = [];
  for (let first = 0; first < all.length; first += linesOnPage) {
    const onPage = all.slice(first, first + linesOnPage);
    pages.push(onPage.map((line, row) => drawLine(page, line, row, isRightToLeft)).join(''));
  }
  return assemble(page, pages);
}

/** Objects 1 and 2 are the document and its list of pages; each page then takes two. */
function assemble(page: Page, pages: string[]): Buffer {
  const pageIds = pages.map((_, index) => 3 + 2 * index);
  const objects: Buffer[] = [
    Buffer.from('<< /Type /Catalog /Pages 2 0 R >>'),
    Buffer.from(
      `<< /Type /Pages /Count ${pages.length} /Kids [${pageIds.map((id) => `${id} 0 R`).join(' ')}] ` +
        `/MediaBox [0 0 ${page.width} ${page.height}] >>`,
    ),
    ...pages.flatMap((content, index) => {
      const data = deflateSync(content);
      return [
        Buffer.from(
          `<< /Type /Page /Parent 2 0 R /Resources << >> /Contents ${pageIds[index]! + 1} 0 R >>`,
        ),
        Buffer.concat([
          Buffer.from(`<< /Length ${data.length} /Filter /FlateDecode >>\nstream\n`),
          data,
          Buffer.from('\nendstream'),
        ]),
      ];
    }),
  ];

  let file = Buffer.from('%PDF-1.4\n');
  const offsets = objects.map((object, index) => {
    const offset = file.length;
    file = Buffer.concat([
      file,
      Buffer.from(`${index + 1} 0 obj\n`),
      object,
      Buffer.from('\nendobj\n'),
    ]);
    return `${String(offset).padStart(10, '0')} 00000 n \n`;
  });
  const count = objects.length + 1;
  return Buffer.concat([
    file,
    Buffer.from(
      `xref\n0 ${count}\n0000000000 65535 f \n${offsets.join('')}` +
        `trailer\n<< /Size ${count} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`,
    ),
  ]);
}

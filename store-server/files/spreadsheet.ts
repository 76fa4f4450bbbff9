import { badRequest } from '../refusals.ts';
import { Download } from '../routes.ts';
import { unzip, zip } from './zip.ts';

export type Cell = string | number | null;

/** One line of a table, by the titles of its columns. */
export interface SheetRow {
  /** As the spreadsheet numbers it. */
  line: number;
  cells: Record<string, string>;
}

const xml = (content: string) =>
  Buffer.from(`<?xml version="1.0" encoding="UTF-8" standalone="yes"?>${content}`);

const office = 'http://schemas.openxmlformats.org';
const main = `xmlns="${office}/spreadsheetml/2006/main"`;
const relation = `${office}/officeDocument/2006/relationships`;
const contentType = 'application/vnd.openxmlformats-officedocument.spreadsheetml';

const frame = {
  '[Content_Types].xml': xml(
    `<Types xmlns="${office}/package/2006/content-types">` +
      '<Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>' +
      `<Override PartName="/xl/workbook.xml" ContentType="${contentType}.sheet.main+xml"/>` +
      `<Override PartName="/xl/worksheets/sheet1.xml" ContentType="${contentType}.worksheet+xml"/>` +
      '</Types>',
  ),
  '_rels/.rels': xml(
    `<Relationships xmlns="${office}/package/2006/relationships">` +
      `<Relationship Id="r1" Type="${relation}/officeDocument" Target="xl/workbook.xml"/>` +
      '</Relationships>',
  ),
  'xl/workbook.xml': xml(
    `<workbook ${main} xmlns:r="${relation}">` +
      '<sheets><sheet name="Sheet1" sheetId="1" r:id="r1"/></sheets></workbook>',
  ),
  'xl/_rels/workbook.xml.rels': xml(
    `<Relationships xmlns="${office}/package/2006/relationships">` +
      `<Relationship Id="r1" Type="${relation}/worksheet" Target="worksheets/sheet1.xml"/>` +
      '</Relationships>',
  ),
};

/** Control characters that no XML may hold. */
const forbidden = /[\u0000-\u0008\u000b\u000c\u000e-\u001f]/g;

const escape = (text: string): string =>
  text
    .replace(forbidden, '')
    .replaceAll('&', '&amp;')
    .replaceAll('<', '&lt;')
    .replaceAll('>', '&gt;');

const named = new Map([
  ['amp', '&'],
  ['lt', '<'],
  ['gt', '>'],
  ['quot', '"'],
  ['apos', "'"],
]);

function unescape(text: string): string {
  return text.replace(/&(?:#x([0-9a-f]+)|#(\d+)|(\w+));/gi, (whole, hex, decimal, name) => {
    if (name) return named.get(name) ?? whole;
    return String.fromCodePoint(hex ? parseInt(hex, 16) : Number(decimal));
  });
}

const cellMarkup = (cell: Cell): string => {
  if (cell === null || cell === '') return '<c/>';
  if (typeof cell === 'number') return `<c><v>${cell}</v></c>`;
  return `<c t="inlineStr"><is><t xml:space="preserve">${escape(cell)}</t></is></c>`;
};

export function writeSheet(name: string, titles: string[], rows: Cell[][]): Download {
  const lines = [titles, ...rows].map((row) => `<row>${row.map(cellMarkup).join('')}</row>`);
  const sheet = xml(`<worksheet ${main}><sheetData>${lines.join('')}</sheetData></worksheet>`);
  const bytes = zip({ ...frame, 'xl/worksheets/sheet1.xml': sheet });
  return new Download(name, `${contentType}.sheet`, bytes);
}

/** The first sheet of an .xlsx file, as this server or an office program wrote it. */
export function readSheet(bytes: Uint8Array): SheetRow[] {
  let sheet: string;
  let shared: string[];
  try {
    const files = unzip(bytes);
    const text = (name: string) => Buffer.from(files[name] ?? []).toString('utf8');
    sheet = text('xl/worksheets/sheet1.xml');
    shared = elements(text('xl/sharedStrings.xml'), 'si').map(({ content }) => textOf(content));
  } catch {
    sheet = '';
    shared = [];
  }
  if (!sheet) throw badRequest('The file is no spreadsheet (.xlsx).');

  const [titles = { line: 1, cells: [] }, ...rows] = elements(sheet, 'row').map((row, index) => ({
    line: Number(attribute(row.attributes, 'r')) || index + 1,
    cells: cellsOf(row.content, shared),
  }));
  return rows
    .filter(({ cells }) => cells.some((cell) => cell !== ''))
    .map(({ line, cells }) => ({
      line,
      cells: Object.fromEntries(titles.cells.map((title, at) => [title, cells[at] ?? ''])),
    }));
}

interface Element {
  attributes: string;
  content: string;
}

const elements = (markup: string, name: string): Element[] =>
  [
    ...markup.matchAll(new RegExp(`<${name}((?:\\s[^>]*?)?)(?:/>|>([\\s\\S]*?)</${name}>)`, 'g')),
  ].map(([, attributes = '', content = '']) => ({ attributes, content }));

const attribute = (attributes: string, name: string): string =>
  new RegExp(`\\s${name}="([^"]*)"`).exec(attributes)?.[1] ?? '';

/** Formatted texts come in several pieces. */
const textOf = (markup: string): string =>
  unescape(
    elements(markup, 't')
      .map(({ content }) => content)
      .join(''),
  );

const mostColumns = 16_384;

/** Office programs leave out empty cells and name the others: "C5" is the third one. */
function cellsOf(row: string, shared: string[]): string[] {
  const cells: string[] = [];
  for (const { attributes, content } of elements(row, 'c')) {
    const letters = attribute(attributes, 'r').replace(/\d+$/, '');
    const at = letters ? columnOf(letters) : cells.length;
    if (at >= mostColumns) continue;
    while (cells.length < at) cells.push('');
    const kind = attribute(attributes, 't');
    const value = unescape(elements(content, 'v')[0]?.content ?? '');
    const text = kind === 'inlineStr' ? textOf(content) : value;
    cells[at] = (kind === 's' ? (shared[Number(value)] ?? '') : text).trim();
  }
  return cells;
}

const columnOf = (letters: string): number =>
  [...letters].reduce((column, letter) => column * 26 + letter.charCodeAt(0) - 64, 0) - 1;

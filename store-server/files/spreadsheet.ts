import { badRequest } from '../refusals.ts';
import { Download } from '../routes.ts';
import { unzip, zip, type ZipFiles } from './zip.ts';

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

/** The highest number that Unicode gives. */
const lastCharacter = 0x10ffff;

function unescape(text: string): string {
  return text.replace(/&(?:#x([0-9a-f]+)|#(\d+)|(\w+));/gi, (whole, hex, decimal, name) => {
    if (name) return named.get(name) ?? whole;
    const code = hex ? parseInt(hex, 16) : Number(decimal);
    if (code > lastCharacter)
      throw badRequest(`The file holds a sign that does not exist: ${whole}`);
    return String.fromCodePoint(code);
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

const sheetName = 'xl/worksheets/sheet1.xml';
const sharedName = 'xl/sharedStrings.xml';

/** More than any list of a shop has; the rest of such a file is no list. */
const mostRows = 100_000;
const mostColumns = 256;

/** The first sheet of an .xlsx file, as this server or an office program wrote it. */
export function readSheet(bytes: Uint8Array): SheetRow[] {
  let files: ZipFiles = {};
  try {
    files = unzip(bytes, [sheetName, sharedName]);
  } catch {
    // It is no .zip file either.
  }
  const text = (name: string) => Buffer.from(files[name] ?? []).toString('utf8');
  if (!files[sheetName]) throw badRequest('The file is no spreadsheet (.xlsx).');

  const [titles = { line: 1, cells: [] }, ...rows] = rowsOf(
    text(sheetName),
    sharedTexts(text(sharedName)),
  );
  return rows
    .filter(({ cells }) => cells.some((cell) => cell !== ''))
    .map(({ line, cells }) => ({
      line,
      cells: Object.fromEntries(titles.cells.map((title, at) => [title, cells[at] ?? ''])),
    }));
}

interface Row {
  line: number;
  cells: string[];
}

/** A tag with its attributes, or the text up to the next one. */
const pieces = /<(\/?)(\w+)([^<>]*?)(\/?)>|([^<]+)/g;

const attribute = (attributes: string, name: string): string =>
  new RegExp(`\\s${name}="([^"]*)"`).exec(attributes)?.[1] ?? '';

/** Formatted texts come in several pieces. */
function sharedTexts(markup: string): string[] {
  const texts: string[] = [];
  let inside = '';
  for (const [, closing, tag, , empty, text] of markup.matchAll(pieces)) {
    if (tag === 'si' && !closing) texts.push('');
    if (tag) inside = closing || empty ? '' : tag;
    else if (inside === 't' && texts.length > 0) texts.push(texts.pop() + unescape(text!));
  }
  return texts;
}

/** Office programs leave out empty cells and name the others: "C5" is the third one. */
function rowsOf(markup: string, shared: string[]): Row[] {
  const rows: Row[] = [];
  let row: Row = { line: 0, cells: [] };
  let at = -1;
  let kind = '';
  let inside = '';
  for (const [, closing, tag, attributes = '', empty, text] of markup.matchAll(pieces)) {
    if (tag === 'row' && !closing) {
      if (rows.length === mostRows) throw badRequest(`The file has more than ${mostRows} rows.`);
      row = { line: Number(attribute(attributes, 'r')) || rows.length + 1, cells: [] };
      rows.push(row);
      at = -1;
    } else if (tag === 'c' && !closing) {
      const letters = attribute(attributes, 'r').replace(/\d+$/, '');
      at = letters ? columnOf(letters) : at + 1;
      kind = attribute(attributes, 't');
      if (at < mostColumns) while (row.cells.length <= at) row.cells.push('');
    }
    if (tag) inside = closing || empty ? '' : tag;
    else if (inside === (kind === 'inlineStr' ? 't' : 'v') && at in row.cells) {
      const value = unescape(text!);
      row.cells[at] += kind === 's' ? (shared[Number(value)] ?? '') : value;
    }
  }
  for (const { cells } of rows) cells.forEach((cell, index) => (cells[index] = cell.trim()));
  return rows;
}

const columnOf = (letters: string): number =>
  [...letters].reduce((column, letter) => column * 26 + letter.charCodeAt(0) - 64, 0) - 1;

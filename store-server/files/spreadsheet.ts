import { badRequest } from '../refusals.ts';
import { Download } from '../routes.ts';
import { unzip, zip, type ZipFiles } from './zip.ts';

export type Cell = string | number | null;

/** One line of a table, by the titles of its columns. */
export interface SheetRow {
  /** As the spreadsheet numbers it. */
  line: number;
  cells: Record<string, string>;
  /** Columns that hold no plain text or number here: a day, or a formula that came to nothing. */
  odd?: Record<string, 'day' | 'failed'>;
}

export interface Sheet {
  titles: string[];
  rows: SheetRow[];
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
    if (code > lastCharacter) {
      throw badRequest({
        en: `The file holds a sign that does not exist: ${whole}`,
        ar: `في الملف رمز لا وجود له: ${whole}`,
      });
    }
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

const workbookName = 'xl/workbook.xml';
const relationsName = 'xl/_rels/workbook.xml.rels';
const sharedName = 'xl/sharedStrings.xml';
const stylesName = 'xl/styles.xml';

/** More than any list of a shop has; the rest of such a file is no list. */
const mostRows = 100_000;
const mostColumns = 256;

/** The first tab of an .xlsx file, as this server or an office program wrote it. */
export function readSheet(bytes: Uint8Array): Sheet {
  const read = (...names: string[]): ZipFiles => {
    try {
      return unzip(bytes, names);
    } catch {
      // It is no .zip file either.
      return {};
    }
  };
  const files = read(workbookName, relationsName, sharedName, stylesName);
  const text = (content?: Uint8Array) => Buffer.from(content ?? []).toString('utf8');
  const sheetName = firstTab(text(files[workbookName]), text(files[relationsName]));
  const sheet = read(sheetName)[sheetName];
  if (!sheet) {
    throw badRequest({
      en: 'The file is no spreadsheet (.xlsx).',
      ar: 'الملف ليس جدول بيانات (.xlsx).',
    });
  }

  const [titles = { line: 1, cells: [], odd: [] }, ...rows] = rowsOf(
    text(sheet),
    sharedTexts(text(files[sharedName])),
    dayStyles(text(files[stylesName])),
  );
  return {
    titles: titles.cells,
    rows: rows
      .filter(({ cells, odd }) => odd.length > 0 || cells.some((cell) => cell !== ''))
      .map(({ line, cells, odd }) => ({
        line,
        cells: Object.fromEntries(titles.cells.map((title, at) => [title, cells[at] ?? ''])),
        ...(odd.length > 0 && {
          odd: Object.fromEntries(odd.map(([at, kind]) => [titles.cells[at] ?? '', kind])),
        }),
      })),
  };
}

interface Row {
  line: number;
  cells: string[];
  odd: [at: number, kind: 'day' | 'failed'][];
}

interface Piece {
  /** Without the prefix that some programs write before all of them; empty for a text. */
  tag: string;
  attributes: string;
  /** Closes what another one has opened. */
  closing: boolean;
  /** Opens and closes in one. */
  empty: boolean;
  text: string;
}

/** Tags, and the texts between them. It goes through the markup once, however broken that is. */
function* piecesOf(markup: string): Generator<Piece> {
  let at = 0;
  for (;;) {
    const start = markup.indexOf('<', at);
    const end = start === -1 ? -1 : markup.indexOf('>', start);
    if (end === -1) return;
    if (start > at) {
      const text = markup.slice(at, start);
      yield { tag: '', attributes: '', closing: false, empty: false, text };
    }
    const closing = markup[start + 1] === '/';
    const empty = markup[end - 1] === '/';
    const inside = markup.slice(start + (closing ? 2 : 1), empty ? end - 1 : end);
    const [name] = /^[^\s]*/.exec(inside)!;
    const tag = name.slice(name.indexOf(':') + 1);
    yield { tag, attributes: inside.slice(name.length), closing, empty, text: '' };
    at = end + 1;
  }
}

function attribute(attributes: string, name: string): string {
  const start = attributes.indexOf(` ${name}="`);
  if (start === -1) return '';
  const from = start + name.length + 3;
  const end = attributes.indexOf('"', from);
  return end === -1 ? '' : attributes.slice(from, end);
}

/** Whoever moves a tab to the front changes the order in the workbook, not the names of the files. */
function firstTab(workbook: string, relations: string): string {
  const tagsOf = (markup: string, name: string) =>
    [...piecesOf(markup)].filter(({ tag, closing }) => tag === name && !closing);
  const [sheet] = tagsOf(workbook, 'sheet');
  const id = /\s(?:\w+:)?id="([^"]*)"/.exec(sheet?.attributes ?? '')?.[1];
  const target = tagsOf(relations, 'Relationship')
    .filter(({ attributes }) => attribute(attributes, 'Id') === id)
    .map(({ attributes }) => attribute(attributes, 'Target'))[0];
  if (!target) return 'xl/worksheets/sheet1.xml';
  return target.startsWith('/') ? target.slice(1) : `xl/${target}`;
}

/** Formatted texts come in several pieces. */
function sharedTexts(markup: string): string[] {
  const texts: string[] = [];
  let inside = '';
  for (const { tag, closing, empty, text } of piecesOf(markup)) {
    if (tag === 'si' && !closing) texts.push('');
    if (tag) inside = closing || empty ? '' : tag;
    else if (inside === 't' && texts.length > 0) texts.push(texts.pop() + unescape(text));
  }
  return texts;
}

/** Ways of showing a number as a day or time that every office program knows by their numbers. */
const isKnownDay = (format: number): boolean =>
  (format >= 14 && format <= 22) || (format >= 45 && format <= 47);

/** For each style of a cell, whether its number is shown as a day. */
function dayStyles(markup: string): boolean[] {
  const dayFormats = new Set<number>();
  const styles: boolean[] = [];
  let inStyles = false;
  for (const { tag, attributes, closing } of piecesOf(markup)) {
    const format = Number(attribute(attributes, 'numFmtId'));
    if (tag === 'numFmt') {
      // Colours, currencies and words of the format's own stand in brackets and quotes.
      const code = unescape(attribute(attributes, 'formatCode')).replace(
        /"[^"]*"|\[[^\]]*\]|\\./g,
        '',
      );
      if (/[dmyhs]/i.test(code)) dayFormats.add(format);
    } else if (tag === 'cellXfs') {
      inStyles = !closing;
    } else if (tag === 'xf' && !closing && inStyles) {
      styles.push(isKnownDay(format) || dayFormats.has(format));
    }
  }
  return styles;
}

/** Office programs leave out empty cells and name the others: "C5" is the third one. */
function rowsOf(markup: string, shared: string[], isDay: boolean[]): Row[] {
  const rows: Row[] = [];
  let row: Row = { line: 0, cells: [], odd: [] };
  let at = -1;
  let kind = '';
  let style = 0;
  let isFormula = false;
  let inside = '';
  for (const { tag, attributes, closing, empty, text } of piecesOf(markup)) {
    if (tag === 'row' && !closing) {
      if (rows.length === mostRows) {
        throw badRequest({
          en: `The file has more than ${mostRows} rows.`,
          ar: `في الملف أكثر من ${mostRows} سطر.`,
        });
      }
      row = {
        line: Number(attribute(attributes, 'r')) || rows.length + 1,
        cells: [],
        odd: [],
      };
      rows.push(row);
      at = -1;
    } else if (tag === 'c' && !closing) {
      const letters = attribute(attributes, 'r').replace(/\d+$/, '');
      at = letters ? columnOf(letters) : at + 1;
      kind = attribute(attributes, 't');
      style = Number(attribute(attributes, 's'));
      isFormula = false;
      if (at < mostColumns) while (row.cells.length <= at) row.cells.push('');
    } else if (tag === 'f') {
      isFormula = true;
    } else if (tag === 'c' && at in row.cells) {
      const cell = row.cells[at]!;
      if (kind === 'e' || (isFormula && cell === '' && kind !== 'str'))
        row.odd.push([at, 'failed']);
      else if (kind === 'd' || (kind !== 's' && kind !== 'str' && cell && isDay[style])) {
        row.odd.push([at, 'day']);
      }
    }
    if (tag) inside = closing || empty ? '' : tag;
    else if (inside === (kind === 'inlineStr' ? 't' : 'v') && at in row.cells) {
      const value = unescape(text);
      row.cells[at] += kind === 's' ? (shared[Number(value)] ?? '') : value;
    }
  }
  for (const { cells } of rows) cells.forEach((cell, index) => (cells[index] = cell.trim()));
  return rows;
}

const columnOf = (letters: string): number =>
  [...letters].reduce((column, letter) => column * 26 + letter.charCodeAt(0) - 64, 0) - 1;

/*
 * Feeds header values to the parser and compares the bare name that comes out, or null where none
 * is left.
 */
import { fileNameFrom } from './file-name';

// `100%.pdf` makes `decodeURIComponent` throw, so it stays undecoded; `a/` loses everything up to
// its last slash, and the empty rest becomes null.
it.each([
  ['no header', null, null],
  ['no name', 'attachment', null],
  ['quoted, with a semicolon', 'attachment; filename="clients; all.xlsx"', 'clients; all.xlsx'],
  ['bare', 'attachment; filename=clients.xlsx; size=3', 'clients.xlsx'],
  [
    'encoded wins',
    'attachment; filename="x.pdf"; filename* = utf-8\'\'%D9%83%D8%B4%D9%81.pdf',
    'كشف.pdf',
  ],
  ['badly encoded', "attachment; filename*=UTF-8''100%.pdf", '100%.pdf'],
  ['a path', 'attachment; filename="..\\etc/passwd.txt "', 'passwd.txt'],
  ['only a path', 'attachment; filename="a/"', null],
])('file name: %s', (_, header, expected) => {
  expect(fileNameFrom(header)).toBe(expected);
});

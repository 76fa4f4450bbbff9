/*
 * Compares addresses built by the `path` tag with the text expected: encoding, and which query
 * fields stay out. The addresses are already built when the table is, before the first case runs.
 */
import { path } from './request';

describe('path', () => {
  it.each([
    [
      'a name with signs of its own',
      path`/clients/search${{ q: 'Ali & Sons' }}`,
      '/clients/search?q=Ali%20%26%20Sons',
    ],
    ['a code with a slash', path`/products/by-barcode/${'12/34'}`, '/products/by-barcode/12%2F34'],
    ['0 and false count', path`/x${{ since: 0, all: false }}`, '/x?since=0&all=false'],
    ['empty fields stay out', path`/x${{ a: '', b: null, c: undefined, d: 1 }}`, '/x?d=1'],
    ['no field, no question mark', path`/products/${5}/detail${{ a: null }}`, '/products/5/detail'],
  ])('%s', (_, address, expected) => {
    expect(address).toBe(expected);
  });
});

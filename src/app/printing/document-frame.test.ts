/*
 * Checks the blocks that documents share: revision stamp, expiry date, contact details and page
 * direction. Most cases concern missing values, which should shrink or remove a block.
 */
import { html } from '../core/text/html';
import { printed } from './testing/printed';
import { sampleFrame } from './testing/sample-shop';

const frame = sampleFrame('en');
const REVISED = '2027-03-04T10:00:00';

// The count decides: at 0 a date alone prints no stamp, while a count without a date prints
// without one.
it.each([
  [2, REVISED, [`Revision 2 · revised ${new Date(REVISED).toLocaleDateString()}`]],
  [3, null, ['Revision 3']],
  [0, REVISED, []],
  [undefined, undefined, []],
])('revision %s of %s', (count, time, expected) => {
  const stamp = frame.revisionStampHtml(count, time, 'r-revision');
  expect(printed(String(stamp), '.r-revision')).toEqual(expected);
});

// Unreadable text passes through unchanged, and only an empty day becomes a dash.
it.each([
  ['2026-05-01', '5/1/2026'],
  ['soon', 'soon'],
  ['', '—'],
])('expiry date "%s"', (day, expected) => {
  expect(frame.formatExpiryDate(day)).toBe(expected);
});

it('prints the contact block as far as it is known', () => {
  const contact = { phone2: '0933 221 456', taxNumber: '' };
  const shop = sampleFrame('en', { appName: 'Tea & <Co>', contact });
  expect(printed(String(shop.thermalHeaderHtml(null)), '.r-header > div')).toEqual(['Tea & <Co>']);
  expect(printed(String(shop.a4ContactHtml()), '.iv-contact > div')).toEqual(['0933 221 456']);
  // Without any contact row the wrapper goes too, leaving an empty text.
  expect(sampleFrame('en', { contact: {} }).a4ContactHtml()).toBe('');
});

it('follows the language of the screen', () => {
  const root = (language: 'ar' | 'en') =>
    /<html[^>]*>/.exec(sampleFrame(language).a4Page('', 210, html``))?.[0];
  expect(root('ar')).toBe('<html dir="rtl" lang="ar">');
  expect(root('en')).toBe('<html dir="ltr" lang="en">');
});

/*
 * Pins how values enter a text: in one pass, each wrapped in invisible direction marks.
 */
import { fillText } from './fill-text';

it('fills every place once, whatever the values hold', () => {
  // The value "{b}" survives because replaced text is not searched again.
  const filled = fillText('{{a}} of {b}, {{a}}, {{unknown}}', { a: '{b}', b: '$5' });
  expect(filled).toBe('\u2068{b}\u2069 of \u2068$5\u2069, \u2068{b}\u2069, {{unknown}}');
});

it('keeps the number sign with its number', () => {
  expect(fillText('فاتورة #{n} — ملغاة', { n: 12 })).toBe('فاتورة \u2068#12\u2069 — ملغاة');
});

it('keeps the minus before its number', () => {
  expect(fillText('باقٍ {n} يوم', { n: -2 })).toBe('باقٍ \u2066-2\u2069 يوم');
});

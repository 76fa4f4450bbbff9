import { latinDigits } from './latin-digits';

/**
 * What people type or paste as a number, in the form that number fields read: ٣ is 3, and a comma is
 * the decimal point unless it groups thousands, as in amounts copied from the screen. Other papers
 * group with points: 1.234,50. Anything else stays as it is.
 */
export function typedNumberText(text: string): string {
  const latin = latinDigits(text)
    .replace(/٬/g, '')
    .replace(/٫/g, '.')
    .replace(/،/g, ',')
    .replace(/−/g, '-');
  if (/^\D*[1-9]\d{0,2}(\.\d{3})+(,\d*|\.\d{3})\D*$/.test(latin)) {
    return latin.replace(/\./g, '').replace(',', '.');
  }
  const isGrouped = /^\D*[1-9]\d{0,2}(,\d{3})+(\.\d*)?\D*$/.test(latin);
  return isGrouped ? latin.replace(/,/g, '') : latin.replace(',', '.');
}

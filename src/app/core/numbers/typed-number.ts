import { latinDigits } from './latin-digits.ts';

/** Thousands in groups of exactly three digits, and what stands behind another sign. */
const GROUPED = /^([1-9]\d{0,2}([ ,.])\d{3}(?:\2\d{3})*)(?:(?!\2)[,.](\d+))?$/;
const DECIMAL = /^(?=.*\d)\d*\.?\d*$/;

/** Whether a key can belong to a number; letters do not. */
export const isOfNumber = (key: string): boolean => /^[\d٠-٩۰-۹.,،٫٬\s−-]$/.test(key);

/**
 * The number that somebody wrote: 1400 for "1,400", "١٬٤٠٠" and "SYP 1,400", 12.5 for "12.5" and "12,5".
 * Null where there is none, or where nobody can tell which. A quantity is `measured` in kilograms and the
 * like: behind its only comma stand grams.
 */
export function readNumber(text: string, { measured = false } = {}): number | null {
  const latin = latinDigits(text)
    .replace(/[٬\s]/g, ' ')
    .replace(/٫/g, '.')
    .replace(/،/g, ',')
    .replace(/−/g, '-');
  // A currency before or behind it is no part of the number, nor are the points of one.
  const [, minus = '', written = ''] =
    /^[^\d-]*?(-?)[^\d-]*?([.,]?\d(?:[\d., ]*\d)?)\D*$/.exec(latin) ?? [];
  const number = readFigures(written.replace(/([.,])\1+/g, '$1'), measured);
  return number === null ? null : Number(minus + number);
}

function readFigures(figures: string, measured: boolean): string | null {
  const withPoint = figures.replace(',', '.');
  if (DECIMAL.test(figures) || (measured && DECIMAL.test(withPoint))) return withPoint;
  const [, whole, , fraction = ''] = GROUPED.exec(figures) ?? [];
  if (whole !== undefined) return `${whole.replace(/\D/g, '')}.${fraction}`;
  return DECIMAL.test(withPoint) ? withPoint : null;
}

/*
 * Covers the label of a unit and the text of a packaged quantity in base units, chiefly where
 * input is odd or there is nothing to say.
 */
import { localizedUnitLabel, type PackagedLine, packagingBaseEquivalent } from './units';

// " KG " is trimmed and lowercased for the lookup only: an unknown " Sack " comes back with its
// spaces.
it.each([
  ['another spelling', ' KG ', 'ar', 'كغ'],
  ['the square metre', 'م²', 'en', 'm²'],
  ["a shop's own unit", ' Sack ', 'ar', ' Sack '],
  ['a name every object has', 'constructor', 'en', 'constructor'],
  ['none', undefined, 'ar', ''],
] as const)('unit label: %s', (_, unit, language, expected) => {
  expect(localizedUnitLabel(unit, language)).toBe(expected);
});

const line = (quantity: number, conversionFactor: number, baseUnit = 'piece'): PackagedLine => ({
  quantity,
  baseUnit,
  packaging: { conversionFactor },
});

// The amount ignores the sign, so −3 × 0.25 reads 0.75, and rounding to three decimals trims 0.1 ×
// 3 to 0.3.
it.each([
  ['boxes', line(2, 12), 'ar', '24 قطعة'],
  ['thousands', line(1000, 12), 'en', '12,000 piece'],
  ['a returned part', line(-3, 0.25, 'kg'), 'en', '0.75 kg'],
  ['a sum with a long tail', line(0.1, 3, 'kg'), 'en', '0.3 kg'],
  ['the base unit itself', line(5, 1 + 1e-10), 'en', ''],
  ['a factor of nothing', line(5, 0), 'en', ''],
  ['nothing', line(0, 12), 'en', ''],
  ['no packaging', { quantity: 2, baseUnit: 'piece' }, 'en', ''],
] as const)('base equivalent: %s', (_, packaged, language, expected) => {
  expect(packagingBaseEquivalent(packaged, language)).toBe(expected);
});

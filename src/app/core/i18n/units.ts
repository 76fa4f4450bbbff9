import { formatQty, roundTo } from '../numbers/numbers.ts';
import type { Language } from './dictionary';

/** Labels of the unit names that products carry. Shops add names of their own, shown as typed. */
export const UNIT_LABELS: Readonly<Record<string, Record<Language, string>>> = {
  قطعة: { en: 'piece', ar: 'قطعة' },
  piece: { en: 'piece', ar: 'قطعة' },
  unit: { en: 'unit', ar: 'وحدة' },
  kg: { en: 'kg', ar: 'كغ' },
  g: { en: 'g', ar: 'غ' },
  liter: { en: 'liter', ar: 'لتر' },
  ml: { en: 'ml', ar: 'مل' },
  box: { en: 'box', ar: 'صندوق' },
  pack: { en: 'pack', ar: 'علبة' },
  dozen: { en: 'dozen', ar: 'دزينة' },
  meter: { en: 'meter', ar: 'متر' },
  cm: { en: 'cm', ar: 'سم' },
  'م²': { en: 'm²', ar: 'م²' },
  yard: { en: 'yard', ar: 'ياردة' },
};

export function localizedUnitLabel(unit: string | null | undefined, language: Language): string {
  if (!unit) return '';
  const name = unit.trim();
  const known = [name, name.toLowerCase()].find((key) => Object.hasOwn(UNIT_LABELS, key));
  return known === undefined ? unit : UNIT_LABELS[known][language];
}

const MEASURES = ['kg', 'liter', 'meter'].flatMap((unit) => Object.values(UNIT_LABELS[unit]!));

/** Kilograms, litres and metres: behind their comma stand grams and the like. */
export function isMeasure(unit: string | null | undefined): boolean {
  return MEASURES.includes(unit?.trim().toLowerCase() ?? '');
}

/** A line that may be sold or bought in packages, as far as its base quantity needs it. */
export interface PackagedLine {
  quantity?: number | null;
  baseUnit?: string | null;
  packaging?: { conversionFactor?: number | null } | null;
}

/** What a packaged line holds in the product's base unit, "24 piece"; empty where that says nothing new. */
export function packagingBaseEquivalent(
  line: PackagedLine | null | undefined,
  language: Language,
): string {
  if (!line?.baseUnit || !line.packaging) return '';
  const factor = Number(line.packaging.conversionFactor);
  const quantity = Number(line.quantity);
  if (!Number.isFinite(factor) || factor <= 0 || Math.abs(factor - 1) < 1e-9) return '';
  if (!Number.isFinite(quantity) || quantity === 0) return '';
  const amount = roundTo(Math.abs(quantity) * factor, 3);
  return `${formatQty(amount)} ${localizedUnitLabel(line.baseUnit, language)}`;
}

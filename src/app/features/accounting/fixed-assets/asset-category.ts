import type { TextKey } from '../../../core/i18n/dictionary';

/** Kinds of assets that the application names; a shop can write others. */
export const fixedAssetCategories = [
  'Equipment',
  'Vehicle',
  'Furniture',
  'Electronics',
  'Machinery',
  'LeaseholdImprovements',
  'RealEstate',
] as const;

type Category = (typeof fixedAssetCategories)[number];

export const categoryKey = (category: Category): TextKey => `fixedAssetCategory${category}`;

/** What a stored category reads as: null for words of the shop's own. */
export function knownCategory(category: string): TextKey | null {
  const known = fixedAssetCategories.find((each) => each === category);
  return known ? categoryKey(known) : null;
}

import type { Category } from '../../../../core/records/catalogue';
import { byName } from '../../../../core/text/by-name';

/** They belong to the server. */
const SYSTEM_CATEGORY_NAMES = ['System', 'System / نظام'];
const UNCATEGORIZED = ['غير مصنف', 'uncategorized', 'uncategorised'];

export const filterSelectableCategories = (categories: readonly Category[]): Category[] =>
  categories.filter(({ name }) => !SYSTEM_CATEGORY_NAMES.includes(name)).sort(byName);

/** The short forms do not ask for a category: their goods go where nothing is sorted yet. */
export const shortFormCategory = (categories: readonly Category[]): Category | undefined =>
  categories.find(({ name }) => UNCATEGORIZED.includes(name.trim().toLowerCase())) ?? categories[0];

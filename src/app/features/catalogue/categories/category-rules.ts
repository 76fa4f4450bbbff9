/*
 * Decides which categories are protected and which ones a list shows, in what order. The functions
 * are pure: they keep no state and leave the given list as it is.
 */
import type { Category } from '../../../core/records/catalogue';
import { foldText } from '../../../core/text/fold-text';

/** Where goods go that are not sorted yet, and what belongs to the server. */
const RESERVED_NAMES = ['غير مصنف', 'Uncategorized', 'System / نظام', 'System'];

/**
 * Blanks around the name are ignored, case is not: ' System ' is protected by its name, 'system'
 * only by the flag.
 */
export const isProtected = ({ system, name }: Category): boolean =>
  system || RESERVED_NAMES.includes(name.trim());

export type CategorySortBy = 'name' | 'createdAt';

export function filterCategories(
  categories: readonly Category[],
  search: string,
  sortBy: CategorySortBy,
  sortOrder: 'asc' | 'desc',
): Category[] {
  const text = foldText(search);
  // A null or empty description never matches, so such a category is found by its name alone.
  const holds = (part: string | null) => !!part && foldText(part).includes(text);
  const direction = sortOrder === 'asc' ? 1 : -1;
  const compare = (a: Category, b: Category) => {
    if (sortBy === 'name') return a.name.localeCompare(b.name);
    // Equal ones keep their order.
    if (!a.createdAt || !b.createdAt) return 0;
    return Date.parse(a.createdAt) - Date.parse(b.createdAt);
  };
  // filter() makes a new array, so sorting in place does not reorder the caller's list. A text
  // that folds to nothing lets every category through.
  return categories
    .filter(({ name, description }) => !text || holds(name) || holds(description))
    .sort((a, b) => direction * compare(a, b));
}

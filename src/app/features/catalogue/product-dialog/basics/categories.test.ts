/*
 * Runs lists of category names through the filter and then the choice for short forms, and
 * compares the name that comes out.
 */
import type { Category } from '../../../../core/records/catalogue';
import { filterSelectableCategories, shortFormCategory } from './categories';

// System names are compared exactly, so 'system' stays; the uncategorized ones are trimmed and
// lowercased first.
it.each([
  ['where nothing is sorted yet', ['System', 'Drinks', ' Uncategorized '], ' Uncategorized '],
  ['there in Arabic, too', ['مشروبات', 'غير مصنف'], 'غير مصنف'],
  ['else the first by name', ['System / نظام', 'Soap', 'Gel'], 'Gel'],
  ['a category of the shop named like the built-in one', ['system'], 'system'],
  ['nowhere without categories', ['System'], undefined],
])('puts goods of the short form %s', (_, names, expected) => {
  const categories = names.map((name, id) => ({ id, name }) as Category);
  expect(shortFormCategory(filterSelectableCategories(categories))?.name).toBe(expected);
});

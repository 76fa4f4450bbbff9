/*
 * Keeps the categories that products are sorted into and answers each with a sum of what it holds.
 * Creating and editing share `fieldsOf`, which tidies the name and refuses one in use; editing and
 * deleting share `findOwn`, which refuses built-in categories. Deleting archives the category
 * together with its products, but only when none of them still holds goods. Archived categories
 * stay in the data and are left out of lookups, lists and name checks.
 */
import type { Category, CategoryRequest } from '../../../src/app/core/records/catalogue';
import { filledText, optional, record, text } from '../../fields.ts';
import { exact } from '../../money.ts';
import { conflict } from '../../refusals.ts';
import { Edited } from '../../revisions.ts';
import { find, route, type Right } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { hasStock, keepsStock, type StoredCategory } from './data.ts';
import { holdsGoods } from '../stock/uncounted.ts';
import { archiveProduct } from './product-saving.ts';

const activeCategories = (data: StoreData): StoredCategory[] =>
  data.categories.filter((category) => !category.archived);

const productsOf = (data: StoreData, category: StoredCategory) =>
  data.products.filter(({ archived, categoryId }) => !archived && categoryId === category.id);

/**
 * `productCount` includes products without stock or not counted, while the quantities cover only
 * counted goods that are there. Pieces of 5 and 7 and 1.5 liters give 12 pieces and 1.5 liters,
 * since different units cannot be added up.
 */
function categoryReply(data: StoreData, category: StoredCategory): Category {
  const products = productsOf(data, category);
  const byUnit = new Map<string, number>();
  for (const product of products.filter(hasStock)) {
    const { baseUnit, shelf } = product;
    // Rounded at each step, so that sums such as 0.1 + 0.2 leave no stray digits.
    byUnit.set(baseUnit, exact((byUnit.get(baseUnit) ?? 0) + shelf.quantity));
  }
  return {
    id: category.id,
    name: category.name,
    description: category.description,
    system: category.system,
    createdAt: category.createdAt,
    productCount: products.length,
    quantityByUnit: [...byUnit].map(([baseUnit, quantity]) => ({ quantity, baseUnit })),
  };
}

const oneBlank = (name: string): string => name.trim().replace(/\s+/g, ' ');

/**
 * Only the name asked for is tidied, since `fieldsOf` has tidied the stored ones before. Thus "
 * hot  drinks" finds "Hot Drinks". Built-in names are found too, so nobody can take them.
 */
export const findCategoryNamed = (data: StoreData, name: string): StoredCategory | undefined =>
  activeCategories(data).find(
    (category) => category.name.toLowerCase() === oneBlank(name).toLowerCase(),
  );

function fieldsOf(data: StoreData, request: CategoryRequest, edited?: StoredCategory) {
  const name = oneBlank(request.name);
  const sameName = findCategoryNamed(data, name);
  // Compares the objects themselves, so `edited` has to come from the same `data`. At creation it
  // is undefined, and any match is refused.
  if (sameName && sameName !== edited)
    throw conflict({
      en: `There is already a category "${name}".`,
      ar: `توجد فئة باسم «${name}».`,
    });
  // A description of nothing but blanks is stored as null.
  return { name, description: request.description?.trim() || null };
}

export function createCategory(shop: Shop, request: CategoryRequest): StoredCategory {
  const { data, now } = shop;
  // Comes before the new id, so a refused name leaves neither an id used up nor a half-made
  // category.
  const fields = fieldsOf(data, request);
  const category: StoredCategory = {
    id: newId(data, 'category'),
    ...fields,
    system: false,
    archived: false,
    createdAt: now,
  };
  data.categories.push(category);
  return category;
}

/**
 * Every change to an existing category has to come through here; `findActive` alone would also
 * hand out the built-in ones.
 */
function findOwn(data: StoreData, categoryId: number): StoredCategory {
  const category = findActive(data, categoryId);
  if (category.system)
    throw conflict({
      en: 'This category is built in and stays as it is.',
      ar: 'لا يمكن تغيير هذه الفئة — هي من أساس النظام.',
    });
  return category;
}

const findActive = (data: StoreData, categoryId: number) =>
  find(activeCategories(data), categoryId, 'Category');

const categories = new Edited('category', {
  read: ({ data }, call) => categoryReply(data, findActive(data, call.id)),
});

const body = record<CategoryRequest>({ name: filledText, description: optional(text) });
const needs: Right[] = ['PAGE_CATEGORIES', 'PAGE_PRODUCTS'];

export const categoryRoutes = [
  route('GET', '/categories', { gives: categories }, ({ data }) =>
    activeCategories(data).map((category) => categoryReply(data, category)),
  ),
  route('GET', '/categories/:id', { gives: categories }, ({ data }, call) =>
    categoryReply(data, findActive(data, call.id)),
  ),
  route('POST', '/categories', { needs, body, gives: categories }, (shop, call) =>
    categoryReply(shop.data, createCategory(shop, call.body)),
  ),
  route('PUT', '/categories/:id', { needs, body, edits: categories }, ({ data }, call) => {
    const category = findOwn(data, call.id);
    // The fields are checked before anything is assigned, so a name in use leaves the category as
    // it was.
    Object.assign(category, fieldsOf(data, call.body, category));
  }),
  route('DELETE', '/categories/:id', { needs, expects: categories }, (shop, call) => {
    const { data } = shop;
    const category = findOwn(data, call.id);
    const products = productsOf(data, category);
    // `hasStock` would not do here: it passes over goods that are there but no longer counted, and
    // they would vanish with their product.
    const stocked = products.filter((each) => holdsGoods(data, each));
    const affectedProductCount = stocked.length;
    if (affectedProductCount > 0) {
      throw conflict(
        {
          en: `${affectedProductCount} products of this category are still in stock.`,
          ar: `لا يمكن حذف الفئة — عدد موادها المتوفرة في المخزون: ${affectedProductCount}.`,
        },
        {
          code: 'CATEGORY_HAS_STOCKED_PRODUCTS',
          affectedProductCount,
          uncountedProductCount: stocked.filter((each) => !keepsStock(each)).length,
        },
      );
    }
    // Marked rather than removed, so the archived products still point to a category that exists.
    // From here on its name is free again.
    category.archived = true;
    // The list was made before anything was archived, and none of the products in it holds goods
    // any more.
    for (const product of products) archiveProduct(shop, product);
  }),
];

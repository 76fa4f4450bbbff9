/*
 * Runs ExpenseCategoryService against a fake server. Before each test a new fake and a new service
 * are made, so no loaded list carries over. A test first calls the service, which leaves a request
 * open, and then settles that request by its method and path with an answer or a refusal. What
 * counts afterwards is the shared list, seen through the category order, the icons and the labels.
 */
import { TestBed } from '@angular/core/testing';

import { TranslationService } from '../i18n/translation.service';
import { FakeApi } from '../testing/fake-api';
import { ExpenseCategoryService } from './expense-category.service';

const LIST = 'GET /expense-categories';
const fuel = { id: 1, name: 'Fuel', icon: '⛽' };
/**
 * No icon of its own, so this type shows what the service falls back to.
 */
const food = { id: 2, name: 'Food', icon: null };

let api: FakeApi;
let categories: ExpenseCategoryService;

beforeEach(() => {
  api = new FakeApi();
  TestBed.configureTestingModule({ providers: [api.provider] });
  categories = TestBed.inject(ExpenseCategoryService);
});

it("fetches the shop's types once, and again after a failure or when forced", () => {
  categories.load();
  categories.load();
  // The second call sends nothing although the first is still unanswered: the service sets its
  // flag when it asks, not when the reply arrives.
  expect(api.asked).toHaveLength(1);

  // The refusal clears the flag, so the next call asks again. The call after the answer is then
  // skipped, which makes two requests in all.
  api.refuse(LIST);
  categories.load();
  api.answer(LIST, [fuel]);
  categories.load();
  expect(api.asked).toHaveLength(2);

  categories.load(true);
  api.answer(LIST, [food]);
  // A forced load replaces the list: Fuel is gone, not joined by Food.
  expect(categories.custom()).toEqual([food]);
});

it('offers the own types in the order they were added, before "Other"', () => {
  for (const type of [fuel, food]) {
    categories.add(type.name, type.icon).subscribe();
    api.answer('POST /expense-categories', type);
  }
  // Maintenance is the last built-in business type once "Other" is held back for the end, so four
  // entries show where the own types begin.
  expect(categories.operatingCategories().slice(-4)).toEqual([
    'Maintenance',
    'Fuel',
    'Food',
    'Other',
  ]);

  categories.update(1, { name: 'Diesel' }).subscribe();
  api.answer('PUT /expense-categories/1', { ...fuel, name: 'Diesel' });
  // The refused deletion leaves Food in the list, because the service filters it out only on
  // success. The empty error handler is needed since the service passes the failure on, and RxJS
  // would report it as unhandled.
  categories.remove({ id: 2 }).subscribe({ error: () => null });
  api.refuse('DELETE /expense-categories/2');
  expect(categories.operatingCategories().slice(-3)).toEqual(['Diesel', 'Food', 'Other']);
});

// The cases follow the order of the lookup: the built-in icon, then the own type's icon, then the
// first offered icon for an own type without one, then the general one. The last row shows that
// names match by exact case: "food" is not "Food", so it gets the general icon and is shown as it
// is written.
it.each([
  ['Rent', '🏠', 'Rent'],
  ['PurchaseCost', '🚚', 'Purchase extra costs'],
  ['Fuel', '⛽', 'Fuel'],
  ['Food', '🏷️', 'Food'],
  ['food', '💸', 'food'],
])('shows %s as %s %s', (category, icon, label) => {
  // The expected label of PurchaseCost is the English dictionary text.
  TestBed.inject(TranslationService).setLanguage('en');
  categories.load();
  api.answer(LIST, [fuel, food]);
  expect([categories.categoryIcon(category), categories.categoryLabel(category)]).toEqual([
    icon,
    label,
  ]);
});

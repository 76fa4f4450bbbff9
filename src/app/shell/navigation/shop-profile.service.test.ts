/*
 * Checks the shop profiles through ShopProfileService, against the real NAV_ITEMS rather than a
 * made-up list. The first tests ask which routes a kind of shop lacks whoever is signed in; the
 * later ones pass a user as well and look at the finished sidebar groups.
 */
import { TestBed } from '@angular/core/testing';

import { provideShop } from '../testing/shop';
import { NAV_ITEMS, type NavContext } from './nav-items';
import { ShopProfileService } from './shop-profile.service';

/**
 * The store type goes in before the inject call, as TestBed takes no more providers once something
 * has been injected; so call this once in a test.
 */
function shop(storeType?: string): ShopProfileService {
  TestBed.configureTestingModule({ providers: provideShop({ storeType }) });
  return TestBed.inject(ShopProfileService);
}

/**
 * A list left out grants everything, an empty one nothing: user({}) may do all, features: [] turns
 * each feature off. The spread stands last so that facts override the defaults above it.
 */
function user(facts: Partial<NavContext> & { permissions?: string[]; features?: string[] }) {
  return {
    can: (permission) => facts.permissions?.includes(permission) ?? true,
    feature: (name) => facts.features?.includes(name) ?? true,
    isAdmin: true,
    shiftsEnabled: true,
    showTableOrders: true,
    ...facts,
  } satisfies NavContext;
}

const gymPages = ['/gym', '/gym/check-in', '/gym/members', '/gym/plans'];

it.each([
  [
    'barber',
    [
      ...gymPages,
      '/consignment',
      '/quotations',
      '/repair-tickets',
      '/products',
      '/sale-items',
      '/categories',
      '/price-lists',
      '/stock-reconciliation',
      '/manufacturing',
      '/item-ledger',
    ],
  ],
  ['restaurant', [...gymPages, '/workers', '/services', '/salon-products', '/sale-items']],
  [
    'gym',
    [
      '/consignment',
      '/clients',
      '/quotations',
      '/repair-tickets',
      '/products',
      '/services',
      '/salon-products',
      '/categories',
      '/price-lists',
      '/stock-reconciliation',
      '/manufacturing',
      '/item-ledger',
    ],
  ],
  ['supermarket', ['/services', '/salon-products', '/sale-items']],
  [undefined, ['/services', '/salon-products', '/sale-items']],
])('pages that a %s does not have', (storeType, hidden) => {
  const profile = shop(storeType);
  // Both sides are sorted because the table follows no particular order.
  const hiddenRoutes = NAV_ITEMS.map(({ route }) => route).filter((route) =>
    profile.hidesRoute(route),
  );
  expect(hiddenRoutes.sort()).toEqual(hidden.sort());
});

it('judges an address by its path, and only addresses of the navigation', () => {
  const barber = shop('barber');
  expect(barber.hidesRoute('products?search=tea')).toBe(true);
  // No item has the route /gym/members/:id, so it is not hidden, though /gym/members itself is for
  // a barber.
  expect(barber.hidesRoute('gym/members/:id')).toBe(false);
  expect(barber.hidesRoute('settings')).toBe(false);
});

it('shows a cashier the pages of his rights, and no group without any', () => {
  const cashier = user({
    isAdmin: false,
    shiftsEnabled: false,
    permissions: ['PAGE_DASHBOARD', 'PAGE_EXPENSES', 'PAGE_SHIFTS', 'PAGE_PURCHASES'],
    features: [],
    showTableOrders: false,
  });
  // Without a store type the default profile applies; three of its five groups end up empty and
  // drop out.
  const groups = shop().navGroups(cashier);
  expect(groups.map((group) => group.items.map((item) => item.id))).toEqual([
    ['dashboard'],
    ['expenses'],
  ]);
});

it('puts selling first in a food shop and folds the rest away', () => {
  const [first, more] = shop('fastfood').navGroups(user({}));
  expect(first!.labelKey).toBeUndefined();
  expect(first!.items.map((item) => item.id)).toEqual([
    'consignment',
    'tableOrders',
    'sales',
    'products',
  ]);
  expect(more).toMatchObject({ labelKey: 'more', collapsible: true });
});

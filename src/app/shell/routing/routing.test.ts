/*
 * Navigates the application's own routes and guards with blank pages behind them and compares the
 * address that the router ends on. Each test describes a shop and its user, opens it with
 * `openShop()` and lets the guards redirect as they will. The cases cover signing in, landing,
 * permissions, switched features and hidden pages, and the later tests answer PIN requests
 * themselves. Loops between the dashboard and the other pages get special attention, because their
 * guards can send the user to each other.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';

import { appRoutes } from '../../app-routing.module';
import { PinService } from '../../core/pin/pin.service';
import { AuthService } from '../../core/session/auth.service';
import { provideShop, type TestShop } from '../testing/shop';

@Component({ selector: 'app-blank', template: '' })
class BlankComponent {}

/** The application's own addresses and guards, with empty pages behind them. */
const routes = appRoutes.map(({ component, loadComponent, ...route }) =>
  component || loadComponent ? { ...route, component: BlankComponent } : route,
);

function openShop(shop: TestShop): Router {
  // The routes are real but the shop is not: user, features and kind of shop come from
  // `provideShop`.
  TestBed.configureTestingModule({ providers: [provideRouter(routes), ...provideShop(shop)] });
  return TestBed.inject(Router);
}

async function addressAfter(shop: TestShop, address: string): Promise<string> {
  const router = openShop(shop);
  await router.navigateByUrl(address);
  // Read once the navigation has ended, so it is the address after all redirects and not the one
  // asked for.
  return router.url;
}

/**
 * Without the dashboard, FALLBACK_PAGES is searched from the top: /shifts stands before /reports,
 * which would also need its feature switched on.
 */
const SHIFTS_AND_REPORTS = ['PAGE_SHIFTS', 'PAGE_REPORTS'];
/**
 * `homeUrl()` leads to the tables only if the shop serves food, has tables and the user may open
 * them; without the feature the same café lands on the dashboard.
 */
const cafe: TestShop = { storeType: 'cafe', features: ['tableOrders'] };

it.each<[string, TestShop, string, string]>([
  ['nobody, a page', { user: null }, '/reports?x=1', '/login?returnUrl=%2Freports%3Fx%3D1'],
  ['nobody, the empty address', { user: null }, '/', '/login'],
  ['nobody, terminal setup', { user: null }, '/mobile-setup', '/mobile-setup'],
  ['signed in, the sign-in page', {}, '/login', '/dashboard'],
  ['old address of the sale', {}, '/add-sale?barcode=7', '/dashboard?barcode=7'],
  ['old address of a purchase', {}, '/add-purchase', '/purchases'],

  ['landing in a gym', { storeType: 'gym', features: ['subscriptions'] }, '/', '/gym'],
  ['landing in a café with tables', cafe, '/', '/table-orders'],
  ['landing in a café without', { storeType: 'cafe' }, '/', '/dashboard'],
  ['landing on the first page allowed', { user: SHIFTS_AND_REPORTS }, '/', '/shifts'],
  ['landing without any right', { user: [] }, '/', '/dashboard'],
  ['dashboard not allowed', { user: ['PAGE_QUICK_SALE'] }, '/dashboard', '/table-orders'],

  ['no permission', { user: ['PAGE_DASHBOARD'] }, '/clients', '/dashboard'],
  ['one of two permissions', { user: ['PAGE_TABLE_ORDERS'] }, '/table-orders', '/table-orders'],
  ['tap cards only, a table', { user: ['PAGE_QUICK_SALE'] }, '/table-orders/5', '/table-orders'],
  ['switched off', {}, '/item-ledger', '/dashboard'],
  ['switched on', { features: ['itemLedger'] }, '/item-ledger', '/item-ledger'],
  [
    'partners, though every key is held',
    { user: ['PAGE_DASHBOARD', 'PAGE_SHAREHOLDERS'] },
    '/shareholders',
    '/dashboard',
  ],
  ['partners, as administrator', {}, '/shareholders', '/shareholders'],

  ['products of a barber', { storeType: 'barber' }, '/products?q=a', '/salon-products?q=a'],
  ['products of a gym', { storeType: 'gym' }, '/products', '/sale-items'],
  ['services of a grocer', {}, '/services', '/dashboard'],
  [
    'a member, whose page belongs to no item',
    { storeType: 'barber', features: ['subscriptions'] },
    '/gym/members/7',
    '/gym/members/7',
  ],

  // Pages that would send the user back to the dashboard, and the dashboard to them.
  ['hidden', { storeType: 'barber', user: ['PAGE_CATEGORIES'] }, '/', '/dashboard'],
  ['hidden but moved', { storeType: 'barber', user: ['PAGE_PRODUCTS'] }, '/', '/salon-products'],
  [
    'hidden gym',
    { storeType: 'barber', features: ['subscriptions'], user: ['PAGE_SUBSCRIPTIONS'] },
    '/dashboard',
    '/dashboard',
  ],
  ['reports switched off', { user: ['PAGE_REPORTS'] }, '/reports', '/dashboard'],
])('%s', async (_, shop, address, expected) => {
  // Rows without a `user` are signed in with full rights, which the administrator row for partners
  // relies on. In the rows with hidden pages, `fallbackUrl()` finds nothing that opens and returns
  // /dashboard, which `DashboardGuard` lets through instead of redirecting again.
  expect(await addressAfter(shop, address)).toBe(expected);
});

describe('a page behind the supervisor PIN', () => {
  async function openSettings(
    user: TestShop['user'],
    answer: 'resolve' | 'reject',
    address = '/settings',
  ) {
    const router = openShop({ user });
    const pin = TestBed.inject(PinService);
    // Gives the device a PIN, so that there is something to ask for.
    pin.setPin('0420');
    const asked: string[] = [];
    // Takes the place of the PIN pad, which is not created here. It has to listen before the
    // navigation starts, because `PinGuard` waits for the answer.
    pin.request$.subscribe((request) => {
      asked.push(request.titleKey);
      request[answer]();
    });
    await router.navigateByUrl(address);
    return { url: router.url, asked };
  }

  it('opens with the PIN', async () => {
    expect(await openSettings('ADMIN', 'resolve')).toEqual({
      url: '/settings',
      asked: ['pinRequiredSettings'],
    });
  });

  it('stays shut without it, and asks once even when the user has no other page', async () => {
    // The refusal travels with the redirect as `info`. `DashboardGuard` reads it and
    // `fallbackUrl()` leaves out /settings, the user's only page, so the dashboard opens. Without
    // that note the user would be led to /settings again and asked a second time.
    expect(await openSettings(['PAGE_SETTINGS'], 'reject')).toEqual({
      url: '/dashboard',
      asked: ['pinRequiredSettings'],
    });
  });

  it.each<[string, TestShop['user'], string, string]>([
    ['nobody', null, '/settings', '/login?returnUrl=%2Fsettings'],
    ['a user without the right', ['PAGE_DASHBOARD'], '/settings', '/dashboard'],
    ['a page that is switched off', 'ADMIN', '/reports', '/dashboard'],
  ])('is not asked of %s', async (_, user, address, url) => {
    // `inTurn` stops at the first guard that does not answer true, so whoever is turned away for
    // another reason never sees the PIN pad.
    expect(await openSettings(user, 'resolve', address)).toEqual({ url, asked: [] });
  });
});

it('lets go of a page that has nothing to ask', async () => {
  const router = openShop({ features: ['batchStocktake'] });
  // The blank page has no `canDeactivate`, and `PendingChangesGuard` takes a missing method as
  // consent to leave.
  await router.navigateByUrl('/stock-reconciliation');
  await router.navigateByUrl('/clients');
  expect(router.url).toBe('/clients');
});

it('leads home when the page to return to after signing in is the sign-in page', async () => {
  const router = openShop({ user: null });
  await router.navigateByUrl('/login?returnUrl=%2Flogin');
  // Signs in without a real session. `GuestGuard` then sends /login to the empty address, and from
  // there `homeUrl()` leads to /dashboard, which is also its answer for a user without any rights.
  vi.spyOn(TestBed.inject(AuthService), 'isAuthenticated').mockReturnValue(true);
  await router.navigateByUrl('/login');
  expect(router.url).toBe('/dashboard');
});

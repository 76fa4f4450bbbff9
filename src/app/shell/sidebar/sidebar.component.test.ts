/*
 * Renders the sidebar for invented shops and users and reads back its links, titles and classes.
 * `sidebarAt` sets up the shop, goes to an address and only then creates the component; the tests
 * differ in address, rights, features and platform.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';

import { provideShop, type TestShop } from '../testing/shop';
import { SidebarComponent } from './sidebar.component';

/**
 * The wildcard route accepts whatever address a test names, without a page behind it. Navigation
 * ends before the component is created, so the first render already knows the current page.
 */
async function sidebarAt(address: string, shop: TestShop): Promise<HTMLElement> {
  TestBed.configureTestingModule({
    providers: [provideRouter([{ path: '**', children: [] }]), ...provideShop(shop)],
  });
  await TestBed.inject(Router).navigateByUrl(address);
  const sidebar = TestBed.createComponent(SidebarComponent);
  await sidebar.whenStable();
  return sidebar.nativeElement;
}

// Below `/gym/members` only that item may be marked, although `/gym` is a prefix of the address
// too. A search in the query does not unmark `/products`.
it.each([
  ['/gym', '/gym'],
  ['/gym/members/7?pay=1', '/gym/members'],
  ['/products?search=tea', '/products'],
  ['/settings', undefined],
])('at %s the current page is %s', async (address, current) => {
  const sidebar = await sidebarAt(address, { features: ['subscriptions'] });
  const marked = [...sidebar.querySelectorAll('[aria-current=page]')];
  expect(marked.map((link) => link.getAttribute('href'))).toEqual(current ? [current] : []);
});

// In the last row the shop has cards but the user may open only tables, so no link is left and the
// missing title counts as an empty text.
it.each([
  ['البيع السريع', { user: ['PAGE_QUICK_SALE'], features: ['quickPickCards'] }],
  ['البيع السريع', { user: ['PAGE_QUICK_SALE'], features: ['tableOrders'] }],
  ['الطاولات', { user: ['PAGE_TABLE_ORDERS'], features: ['tableOrders'] }],
  ['', { user: ['PAGE_TABLE_ORDERS'], features: ['quickPickCards'] }],
] satisfies [string, TestShop][])('tables and tap cards are called "%s"', async (label, shop) => {
  const sidebar = await sidebarAt('/', shop);
  expect(sidebar.querySelector('a')?.title ?? '').toBe(label);
});

describe('a locked till', () => {
  // The setting sits on the global window and would otherwise outlast the test.
  afterEach(() => delete window.tavro);

  it.each([
    ['desktop', ['/dashboard', '/shifts', '/transactions']],
    ['android', ['/dashboard', '/shifts', '/table-orders', '/transactions']],
  ])('offers what belongs to selling (%s)', async (platform, offered) => {
    // Has to come before the component is created, which reads the platform once, in a field.
    window.tavro = { mode: 'pos', platform };
    const sidebar = await sidebarAt('/', { features: ['shifts', 'tableOrders'] });
    const links = [...sidebar.querySelectorAll('a')].map((link) => link.getAttribute('href'));
    expect(links).toEqual(offered);
  });
});

it('gives its room to the tables, and takes it back unless the user has chosen', async () => {
  const sidebar = await sidebarAt('/dashboard', {});
  const isNarrow = async (address?: string) => {
    if (address) await TestBed.inject(Router).navigateByUrl(address);
    TestBed.tick();
    return sidebar.classList.contains('is-narrow');
  };
  const toggle = () => sidebar.querySelector<HTMLElement>('[aria-expanded]')!.click();
  expect(await isNarrow('/table-orders/5')).toBe(true);
  expect(await isNarrow('/dashboard')).toBe(false);

  // The tables page already holds the sidebar narrow. The first press ends that and opens it, the
  // second narrows it by choice, so it stays narrow on the dashboard and the choice is stored.
  await isNarrow('/table-orders');
  toggle();
  toggle();
  expect(await isNarrow('/dashboard')).toBe(true);
  expect(localStorage.getItem('sidebarCollapsed')).toBe('true');
});

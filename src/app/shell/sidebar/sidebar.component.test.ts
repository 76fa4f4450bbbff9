import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';

import { provideShop, type TestShop } from '../testing/shop';
import { SidebarComponent } from './sidebar.component';

async function sidebarAt(address: string, shop: TestShop): Promise<HTMLElement> {
  TestBed.configureTestingModule({
    providers: [provideRouter([{ path: '**', children: [] }]), ...provideShop(shop)],
  });
  await TestBed.inject(Router).navigateByUrl(address);
  const sidebar = TestBed.createComponent(SidebarComponent);
  await sidebar.whenStable();
  return sidebar.nativeElement;
}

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

it.each([
  ['البيع السريع', { user: ['PAGE_QUICK_SALE'], features: ['quickPickCards'] }],
  ['البيع السريع', { user: ['PAGE_QUICK_SALE'], features: ['tableOrders'] }],
  ['الطاولات', { user: ['PAGE_TABLE_ORDERS'], features: ['tableOrders'] }],
  ['', { user: ['PAGE_TABLE_ORDERS'], features: ['quickPickCards'] }],
] satisfies [string, TestShop][])('tables and tap cards are called "%s"', async (label, shop) => {
  const sidebar = await sidebarAt('/', shop);
  expect(sidebar.querySelector('a')?.title ?? '').toBe(label);
});

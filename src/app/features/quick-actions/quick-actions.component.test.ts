/*
 * These tests check which actions different users and shops are offered, and when the hint appears
 * and stays away. `show()` sets up a shop and creates the component into the shared `fixture`,
 * which is destroyed after each test.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { provideShop, type TestShop } from '../../shell/testing/shop';
import { QuickActionsComponent } from './quick-actions.component';

let fixture: ComponentFixture<QuickActionsComponent>;

/** The button as somebody in this shop finds it. */
async function show(shop: TestShop): Promise<void> {
  // The constructor starts the hint's timer, so the clock must be faked before the component is
  // created. Just the timeouts are replaced; other timing functions stay real.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  TestBed.configureTestingModule({ providers: provideShop(shop) });
  fixture = TestBed.createComponent(QuickActionsComponent);
  await fixture.whenStable();
}

afterEach(() => {
  fixture.destroy();
  vi.useRealTimers();
});

const button = () => fixture.nativeElement.querySelector('.tool') as HTMLElement | null;
const hint = () => (fixture.nativeElement as HTMLElement).querySelector('[role="status"]');

const everything = ['suppliers', 'currencyExchange'] as const;

// Expected ids follow the order of `QUICK_ACTIONS`. The cashier gets 'expense' through ADD_SALE
// alone, and the gym clerk loses 'addClient' despite holding PAGE_CLIENTS.
it.each<[string, TestShop, string[]]>([
  [
    'an administrator',
    { features: everything },
    [
      'newSale',
      'newPurchase',
      'expense',
      'withdrawCash',
      'depositCash',
      'addProduct',
      'addClient',
      'currencyExchange',
      'takeGoods',
    ],
  ],
  ['a cashier', { user: ['ADD_SALE', 'PAGE_DASHBOARD'] }, ['newSale', 'expense']],
  [
    'a clerk in a gym, which has no page of clients',
    { storeType: 'gym', features: everything, user: ['PAGE_CLIENTS', 'PAGE_PURCHASES'] },
    ['newPurchase'],
  ],
  [
    'a clerk in a shop that neither buys nor exchanges',
    { user: ['PAGE_CLIENTS', 'PAGE_PURCHASES', 'PAGE_CURRENCY_EXCHANGE'] },
    ['addClient'],
  ],
])('offers %s what they may do', async (_, shop, expected) => {
  await show(shop);
  expect(fixture.componentInstance.actions().map(({ id }) => id)).toEqual(expected);
});

it('is not there for whoever may do none of it', async () => {
  await show({ user: ['PAGE_REPORTS'] });
  // The full delay passes, so a missing hint cannot be put down to looking too early.
  vi.advanceTimersByTime(1500);
  await fixture.whenStable();
  expect([button(), hint()]).toEqual([null, null]);
});

it('introduces itself until somebody has answered, and then never again', async () => {
  await show({});
  // 1000 ms and then 500 ms check both sides of the 1500 ms delay.
  vi.advanceTimersByTime(1000);
  await fixture.whenStable();
  expect(hint()).toBeNull();
  vi.advanceTimersByTime(500);
  await fixture.whenStable();
  expect(hint()?.textContent).toContain('جديد: الإجراءات السريعة');

  hint()!.querySelector<HTMLElement>('[title]')!.click();
  await fixture.whenStable();
  expect(hint()).toBeNull();

  // A second instance has to find the mark that the first one stored on the device.
  fixture.destroy();
  fixture = TestBed.createComponent(QuickActionsComponent);
  vi.advanceTimersByTime(1500);
  await fixture.whenStable();
  expect(hint()).toBeNull();
});

it('needs no introduction once the menu was opened', async () => {
  await show({});
  // Opened before the delay is over, so the waiting timer must be cancelled too.
  button()!.click();
  vi.advanceTimersByTime(1500);
  await fixture.whenStable();
  expect(hint()).toBeNull();
});

/*
 * Tests how carts are held, switched between, brought back and taken up after a reload, mostly by
 * what the tabs show. Before each test, open prepares a sale with two goods, a fake API and a list
 * that gathers the kinds of toasts. A held cart shows in the tabs at once, whereas the tests let a
 * timer pass after switching before they look. Where a client or a refused sale is involved, the
 * test also plays the server's answer.
 */
import { createEnvironmentInjector, EnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { ParkedCartService } from '../../../core/drafts/parked-cart.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { FakeApi } from '../../../core/testing/fake-api';
import { SaleScreen } from './sale-screen';
import { addLine, answer, goods, openSale } from './testing/open-sale';

const products = [
  goods({ id: 1, name: 'tea', price: 2 }),
  goods({ id: 2, name: 'coffee', price: 3 }),
];
const rana = { id: 7, name: 'Rana', phoneNumber: '0933', balance: 0 };

let sale: SaleScreen;
let api: FakeApi;
let toasts: string[];

async function open(): Promise<void> {
  ({ sale, api } = await openSale({ products }));
  sale.heldCarts.start();
  toasts = [];
  // Keeps only the kind of each toast, so the tests do not depend on its wording. The spy comes
  // after start, whose own toasts are therefore not counted.
  vi.spyOn(TestBed.inject(NotificationService), 'showToast').mockImplementation((_, variant) => {
    toasts.push(variant!);
  });
}

/** What the tabs show; the live one in brackets. */
const tabs = () =>
  sale.heldCarts
    .cartTabs()
    .map(({ slot, count, isLive }) => (isLive ? `[${slot}:${count}]` : `${slot}:${count}`));

/**
 * A timer without delay fires after the promise callbacks already waiting and after such timers
 * set earlier.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve));

/** Holds carts with 1, 2, 3 … lines, in the slots from 1 on. */
function holdCarts(count: number): void {
  // Wants an empty live cart in slot 1. The count then equals the slot, so a mixed-up cart shows:
  // holdCarts(3) gives 1:1, 2:2, 3:3 and an empty live cart in slot 4.
  for (let lines = 1; lines <= count; lines++) {
    for (let line = 0; line < lines; line++) addLine(sale, 1);
    sale.heldCarts.holdCartAndStartNew();
  }
}

async function go(slot: number): Promise<void> {
  sale.heldCarts.switchToCartSlot(slot);
  await settled();
}

beforeEach(open);
afterEach(() => vi.restoreAllMocks());

it('holds a cart for anything worth keeping, and says why it does not', () => {
  // The cart is still empty: this holds nothing, gives the 'info' toast and leaves slot 1 to the
  // next cart.
  sale.heldCarts.holdCartAndStartNew();
  sale.cart.set({ saleNote: 'for Ali' });
  holdCarts(4);
  expect(tabs()).toEqual(['1:1', '2:2', '3:3', '4:4', '[5:0]']);
  addLine(sale, 1);
  // Four held carts and the live one make five. A sixth is refused with 'warning', and the cart
  // stays live with its line.
  sale.heldCarts.holdCartAndStartNew();
  expect(tabs()).toEqual(['1:1', '2:2', '3:3', '4:4', '[5:1]']);
  expect(toasts).toEqual(['info', 'warning']);
});

it('keeps all five carts, however one moves between them', async () => {
  holdCarts(4);
  addLine(sale, 2);
  await go(2);
  expect(tabs()).toEqual(['1:1', '[2:2]', '3:3', '4:4', '5:1']);
  sale.heldCarts.cycleToNextCart();
  await settled();
  expect(tabs()).toEqual(['1:1', '2:2', '[3:3]', '4:4', '5:1']);
  // From slot 3, the steps lead to 4, to 5 and round to 1.
  for (let step = 0; step < 3; step++) {
    sale.heldCarts.cycleToNextCart();
    await settled();
  }
  expect(tabs()).toEqual(['[1:1]', '2:2', '3:3', '4:4', '5:1']);
});

it('lets an empty cart go, and gives its slot to the next', async () => {
  holdCarts(3);
  await go(1);
  expect(tabs()).toEqual(['[1:1]', '2:2', '3:3']);
  // Neither the slot that is live already nor one without a cart changes anything.
  await go(1);
  await go(4);
  expect(tabs()).toEqual(['[1:1]', '2:2', '3:3']);
  sale.heldCarts.holdCartAndStartNew();
  expect(sale.cart.slot()).toBe(4);
});

it('brings a cart back as it was', async () => {
  const day = '2026-03-07';
  // The tea comes to 3 × 1.5 = 4.5 where its list price would give 6, so a lost override would
  // show in the total.
  addLine(sale, 1, { quantity: 3, sellingPriceOverride: 1.5 });
  addLine(sale, 2);
  sale.cart.set({ saleNote: 'gift', saleDateInput: day, discountType: 'FIXED', discountValue: 1 });
  const before = sale.prices.calculateTotal();
  sale.heldCarts.holdCartAndStartNew();
  // The new cart must not take over the day; otherwise the checks below could pass on values
  // merely left standing.
  expect(sale.cart.saleDateInput()).not.toBe(day);
  await go(1);
  expect(sale.prices.calculateTotal()).toBe(before);
  expect(sale.cart.snapshot()).toMatchObject({
    saleNote: 'gift',
    saleDateInput: day,
    discountValue: 1,
  });
  expect(sale.heldCarts.parkedCartNotice()).toBe('');
});

it('sells today what was put aside yesterday, and under another day what had that one', async () => {
  // Only Date is faked, because settled needs real timers. Months count from 0, so this is the
  // evening of 6 March.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 6, 22) });
  for (const day of [null, '2026-03-02']) {
    addLine(sale, 1);
    sale.cart.set({ saleDateInput: day });
    sale.heldCarts.holdCartAndStartNew();
  }
  vi.setSystemTime(new Date(2026, 2, 7, 9));
  const days: unknown[] = [];
  for (const slot of [1, 2]) {
    await go(slot);
    days.push(sale.cart.saleDateInput());
  }
  vi.useRealTimers();
  // The cart without a chosen day comes back with null and not with 6 March, while the chosen 2
  // March is kept.
  expect(days).toEqual([null, '2026-03-02']);
});

it('says what has changed since: the currency, and goods that are gone', async () => {
  addLine(sale, 1, { sellingPriceOverride: 1.5 });
  addLine(sale, 2);
  sale.heldCarts.holdCartAndStartNew();
  // The currency and the stock change while the cart is held, so they can only be noticed on its
  // return.
  sale.saleCurrency.setTransactionCurrency('SYP');
  const row = { quantityInStock: 0, deleted: true, created: false };
  sale.catalogue.applyStockChanges([{ ...row, id: 2 }]);
  await go(1);
  expect(sale.cart.lines()).toHaveLength(1);
  // The override of 1.5 is converted with the currency: 1.5 × 15,000 = 22,500.
  expect(sale.prices.shownPrice(sale.cart.lines()[0]!)).toBe(22_500);
  expect(sale.heldCarts.parkedCartNotice()).toMatch(/سعر الصرف.*coffee/);
});

it('sells a cart from an earlier version', async () => {
  addLine(sale, 1);
  sale.heldCarts.holdCartAndStartNew();
  const key = 'tavro_parked_carts_v1';
  // Takes out each key with its text value and the comma after it, so that the rest is still valid
  // JSON.
  const without = /"(discountType|saleDate|saleNote)":"[^"]*",/g;
  localStorage.setItem(key, localStorage.getItem(key)!.replace(without, ''));
  await go(1);
  sale.checkout.onSubmit();
  expect(sale.checkout.error()).toBeNull();
  expect(sale.payment.paidAmount()).toBe(2);
});

it('shows a cart that the server refused after its screen was left', () => {
  // This screen has an injector of its own, so it can be destroyed while the sale from open lives
  // on to show the result.
  const screen = createEnvironmentInjector([SaleScreen], TestBed.inject(EnvironmentInjector));
  const left = screen.get(SaleScreen);
  left.heldCarts.start();
  addLine(left, 2);
  left.checkout.onSubmit();
  left.checkout.confirmSale();
  screen.destroy();
  vi.spyOn(console, 'error').mockReturnValue();
  api.refuse('POST /sales', { status: 400 });
  TestBed.tick();
  // The refused cart is held in slot 1, and the empty cart of the remaining screen has made way to
  // slot 2.
  expect(tabs()).toEqual(['1:1', '[2:0]']);
});

describe('the client of a held cart', () => {
  async function resume(): Promise<void> {
    // A client alone, without any line, is enough for the cart to be held.
    sale.client.selectClient(rana as never);
    api.answer('GET /payments/client/7/available-credit', 5);
    sale.heldCarts.holdCartAndStartNew();
    await go(1);
  }
  const selected = () => sale.cart.selectedClient()?.name;

  it('is there at once, and then as the server has them now', async () => {
    await resume();
    expect(selected()).toBe('Rana');
    await answer(api, 'GET /clients/7', { ...rana, name: 'Rana H.' });
    api.answer('GET /payments/client/7/available-credit', 3);
    expect([selected(), sale.cart.availableClientCredit()]).toEqual(['Rana H.', 3]);
  });

  it.each([
    ['stays while the server is out of reach', 0, 'Rana', ''],
    ['goes with a notice when deleted', 404, undefined, 'لم يعد عميل هذا البيع'],
  ])('%s', async (_, status, name, notice) => {
    await resume();
    api.refuse('GET /clients/7', { status });
    expect(selected()).toBe(name);
    expect(sale.heldCarts.parkedCartNotice()).toContain(notice);
  });

  it('never gets into another cart', async () => {
    await resume();
    addLine(sale, 1);
    sale.heldCarts.holdCartAndStartNew();
    // The answer arrives when the cart that asked for it is no longer live, and the new cart must
    // stay without a client.
    api.answer('GET /clients/7', rana);
    expect(selected()).toBeUndefined();
  });
});

it('keeps the cart on the screen when the device has no room for it', async () => {
  holdCarts(1);
  addLine(sale, 2);
  // Replaced on the prototype, since localStorage inherits its setItem from there.
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  sale.heldCarts.holdCartAndStartNew();
  // Switching has to store the live cart as well. It fails like the holding before it, hence two
  // toasts and a cart still live in slot 2.
  await go(1);
  expect(tabs()).toEqual(['1:1', '[2:1]']);
  expect(toasts).toEqual(['critical', 'critical']);
});

it('takes up again what was live when the page reloaded', async () => {
  holdCarts(4);
  addLine(sale, 2);
  await go(2);
  await new Promise((resolve) => setTimeout(resolve, 5));
  TestBed.inject(ParkedCartService).parkLiveCartIfAny();
  // Should the reload not come, the goods are there once.
  expect(tabs()).toEqual(['1:1', '2:2', '3:3', '4:4', '5:1', '[6:0]']);
  // Plays the reload: the cart parked from slot 2 is live again in its old place, and the empty
  // one in slot 6 is gone.
  sale.heldCarts.start();
  await settled();
  expect(tabs()).toEqual(['1:1', '[2:2]', '3:3', '4:4', '5:1']);
});

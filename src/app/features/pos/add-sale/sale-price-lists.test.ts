/*
 * Checks which price each line is sold at while price lists are applied, replaced, refused,
 * cleared and held with a cart. Every case starts with typed prices of 4.50 and 2.50 on goods that
 * retail at 5 and 3, so the result tells whether typed, list or retail prices won. List prices
 * arrive only when a case answers the request.
 */
import { TestBed } from '@angular/core/testing';

import type { PackagingPrice } from '../../../core/records/catalogue';
import type { FakeApi } from '../../../core/testing/fake-api';
import type { SaleScreen } from './sale-screen';
import { addLine, goods, openSale } from './testing/open-sale';

const LIST = 'GET /price-lists/2/packagings';
const products = [goods({ id: 1, price: 5 }), goods({ id: 2, price: 3 })];
/**
 * Has no price for the second product, which therefore falls back to its retail price of 3. At
 * 15,000 pounds to the dollar this one is 4.
 */
const wholesale = [{ packagingId: 10, price: 60_000, currency: 'SYP' }] as PackagingPrice[];

let sale: SaleScreen;
let api: FakeApi;

beforeEach(async () => {
  ({ sale, api } = await openSale({ products }));
  addLine(sale, 1, { sellingPriceOverride: 4.5 });
  addLine(sale, 2, { sellingPriceOverride: 2.5 });
});

const prices = () => sale.cart.lines().map((line) => sale.prices.getEffectivePrice(line));

it('sells at the list, and at retail what the list does not have', () => {
  sale.priceLists.applyPriceList(2);
  // The typed prices stay until the list has come; only then are they cleared.
  expect(prices()).toEqual([4.5, 2.5]);
  api.answer(LIST, wholesale);
  expect(prices()).toEqual([4, 3]);
  sale.lines.typePrice(sale.cart.lines()[0]!.id, 3.8);
  sale.priceLists.clearPriceList();
  expect(prices()).toEqual([5, 3]);
});

it('changes nothing when the list cannot be had', () => {
  sale.priceLists.applyPriceList(2);
  api.refuse(LIST);
  expect(prices()).toEqual([4.5, 2.5]);
});

// The late answer for list 2 is remembered for another time, but list 3 is active by then, so the
// cart is left alone.
it('drops the prices of a list that another has replaced', () => {
  sale.priceLists.applyPriceList(2);
  sale.priceLists.applyPriceList(3);
  api.answer(LIST, wholesale);
  expect(prices()).toEqual([4.5, 2.5]);
});

it('brings a held cart back at the prices of its list, also without the server', async () => {
  sale.priceLists.applyPriceList(2);
  api.answer(LIST, wholesale);
  sale.heldCarts.holdCartAndStartNew();
  expect(sale.cart.activePriceListId()).toBeNull();
  await sale.heldCarts.switchToCart(sale.heldCarts.parkedCarts()[0]!.id);
  api.refuse(LIST, { status: 0 });
  // The 4 comes from the prices remembered when the list was first loaded.
  expect([sale.cart.activePriceListId(), ...prices()]).toEqual([2, 4, 3]);
});

it('keeps the prices of its list in a held cart for a till that starts without the server', async () => {
  sale.priceLists.applyPriceList(2);
  api.answer(LIST, wholesale);
  sale.heldCarts.holdCartAndStartNew();
  const stored = localStorage.getItem('tavro_parked_carts_v1')!;
  // A reload, and another rate since.
  TestBed.resetTestingModule();
  ({ sale, api } = await openSale({ products, rate: 20_000 }));
  localStorage.setItem('tavro_parked_carts_v1', stored);
  sale.heldCarts.start();
  await sale.heldCarts.switchToCart(sale.heldCarts.parkedCarts()[0]!.id);
  api.refuse(LIST, { status: 0 });
  // Nothing is remembered after the reload, so the pounds stored with the cart apply: 60,000 at
  // the new rate of 20,000 is 3.
  expect([sale.cart.activePriceListId(), ...prices()]).toEqual([2, 3, 3]);
});

it('takes the price of another list for one line', () => {
  const [first] = sale.cart.lines();
  sale.lines.pickPrice(first!.id, 30_000, 'SYP');
  expect(prices()).toEqual([2, 2.5]);
  // Without a currency the 5 is in dollars, which is the catalogue price, so the line keeps no
  // price of its own.
  sale.lines.pickPrice(first!.id, 5, null);
  expect(sale.cart.lines()[0]!.sellingPriceOverride).toBeNull();
});

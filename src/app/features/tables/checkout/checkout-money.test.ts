/*
 * Runs `CheckoutMoney` with the injected `CurrencyService`, starting from 330 pounds due and paid.
 * The tables compare four figures after the cashier's steps: to pay, paid, still short and change.
 * The other tests change the goods, the rounding limit or the display currency, or look at the
 * terms that are sent.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { CurrencyService } from '../../../core/money/currency.service';
import type { Client } from '../../../core/records/accounts';
import { CheckoutMoney } from './checkout-money';

/**
 * The id is enough: `terms` reads nothing else of a client.
 */
const rana = { id: 7 } as Client;

/** Goods of 3.30 dollars, paid in pounds at 100. */
function open(decimals = 2) {
  // Stored before the service is injected, so the rate is there whenever it is read.
  localStorage.setItem('currency_rate', '100');
  const currency = TestBed.inject(CurrencyService);
  currency.initFromConfig('USD', true, { SYP: decimals });
  currency.setMode('SYP');
  const subtotal = signal(3.3);
  // The limit counts in both directions and includes 5 itself.
  const caps = { allows: (difference: number) => Math.abs(difference) <= 5 };
  const money = new CheckoutMoney(subtotal, currency, caps);
  money.start();
  // A function, so that the figures are read after the steps of a test and not before.
  const amounts = () => [money.totalToPay(), money.paidAmount(), money.shortfall(), money.change()];
  return { money, subtotal, currency, amounts };
}

afterEach(() => localStorage.clear());

it.each<[string, (money: CheckoutMoney) => void, number[]]>([
  ['paid in full', () => undefined, [330, 330, 0, 0]],
  ['ten per cent off', (money) => discount(money, 'PERCENTAGE', 10), [297, 297, 0, 0]],
  ['more than all off', (money) => discount(money, 'PERCENTAGE', 150), [0, 0, 0, 0]],
  ['50 pounds off', (money) => discount(money, 'FIXED', 50), [280, 280, 0, 0]],
  [
    'a discount taken back: nobody has paid the rest',
    (money) => {
      // This lowers the paid amount from 330 to 297. Taking the discount back raises the total to
      // 330 again, but the paid amount only ever follows a discount down, so 33 are short.
      discount(money, 'PERCENTAGE', 10);
      money.setDiscountType('NONE');
    },
    [330, 297, 33, 0],
  ],
  ['a large note', (money) => money.onPaidAmountChange(400), [330, 330, 0, 70]],
  ['a pound short', (money) => money.onPaidAmountChange(329), [330, 329, 1, 0]],
  ['nothing typed', (money) => money.onPaidAmountChange(null), [330, 330, 0, 0]],
  ['rounded by hand', (money) => money.onAmountToChargeChange(325), [325, 325, 0, 0]],
  [
    'rounded, and not after all',
    (money) => {
      // Charging 325 also sets the paid amount to 325. Clearing the field brings the total back to
      // 330 and leaves the payment alone, hence 5 short.
      money.onAmountToChargeChange(325);
      money.onAmountToChargeChange(null);
    },
    [330, 325, 5, 0],
  ],
])('%s', (_, act, expected) => {
  const { money, amounts } = open();
  act(money);
  expect(amounts()).toEqual(expected);
});

function discount(money: CheckoutMoney, type: 'PERCENTAGE' | 'FIXED', value: number): void {
  money.setDiscountType(type);
  money.onDiscountChange(value);
}

it('gives nothing away as rounding when other goods come', () => {
  const { money, subtotal, amounts } = open();
  money.onAmountToChargeChange(325);
  // A new subtotal resets the charge to 500. The payment follows, since charging 325 had marked it
  // as not typed.
  subtotal.set(5);
  expect(amounts()).toEqual([500, 500, 0, 0]);
});

// A typed payment survives the new goods: 100 stays 100, and 400 of the 500 are short.
// `setPaidFull` drops that mark, so in the last case the payment follows to 500.
it.each<[string, (money: CheckoutMoney) => void, number[]]>([
  ['a part', (money) => money.onPaidAmountChange(100), [500, 100, 400, 0]],
  ['nothing', (money) => money.setAllOnDebt(), [500, 0, 500, 0]],
  ['a large note', (money) => money.onPaidAmountChange(1000), [500, 500, 0, 500]],
  ['all of it after all', (money) => [money.setAllOnDebt(), money.setPaidFull()], [500, 500, 0, 0]],
])('keeps what was handed over when other goods come: %s', (_, pay, expected) => {
  const { money, subtotal, amounts } = open();
  pay(money);
  subtotal.set(5);
  expect(amounts()).toEqual(expected);
});

it.each([
  [325, true],
  [324, false],
])('with a limit of 5 pounds charges %d: %s', (charged, expected) => {
  const { money } = open();
  money.onAmountToChargeChange(charged);
  expect(money.isWithinCap()).toBe(expected);
});

it('keeps what a discount is worth when the display changes', () => {
  const { money, currency } = open();
  discount(money, 'FIXED', 50);
  currency.setMode('USD');
  // The conversion happens in `start`: 50 pounds at 100 become 0.50 dollars, and 3.30 less 0.50 is
  // 2.80. Without it the 50 would be read as dollars.
  money.start();
  expect([money.discountValue(), money.totalToPay()]).toEqual([0.5, 2.8]);
});

it('sends what was agreed, and a debtor only with a debt', () => {
  const { money } = open();
  const terms = { currencyMode: 'SYP', currencyRate: 100, discountType: 'NONE' };
  // Nothing is short, so the client is left out although one is given; `toEqual` ignores fields
  // that are undefined.
  expect(money.terms(rana)).toEqual({ ...terms, paidAmount: 330 });
  money.onAmountToChargeChange(325);
  money.setAllOnDebt();
  expect(money.terms(rana)).toEqual({
    ...terms,
    paidAmount: 0,
    clientId: 7,
    amountToCharge: 325,
  });
  // A price that loses decimals on the way changes nothing for the customer.
  money.start();
  // The sent goods come to 330.02, which differs from the agreed 330, so the agreed amount is sent
  // along.
  expect(money.terms(null, 3.3002).amountToCharge).toBe(330);
});

/*
 * Opens whole sales through openSale and checks what SaleCurrency does to the cart when the
 * display currency or the rate changes. Amounts are typed in one currency, the mode or rate is
 * changed through the services, and the cart and its prices are read again. The later cases send a
 * sale and let the fake server accept or refuse it, since the currency and a waiting rate depend
 * on whether a cart is filled or on its way. The usual display currency in those cases is USD.
 */
import { TestBed } from '@angular/core/testing';

import { CurrencyService } from '../../../core/money/currency.service';
import { sessionStore } from '../../../core/session/session-store';
import { addLine, answer, goods, openSale } from './testing/open-sale';

const products = [
  goods({ id: 1 }),
  goods({ id: 2, pricingCurrency: 'USD' }),
  goods({ id: 3, pricingCurrency: 'SYP' }),
  goods({ id: 9, system: true, trackStock: false }),
];

/** As an administrator sets it; signed out, so that no server need agree. */
async function setRate(rate: number): Promise<void> {
  sessionStore.clear();
  await TestBed.inject(CurrencyService).setRate(rate);
}

// A typed price keeps its worth in the currency that the goods are priced in. 30,000 pounds at
// 15,000 are 2 dollars, which become 40,000 at 20,000; goods priced in pounds stay at 30,000. In
// the last row 2 dollars are first 30,000 pounds at the old rate, then 1.5 dollars at the new one.
it.each([
  // In a shop that keeps its books in dollars, at 15,000 pounds.
  ['base goods at a new rate', 1, 'SYP', 30_000, 40_000],
  ['goods priced in dollars at a new rate', 2, 'SYP', 30_000, 40_000],
  ['goods priced in pounds at a new rate', 3, 'SYP', 30_000, 30_000],
  ['base goods in dollars at a new rate', 1, 'USD', 2, 2],
  ['goods priced in pounds, sold in dollars, at a new rate', 3, 'USD', 2, 1.5],
] as const)('typed price of %s', async (_, product, display, typed, expected) => {
  const { sale } = await openSale({ products, display });
  const { id } = addLine(sale, product, { sellingPriceOverride: typed });
  await setRate(20_000);
  expect(sale.prices.shownPrice(sale.cart.line(id)!)).toBe(expected);
});

it('carries everything typed into the other currency and back', async () => {
  const { sale } = await openSale({ products, base: 'SYP' });
  addLine(sale, 1, { sellingPriceOverride: 100, quantity: 3 });
  addLine(sale, 9, { confirmedPrice: 2500, costOverride: 40 });
  sale.cart.set({
    discountType: 'FIXED',
    discountValue: 300,
    paidAmountInput: 1500,
    amountToCharge: 2400,
  });
  const typed = () => {
    const { lines, discountValue, paidAmountInput, amountToCharge } = sale.cart.snapshot();
    const shown = [
      lines[0]!.sellingPriceOverride,
      lines[1]!.confirmedPrice,
      lines[1]!.costOverride,
    ];
    // Line prices keep all their decimals in the cart, so they are rounded here just for
    // comparing: 100 / 15,000 becomes 0.006667. The other three amounts were already rounded to
    // the decimals of the currency when they were converted.
    const prices = shown.map((price) => sale.prices.roundKeepingPrecision(price!));
    return [...prices, discountValue, paidAmountInput, amountToCharge];
  };
  // Taken before the switch, because the total must not move with the display currency.
  const total = sale.prices.calculateTotal();

  sale.saleCurrency.setTransactionCurrency('USD');
  expect(typed()).toEqual([0.006667, 0.166667, 0.002667, 0.02, 0.1, 0.16]);
  expect(sale.prices.calculateTotal()).toBe(total);
  sale.saleCurrency.setTransactionCurrency('SYP');
  expect(typed()).toEqual([100, 2500, 40, 300, 1500, 2400]);
});

it('leaves a percentage alone', async () => {
  const { sale } = await openSale({ products });
  // Only a FIXED discount is an amount of money; 10 percent must not be divided or multiplied by
  // the rate.
  sale.cart.set({ discountType: 'PERCENTAGE', discountValue: 10 });
  sale.saleCurrency.setTransactionCurrency('SYP');
  expect(sale.cart.discountValue()).toBe(10);
});

it('goes back to the currency from before the first choice', async () => {
  const { sale } = await openSale({ products });
  const currency = TestBed.inject(CurrencyService);
  sale.saleCurrency.endTransactionCurrency();
  expect(currency.getModeValue()).toBe('USD');
  // The first change remembers USD, and the later ones must not overwrite it: remembering the mode
  // before the last change would be right here only by chance, as that is USD too.
  for (const code of ['SYP', 'USD', 'SYP'] as const) sale.saleCurrency.setTransactionCurrency(code);
  // A reload in the middle of the sale starts with the usual one.
  expect(localStorage.getItem('currency_mode')).toBe('USD');
  sale.saleCurrency.endTransactionCurrency();
  expect(currency.getModeValue()).toBe('USD');
  // Set directly and not for one sale, so nothing is remembered and ending the transaction
  // currency leaves SYP in place.
  currency.setMode('SYP');
  sale.saleCurrency.endTransactionCurrency();
  expect(currency.getModeValue()).toBe('SYP');
});

describe('a sale in another currency than usual', () => {
  const currency = () => TestBed.inject(CurrencyService).getModeValue();

  // Sends a sale made in pounds and leaves the request unanswered. The display is back in dollars
  // as soon as the sale is confirmed, before the server has said anything.
  async function send() {
    const opened = await openSale({ products });
    opened.sale.saleCurrency.setTransactionCurrency('SYP');
    addLine(opened.sale, 1, { sellingPriceOverride: 20_000 });
    opened.sale.checkout.onSubmit();
    opened.sale.checkout.confirmSale();
    expect(currency()).toBe('USD');
    return opened;
  }

  it('leaves the next customer the currency that they pick meanwhile', async () => {
    const { sale, api } = await send();
    // The next sale picks pounds while the first is still on its way. The answer to the first must
    // neither end that choice nor show its own receipt in dollars.
    sale.saleCurrency.setTransactionCurrency('SYP');
    addLine(sale, 1);
    await answer(api, 'POST /sales', {
      id: 41,
      totalAmount: 20_000,
      currencyMode: 'SYP',
      items: [],
    });
    expect(currency()).toBe('SYP');
    expect(sale.result.successSale()?.items[0]?.lineTotal).toMatch(/20,000/);
  });

  it('comes back in its own when it is refused', async () => {
    const { sale, api } = await send();
    vi.spyOn(console, 'error').mockReturnValue();
    api.refuse('POST /sales', { status: 400 });
    expect(currency()).toBe('SYP');
    expect(sale.cart.lines()[0]?.sellingPriceOverride).toBe(20_000);
    // The cart that came back is still an exception to the usual currency, so ending it must lead
    // to USD again.
    sale.saleCurrency.endTransactionCurrency();
    expect(currency()).toBe('USD');
  });
});

it('takes a new shared rate only between two sales', async () => {
  const { sale, api } = await openSale({ products });
  const currency = TestBed.inject(CurrencyService);
  addLine(sale, 1);
  // The line in the cart holds the rate: 16,000 arrives but has to wait, and 15,000 stays in
  // force.
  await answer(api, 'GET /exchange-rate-settings', { rate: 16_000, source: 'SETTING' });
  expect(currency.getRateValue()).toBe(15_000);

  // A sale on its way may come back, at the price that the customer was told.
  vi.spyOn(console, 'error').mockReturnValue();
  sale.checkout.onSubmit();
  sale.checkout.confirmSale();
  // Lets the effects run while the cart is off the screen and the sale is being sent, the moment
  // at which a hold that looked at the lines alone would let the new rate in.
  TestBed.tick();
  api.refuse('POST /sales', { status: 400 });
  TestBed.tick();
  expect(currency.getRateValue()).toBe(15_000);
  // Now the cart is empty and nothing is being sent, so the waiting rate is taken.
  sale.clearCart();
  TestBed.tick();
  expect(currency.getRateValue()).toBe(16_000);
});

it('sells nothing one to one while there is no rate, and takes the first one under the cart', async () => {
  const inDollars = {
    name: 'piece',
    isDefault: true,
    retailPrice: 100,
    priceCurrency: 'USD',
  } as const;
  const phone = {
    ...goods({ id: 5, name: 'phone', barcode: '555' }),
    pricingCurrency: 'USD',
  } as const;
  const { sale, api } = await openSale({
    products: [
      goods({ id: 1, barcode: '111', price: 8000 }),
      { ...phone, packagings: [{ ...phone.packagings[0]!, ...inDollars }] },
    ],
    base: 'SYP',
    rate: null,
  });
  // The server has no rate either. Goods in pounds need none and are added, while the phone priced
  // in dollars is refused and keeps its label in dollars.
  await answer(api, 'GET /exchange-rate-settings', { rate: null, source: 'NONE' });
  await sale.scanning.handleScannedBarcode('111');
  await sale.scanning.handleScannedBarcode('555');
  expect(sale.cart.cartItemCount()).toBe(1);
  expect(sale.scanning.message.text()).toContain('لا يوجد سعر صرف');
  expect(sale.prices.retailPriceLabel(sale.catalogue.product(5)!)).toBe('$100.00');

  // A first rate does not wait for the cart to empty, unlike a changed one. The total is 8,000 +
  // 100 × 15,000 = 1,508,000.
  await answer(api, 'GET /exchange-rate-settings', { rate: 15_000, source: 'SETTING' });
  await sale.scanning.handleScannedBarcode('555');
  expect(sale.prices.calculateTotal()).toBe(1_508_000);
});

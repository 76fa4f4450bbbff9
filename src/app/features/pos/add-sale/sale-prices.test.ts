/*
 * Checks how a line gets its price, how the price field shows it and what margin it gives. Amounts
 * pass between the shop's currency and the displayed one, and the cases pin down where rounding
 * may and may not happen. Unless a case sets a rate, a dollar is 15,000 pounds.
 */
import { addLine, goods, openSale } from './testing/open-sale';

const inPounds = {
  name: 'bag',
  conversionFactor: 2,
  retailPrice: 30_000,
  priceCurrency: 'SYP',
} as const;

// 100 / 15,000 is 0.006667 dollars; rounded to a cent it would come back as 150 pounds.
it.each([
  ['a price in coins', 4500, 0.3],
  ['less than a cent', 100, 0.006667],
  ['a price that coins do not meet', 50_000, 3.333333],
])('shows %s so that it comes back as it was', async (_, price, shown) => {
  const products = [goods({ id: 1, price })];
  const { sale } = await openSale({ products, base: 'SYP', display: 'USD' });
  const line = addLine(sale, 1);
  expect(sale.prices.shownPrice(line)).toBe(shown);
  expect(sale.prices.getEffectivePrice(line)).toBe(price);
});

it('asks the 500 pounds that were typed, though it keeps them in dollars', async () => {
  const products = [goods({ id: 1, price: 0.035714 })];
  const { sale } = await openSale({ products, display: 'SYP', rate: 14_000 });
  // 0.035714 x 14,000 is 499.996, which the field must not show.
  expect(sale.prices.shownPrice(addLine(sale, 1))).toBe(500);
});

it('takes a price of its own over the list, and the list over the retail price', async () => {
  const { sale } = await openSale({
    products: [goods({ id: 1, price: 5, packagings: [inPounds] })],
  });
  const { id } = addLine(sale, 1);
  const price = () => sale.prices.getEffectivePrice(sale.cart.line(id)!);
  expect(price()).toBe(5);
  sale.cart.set({ priceListPriceMap: new Map([[10, { price: 60_000, currency: 'SYP' }]]) });
  expect(price()).toBe(4);
  sale.lines.typePrice(id, 3);
  expect(price()).toBe(3);
  sale.lines.typePrice(id, 0);
  // A typed 0 counts as no price of its own, so the list applies again.
  expect(price()).toBe(4);
  sale.lines.onPackagingChange(id, 11);
  // The list has no price for packaging 11, so its retail price does: 30,000 / 15,000 = 2.
  expect(price()).toBe(2);
});

it('forgets a typed price that is the catalogue price', async () => {
  const { sale } = await openSale({ products: [goods({ id: 1, price: 5 })] });
  const { id } = addLine(sale, 1);
  sale.lines.typePrice(id, 5);
  sale.lines.commitPrice(id);
  expect(sale.cart.line(id)!.sellingPriceOverride).toBeNull();
});

// The bag holds 2 pieces, so it costs 2 x 0.80 = 1.60 and sells at 2: 0.40 / 1.60 is 25 percent.
// 12,000 pounds a piece comes to the same cost.
it.each([
  ['on the cost of the packaging', { costPrice: 0.8 }, '25.0'],
  ['on a cost in another currency', { costPrice: 12_000, pricingCurrency: 'SYP' } as const, '25.0'],
  ['without a cost', { costPrice: 0 }, '—'],
])('margin %s', async (_, fields, expected) => {
  const { sale } = await openSale({
    products: [goods({ id: 1, packagings: [inPounds], ...fields })],
  });
  const { id } = addLine(sale, 1, { sellingPriceOverride: 9 });
  sale.lines.onPackagingChange(id, 11);
  expect(sale.prices.getItemMargin(sale.cart.line(id)!)).toBe(expected);
});

/*
 * Checks the arithmetic of a sale correction through its public setters and the request it builds.
 * Each test opens a sale, mostly one at 14000 pounds to the dollar, changes it as a user would,
 * and reads the derived total, payment and shortfall. Recorded prices are in the base currency,
 * while totals and payments are in the sale's own.
 */
import { TestBed } from '@angular/core/testing';

import { CurrencyService } from '../../../core/money/currency.service';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import type { Sale, SaleItem } from '../../../core/records/sales';
import type { CurrencyCode } from '../../../core/records/values';
import { SaleEdit } from './sale-edit';

const line = (priceAtSale: number, quantity = 1, more: Partial<SaleItem> = {}) =>
  ({ id: 1, productId: 5, quantity, priceAtSale, ...more }) as SaleItem;

/** Paid in full, in the other currency than the base, unless said. */
function open(change: Partial<Sale> = {}, base: CurrencyCode = 'USD', decimals = {}) {
  const currency = TestBed.inject(CurrencyService);
  currency.initFromConfig(base, true, decimals);
  // The payment defaults to this same total, so a changed total alone still leaves the sale paid
  // in full, and its payment then follows the lines.
  const total = change.totalAmount ?? 14000;
  const sale = {
    id: 9,
    currencyMode: 'SYP',
    currencyRate: 14000,
    totalAmount: total,
    paidAmountDisplay: total,
    discountType: 'NONE',
    items: [line(1)],
    ...change,
  } as Sale;
  return new SaleEdit(sale, currency);
}

/** 10,000 of 14,000 pounds were paid, and the rest was a discount. */
const forgiven = {
  ...{ totalAmount: 10000, baseAmount: 0.714286, settlementDiscountAmount: 0.285714 },
  paidAmountDisplay: 10000,
};

describe('correcting a sale', () => {
  it('adds up what was typed over a sale that others have changed meanwhile', () => {
    const before = open();
    const now = open({ items: [line(1, 2)], totalAmount: 28000 });
    // The old line with one piece is now compared with the two pieces sold meanwhile. It counts as
    // touched, so the recorded 28000 gives way to 1 × 14000, and the payment follows.
    now.take({ lines: before.lines() });
    expect([now.total(), now.paidAmount()]).toEqual([14000, 14000]);
  });

  it('ends at the same amounts however the rate is typed', () => {
    const edit = open({
      items: [line(0.333333, 3), line(2, 1, { id: 2, editLocked: true })],
      discountType: 'FIXED',
      discountValue: 700,
      totalAmount: 41299.99,
      paidAmountDisplay: 20000,
    });
    // Each good step revalues all amounts from their base worth, not from the previous figure, so
    // rounding does not pile up. The null leaves the rate at 145.
    for (const typed of [1, 14, 145, null, 1450, 14500]) edit.setRate(typed);
    const [price] = edit.lines().map(({ price }) => edit.amounts.shown(price!));
    expect(price).toBe(4833.33);
    expect(edit.discountValue()).toBe(725);
    // 3 × 4833.3285 plus the locked 29000 is 43499.9855; less the discount of 725 that leaves
    // 42774.9855, rounded once at the end. Adding up the shown 4833.33 would give 42774.99 only by
    // luck of the cents.
    expect(edit.total()).toBe(42774.99);
    expect(edit.paidAmount()).toBe(20714.29);
    expect(edit.request().currencyRate).toBe(14500);
  });

  it.each([null, 0, -3])('keeps the last good rate while the field holds %s', (rate) => {
    const edit = open();
    edit.setRate(rate);
    // The field keeps the bad input, while the total is still reckoned at 14000.
    expect([edit.amounts.isRateGood(), edit.total()]).toEqual([false, 14000]);
  });

  it('sends untouched prices as they were recorded, and adds up with all their decimals', () => {
    const items = [line(5000, 3), line(5000, 3, { id: 2, editLocked: true })];
    const edit = open({ currencyMode: 'USD', currencyRate: 15000, items, totalAmount: 2 }, 'SYP');
    // 5000 pounds at 15000 are a third of a dollar. The field shows 0.33, but six pieces add up to
    // 2 and not 1.98.
    expect(edit.amounts.shown(edit.lines()[0]!.price!)).toBe(0.33);
    expect([edit.computedTotal(), edit.linesTouched()]).toEqual([2, false]);
    // Typed over with the same figure.
    edit.setPrice(edit.lines()[0]!, 0.4);
    expect(edit.linesTouched()).toBe(true);
    // 0.33 is what the recorded price shows as, so the recorded 5000 is put back instead of 0.33 ×
    // 15000 = 4950.
    edit.setPrice(edit.lines()[0]!, 0.33);
    expect(edit.linesTouched()).toBe(false);
    expect(edit.request().items.map(({ unitPrice }) => unitPrice)).toEqual([5000, 5000]);
  });

  it('leaves a total alone that was rounded at the till, until goods change', () => {
    const edit = open({ items: [line(1.0249)], totalAmount: 14350 });
    // The lines come to 14348.6, yet the recorded 14350 stands while nothing is touched. The
    // difference is not the user's rounding, so that stays 0.
    expect([edit.total(), edit.shortfall(), edit.rounding()]).toEqual([14350, 0, 0]);
    edit.setQuantity(edit.lines()[0]!, 2);
    // 2 × 14348.6; the rounding at the till is not carried over.
    expect([edit.total(), edit.paidAmount(), edit.shortfall()]).toEqual([28697.2, 28697.2, 0]);
  });

  it.each([
    ['what is paid in full stays so', {}, null, 28000, 0],
    ['part of it was paid', { paidAmountDisplay: 10000 }, null, 10000, 18000],
    ['less was typed', {}, 12000, 12000, 16000],
    ['the rest had been forgiven', forgiven, null, 10000, 18000],
  ])('a second piece: %s', (_, sale, typed, paid, shortfall) => {
    const edit = open(sale);
    if (typed) edit.setPaidAmount(typed);
    edit.setQuantity(edit.lines()[0]!, 2);
    // The total is 28000 in each case. A payment that differs from the old total stays fixed, so
    // the shortfall takes up the change. The forgiven sale counts as partly paid, because its
    // 10000 is held against the 14000 before the discount.
    expect([edit.paidAmount(), edit.shortfall()]).toEqual([paid, shortfall]);
  });

  it('says what is paid too much once the total falls below what was typed', () => {
    const edit = open({ items: [line(1, 2)], totalAmount: 28000 });
    edit.setPaidAmount(20000);
    expect([edit.shortfall(), edit.surplus()]).toEqual([8000, 0]);
    // The total drops to 14000 while the typed 20000 stays, so the shortfall stops at 0 and the
    // other 6000 become surplus.
    edit.setQuantity(edit.lines()[0]!, 1);
    expect([edit.shortfall(), edit.surplus()]).toEqual([0, 6000]);
  });

  it('asks nothing more of a client for what was written off', () => {
    const unpaid = { totalAmount: 28000, paidAmountDisplay: 0, writtenOffAmount: 2 };
    const edit = open({ items: [line(1, 2)], ...unpaid });
    const shortfallOf = (quantity: number) => {
      edit.setQuantity(edit.lines()[0]!, quantity);
      return edit.shortfall();
    };
    // 2 dollars written off are 28000 pounds. One piece would leave minus 14000, which is held at
    // 0; three pieces cost 42000 and leave 14000.
    expect([2, 1, 3].map(shortfallOf)).toEqual([0, 0, 14000]);
  });

  it('shows what is short where it was forgiven, since it may be owed after all', () => {
    const edit = open(forgiven);
    expect([edit.total(), edit.paidAmount(), edit.shortfall()]).toEqual([14000, 10000, 4000]);
    // The total before the discount is recorded, not rounded by the user, so it is not sent as a
    // charge.
    expect(edit.request().amountToCharge).toBeUndefined();
  });

  it('charges what the user rounds, and says by how much', () => {
    const edit = open({ items: [line(1.01)], totalAmount: 14140 });
    edit.setAmountToCharge(14100);
    expect([edit.total(), edit.rounding(), edit.request().amountToCharge]).toEqual([
      14100, -40, 14100,
    ]);
    // Clearing the charge brings back the total of the lines, which has no hidden decimals and so
    // needs no charge in the request.
    edit.setAmountToCharge(null);
    expect([edit.total(), edit.request().amountToCharge]).toEqual([14140, undefined]);
  });

  it('charges whole pounds where the shop shows no others', () => {
    const edit = open({ items: [line(1.00003)], totalAmount: 14000 }, 'USD', { SYP: 0 });
    // The lines come to 14000.42, but an untouched sale keeps its recorded total and sends no
    // charge.
    expect(edit.request().amountToCharge).toBeUndefined();
    edit.setQuantity(edit.lines()[0]!, 2);
    // Two pieces are 28000.84, shown as 28001. As that differs from the total at two decimals, the
    // whole figure is sent along.
    expect(edit.request()).toMatchObject({ paidAmount: 28001, amountToCharge: 28001 });
  });

  it.each([
    ['PERCENTAGE', 10, 12600],
    ['FIXED', 99999, 0],
    ['FIXED', -5, 14000],
  ] as const)('a discount of %s %s leaves %s', (type, value, total) => {
    const edit = open();
    edit.setDiscountType(type);
    edit.setDiscountValue(value);
    // 10 percent of 14000 is 1400. A fixed discount is capped at the subtotal, and a negative one
    // counts as 0.
    expect(edit.total()).toBe(total);
  });

  it('adds a product in its usual packaging, and is not complete before', () => {
    const edit = open();
    edit.addLine();
    // The new line starts with quantity 1 and price 0, but without a product.
    expect(edit.areLinesComplete()).toBe(false);
    const tea = {
      id: 8,
      packagings: [
        { id: 80, conversionFactor: 1, isDefault: false, retailPrice: 1 },
        { id: 81, conversionFactor: 6, isDefault: true, retailPrice: 5 },
      ],
    } as ProductLookupItem;
    edit.selectProductForLine(edit.lines()[1]!, tea);
    expect(edit.areLinesComplete()).toBe(true);
    // There is no id, since the line was not sold before; the price is that of the default
    // packaging, not of the first one.
    expect(edit.request().items[1]).toEqual({
      productId: 8,
      packagingId: 81,
      quantity: 1,
      unitPrice: 5,
    });
    // 1 and 5 dollars at 14000.
    expect(edit.total()).toBe(84000);
  });
});

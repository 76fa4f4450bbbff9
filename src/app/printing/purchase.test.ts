/*
 * Renders sample purchases on the roll and on the A4 page and compares the printed text of the
 * two. A table of cases holds both papers to one list of totals. Further tests cover the statement
 * of extra costs, its absence on returns, and the Arabic wording of the supplier's balance.
 */
import type { Purchase } from '../core/records/purchases';
import { buildPurchaseA4Html } from './purchase-invoice';
import { buildPurchaseHtml } from './purchase-receipt';
import { printed } from './testing/printed';
import { samplePurchase, samplePurchaseItem } from './testing/sample-purchase';
import { sampleFrame } from './testing/sample-shop';

const frame = sampleFrame('en');
const receipt = (purchase: Purchase) => buildPurchaseHtml(frame, purchase, 72, null);
const invoice = (purchase: Purchase) => buildPurchaseA4Html(frame, purchase, null);

/**
 * The page selector also matches the totals of the cost statement, because both tables use the
 * same class. The roll selector likewise picks up the extra cost rows.
 */
const totalsOn = {
  roll: (purchase: Purchase) => printed(receipt(purchase), '.r-totals-row, .r-total-row'),
  page: (purchase: Purchase) => printed(invoice(purchase), '.iv-totals tr'),
};

// In the pounds case the reduction of 10 is a base amount, worth 150,000 at a rate of 15,000. The
// debt is thus 2,250,000 - 600,000 - 150,000 = 1,500,000.
it.each<[string, Purchase, string[]]>([
  [
    'on account',
    samplePurchase(),
    [
      'Discount -$5.00',
      'Rounding -$1.00',
      'Grand Total $150.00',
      'Paid $40.00',
      'Remaining / Debt $110.00',
    ],
  ],
  [
    'in pounds, some of it sent back since',
    samplePurchase({
      currencyMode: 'SYP',
      currencyRate: 15000,
      totalAmount: 2_250_000,
      paidAmountDisplayTotal: 600_000,
      returnedDebtReduction: 10,
      discountAmount: 0,
      roundingAmount: 0,
    }),
    ['Grand Total SYP 2,250,000', 'Paid SYP 600,000', 'Remaining / Debt SYP 1,500,000'],
  ],
  [
    'sent back, partly for cash',
    samplePurchase({ type: 'RETURN' }),
    ['Total returned $150.00', 'Refunded in cash $40.00', 'Credited to account $110.00'],
  ],
])('a purchase %s comes to the same on both papers', (_, purchase, expected) => {
  // Only the roll prints a subtotal, and only for a purchase, so it is dropped before the
  // comparison; a return keeps its first row.
  const [first, ...rest] = totalsOn.roll(purchase);
  expect(first.startsWith('Subtotal') ? rest : [first, ...rest]).toEqual(expected);
  expect(totalsOn.page(purchase)).toEqual(expected);
});

describe('the real cost of goods', () => {
  // Ten pieces bought at 2 with a landed cost of 2.6 print as 200 and 260 each at a rate of 100,
  // and as 2,600 together. The extra costs are given in pounds and stay 500 and 100.
  const withTransport = samplePurchase({
    items: [samplePurchaseItem({ quantity: 10, costPerItem: 2, landedCostPerItem: 2.6 })],
    currencyMode: 'SYP',
    currencyRate: 100,
    paymentStatus: 'PAID',
    extraCosts: [
      { label: 'Transport', amount: 500 },
      { label: 'Customs', amount: 100 },
    ],
    extraCostsAmountDisplay: 600,
  });

  it('is told on both papers', () => {
    // The cost statement ends the roll's totals, so its rows are the last three.
    expect(totalsOn.roll(withTransport).slice(-3)).toEqual([
      'Transport SYP 500',
      'Customs SYP 100',
      'Total extra costs SYP 600',
    ]);
    expect(printed(receipt(withTransport), '.r-item-row').at(-1)).toBe('Real unit cost SYP 260');
    // Leaving out the totals body keeps the item cells; the last three are purchase cost, landed
    // cost and line total.
    expect(printed(invoice(withTransport), '.iv-costs tbody:not(.iv-totals) td').slice(-3)).toEqual(
      ['SYP 200', 'SYP 260', 'SYP 2,600'],
    );
    expect(totalsOn.page(withTransport).at(-1)).toBe('Full cost of the goods SYP 2,600');
  });

  it('is no matter of goods that went back', () => {
    const sentBack: Purchase = { ...withTransport, type: 'RETURN' };
    // Joining both papers lets one check cover them, although the record still carries its extra
    // costs.
    expect(receipt(sentBack) + invoice(sentBack)).not.toContain('Transport');
  });
});

// Today's balance of -30 is passed in, and the last expected tag differs from the two before it.
it('says in Arabic that the shop owes the supplier, not the other way round', () => {
  const page = buildPurchaseA4Html(sampleFrame('ar'), samplePurchase(), null, 210, -30);
  expect(printed(page, '.iv-tag')).toEqual(['له', 'له', 'عليه']);
});

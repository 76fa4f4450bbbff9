/*
 * Builds A4 invoices from sample sales and compares the printed text of chosen rows with the exact
 * wording expected. The cases cover the closing totals, the lines on the client's account and the
 * banners that mark a sale's state. Each case lays a few changed fields over the same sample sale,
 * so a field that a case leaves out keeps its sample value.
 */
import type { Sale } from '../core/records/sales';
import { buildSaleA4Html } from './sale-invoice';
import { printed } from './testing/printed';
import { sampleFrame, sampleSale } from './testing/sample-shop';

const invoice = (sale: Partial<Sale> = {}, balanceToday: number | null = null) =>
  buildSaleA4Html(sampleFrame('en'), sampleSale(sale), {}, null, balanceToday);

// The sample sale leaves 33.00 - 20.00 = 13.00 owed. Setting discount and rounding to 0 takes
// their rows away, and a return with nothing paid out is credited in full.
it.each<[string, Partial<Sale>, string[]]>([
  [
    'on credit',
    {},
    [
      'Discount -$1.00',
      'Rounding -$0.20',
      'Total $33.00',
      'Paid $20.00',
      'Remaining / Debt $13.00',
    ],
  ],
  [
    'paid',
    { paymentStatus: 'PAID', discountAmount: 0, roundingAmount: 0 },
    ['Total $33.00', 'Paid Fully paid'],
  ],
  [
    'returned for credit',
    { type: 'RETURN', paidAmount: 0 },
    ['Total returned $33.00', 'Credited to account $33.00'],
  ],
])('closes the table of a sale %s', (_, sale, expected) => {
  expect(printed(invoice(sale), '.iv-totals tr')).toEqual(expected);
});

describe('the client’s account', () => {
  // Cuts the first bracketed part from each line, so that the cases compare label and amount
  // alone.
  const summary = (sale: Partial<Sale>, balanceToday: number | null = null) =>
    printed(invoice(sale, balanceToday), '.iv-account-line').map((line) =>
      line.replace(/ \([^)]+\)/, ''),
    );

  // A balance of 2 in the base currency at a rate of 15,000 prints as SYP 30,000. The cancelled
  // sale expects no lines although a balance of 90 is passed in.
  it.each<[string, Partial<Sale>, number | null, string[]]>([
    [
      'owed all along',
      { clientBalanceBefore: 120, clientBalanceAfter: 150 },
      90,
      [
        'Previous balance $120.00 due',
        'Balance after this invoice $150.00 due',
        'Account balance $90.00 due',
      ],
    ],
    [
      'ahead, and settled since',
      { clientBalanceBefore: -20, clientBalanceAfter: 0 },
      null,
      ['Previous balance $20.00 credit', 'Balance after this invoice $0.00 Settled'],
    ],
    ['never in debt', { clientBalanceBefore: 0, clientBalanceAfter: 0 }, 0, []],
    [
      'known only as it stands today, in pounds at the sale’s own rate',
      {
        clientBalanceBefore: null,
        clientBalanceAfter: null,
        currencyMode: 'SYP',
        currencyRate: 15000,
      },
      2,
      ['Account balance SYP 30,000 due'],
    ],
    ['of a cancelled sale', { status: 'CANCELLED' }, 90, []],
  ])('%s', (_, sale, balanceToday, expected) => {
    expect(summary(sale, balanceToday)).toEqual(expected);
  });
});

// 32.995 out of 33.00 counts as everything returned and 0.00005 as nothing. A cancelled sale shows
// its own banner instead of the returned one.
it.each<[string, Partial<Sale>, string[]]>([
  ['all goods back', { returnedAmount: 32.995 }, ['RETURNED']],
  ['some goods back', { returnedAmount: 10 }, ['PARTLY RETURNED']],
  ['nothing to speak of', { returnedAmount: 0.00005 }, []],
  ['cancelled', { returnedAmount: 33, status: 'CANCELLED' }, ['CANCELLED']],
  ['a return itself', { returnedAmount: 33, type: 'RETURN' }, []],
])('marks the state of a sale: %s', (_, sale, expected) => {
  // A banner may go on after a dash; the part before it names the state.
  expect(printed(invoice(sale), '.iv-banner').map((text) => text.split(' — ')[0])).toEqual(
    expected,
  );
});

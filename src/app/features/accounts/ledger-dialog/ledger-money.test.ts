/*
 * Table-driven checks of the ledger's money rules, with small figures that can be followed by
 * hand. Standings, invoices and exchanges come from shared builders, and each row changes one
 * circumstance: the display currency, the rate, the base currency or the amount paid. The tests
 * follow a balance from how it is shown, through the forecast of a payment and the difference that
 * rates leave, to the correction that clears it. The cases share no state that changes, so their
 * order does not matter.
 */
import type { Payment } from '../../../core/records/accounts';
import type { Purchase } from '../../../core/records/purchases';
import type { Sale } from '../../../core/records/sales';
import {
  changeToTarget,
  correctionToZero,
  type Exchange,
  forecastPayment,
  isExpectedResidue,
  isLargeFxDiff,
  isPureFxResidual,
  type LinkedInvoice,
  linkedInvoiceOf,
  paymentNotes,
  paymentsWithin,
  sharedInvoiceRate,
  signedBalance,
  type Standing,
  towardZero,
} from './ledger-money';
import { exchange, invoice, owes } from './testing/owed';

/** A dollar, and 150 pounds that are kept at another one. */
const inBoth: Standing = {
  ...owes(2, undefined, true),
  balanceByCurrency: [
    { amount: 1, currencyMode: 'USD' },
    { amount: 150, currencyMode: 'SYP' },
  ],
};

// Pounds kept as pounds come back untouched: 300, not 2 × 160 = 320. The mixed balance adds its
// parts, 1 × 160 + 150 = 310. A base balance of 0.004 rounds to nothing first, so it gives 0 and
// not 0.64 pounds.
it.each([
  ['in its own currency', owes(2, [300, 'SYP']), exchange('SYP', 160), 300],
  ['in the other currency at today’s rate', owes(2, [300, 'SYP']), exchange('USD', 160), 2],
  ['that arose in both currencies', inBoth, exchange('SYP', 160), 310],
  ['that is a credit', owes(-2), exchange('SYP', 160), -320],
  ['that rounds to nothing', owes(0.004), exchange('SYP', 160), 0],
  ['with pounds as base', owes(3000, [20, 'USD']), exchange('USD', 160, 'SYP'), 20],
])('shows a balance %s', (_, standing, at, shown) => {
  expect(signedBalance(standing, at)).toBe(shown);
});

// Goods returned and debt forgiven both reduce what is open, as in 100 - 60 - 30 = 10. Paying 110
// on 100 stops at 0 instead of going negative, and a record without a base amount falls back to
// its total.
it.each([
  ['returned goods', { baseAmount: 100, paidAmount: 60, returnedDebtReduction: 30 }, 10],
  ['what was forgiven', { baseAmount: 100, paidAmount: 60, writtenOffAmount: 40 }, 0],
  ['more than it came to', { baseAmount: 100, paidAmount: 110 }, 0],
  ['nothing, in an old record', { totalAmount: 70 }, 70],
])('leaves open on an invoice what is left after %s', (_, record, remaining) => {
  expect(linkedInvoiceOf(record as Sale | Purchase).remaining).toBe(remaining);
});

describe('a payment of one invoice', () => {
  const [pounds, dollars] = [invoice(1, 2, 'SYP', 150), invoice(1, 2, 'USD')];
  // The invoice stands for 300 pounds, or 2 dollars at 150. Paid at 151, those pounds are worth
  // 1.986755 dollars, so 0.013245 is left; at 149 they are worth 2.013423 and the gap turns
  // negative. A gap is foretold only when the amount clears the invoice, so 299 gives null. Paying
  // 301 is no overpayment because the account owes 7500 pounds in all; 7501 is. With pounds as
  // base, 2 dollars at 160 bring in 320 against 300, hence -20.
  it.each<[string, LinkedInvoice, Exchange, number, object]>([
    ['at its own rate', pounds, exchange('SYP', 150), 300, { linkedSaleFxGap: null }],
    ['at a higher rate', pounds, exchange('SYP', 151), 300, { linkedSaleFxGap: 0.013245 }],
    ['at a lower rate', pounds, exchange('SYP', 149), 300, { linkedSaleFxGap: -0.013423 }],
    [
      'in part',
      pounds,
      exchange('SYP', 151),
      299,
      { clearsLinkedSale: false, linkedSaleFxGap: null },
    ],
    [
      'in the other currency',
      pounds,
      exchange('USD', 151),
      2,
      { clearsLinkedSale: true, linkedSaleFxGap: null },
    ],
    [
      'of dollars in pounds',
      dollars,
      exchange('SYP', 151),
      302,
      { clearsLinkedSale: true, linkedSaleFxGap: null },
    ],
    ['and of others', pounds, exchange('SYP', 150), 301, { isOverpayment: false }],
    ['with too much', pounds, exchange('SYP', 150), 7501, { isOverpayment: true }],
    [
      'with pounds as base',
      invoice(1, 300, 'USD', 150),
      exchange('USD', 160, 'SYP'),
      2,
      { linkedSaleFxGap: -20 },
    ],
  ])('%s', (_, linked, at, amount, expected) => {
    // With no locked rate the payment is converted at the exchange's own rate, which is what opens
    // the gap.
    const forecast = forecastPayment({ amount, lockedRate: null }, owes(50), linked, at);
    expect(forecast).toMatchObject(expected);
  });
});

describe('a payment on the account', () => {
  const debt = owes(2, [300, 'SYP']);
  // Paying all 300 pounds takes 300 / 160 = 1.875 off a base balance of 2 and leaves 0.125; at 120
  // it takes 2.5 and leaves -0.5. A mixed balance has no single currency of its own, so no
  // residual is foretold. The credit row matches in size, since the amount owed is compared
  // without its sign, yet only a positive balance can leave a residual.
  it.each<[string, Standing, Exchange, number, object]>([
    [
      'of all at a higher rate',
      debt,
      exchange('SYP', 160),
      300,
      { predictedFxResidualAfterPayment: 0.125 },
    ],
    [
      'of all at a lower rate',
      debt,
      exchange('SYP', 120),
      300,
      { predictedFxResidualAfterPayment: -0.5 },
    ],
    [
      'of all at the same rate',
      debt,
      exchange('SYP', 150),
      300,
      { clearsDebt: true, predictedFxResidualAfterPayment: null },
    ],
    ['in part', debt, exchange('SYP', 160), 160, { predictedFxResidualAfterPayment: null }],
    [
      'of an account in both currencies',
      owes(2, undefined, true),
      exchange('SYP', 160),
      320,
      { clearsDebt: true, predictedFxResidualAfterPayment: null },
    ],
    [
      'as large as a credit',
      owes(-20),
      exchange('USD', 160),
      20,
      { predictedFxResidualAfterPayment: null },
    ],
    ['of too much', debt, exchange('SYP', 150), 450, { isOverpayment: true }],
  ])('%s', (_, standing, at, amount, expected) => {
    const forecast = forecastPayment({ amount, lockedRate: null }, standing, null, at);
    expect(forecast).toMatchObject(expected);
  });
});

// Rates 0.00005 apart count as one, and the first invoice's is returned. An empty list passes the
// comparison of rates trivially, so it is the absent first rate that makes the result null.
it.each([
  ['alike', [invoice(1, 2, 'SYP', 100), invoice(2, 4, 'SYP', 100.00005)], 'SYP', 100],
  ['at two rates', [invoice(1, 2, 'SYP', 100), invoice(2, 4, 'SYP', 101)], 'SYP', null],
  ['in another currency', [invoice(1, 2, 'SYP', 100)], 'USD', null],
  ['in the base currency', [invoice(1, 2, 'USD', 1)], 'USD', null],
  ['without a rate', [invoice(1, 2, 'SYP', null)], 'SYP', null],
  ['none at all', [], 'SYP', null],
] as const)('shares the rate of open invoices %s', (_, invoices, display, rate) => {
  expect(sharedInvoiceRate(invoices, exchange(display, 110))?.rate ?? null).toBe(rate);
});

// A rate equal to the live one adds no remark, and when no part is left the note is undefined
// rather than an empty string.
it.each([
  [' cash ', 57, null, '[Sale #57] cash'],
  ['', null, 150, '[Priced at invoice rate 150, live rate 155]'],
  ['ref 9', 12, 150.5, '[Sale #12] [Priced at invoice rate 150.5, live rate 155] ref 9'],
  ['', null, 155, undefined],
])('notes "%s" for invoice %s at rate %s', (notes, invoiceId, invoiceRate, text) => {
  expect(paymentNotes(notes, invoiceId, invoiceRate, 155)).toBe(text);
});

// The tolerance of 0.05 dollars becomes 7 pounds at 140, so 67 against 60 still passes and 68 does
// not. A difference exactly at the limit counts as expected; rounding before the comparison keeps
// floating-point noise from rejecting it.
it.each([
  ['as foretold', 0.42, 0.42, 'USD', true],
  ['a little off', 0.47, 0.42, 'USD', true],
  ['with a sale made meanwhile', 7.42, 0.42, 'USD', false],
  ['a little off in pounds', 67, 60, 'SYP', true],
  ['far off in pounds', 68, 60, 'SYP', false],
] as const)('settles what the rates have left: %s', (_, residue, predicted, base, isExpected) => {
  expect(isExpectedResidue(residue, predicted, exchange(base, 140, base))).toBe(isExpected);
});

it('tells what the rates have left from a debt', () => {
  const at = exchange('USD', 140);
  const isPure = (standing: Standing) => isPureFxResidual(standing, at);
  // A native amount must be below 0.01, so exactly 0.01 is still a debt. A standing without a
  // native balance never qualifies, nor does one whose base balance rounds to zero.
  expect(isPure(owes(0.3, [0.004, 'SYP']))).toBe(true);
  expect(isPure(owes(0.3, [0.01, 'SYP']))).toBe(false);
  expect(isPure(owes(0.3))).toBe(false);
  expect(isPure(owes(0.004, [0, 'SYP']))).toBe(false);
  const withTotal = (totalAmount: number) => ({ ...invoice(1, 0), totalAmount });
  // The limit is one percent of the invoice total: 3 is within 10 for a total of 1000 but beyond 2
  // for 200. Without an invoice the limit is a flat 2.
  expect([withTotal(1000), withTotal(200), null].map((linked) => isLargeFxDiff(3, linked))).toEqual(
    [false, true, true],
  );
});

it.each([
  [100, 80, -20],
  [100, 130, 30],
  [100, -10, -110],
  [100, 100.004, null],
])('makes a balance of %s into %s', (balance, target, change) => {
  expect(changeToTarget(balance, target)).toBe(change);
});

// Payments are taken in list order: 25 leaves 15 of the credit, 30 is skipped as too large, 10
// belongs to a sale, and the last 15 fits exactly.
it('gives back no more than the credit', () => {
  const payment = (id: number, baseAmount: number, saleId: number | null = null) =>
    ({ id, baseAmount, saleId, purchaseId: null, status: 'ACTIVE' }) as Payment;
  const payments = [payment(1, 25), payment(2, 30), payment(3, 10, 41), payment(4, 15)];
  expect(paymentsWithin(40, payments).map(({ id }) => id)).toEqual([1, 4]);
});

// The rate is derived from the two balances, 300 / 2 = 150 pounds per dollar whichever is the
// base, and amounts lose their sign. A mixed balance, or a native one of zero, is corrected in the
// base currency at rate 1.
it.each([
  [
    'in its own currency',
    owes(-2, [-300, 'SYP']),
    'USD',
    { amount: 300, currencyMode: 'SYP', currencyRate: 150 },
  ],
  [
    'with pounds as base',
    owes(300, [2, 'USD']),
    'SYP',
    { amount: 2, currencyMode: 'USD', currencyRate: 150 },
  ],
  [
    'that arose in both',
    owes(2, [300, 'SYP'], true),
    'USD',
    { amount: 2, currencyMode: 'USD', currencyRate: 1 },
  ],
  [
    'that only the rates have left',
    owes(0.42, [0, 'SYP']),
    'USD',
    { amount: 0.42, currencyMode: 'USD', currencyRate: 1 },
  ],
  ['that is none', owes(0.00004), 'USD', null],
] as const)('corrects a balance %s to exactly zero', (_, standing, base, correction) => {
  expect(correctionToZero(standing, base)).toEqual(correction);
});

it('lowers and raises balances the opposite way on the two kinds of account', () => {
  expect([towardZero('CLIENT', 5), towardZero('CLIENT', -5)]).toEqual(['CREDIT', 'DEBIT']);
  expect([towardZero('SUPPLIER', 5), towardZero('SUPPLIER', -5)]).toEqual(['DEBIT', 'CREDIT']);
});

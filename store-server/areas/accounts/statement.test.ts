/*
 * Plays sales, payments, returns and cancellations through the shop's API and checks the detailed
 * client statement that results. `openShopWithAccount` ties the calls to one client, so that a
 * test reads as a dated story followed by requests for a period. Documents are numbered in the
 * order in which they are made, so the ids in paths and in expected texts depend on the order of
 * the calls. Each statement fetched through the helper must first pass `expectToAddUp`.
 */
import { expect, it } from 'vitest';

import type { DetailedStatement, StatementMovement } from '../../../src/app/core/records/accounts';
import type { SaleRequest } from '../../../src/app/core/records/sales';
import { aSale, openShop } from '../../support/sales.ts';

async function openShopWithAccount() {
  const shop = await openShop();
  const { admin, layla, line } = shop;
  // One piece costs 5 dollars, so `sell(4, 6, day)` is a sale of 20 with 6 paid at the counter.
  const sell = (quantity: number, paid: number, day: string, change: Partial<SaleRequest> = {}) =>
    admin.post(
      '/sales',
      aSale([{ ...line, quantity }], paid, {
        clientId: layla.id,
        saleDate: `${day}T10:00:00`,
        ...change,
      }),
    );
  // `change` is spread last, so it can replace the currency and rate, or tie the payment to one
  // invoice by `saleId`. Without that the payment is spread over open sales: 22 becomes 10 for
  // sale 1 and 12 for sale 2.
  const pay = (totalAmount: number, day: string, change: object = {}) =>
    admin.post('/payments', {
      ...{ totalAmount, currencyMode: 'USD', currencyRate: 1, type: 'IN', clientId: layla.id },
      ...{ paymentDate: `${day}T12:00:00`, ...change },
    });
  const statement = async (startDate: string, endDate: string, includeCancelled = false) => {
    const made: DetailedStatement = await admin.get(
      `/reports/client-statement/detailed?clientId=${layla.id}&startDate=${startDate}` +
        `&endDate=${endDate}&includeCancelled=${includeCancelled}&fullItems=false`,
    );
    expectToAddUp(made);
    return made;
  };
  return { ...shop, sell, pay, statement };
}

/** Whatever the figures are, they must explain each other. */
function expectToAddUp({ header, summary, movements, position }: DetailedStatement): void {
  // A cancelled pair has the same debit and credit, so it adds nothing here even when it is
  // listed.
  const net = movements.reduce((total, { debit, credit }) => total + debit - credit, 0);
  expect(header.openingBalance + net).toBeCloseTo(header.closingBalance, 6);
  expect(movements.at(-1)?.runningBalance ?? header.openingBalance).toBe(header.closingBalance);
  const { priorBalance, periodCharges, periodReturns, periodPayments, periodAdjustments } = summary;
  const change = periodCharges - periodReturns - periodPayments + periodAdjustments;
  // Returns and payments are stated as positive sums and must be subtracted; adjustments keep
  // their sign.
  expect(priorBalance + change).toBeCloseTo(summary.closingBalance, 6);
  expect(position.identityHolds).toBe(true);
}

const shortly = ({ kind, documentId, debit, credit }: StatementMovement): string =>
  `${kind} ${documentId}: ${debit - credit}`;

it('explains how a balance came about', async () => {
  const { admin, sell, pay, statement } = await openShopWithAccount();
  await sell(2, 0, '2026-01-01');
  const second = await sell(4, 6, '2026-02-01');
  await sell(1, 2, '2026-02-02');
  // The cancellation takes a document number of its own, which is why the return below is 5 and
  // not 4.
  await admin.post('/sales/3/cancel', { itemIds: [], backdateToOriginal: true });
  await pay(22, '2026-02-11');
  const back = { items: [{ saleItemId: second.items[0].id, quantity: 1 }] };
  // Sale 2 came to 20, of which 6 and 12 are paid. The piece returned is worth 5: 2 clear the rest
  // of the debt and 3 go back in cash.
  await admin.post('/sales/2/return', back);

  // Opening at 10, the period adds 20 and takes off 6 and 22, which leaves 2. The ledger balance
  // is already 0 because it includes the later return.
  const february = await statement('2026-02-01', '2026-02-11');
  expect(february.header).toMatchObject({
    accountName: 'ليلى',
    currency: 'USD',
    openingBalance: 10,
    closingBalance: 2,
    baseClosingBalance: 2,
    multiCurrency: false,
    ledgerBalance: 0,
    ledgerDifference: null,
  });
  // Sale 1 was completed after 41 days and sale 2 after 10, both by the payment of February 11:
  // (41 + 10) / 2 = 25.5.
  expect(february.summary).toMatchObject({
    periodCharges: 20,
    periodReturns: 0,
    periodPayments: 28,
    avgDaysToPay: 25.5,
  });
  expect(february.movements.map(shortly)).toEqual([
    'SALE 2: 20',
    'COUNTER_CASH 2: -6',
    'PAYMENT 1: -22',
  ]);
  expect(february.movements[2]).toMatchObject({
    receiptNumber: '1',
    settledDocumentLabel: null,
    pieces: [
      { label: 'SALE #1', amount: 10 },
      { label: 'SALE #2', amount: 12 },
    ],
  });
  // The 2 paid for the cancelled sale stay listed as a receipt, but are marked neutral and are
  // missing from the 28 above.
  expect(february.payments).toMatchObject([
    { settledDocumentLabels: ['SALE #2'], total: 6, balanceNeutral: false },
    { settledDocumentLabels: ['SALE #3'], total: 2, balanceNeutral: true },
    { settledDocumentLabels: ['SALE #1', 'SALE #2'], total: 22, receiptNumber: '1' },
  ]);

  // Sale 2 now lies before the period, so it counts in the opening balance of 24; the movements
  // bring that down to 0.
  const whole = await statement('2026-02-02', '2999-12-31', true);
  expect(whole.movements.map(shortly)).toEqual([
    'CANCELLED_PAIR 3: 0',
    'PAYMENT 1: -22',
    'RETURN 5: -5',
    'REFUND 5: 3',
  ]);
  expect(whole.openInvoices).toEqual([]);
});

it('keeps what a cancelled sale leaves on the account', async () => {
  const { admin, sell, pay, statement, balanceOf, layla } = await openShopWithAccount();
  const { items } = await sell(4, 0, '2026-01-01');
  await pay(20, '2026-01-02', { saleId: 1 });
  const half = { items: [{ saleItemId: items[0].id, quantity: 2 }] };
  // The sale is fully paid at this point, so the return hands back 10 in cash. Unlinking the
  // payment and cancelling the sale afterwards must not lose that refund.
  await admin.post('/sales/1/return', half);
  await admin.post('/payments/1/unlink');
  await admin.post('/sales/1/cancel', { itemIds: [] });
  const { header, movements } = await statement('2026-01-01', '2999-12-31');
  // The payment of 20 stays as credit and the 10 handed back reduce it, hence -10.
  expect(movements.map(shortly)).toEqual(['PAYMENT 1: -20', 'REFUND 2: 10']);
  expect([header.closingBalance, await balanceOf(layla.id)]).toEqual([-10, -10]);
});

it('keeps it in the currency of the credit that the sale had used up', async () => {
  const { admin, sell, pay, statement, balanceOf, layla } = await openShopWithAccount();
  await pay(700, '2026-01-01');
  // 1400 pounds at 140 are 10 dollars, covered by the dollar credit paid in the day before.
  const { items } = await sell(2, 0, '2026-01-02', { currencyMode: 'SYP', currencyRate: 140 });
  await admin.post('/sales/1/return', { items: [{ saleItemId: items[0].id, quantity: 2 }] });
  await admin.post('/payments/1/cancel', { reason: 'خطأ' });
  await admin.post('/sales/1/cancel', { itemIds: [] });
  const { header, movements } = await statement('2026-01-01', '2999-12-31');
  // With the payment and the sale both cancelled, only the cash handed back is left, and it is
  // owed in dollars although the sale was in pounds.
  expect(movements.map(shortly)).toEqual(['REFUND 2: 10']);
  expect([header.currency, header.closingBalance, await balanceOf(layla.id)]).toEqual([
    'USD',
    10,
    10,
  ]);
});

it('tells in dollars what the rates have made of a payment', async () => {
  const { sell, pay, statement } = await openShopWithAccount();
  await sell(2, 0, '2026-01-01', { currencyMode: 'SYP', currencyRate: 140 });
  await sell(1, 0, '2026-01-02');
  // The 1400 pounds settle sale 1 in full, but at 175 they are worth 8 dollars instead of 10. The
  // missing 2 appear as an adjustment of their own.
  await pay(1400, '2026-01-03', { currencyMode: 'SYP', currencyRate: 175, saleId: 1 });
  const { header, movements, position } = await statement('2026-01-01', '2999-12-31');
  expect(movements.map(shortly)).toEqual([
    'SALE 1: 10',
    'SALE 2: 5',
    'PAYMENT 1: -8',
    'ADJUSTMENT null: -2',
  ]);
  expect(movements.at(-1)).toMatchObject({
    description: 'Realized FX rate difference at settlement',
    settledDocumentLabel: 'SALE #1',
  });
  // An exchange result must not be counted as an unlinked adjustment; what remains is the 5 of
  // sale 2.
  expect([header.closingBalance, position.unlinkedAdjustments]).toEqual([5, 0]);
});

it('states an account kept in pounds in pounds, without exchange differences', async () => {
  const { admin, sell, pay, statement, layla } = await openShopWithAccount();
  const inPounds = { currencyMode: 'SYP' as const, currencyRate: 140 };
  await sell(2, 0, '2026-01-01', inPounds);
  await sell(1, 0, '2026-01-02', inPounds);
  await pay(1400, '2026-02-01', { ...inPounds, currencyRate: 145, saleId: 1 });
  await admin.post(`/clients/${layla.id}/adjustments`, { saleId: 1, type: 'FX_DIFFERENCE' });
  const { header, movements, openInvoices } = await statement('2026-01-02', '2999-12-31');
  expect(header).toMatchObject({
    currency: 'SYP',
    nativeDenominated: true,
    openingBalance: 1400,
    closingBalance: 700,
    baseClosingBalance: 5,
  });
  // The exchange difference exists in dollars alone, so it is no movement here: 1400 + 700 - 1400
  // = 700.
  expect(movements.map(shortly)).toEqual(['SALE 2: 700', 'PAYMENT 1: -1400']);
  expect(openInvoices).toMatchObject([
    { label: 'SALE #2', total: 700, remaining: 700, status: 'UNPAID' },
  ]);

  // A single dollar is enough to make the account mixed, and the whole statement changes to
  // dollars: 5 - 1 = 4.
  await pay(1, '2026-02-02');
  const mixed = await statement('2026-01-01', '2999-12-31');
  expect(mixed.header).toMatchObject({
    currency: 'USD',
    multiCurrency: true,
    nativeDenominated: false,
    closingBalance: 4,
  });
  expect(mixed.movements[0]).toMatchObject({
    debit: 10,
    currencyMode: 'SYP',
    originalAmount: 1400,
  });
});

/*
 * Sends payments through the shop's routes and checks the replies, the records, the sales, the
 * cash and the client's balance. Every test opens its own shop, so sales and receipts can be named
 * by the numbers 1 and 2. Three tests start from the same two debts, and the last one sells in
 * pounds to follow a change of rate.
 */
import { expect, it } from 'vitest';

import type { PaymentRequest } from '../../../src/app/core/records/accounts';
import { aSale, openShop } from '../../support/sales.ts';

/** Layla owes 20 for the sale of 2 January and 30 for that of 1 January. */
async function openShopWithDebts() {
  const shop = await openShop();
  const clientId = shop.layla.id as number;
  // The younger sale is entered first and becomes number 1. Paying the oldest first therefore
  // means paying sale 2 first, which paying in order of number would get wrong.
  for (const [quantity, day] of [
    [4, '2026-01-02'],
    [6, '2026-01-01'],
  ] as const) {
    const change = { clientId, saleDate: `${day}T10:00:00` };
    await shop.admin.post('/sales', aSale([{ ...shop.line, quantity }], 0, change));
  }
  // `change` is spread last, so a test can replace any default, the client included.
  const pay = (totalAmount: number, change: Partial<PaymentRequest> = {}) =>
    shop.admin.post('/payments', {
      totalAmount,
      currencyMode: 'USD',
      currencyRate: 1,
      type: 'IN',
      clientId,
      ...change,
    });
  const client = () => shop.admin.get(`/clients/${clientId}`);
  const paid = async (saleId: number) => (await shop.admin.get(`/sales/${saleId}`)).paidAmount;
  return { ...shop, clientId, pay, client, paid };
}

it('spreads a payment over the open invoices, oldest first, and keeps the rest as credit', async () => {
  const { admin, books, clientId, pay, paid } = await openShopWithDebts();
  const reply = await pay(7070, { currencyMode: 'SYP', currencyRate: 140, notes: 'دفعة' });
  // 7070 pounds at 140 are worth 50.5. The reply gives the whole receipt, but the sale of its
  // first record.
  expect(reply).toMatchObject({
    saleId: 2,
    totalAmount: 7070,
    baseAmount: 50.5,
    balanceAfter: -0.5,
    clientName: 'ليلى',
  });
  // The receipt has three records, so they share a group; the 0.5 left after 30 and 20 gets a
  // record without a sale.
  const receipt = { receiptNumber: '1', paymentGroupId: reply.paymentGroupId, notes: 'دفعة' };
  expect(await admin.get(`/payments/client/${clientId}`)).toMatchObject([
    { ...receipt, saleId: 2, totalAmount: 4200, baseAmount: 30 },
    { ...receipt, saleId: 1, totalAmount: 2800, baseAmount: 20 },
    { ...receipt, saleId: null, totalAmount: 70, baseAmount: 0.5 },
  ]);
  expect([await paid(1), await paid(2)]).toEqual([20, 30]);
  expect(await admin.get(`/payments/client/${clientId}/available-credit`)).toBe(0.5);
  // Cash is kept in the currency it was paid in, not converted to dollars.
  expect(books().cash).toEqual({ USD: 0, SYP: 7070 });
});

it('pays one invoice, then the others, and only the rest becomes credit', async () => {
  const { admin, clientId, pay, paid, client } = await openShopWithDebts();
  // Sale 1 was chosen and takes its 20 before the older sale 2 gets the other 25.
  expect(await pay(45, { saleId: 1 })).toMatchObject({ saleId: 1, balanceAfter: 5 });
  expect([await paid(1), await paid(2)]).toEqual([20, 25]);
  // Only 5 is open on sale 2. The 3 too many stay on the same record, so there is one record and
  // no group.
  expect(await pay(8, { saleId: 2 })).toMatchObject({ paymentGroupId: null, balanceAfter: -3 });
  expect(await client()).toMatchObject({ balance: -3, unpaidCount: 0 });
  expect(await admin.get(`/payments/client/${clientId}`)).toMatchObject([
    { receiptNumber: '2', saleId: 2, totalAmount: 8 },
    { receiptNumber: '1', saleId: 1, totalAmount: 20 },
    { receiptNumber: '1', saleId: 2, totalAmount: 25 },
  ]);
  for (const wrong of [
    { totalAmount: 0 },
    { type: 'OUT' as const },
    { saleId: 99 },
    { clientId: 99 },
  ]) {
    await expect(pay(5, wrong)).rejects.toThrow(/status/);
  }
  const other = await admin.post('/clients', { name: 'سامر' });
  // Sale 1 is Layla's, so it cannot be paid in the name of another client.
  await expect(pay(5, { saleId: 1, clientId: other.id })).rejects.toThrow(/400/);
});

it('frees an invoice from its payments, and takes back a whole receipt', async () => {
  const { admin, books, pay, paid, client } = await openShopWithDebts();
  await pay(40);
  await pay(5);
  // The first 40 paid 30 on sale 2 and 10 on sale 1, and the 5 went to sale 1 as well. The 30 tied
  // to sale 2 keeps it from being cancelled.
  const blocked = await admin.send('POST', '/sales/2/cancel', { itemIds: [] });
  expect(blocked).toMatchObject({ body: { code: 'LINKED_PAYMENT_BLOCK', amount: 30 } });
  const [tied] = await admin.get('/payments/sale/2');
  expect(await admin.post(`/payments/${tied.id}/unlink`)).toMatchObject({ saleId: null });
  // Unlinking a second time changes nothing, because the payment no longer names an invoice.
  await admin.post(`/payments/${tied.id}/unlink`);
  // Sale 2 is open again, yet the balance stays at 5: the 30 is still on the account.
  expect([await paid(1), await paid(2), (await client()).balance]).toEqual([15, 0, 5]);

  const [other] = await admin.get('/payments/sale/1');
  const cancel = (reason: string) => admin.send('POST', `/payments/${other.id}/cancel`, { reason });
  expect((await cancel(' ')).status).toBe(400);
  // Cancelling the 10 on sale 1 takes back all 40 of its receipt, including the 30 already
  // unlinked, so the balance goes from 5 to 45.
  expect((await cancel('خطأ')).body).toMatchObject({
    status: 'CANCELLED',
    cancelReason: 'خطأ',
    balanceAfter: 45,
  });
  expect((await cancel('خطأ')).status).toBe(409);
  expect([await paid(1), books().cash.USD]).toEqual([5, 5]);
  const { content } = await admin.get('/audit-logs?entityType=Sale&entityId=1');
  // The log of a sale shows the part that had paid it, not the sum of the receipt.
  expect(content[0]).toMatchObject({ action: 'PAYMENT_UNLINKED', snapshot: { amount: '$10.00' } });

  expect(await admin.get('/payments/summary?')).toEqual({ totalIn: 5, totalOut: 0 });
  expect(await admin.get('/payments/summary?status=CANCELLED')).toEqual({
    totalIn: 40,
    totalOut: 0,
  });
  const page = await admin.get('/payments?type=IN&status=ACTIVE&search=2&page=0&size=10');
  expect(page).toMatchObject({ totalElements: 1, content: [{ receiptNumber: '2' }] });
});

it('leaves nothing for a difference to settle once an invoice is paid in its own currency', async () => {
  const { admin, line, layla } = await openShop();
  const inPounds = { clientId: layla.id, currencyMode: 'SYP' as const, currencyRate: 140 };
  await admin.post('/sales', aSale([{ ...line, unitPrice: 100 }], 0, inPounds));
  // The later `currencyRate` replaces the 140 from `inPounds`. At 145 the 14,000 pounds are worth
  // about 96.55 dollars, though the sale was booked at 100.
  const payment = { ...inPounds, totalAmount: 14000, currencyRate: 145, type: 'IN', saleId: 1 };
  await admin.post('/payments', payment);
  // The payment has already booked the 3.45 between the two rates, so the adjustment finds 0.
  expect(
    await admin.post(`/clients/${layla.id}/adjustments`, { saleId: 1, type: 'FX_DIFFERENCE' }),
  ).toMatchObject({ amount: 0, balanceAfter: 0 });
  expect(await admin.get(`/clients/${layla.id}`)).toMatchObject({
    balanceByCurrency: [],
    nativeBalanceAmount: 0,
    nativeBalanceCurrency: 'SYP',
    unpaidCount: 0,
  });
  // The sale counts as paid by the 100 that was settled, not by the 96.55 the money was worth.
  expect(await admin.get('/sales/1')).toMatchObject({
    paymentStatus: 'PAID',
    paidAmount: 100,
    paidAmountDisplayTotal: 14000,
    writtenOffAmount: 0,
  });
});

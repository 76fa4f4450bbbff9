/*
 * Plays a month of sales and payments through the store's requests and checks that the account
 * dialog's forecast and allocation plan agree with what the store books. Seeded rolls choose each
 * day's rate and currency, and whether it brings a sale or a payment. For a payment, the balance
 * and open sales are read first and the plan is worked out from them; only then is the payment
 * posted and compared.
 */
import { expect, it } from 'vitest';

import type { Client, Payment } from '../../../src/app/core/records/accounts';
import type { Sale } from '../../../src/app/core/records/sales';
import type { CurrencyCode } from '../../../src/app/core/records/values';
import {
  forecastPayment,
  inCoins,
  linkedInvoiceOf,
  PAID,
  sharedInvoiceRate,
  signedBalance,
} from '../../../src/app/features/accounts/ledger-dialog/ledger-money.ts';
import { simulateAllocation } from '../../../src/app/features/accounts/ledger-dialog/payment-plan.ts';
import { openStore } from '../../support/caller.ts';
import { aProduct } from '../../support/catalogue.ts';
import { aSale } from '../../support/sales.ts';

/** Chance that falls the same way in every run. */
function dice(seed: number): (sides: number) => number {
  // Each roll moves this one state on, so a roll added or left out changes all that follow. With
  // seed 7 the first state is 337897, so the first `roll(40)` gives 17 and a rate of 147.
  let state = seed;
  return (sides) => {
    state = (state * 48271) % 2147483647;
    return state % sides;
  };
}

/** A shop that sells tea to Layla on account, at a rate that changes every day. */
async function openMonth(base: CurrencyCode) {
  const admin = await openStore();
  const shop = { baseCurrency: base, appName: 'Shop', phone: '', address: '' };
  await admin.post('/installation-setup/complete', shop);
  // Enough stock for a sale of 3 on each of the 28 days.
  const tea = await admin.post('/products', aProduct({ openingQuantity: 1000 }));
  const { id: clientId } = await admin.post('/clients', { name: 'ليلى' });
  return {
    admin,
    clientId,
    client: (): Promise<Client> => admin.get(`/clients/${clientId}`),
    sell: (saleDate: string, unitPrice: number, currencyMode: CurrencyCode, currencyRate: number) =>
      admin.post(
        '/sales',
        aSale([{ productId: tea.id, quantity: 3, unitPrice }], 0, {
          clientId,
          saleDate,
          currencyMode,
          currencyRate,
        }),
      ),
    async openSales() {
      const { content } = await admin.get(`/sales?size=99&clientId=${clientId}`);
      return (content as Sale[])
        .map((sale) => ({ ...linkedInvoiceOf(sale), date: sale.saleDate }))
        .filter(({ remaining }) => remaining > PAID);
    },
    async receipt(number: string) {
      const payments: Payment[] = await admin.get(`/payments/client/${clientId}`);
      // A record tied to no sale is left out, as the plan's rows are compared with sales only.
      return payments.filter(({ receiptNumber, saleId }) => receiptNumber === number && saleId);
    },
  };
}

it.each([
  ['USD', 7],
  ['USD', 62],
  ['SYP', 7],
  ['SYP', 62],
] as const)('books what the account dialog foretells (base %s, month %s)', async (base, seed) => {
  const roll = dice(seed);
  const shop = await openMonth(base);
  for (let day = 1; day <= 28; day++) {
    const date = `2026-03-${String(day).padStart(2, '0')}T10:00:00`;
    const rate = 130 + roll(40);
    const display = (['USD', 'SYP', 'SYP'] as const)[roll(3)]!;
    if (roll(2) === 0) {
      // From 0.01 to 9.00, times the day's rate when the books are in SYP.
      const price = inCoins(((1 + roll(900)) / 100) * (base === 'SYP' ? rate : 1));
      await shop.sell(date, price, display, rate);
      continue;
    }

    const before = await shop.client();
    const exchange = { base, baseDecimals: 2, display, displayDecimals: 2, rate };
    const owed = signedBalance(before, exchange);
    // A day with a credit, or with less than 1 owed, has no payment.
    if (owed < 1) continue;
    const open = await shop.openSales();
    // Pays all that is owed, half of it, or a fifth too much.
    const amount = inCoins(owed * [1, 0.5, 1.2][roll(3)]!);
    const draft = { amount, lockedRate: roll(2) ? sharedInvoiceRate(open, exchange) : null };
    const forecast = forecastPayment(draft, before, null, exchange);
    const plan = simulateAllocation(draft, before, open, exchange);

    // The locked rate, if there is one, is sent in place of the day's, because the draft behind
    // forecast and plan holds it.
    const payment = await shop.admin.post('/payments', {
      totalAmount: amount,
      currencyMode: display,
      currencyRate: draft.lockedRate?.rate ?? rate,
      type: 'IN',
      clientId: shop.clientId,
      paymentDate: date,
    });
    const booked = await shop.receipt(payment.receiptNumber);
    expect(booked.map(({ saleId }) => saleId)).toEqual(plan.rows.map(({ id }) => id));
    for (const [index, { totalAmount }] of booked.entries()) {
      expect(totalAmount).toBeCloseTo(plan.rows[index]!.amount, 1);
    }

    const isSettled = forecast.predictedFxResidualAfterPayment !== null;
    if (isSettled) expect(payment.balanceAfter).toBeCloseTo(0, 1);
    const stillOpen = (await shop.openSales()).map(({ id }) => id);
    // This fails both when a sale planned as paid is still open and when one planned as partly
    // paid is closed.
    expect(plan.rows.filter(({ id }) => stillOpen.includes(id))).toEqual(
      plan.rows.filter(({ fullyPaid }) => !fullyPaid),
    );
    const after = signedBalance(await shop.client(), exchange);
    // The message carries the inputs and results, so that a failing day can be followed by hand.
    expect(
      Math.abs(after - plan.balanceAfterPayment),
      JSON.stringify([before, open, draft, plan, exchange, await shop.client(), booked], null, 1),
    ).toBeLessThan(0.02);
  }
});

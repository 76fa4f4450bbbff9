/*
 * Moves a partner's capital in cash and in goods, then checks that his statement explains the
 * balance the roster shows. The list of rows must match in length as well, so a missing or
 * additional movement fails the test.
 */
import { expect, it } from 'vitest';

import { openShop } from '../../support/sales.ts';

it("explains a partner's capital", async () => {
  const { admin, tea } = await openShop();
  await admin.post('/accounting/shareholders/default-owner');
  const cash = { currencyMode: 'USD', currencyRate: 1 };
  const move = (what: string, amount: number, more: object = {}) =>
    admin.post(`/accounting/shareholders/1/${what}`, { ...cash, amount, ...more });
  await move('contributions', 100, { transactionDate: '2026-03-01' });
  await move('withdrawals', 30, { notes: 'للعائلة' });
  await move('withdrawals', 5);
  // Cancelling books a movement of its own: the statement shows 5 out and 5 back in, and the
  // balance returns to 70.
  await admin.post('/accounting/shareholders/1/transactions/3/cancel', { reason: 'خطأ' });
  await admin.post('/stock-adjustments/owner-withdrawal', {
    shareholderId: 1,
    currencyRate: 140,
    items: [{ productId: tea.id, quantityChange: -1 }],
  });

  const [{ capitalBalance }] = await admin.get('/accounting/shareholders');
  const statement = await admin.get(
    `/accounting/shareholders/1/statement?from=2026-03-02&to=${admin.today()}`,
  );
  // The contribution lies one day before the span, so its 100 opens the statement, and the
  // withdrawal of 30 leaves 70.
  expect(statement).toMatchObject({
    openingBalance: 100,
    closingBalance: capitalBalance,
    transactions: [
      { type: 'SHAREHOLDER_WITHDRAWAL', debit: 30, description: 'للعائلة', runningBalance: 70 },
      { type: 'SHAREHOLDER_WITHDRAWAL', debit: 5 },
      { type: 'SHAREHOLDER_WITHDRAWAL', credit: 5 },
      { type: 'SHAREHOLDER_WITHDRAWAL', description: tea.name },
    ],
  });
});

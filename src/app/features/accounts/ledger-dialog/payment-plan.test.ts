/*
 * Checks how `simulateAllocation` spreads a payment: the order of the invoices, rounding, locked
 * rates, and what is left over as a payment on account or as credit. The invoices and balances are
 * built by the helpers in `testing/owed`, where the id of an invoice is also its day.
 */
import { simulateAllocation } from './payment-plan';
import { exchange, invoice, owes } from './testing/owed';

describe('a payment spread over the open invoices', () => {
  // Given newest first, so the order of the expected rows proves the sorting. Of 120, invoice 1
  // takes 50 and invoice 2 the other 70.
  const two = [invoice(2, 100), invoice(1, 50)];
  // Remainders are in base: 4 at a rate of 100 is 400 pounds, and 2 is 200, together the 600 that
  // are paid.
  const inPounds = [invoice(2, 4, 'SYP', 100), invoice(1, 2, 'SYP', 100)];
  const atTheirRate = { mode: 'SYP', rate: 100 } as const;
  it.each([
    [
      'the oldest first',
      two,
      exchange('USD', 110),
      120,
      null,
      [
        [1, 50, true],
        [2, 70, false],
      ],
      0,
    ],
    [
      'a rest as credit',
      two,
      exchange('USD', 110),
      200,
      null,
      [
        [1, 50, true],
        [2, 100, true],
      ],
      50,
    ],
    ['no crumbs', two, exchange('USD', 110), 50.004, null, [[1, 50, true]], 0],
    ['less than a coin', two, exchange('USD', 110), 0.005, null, [], 0],
    [
      'at the invoices’ rate',
      inPounds,
      exchange('SYP', 110),
      600,
      atTheirRate,
      [
        [1, 200, true],
        [2, 400, true],
      ],
      0,
    ],
    [
      'all that is owed in pounds',
      inPounds,
      exchange('SYP', 120),
      600,
      null,
      [
        [1, 200, true],
        [2, 400, true],
      ],
      0,
    ],
  ])('%s', (_, invoices, at, amount, lockedRate, rows, excess) => {
    const owed = invoices.reduce((sum, { remaining }) => sum + remaining, 0);
    // In pounds the account owes 600 natively, whatever today's rate makes of its 6 in base.
    const standing = at.display === 'SYP' ? owes(owed, [600, 'SYP']) : owes(owed);
    const draft = { amount, lockedRate };
    const plan = simulateAllocation(draft, standing, invoices, at);
    expect(plan.rows.map((row) => [row.id, row.amount, row.fullyPaid])).toEqual(rows);
    expect([plan.onAccount, plan.credit]).toEqual([0, excess]);
  });
});

it('pays the chosen invoice first, and then the oldest', () => {
  const invoices = [invoice(3, 30), invoice(2, 20), invoice(1, 10)];
  const draft = { amount: 35, lockedRate: null };
  // The chosen invoice 2 takes 20 of the 35, then invoice 1 as the oldest takes 10, and invoice 3
  // gets the last 5.
  const { rows } = simulateAllocation(draft, owes(60), invoices, exchange('USD', 110), 2);
  expect(rows.map(({ id, amount }) => [id, amount])).toEqual([
    [2, 20],
    [1, 10],
    [3, 5],
  ]);
});

it.each([
  ['pays an older debt', 180, 30, 0],
  ['pays it and leaves a credit', 210, 50, 10],
])('what no invoice takes %s', (_, amount, onAccount, credit) => {
  const at = exchange('USD', 110);
  const draft = { amount, lockedRate: null };
  // The invoice takes 150 of a debt of 200, so 50 is owed beyond it. Of 180, the remaining 30 goes
  // on account; of 210, the remaining 60 splits into 50 on account and 10 credit.
  const plan = simulateAllocation(draft, owes(200), [invoice(1, 150)], at);
  expect(plan).toMatchObject({ onAccount, credit, balanceAfterPayment: 200 - amount });
});

it('foretells nothing while no amount is typed, also for an invoice that was just settled', () => {
  const draft = { amount: null, lockedRate: null };
  // The chosen invoice has 0 remaining, so its share is 0 divided by 0; that must count as no
  // share and not reach the plan as NaN.
  const invoices = [invoice(2, 0), invoice(1, 87)];
  const plan = simulateAllocation(draft, owes(87), invoices, exchange('USD', 110), 2);
  expect(plan).toMatchObject({ rows: [], balanceAfterPayment: 87 });
});

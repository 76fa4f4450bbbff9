/*
 * Plays short histories on one account at a time and checks after every step what is owed in its
 * own currency, in the books and on each invoice, along with the exchange result so far. The
 * shared examples are written once, for dollar books and a client, and run in four combinations:
 * pound books get the same amounts with inverted rates, and suppliers get the result with its sign
 * turned. The three tests at the end use figures of their own.
 */
import { describe, expect, it } from 'vitest';

import type { CurrencyCode } from '../../../src/app/core/records/values';
import { openAccount, type OpenAccount } from '../../support/account.ts';
import type { Side } from './data.ts';

/** What is entered, and then: owed in the own currency, in the books, on each invoice; the result. */
type Row = [(on: OpenAccount) => Promise<unknown>, number, number, number[], number];

/**
 * All rows act on the same account, so each one starts from what the rows before it left, and a
 * number passed to a step refers to something entered earlier.
 */
async function play(base: CurrencyCode, side: Side, rows: Row[]): Promise<void> {
  const account = await openAccount(base, side);
  for (const [number, [enter, own, value, rests, result]] of rows.entries()) {
    await enter(account);
    const figures = await account.figures();
    // The rests are spread flat between the other figures, so a row that lists too few or too many
    // invoices fails as well.
    const shown = [figures.own, figures.base, ...figures.rests, figures.result];
    // Adding 0 turns -0 into 0. A leftover such as -0.001 rounds to -0, which `toEqual` does not
    // accept as 0.
    const rounded = shown.map((each) => Math.round(each * 100) / 100 + 0);
    expect(rounded, `row ${number + 1}`).toEqual([own, value, ...rests, result]);
  }
}

/** Dollar books, a client in pounds. The result is what the rates have cost so far. */
const examples: [string, Row[]][] = [
  [
    'a debt that is paid to the pound',
    [
      [(on) => on.invoice(14_000, 140), 14_000, 100, [14_000], 0],
      [(on) => on.pay(14_000, 145), 0, 0, [0], 3.45],
      [(on) => on.cancelPayment(1), 14_000, 100, [14_000], 0],
    ],
  ],
  [
    'a round sum',
    [
      [(on) => on.invoice(14_000, 140), 14_000, 100, [14_000], 0],
      [(on) => on.pay(14_500, 145), -500, -3.45, [0], 3.45],
      [(on) => on.invoice(2900, 145), 2400, 16.55, [0, 2400], 3.45],
    ],
  ],
  [
    'too little',
    [
      [(on) => on.invoice(14_000, 140), 14_000, 100, [14_000], 0],
      [(on) => on.pay(13_300, 130), 700, 5, [700], -7.31],
      [(on) => on.writeOff(1), 0, 0, [0], -7.31],
    ],
  ],
  [
    'three invoices',
    [
      [(on) => on.invoice(2800, 140), 2800, 20, [2800], 0],
      [(on) => on.invoice(4900, 140), 7700, 55, [2800, 4900], 0],
      [(on) => on.invoice(6300, 150), 14_000, 97, [2800, 4900, 6300], 0],
      [(on) => on.pay(7700, 132), 6300, 42, [0, 0, 6300], -3.33],
      [(on) => on.pay(6300, 160), 0, 0, [0, 0, 0], -0.71],
    ],
  ],
  [
    'an invoice that is written off',
    [
      [(on) => on.invoice(7000, 140), 7000, 50, [7000], 0],
      [(on) => on.invoice(14_000, 140), 21_000, 150, [7000, 14_000], 0],
      [(on) => on.pay(7000, 145, 2), 14_000, 100, [7000, 7000], 1.72],
      [(on) => on.writeOff(2), 7000, 50, [7000, 0], 1.72],
    ],
  ],
  [
    'goods that come back',
    [
      [(on) => on.invoice(14_000, 140), 14_000, 100, [14_000], 0],
      [(on) => on.pay(7000, 145), 7000, 50, [7000], 1.72],
      [(on) => on.giveBack(1, 1), 4200, 30, [4200], 1.72],
      [(on) => on.pay(4200, 150), 0, 0, [0], 3.72],
    ],
  ],
  [
    'a deposit',
    [
      [(on) => on.pay(14_000, 150), -14_000, -93.33, [], 0],
      [(on) => on.invoice(14_000, 140), 0, 0, [0], 6.67],
      [(on) => on.cancelInvoice(1), -14_000, -93.33, [0], 0],
    ],
  ],
  [
    'a debt without an invoice',
    [
      [(on) => on.memo(14_000, 140), 14_000, 100, [], 0],
      [(on) => on.pay(7000, 145), 7000, 50, [], 1.72],
      [(on) => on.correct(7000, 150), 0, 0, [], 5.06],
    ],
  ],
  [
    'a payment that is freed',
    [
      [(on) => on.invoice(14_000, 140), 14_000, 100, [14_000], 0],
      [(on) => on.pay(14_000, 145), 0, 0, [0], 3.45],
      [(on) => on.unlink(1), 0, 0, [14_000], 3.45],
      [(on) => on.cancelPayment(1), 14_000, 100, [14_000], 0],
    ],
  ],
  [
    'money of the books for one invoice',
    [
      [(on) => on.invoice(14_000, 140), 14_000, 100, [14_000], 0],
      [(on) => on.pay(50, null, 1), 7000, 50, [7000], 0],
      [(on) => on.pay(7000, 145), 0, 0, [0], 1.72],
    ],
  ],
  [
    'a revaluation, then paid as promised',
    [
      [(on) => on.invoice(14_000, 140), 14_000, 100, [14_000], 0],
      [(on) => on.revalue(160), 14_000, 87.5, [14_000], 0],
      [(on) => on.pay(14_000, 160), 0, 0, [0], 12.5],
    ],
  ],
  [
    'a revaluation, then paid as the books show it',
    [
      [(on) => on.invoice(14_000, 140), 14_000, 100, [14_000], 0],
      [(on) => on.revalue(160), 14_000, 87.5, [14_000], 0],
      [(on) => on.pay(87.5, null), 0, 0, [0], 12.5],
    ],
  ],
  [
    'a revaluation, then half of it paid as the books show it',
    [
      [(on) => on.invoice(14_000, 140), 14_000, 100, [14_000], 0],
      [(on) => on.revalue(160), 14_000, 87.5, [14_000], 0],
      [(on) => on.pay(43.75, null), 7000, 50, [7000], 6.25],
    ],
  ],
];

describe.each([
  ['dollar books', 'USD', 'client'],
  ['dollar books', 'USD', 'supplier'],
  ['pound books', 'SYP', 'client'],
  ['pound books', 'SYP', 'supplier'],
] as const)('in %s (%s), an account of a %s', (_, base, side) => {
  // The same figures hold for debts in dollars, at the rates turned around.
  const turned = (on: OpenAccount): OpenAccount => {
    // Wraps a step that takes an amount and then a rate; whatever follows, such as the invoice a
    // payment is meant for, is handed on untouched.
    const at = <Rest extends unknown[]>(
      run: (amount: number, rate: number, ...rest: Rest) => Promise<unknown>,
    ) => {
      // A null rate has to stay null, since it marks money of the books; dividing by it would give
      // Infinity. A rate of 140 becomes 1/140, so 14,000 is still worth 100.
      return (amount: number, rate: number | null, ...rest: Rest) =>
        run(amount, (rate && 1 / rate) as number, ...rest);
    };
    const { invoice, pay, memo, correct, revalue } = on;
    // Steps that take no rate, such as `writeOff` or `cancelPayment`, are kept as they are.
    return {
      ...on,
      ...{ invoice: at(invoice), pay: at(pay), memo: at(memo), correct: at(correct) },
      // The rate is the only argument here, so `at` does not fit.
      revalue: (rate) => revalue(1 / rate),
    };
  };
  it.each(examples)('clears %s', async (_, rows) => {
    // The `+ 0` on the result is needed for suppliers: negating an expected 0 gives -0, which
    // would not equal the rounded 0 from `play`.
    const asHere = rows.map(([enter, own, value, rests, result]): Row => [
      (on) => enter(base === 'USD' ? on : turned(on)),
      own,
      value,
      rests,
      // What a client's debt loses is what one to a supplier gains.
      (side === 'client' ? result : -result) + 0,
    ]);
    await play(base, side, asHere);
  });
});

// The first payment clears 98.5 dollars, booked at 1,379,000, with 1,280,500 pounds: a loss of
// 98,500. The 1.5 dollars too many are kept at 13,000, which is 19,500. Later 49.25 dollars,
// booked at 689,500, are paid at 14,800 with 728,900, a gain of 39,400.
it('clears what clients of pound books owe in dollars', () =>
  play('SYP', 'client', [
    [(on) => on.invoice(98.5, 14_000), 98.5, 1_379_000, [98.5], 0],
    [(on) => on.pay(100, 13_000), -1.5, -19_500, [0], 98_500],
    [(on) => on.cancelPayment(1), 98.5, 1_379_000, [98.5], 0],
    [(on) => on.invoice(20, 14_800), 118.5, 1_675_000, [98.5, 20], 0],
    [(on) => on.pay(49.25, 14_800, 1), 69.25, 985_500, [49.25, 20], -39_400],
    [(on) => on.writeOff(1), 20, 296_000, [0, 20], -39_400],
  ]));

// Revaluing moves the value in the books but not the result. The 300,000 gained over the 1,500,000
// first booked counts only once the debt is paid.
it('clears a dollar debt that is paid in pounds as the books show it', () =>
  play('SYP', 'client', [
    [(on) => on.invoice(100, 15_000), 100, 1_500_000, [100], 0],
    [(on) => on.revalue(18_000), 100, 1_800_000, [100], 0],
    [(on) => on.pay(1_800_000, null), 0, 0, [0], -300_000],
  ]));

// The 5000 paid ahead are kept at 33.33, but the invoice counts them at 160, as 31.25. Using them
// up costs 2.08, which brings the gain from 6.67 down to 4.58 and leaves 3000 owed at 18.75.
it('clears what suppliers are owed in pounds', () =>
  play('USD', 'supplier', [
    [(on) => on.invoice(14_000, 140), 14_000, 100, [14_000], 0],
    [(on) => on.pay(14_000, 150), 0, 0, [0], -6.67],
    [(on) => on.pay(5000, 150), -5000, -33.33, [0], -6.67],
    [(on) => on.invoice(8000, 160), 3000, 18.75, [0, 3000], -4.58],
  ]));

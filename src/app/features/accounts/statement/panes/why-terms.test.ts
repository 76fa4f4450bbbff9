/*
 * Checks that the parts of a position become terms in a fixed order, 100 + 25 − 10 − 5, and that
 * one shown as zero is left out.
 */
import type { StatementPosition } from '../../../../core/records/accounts';
import { whyTerms } from './why-terms';

it('leads from the open invoices to the balance', () => {
  const position = {
    openInvoicesRemaining: 100,
    unlinkedPayments: -25,
    unlinkedAdjustments: -10,
    unsettledReturns: 5,
    cancelledPairsNet: 0.004,
  } as StatementPosition;
  // Rounds to hundredths: 0.004 becomes 0, so the cancelled pairs drop out.
  const signOf = (amount: number) => Math.sign(Math.round(amount * 100));
  expect(whyTerms(position, signOf)).toEqual([
    { label: 'stmtWhyOpen', amount: 100 },
    { label: 'stmtWhyPlusUnlinked', amount: 25 },
    { label: 'stmtWhyLessAdj', amount: 10 },
    { label: 'stmtWhyLessReturns', amount: 5 },
  ]);
});

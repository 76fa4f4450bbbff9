/*
 * Builds a movement and a whole statement for tests, with defaults that a caller can override. The
 * figures agree as they stand: 30 + 100 − 60 = 70, and 95 open less 25 unlinked is 70 as well.
 * Apart from the labelKey of a movement, nothing is worked out again after an override, so a test
 * that changes one figure has to change those that depend on it.
 */
import type {
  DetailedStatement,
  StatementHeader,
  StatementMovement,
} from '../../../../core/records/accounts';

/**
 * labelKey follows the kind that is passed in, and the spread comes last so that each field given,
 * labelKey too, replaces the default.
 */
export const sampleMovement = (more: Partial<StatementMovement>): StatementMovement => ({
  dateTime: '2026-12-03T10:42:18',
  kind: 'SALE',
  labelKey: `statementKind_${more.kind ?? 'SALE'}`,
  documentId: 12,
  debit: 0,
  credit: 0,
  runningBalance: 0,
  currencyMode: 'USD',
  originalAmount: null,
  settledDocumentLabel: null,
  receiptNumber: null,
  description: null,
  pieces: null,
  itemsPreview: null,
  itemCount: null,
  ...more,
});

/** Rana owed 30, bought for 100 and paid 60 of it. */
export function sampleStatement(
  header: Partial<StatementHeader> = {},
  movements = [
    sampleMovement({ debit: 100, runningBalance: 130 }),
    sampleMovement({ kind: 'PAYMENT', documentId: 34, credit: 60, runningBalance: 70 }),
  ],
): DetailedStatement {
  // Only the header and the movements can be set by the caller; the position, the summary and the
  // open invoice are fixed.
  return {
    header: {
      accountName: 'Rana',
      accountType: 'CLIENT',
      startDate: '2026-12-01',
      endDate: '2026-12-31',
      currency: 'USD',
      openingBalance: 30,
      closingBalance: 70,
      baseClosingBalance: 70,
      multiCurrency: false,
      nativeDenominated: false,
      ledgerBalance: null,
      ledgerDifference: null,
      ...header,
    },
    position: {
      asOfDate: '2026-12-31',
      balance: 70,
      openInvoicesRemaining: 95,
      unlinkedPayments: 25,
      unlinkedAdjustments: 0,
      unsettledReturns: 0,
      cancelledPairsNet: 0.004,
      identityHolds: true,
    },
    summary: {
      priorBalance: 30,
      periodCharges: 100,
      periodReturns: 0,
      periodPayments: 60,
      periodAdjustments: 0,
      closingBalance: 70,
      avgDaysToPay: 12.25,
    },
    movements,
    openInvoices: [
      {
        label: 'SALE #12',
        dateTime: '2026-12-03T10:42:18',
        itemCount: 2,
        total: 100,
        paid: 0,
        returned: 0,
        remaining: 95,
        status: 'PARTIAL',
        ageDays: 28,
      },
    ],
    payments: [],
  };
}

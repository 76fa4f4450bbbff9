/** What these requests say in either language when the server gives no reason. */
export const ledgerFailures = {
  pnl: 'Failed to load P&L',
  balanceSheet: 'Failed to load Balance Sheet',
  trialBalance: 'Failed to load Trial Balance',
  reconciliation: 'Failed to run reconciliation',
  chartOfAccounts: 'Failed to load chart of accounts',
  journal: 'Failed to load journal entries',
  badDebtPreview: 'Failed to load preview',
  badDebtWriteOff: 'Bad debt write-off failed',
  revaluation: 'FX revaluation failed',
  periodClosePreview: 'Could not load period-close preview',
  periodClose: 'Period close failed',
} as const;

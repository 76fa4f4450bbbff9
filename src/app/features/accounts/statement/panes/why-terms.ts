import type { TextKey } from '../../../../core/i18n/dictionary';
import type { StatementPosition } from '../../../../core/records/accounts';

export interface WhyTerm {
  label: TextKey;
  /** Never below 0 but for the open invoices; the label says whether it is added or taken off. */
  amount: number;
}

type Part = 'unlinkedPayments' | 'unlinkedAdjustments' | 'unsettledReturns' | 'cancelledPairsNet';

/** Each part with its label above and below 0. */
const parts: [Part, TextKey, TextKey][] = [
  ['unlinkedPayments', 'stmtWhyLessUnlinked', 'stmtWhyPlusUnlinked'],
  ['unlinkedAdjustments', 'stmtWhyPlusAdj', 'stmtWhyLessAdj'],
  ['unsettledReturns', 'stmtWhyLessReturns', 'stmtWhyPlusReturns'],
  ['cancelledPairsNet', 'stmtWhyPlusCancelled', 'stmtWhyLessCancelled'],
];

/** The way from the open invoices to today's balance; `signOf` judges an amount as it is shown. */
export function whyTerms(
  position: StatementPosition,
  signOf: (amount: number) => number,
): WhyTerm[] {
  const terms = parts
    .filter(([part]) => signOf(position[part]) !== 0)
    .map(([part, above, below]) => ({
      label: position[part] > 0 ? above : below,
      amount: Math.abs(position[part]),
    }));
  return [{ label: 'stmtWhyOpen', amount: position.openInvoicesRemaining }, ...terms];
}

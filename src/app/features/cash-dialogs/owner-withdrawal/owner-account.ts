import type {
  Shareholder,
  ShareholderStatementRow,
  WithdrawableBreakdown,
} from '../../../core/records/equity';

/** How an owner stands with the business, in the base currency. */
export interface OwnerAccount {
  capitalIn: number;
  profitAllocated: number;
  drawings: number;
  currentAccount: number;
  /** The rows explain the balance; otherwise there is only the balance itself to show. */
  isReconciled: boolean;
  /** What is the owner's; below 0 the owner owes the business. */
  balance: number;
}

type RowType = ShareholderStatementRow['type'];

const allocations: readonly RowType[] = [
  'SHAREHOLDER_RETAINED_EARNINGS_ALLOCATION',
  'SHAREHOLDER_PROFIT_SHARE',
  'SHAREHOLDER_LOSS_SHARE',
];

/**
 * A sole owner's share of all profit so far, closed or not. Null where it cannot be told: what
 * partners had in which year is known only once the year is closed.
 */
export function liveProfitShare(
  owner: Shareholder | null,
  partners: number,
  breakdown: WithdrawableBreakdown | null,
): number | null {
  const isSoleOwner =
    partners <= 1 && !!owner && Math.abs(owner.ownershipPercentage - 100) <= 0.0001;
  return isSoleOwner && breakdown
    ? ((breakdown.netProfit || 0) * owner.ownershipPercentage) / 100
    : null;
}

/** Without a live share of the profit, what was allocated to the owner stands in its place. */
export function ownerAccount(
  capitalBalance: number,
  rows: readonly ShareholderStatementRow[],
  profitShare: number | null,
): OwnerAccount {
  const credited = (...types: readonly RowType[]) =>
    rows
      .filter(({ type }) => types.includes(type))
      .reduce((sum, { credit, debit }) => sum + (credit || 0) - (debit || 0), 0);

  const capitalIn = credited('SHAREHOLDER_CONTRIBUTION');
  const profitAllocated = credited(...allocations);
  const drawings = 0 - credited('SHAREHOLDER_WITHDRAWAL');
  const currentAccount = capitalIn + (profitShare ?? profitAllocated) - drawings;
  const ledgerNet = capitalIn + profitAllocated - drawings;
  const isReconciled = Math.abs(ledgerNet - capitalBalance) < 0.01;
  const balance = isReconciled ? currentAccount : capitalBalance;
  return { capitalIn, profitAllocated, drawings, currentAccount, isReconciled, balance };
}

import { roundTo } from '../../../../core/numbers/numbers';
import type { Shareholder } from '../../../../core/records/equity';
import { byName } from '../../../../core/text/by-name';

/** A partner's share before and after others join or leave, in percent. */
export interface RebalanceRow {
  id: number;
  name: string;
  originalPercentage: number;
  /** Null while it is not known what it comes to. */
  newPercentage: number | null;
}

export const isShare = (share: number | null): share is number =>
  share !== null && share >= 0 && share <= 100;

/** As typed, without what lies beyond two decimals: thirds of a hundredth never add up to a whole. */
export const shareOf = (typed: number | null): number | null => typed && roundTo(typed, 2);

/** Scales the partners' shares; the last one takes what is left of `total` after rounding. */
function rebalance(
  partners: readonly Shareholder[],
  scale: (share: number) => number,
  total: number,
): RebalanceRow[] {
  let given = 0;
  return [...partners].sort(byName).map(({ id, name, ownershipPercentage }, index) => {
    const isLast = index === partners.length - 1;
    const share = roundTo(isLast ? total - given : scale(ownershipPercentage), 2);
    given += share;
    return {
      id,
      name,
      originalPercentage: ownershipPercentage,
      // Shares that were nothing cannot grow: whoever buys them has to say.
      newPercentage: Number.isFinite(share) ? share : null,
    };
  });
}

/** What is left to the active partners when a new one takes his share. */
export function sharesBesideNew(partners: readonly Shareholder[], newShare: number) {
  const left = 100 - newShare;
  return rebalance(
    partners.filter(({ active }) => active),
    (share) => (share * left) / 100,
    left,
  );
}

/** What the others have when a partner has left; nothing more where his share was handed out already. */
export function sharesAfterLeaving(others: readonly Shareholder[]) {
  const owned = others.reduce((total, { ownershipPercentage }) => total + ownershipPercentage, 0);
  const factor = 100 / owned;
  return rebalance(others, (share) => share * factor, 100);
}

/** Of the rows and whoever comes besides. */
export const shareTotal = (rows: readonly RebalanceRow[], besides = 0): number =>
  roundTo(
    rows.reduce((sum, { newPercentage }) => sum + (newPercentage ?? 0), besides),
    2,
  );

/** Only a whole business can be divided, and nobody owns less than nothing of it. */
export const isDivided = (rows: readonly RebalanceRow[], besides = 0): boolean =>
  shareTotal(rows, besides) === 100 &&
  rows.every(({ newPercentage }) => newPercentage === null || isShare(newPercentage));

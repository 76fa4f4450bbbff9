import type { Product } from '../../../core/records/catalogue';

export type ProfitEffect = 'loss' | 'gain' | 'none';

/** Only goods that were lost or found count for the profit; a reason that contradicts the sign does not. */
export function profitEffect(change: number, reason: string): ProfitEffect {
  if (change < 0 && (reason === 'DAMAGED' || reason === 'LOSS')) return 'loss';
  return change > 0 && reason === 'FOUND' ? 'gain' : 'none';
}

/** What the change does to the profit, in the product's pricing currency; null where that is unknown. */
export function estimatedPnlImpact(
  { costPrice }: Pick<Product, 'costPrice'>,
  change: number,
  reason: string,
): number | null {
  const isKnown = profitEffect(change, reason) !== 'none' && costPrice > 0;
  return isKnown ? change * costPrice : null;
}

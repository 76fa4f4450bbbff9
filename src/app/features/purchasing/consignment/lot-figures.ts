/*
 * Works out how much of a consignment lot has sold, as received less remaining, and how its
 * commission reads.
 */
import type {
  ConsignmentItem,
  ConsignmentLot,
  ConsignmentTerms,
} from '../../../core/records/consignment';

export function quantitySold(item: ConsignmentItem): number {
  return item.quantityReceived - item.quantityRemaining;
}

/** Whole percent of all that was received, whatever the units. */
export function quantitySoldFraction({ items }: Pick<ConsignmentLot, 'items'>): number {
  const received = items.reduce((sum, item) => sum + item.quantityReceived, 0);
  const sold = items.reduce((sum, item) => sum + quantitySold(item), 0);
  // A lot with nothing received gives 0 instead of NaN; 3 sold of 8 is 37.5, rounded to 38.
  return received > 0 ? Math.round((sold / received) * 100) : 0;
}

export function commissionText(terms: ConsignmentTerms): string {
  return `${terms.commissionValue}${terms.commissionType === 'PERCENTAGE' ? '%' : ''}`;
}

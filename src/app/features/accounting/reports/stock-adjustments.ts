import { readTime, withPlainBlanks } from '../../../core/days/days';
import type { Language } from '../../../core/i18n/dictionary';
import { roundTo } from '../../../core/numbers/numbers';
import type { StockAdjustment } from '../../../core/records/stock';

/** What the changes for one reason come to. */
export interface AdjustmentBucket {
  reason: string;
  value: number;
}

/** At cost in the base currency; below 0 for what was lost. */
export function rowValue({ quantityChange, unitCostBase, unitCost }: StockAdjustment): number {
  return roundTo(quantityChange * (unitCostBase ?? unitCost ?? 0), 6);
}

export const adjustmentTotal = (rows: readonly StockAdjustment[]): number =>
  roundTo(
    rows.reduce((sum, row) => sum + rowValue(row), 0),
    6,
  );

/** By reason, the weightiest first, whether lost or gained. */
export function adjustmentBuckets(rows: readonly StockAdjustment[]): AdjustmentBucket[] {
  const values = new Map<string, number>();
  for (const row of rows) values.set(row.reason, (values.get(row.reason) ?? 0) + rowValue(row));
  return [...values]
    .map(([reason, value]) => ({ reason, value: roundTo(value, 6) }))
    .sort((a, b) => Math.abs(b.value) - Math.abs(a.value));
}

/** In the reader's language; an unreadable time as it was sent. */
export function adjustmentTime(time: string | null, language: Language): string {
  if (!time) return '';
  const date = readTime(time);
  if (!date) return time;
  const locale = language === 'ar' ? 'ar-u-nu-latn' : 'en-US';
  return withPlainBlanks(date.toLocaleString(locale, { dateStyle: 'short', timeStyle: 'short' }));
}

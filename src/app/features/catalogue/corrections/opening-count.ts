/*
 * Works out what a product's opening quantity must have been and words the refusals of a
 * correction to it. `openingRecord` boils the stock history down to two sums, which
 * `impliedOpening` combines with a counted difference; `translateOpeningCorrectionError` turns a
 * failed request into a text for the user.
 */
import { fillText } from '../../../core/i18n/fill-text';
import type { TextKey } from '../../../core/i18n/dictionary';
import { roundTo } from '../../../core/numbers/numbers';
import type { ApiError } from '../../../core/records/server';
import type { StockAdjustment, StockMovementReason } from '../../../core/records/stock';

/** What the stock history says about how a product began. */
export interface OpeningRecord {
  /** Null for a product that came by purchases. */
  recorded: number | null;
  corrected: number;
}

export function openingRecord(history: readonly StockAdjustment[]): OpeningRecord {
  const total = (reason: StockMovementReason) => {
    const rows = history.filter((row) => row.reason === reason);
    const sum = rows.reduce((quantity, row) => quantity + row.quantityChange, 0);
    // No rows give null, not 0, so a missing opening stays distinct from one that sums to 0.
    return rows.length ? roundTo(sum, 6) : null;
  };
  return {
    recorded: total('OPENING_STOCK'),
    corrected: total('OPENING_STOCK_CORRECTION') ?? 0,
  };
}

/** What the shop must have begun with, when the count differs by this much from the stock. */
export function impliedOpening({ recorded, corrected }: OpeningRecord, delta: number) {
  // Recorded 10, corrected -2 and a delta of 3 give 11; without a recorded opening there is
  // nothing to add to.
  return recorded === null ? null : roundTo(recorded + corrected + delta, 6);
}

const REFUSALS: Record<string, TextKey> = {
  NO_OPENING_STOCK: 'correctOpeningQuantityNoOpeningStock',
  NO_CHANGE: 'correctOpeningQuantityNoChange',
  NEGATIVE_IMPLIED_OPENING: 'correctOpeningQuantityNegativeImplied',
  NO_COST_BASIS: 'correctOpeningQuantityNoCost',
};

export function translateOpeningCorrectionError(
  failure: unknown,
  text: (key: TextKey) => string,
): string {
  const { status, error } = failure as { status?: number; error?: Partial<ApiError> | null };
  // The status decides before the code or the reason is looked at.
  if (status === 409) return text('correctOpeningQuantityNowHasActivity');
  const isRejected = error?.code === 'OPENING_STOCK_CORRECTION_REJECTED';
  const key = isRejected ? REFUSALS[error?.reason ?? ''] : undefined;
  if (!key) return text('failedToUpdateStock');
  // The no-change text gets the stock on hand as its placeholder 0, the others the implied
  // opening.
  const first = key === 'correctOpeningQuantityNoChange' ? error?.onHand : error?.impliedOpening;
  return fillText(text(key), { 0: first ?? '', 1: error?.openingQuantity ?? '' });
}

import type { PurchaseDraft, PurchaseDraftLine } from '../records/purchases';
import type { DiscountType } from '../records/values';
import { calendarDayKey } from '../days/days';
import { isRecord, parseJson } from '../text/json';

export const DRAFT_VERSION = 1;

/** What was typed. */
export type PurchaseDraftContent = Omit<PurchaseDraft, 'version' | 'savedAt' | keyof DraftKeys>;

/** What became of it so far. */
export type DraftKeys = Pick<PurchaseDraft, 'entryKey' | 'isSent' | 'unanswered'>;

export interface PurchaseDraftSummary {
  supplierName: string | null;
  lineCount: number;
  savedAt: string;
}

export function hasProduct(line: Partial<PurchaseDraftLine> | null): boolean {
  return isChosen(line?.productId);
}

/** Neither a supplier nor a product: not worth keeping. */
export function isEmpty(draft: PurchaseDraftContent | null): boolean {
  return !draft || (!isChosen(draft.supplierId) && !draft.items.some(hasProduct));
}

/** The draft that a stored text holds; null when it is none, or of another version. */
export function parseStored(text: string | null): PurchaseDraft | null {
  const stored = parseJson(text);
  if (!isRecord(stored) || stored['version'] !== DRAFT_VERSION) return null;
  const savedAt = textOrNull(stored['savedAt']);
  if (!savedAt?.trim()) return null;
  const entryKey = textOrNull(stored['entryKey']);
  return {
    version: DRAFT_VERSION,
    savedAt,
    supplierId: (stored['supplierId'] as PurchaseDraft['supplierId'] | undefined) ?? null,
    supplierName: textOrNull(stored['supplierName']),
    items: listOrNone(stored['items']),
    purchaseDate: textOrNull(stored['purchaseDate']),
    paidAmountInput: numberOrNull(stored['paidAmountInput']),
    discountType: discountType(stored['discountType']),
    discountValue: numberOrNull(stored['discountValue']),
    extraCosts: listOrNone(stored['extraCosts']),
    currencyMode: textOrNull(stored['currencyMode']) as PurchaseDraft['currencyMode'],
    currencyRate: numberOrNull(stored['currencyRate']),
    // Earlier versions gave a key only to what was sent. Whichever window reads such a draft finds the same.
    entryKey: entryKey ?? `draft ${savedAt}`,
    isSent: entryKey !== null && stored['isSent'] !== false,
    unanswered: listOrNone(stored['unanswered']),
  };
}

/** Saved on an earlier day than today. */
export function isStale(draft: PurchaseDraft | null, now: Date): boolean {
  const savedAt = new Date(draft?.savedAt ?? NaN);
  return Number.isNaN(savedAt.getTime()) || calendarDayKey(savedAt) < calendarDayKey(now);
}

export function summarise(draft: PurchaseDraft): PurchaseDraftSummary {
  return {
    supplierName: draft.supplierName?.trim() ? draft.supplierName : null,
    lineCount: draft.items.filter(hasProduct).length,
    savedAt: draft.savedAt,
  };
}

/** Forms hold an empty text for "none". */
function isChosen(id: unknown): boolean {
  return id !== null && id !== undefined && id !== '';
}

function discountType(stored: unknown): DiscountType {
  return stored === 'PERCENTAGE' || stored === 'FIXED' ? stored : 'NONE';
}

function textOrNull(stored: unknown): string | null {
  return typeof stored === 'string' ? stored : null;
}

function numberOrNull(stored: unknown): number | null {
  return typeof stored === 'number' ? stored : null;
}

function listOrNone<T>(stored: unknown): T[] {
  return Array.isArray(stored) ? stored : [];
}

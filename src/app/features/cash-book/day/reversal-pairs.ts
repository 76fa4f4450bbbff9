/** A sale or purchase, as far as its returns and its cancellation go. */
export interface Dealt {
  id: number;
  type: string;
  status: string;
  originalSaleId?: number | null;
  originalPurchaseId?: number | null;
  originalSaleStatus?: string | null;
  originalPurchaseStatus?: string | null;
}

/** Where a return names what it takes back. */
export type OriginalField = 'originalSaleId' | 'originalPurchaseId';

export function isReturn(document: Pick<Dealt, 'type'> | null | undefined): boolean {
  return document?.type === 'RETURN';
}

/** The return that undoes what was left of a cancelled document; nobody brought goods back. */
export function isCancelReversal(document: Dealt): boolean {
  const { originalSaleStatus, originalPurchaseStatus } = document;
  return isReturn(document) && [originalSaleStatus, originalPurchaseStatus].includes('CANCELLED');
}

/** A reversal that stands beside the document it undoes: that one is marked and says it all. */
export function isPhantomReversal(
  document: Dealt,
  all: readonly Dealt[],
  field: OriginalField,
): boolean {
  return (
    isCancelReversal(document) &&
    all.some((other) => !isReturn(other) && other.id === document[field])
  );
}

/** What undoes a cancelled document, when that happened on these days as well. An ordinary return doesn't. */
export function reversalOf<T extends Dealt>(
  document: Dealt,
  all: readonly T[],
  field: OriginalField,
): T | undefined {
  return document.status === 'CANCELLED'
    ? all.find((other) => isCancelReversal(other) && other[field] === document.id)
    : undefined;
}

export function hasReversalInWindow(
  document: Dealt,
  all: readonly Dealt[],
  field: OriginalField,
): boolean {
  return !!reversalOf(document, all, field);
}

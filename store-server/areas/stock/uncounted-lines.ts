import type { StockRow } from '../../journals.ts';
import { type Condition, Span } from '../../table.ts';

/** What came in less what left, in base units and in base. */
export interface Moved {
  quantity: number;
  value: number;
}

/** What nobody counts goes over no shelf, but the ledger's stock has its cost. */
export interface UncountedLine extends Moved {
  productId: number;
  /** As in a movement of counted goods. */
  priced?: StockRow['priced'];
}

/** What recipes cost beside the goods that leave the shelves for them belongs to no product. */
export const noProduct = 0;

/** As a column of their document. None where all of it was counted. */
export const uncountedColumn = (lines: UncountedLine[]): string | null =>
  lines.length > 0 ? JSON.stringify(lines.map(({ priced: _, ...line }) => line)) : null;

/** Finds the documents that have such lines of one product, among others. */
export const withLinesOf = (productId: number): [{ uncounted: Span }, Condition] => [
  { uncounted: new Span(null, null) },
  { sql: 'uncounted LIKE ?', values: [`%"productId":${productId},%`] },
];

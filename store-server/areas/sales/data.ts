import { wordsOf } from '../../../src/app/core/text/search-text.ts';
import type { DiscountType } from '../../../src/app/core/records/values';
import { exact, sum } from '../../money.ts';
import { Table } from '../../table.ts';
import type { StoredInvoice, StoredInvoiceItem } from '../accounts/invoices.ts';
import { noProduct, uncountedColumn, type UncountedLine } from '../stock/uncounted-lines.ts';
import { itemCost } from './goods.ts';
import { workText } from './commissions.ts';

export interface SalesData {
  /** Sales and the returns made against them. */
  sales: Table<StoredSale, SalePiece>;
  /** What sales and returns were charged less, or more if below 0, since their goods' purchases were corrected. */
  saleCosts: Table<{ id: number; saleId: number; productId: number; value: number }>;
}

/**
 * Lists show sales by `listed`, their date; reversals have none. A search looks through `words`.
 * `work` is whose work it was, with the commission; a line is found by its id in `lineIds`. `uncounted` is
 * what went over no shelf.
 */
export type SalePiece = StoredSale & {
  listed: string | null;
  words: string;
  work: string | null;
  lineIds: string;
  uncounted: string | null;
  totalCost: number;
};

export const noSales = (): SalesData => ({
  sales: new Table<StoredSale, SalePiece>({
    by: ['date', 'listed', 'baseAmount', 'partyId', 'originalId', 'shiftId'],
    also: [
      'type',
      'currencyMode',
      'cancelled',
      'reversal',
      'remainder',
      'paymentStatus',
      'words',
      'totalCost',
      'work',
      'lineIds',
      'uncounted',
    ],
    extra: (sale) => ({
      listed: sale.reversal ? null : sale.date,
      words: wordsOf(
        sale.notes,
        ...sale.items.flatMap(({ productName, customName }) => [productName, customName]),
      ),
      totalCost: sum(sale.items, itemCost),
      work: workText(sale),
      uncounted: uncountedColumn(soldUncounted(sale)),
      lineIds: ` ${sale.items.map(({ id }) => id).join(' ')} `,
    }),
  }),
  saleCosts: new Table({ by: ['saleId', 'productId'], also: ['value'] }),
});

/** What the lines took out of the ledger's stock, but off no shelf; a return brings it back. */
export function soldUncounted({
  type,
  items,
}: Pick<StoredSale, 'type' | 'items'>): UncountedLine[] {
  const sign = type === 'SALE' ? -1 : 1;
  return items.flatMap(
    ({ productId, quantity, packaging, goods, otherCost, locked, uses = [] }) => {
      const value = sign * otherCost;
      const moved = exact(sign * quantity * (packaging?.conversionFactor ?? 1));
      if (locked) {
        const used = uses.map(({ productId, quantity, unitCostBase }) => ({
          ...{ productId, quantity: exact(moved * quantity) },
          value: exact(moved * quantity * unitCostBase),
        }));
        const rest = exact(value - sum(used, (each) => each.value));
        return rest === 0 ? used : [...used, { productId: noProduct, quantity: 0, value: rest }];
      }
      return goods.length > 0 ? [] : [{ productId, quantity: moved, value }];
    },
  );
}

export interface StoredSale extends StoredInvoice {
  type: 'SALE' | 'RETURN';
  discountType: DiscountType;
  discountValue: number | null;
  /** In base, as are the next two. */
  discountAmount: number;
  settlementDiscountAmount: number;
  roundingAmount: number;
  /** The total that was charged in place of the one that follows from the lines. */
  chargedAmount: number | null;
  /** Around the sale, in base. */
  clientBalanceBefore: number | null;
  clientBalanceAfter: number | null;
  notes: string | null;
  shiftId: number | null;
  revisionCount: number;
  lastRevisedAt: string | null;
  terminalName: string | null;
  terminalKind: 'mobile' | 'pc' | null;
  /** When it was made, by the store's clock, if it waited on a device. */
  madeAt?: string;
  items: StoredSaleItem[];
}

export interface StoredSaleItem extends StoredInvoiceItem {
  /** What the line takes out of the stock; on a return, what it puts back. */
  goods: Goods[];
  /** In base: what the line costs beside those goods, such as a service. */
  otherCost: number;
  /** What each base unit of a recipe takes of ingredients that nobody counts. */
  uses?: Omit<Goods, 'lotId'>[];
  /** Why an edit must leave the line as it is. */
  locked: 'BOM_LINE_LOCKED' | 'CONSIGNMENT_LINE_LOCKED' | null;
  workerId: number | null;
  /** Percent, as it was for this worker at the sale. */
  commissionRate: number;
}

/** Goods at the cost they were recorded with. */
export interface Goods {
  productId: number;
  /** In base units. */
  quantity: number;
  unitCostBase: number;
  /** Goods of a supplier, sold on commission. */
  lotId: number | null;
}

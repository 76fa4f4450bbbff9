import type {
  ConsignmentLot,
  ConsignmentSettlement,
} from '../../../src/app/core/records/consignment';
import type { CurrencyCode, DiscountType } from '../../../src/app/core/records/values';
import { exact } from '../../money.ts';
import type { StockRow } from '../../journals.ts';
import type { StoreData } from '../../state.ts';
import { Table } from '../../table.ts';
import type { Party } from '../accounts/data.ts';
import type { StoredInvoice, StoredInvoiceItem } from '../accounts/invoices.ts';
import type { StoredExpense } from '../cash/data.ts';
import { uncountedColumn, type UncountedLine } from '../stock/uncounted-lines.ts';

export interface PurchasesData {
  /** Purchases and the returns made against them. */
  purchases: Table<StoredPurchase, PurchasePiece>;
  /** Goods that suppliers left to be sold on commission. */
  lots: StoredLot[];
}

/** `uncounted` is what was bought and lies on no shelf. */
type PurchasePiece = StoredPurchase & { uncounted: string | null };

export interface StoredPurchase extends StoredInvoice {
  type: 'PURCHASE' | 'RETURN';
  discountType: DiscountType;
  discountValue: number | null;
  /** In base, as is the next. */
  discountAmount: number;
  roundingAmount: number;
  /** Around the purchase, in base. */
  supplierBalanceBefore: number | null;
  supplierBalanceAfter: number | null;
  notes: string | null;
  shiftId: number | null;
  revisionCount: number;
  lastRevisedAt: string | null;
  /** The request that corrected it last, to know it again. */
  lastCorrection?: string;
  items: StoredPurchaseItem[];
}

export interface StoredPurchaseItem extends StoredInvoiceItem {
  /** In base, for one packaging, with its share of discount and extra costs; not rounded. */
  landedCost: number;
  /** The same for one base unit in the currency that the product was priced in (null is the base). */
  averaged: { cost: number; currency: CurrencyCode | null };
  /** Services and the like go on no shelf. */
  isStocked: boolean;
  expiryDate: string | null;
}

export interface StoredLot extends Omit<ConsignmentLot, 'supplierName' | 'items'> {
  supplierId: number;
  items: StoredLotItem[];
  /** Fixed once the supplier has been credited. */
  settlement: ConsignmentSettlement | null;
  /** What that paid for one base unit, by product; in base. */
  paidEach?: Record<number, number>;
  /** The same for all that was sold of each product by then. */
  charged?: { date: string; costs: [productId: number, cost: number][] };
}

export interface StoredLotItem {
  productId: number;
  conversionFactor: number;
  /** In packagings. */
  quantityReceived: number;
  referencePrice: number | null;
}

export const noPurchases = (): PurchasesData => ({
  purchases: new Table<StoredPurchase, PurchasePiece>({
    by: ['date', 'partyId', 'originalId', 'shiftId'],
    also: [
      'type',
      'cancelled',
      'reversal',
      'remainder',
      'paymentStatus',
      'baseAmount',
      'uncounted',
    ],
    extra: (purchase) => ({ uncounted: uncountedColumn(boughtUncounted(purchase)) }),
  }),
  lots: [],
});

export const returnsAgainst = (data: StoreData, purchase: StoredPurchase): StoredPurchase[] =>
  data.purchases.where({ originalId: purchase.id });

export const documentOf = ({ id }: StoredPurchase): string => `purchase:${id}`;

/** In base units. */
export const baseQuantity = ({ quantity, packaging }: StoredPurchaseItem): number =>
  quantity * (packaging?.conversionFactor ?? 1);

/** What the lines brought, in base units, whether or not anybody counts it. */
export const goodsOf = (items: StoredPurchaseItem[]) =>
  items.map((item) => ({ productId: item.productId, quantity: baseQuantity(item) }));

/** Of it, what went onto the shelves. */
export const stockedGoods = (items: StoredPurchaseItem[]) =>
  goodsOf(items.filter(({ isStocked }) => isStocked));

/** What a line adds to the value of the stock, in base. */
export const landedTotal = ({ quantity, landedCost }: StoredPurchaseItem): number =>
  exact(quantity * landedCost);

/** Of the whole line, when its product is priced in the other currency. */
export function pricedCost(item: StoredPurchaseItem): StockRow['priced'] {
  const { cost, currency } = item.averaged;
  return currency ? { value: cost * baseQuantity(item), currency } : undefined;
}

/** What the lines brought into the ledger's stock, but on no shelf; a return takes it out again. */
export function boughtUncounted({ type, items }: StoredPurchase): UncountedLine[] {
  const sign = type === 'PURCHASE' ? 1 : -1;
  return items
    .filter(({ isStocked }) => !isStocked)
    .map((item) => ({
      productId: item.productId,
      quantity: exact(sign * baseQuantity(item)),
      value: sign * landedTotal(item),
      priced: pricedCost(item),
    }));
}

export const supplierOf = ({ partyId }: StoredPurchase): Party | null =>
  partyId === null ? null : { side: 'supplier', id: partyId };

/** What was paid beside the goods, such as transport. */
export const extraCostsOf = (data: StoreData, purchase: StoredPurchase): StoredExpense[] =>
  data.expenses.where({ purchaseId: purchase.id, cancelled: false });

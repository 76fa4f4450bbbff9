import type { Client } from './accounts';
import type { PackagingPrice } from './catalogue';
import type { Revised } from './server';
import type {
  CurrencyCode,
  DateTime,
  Day,
  DiscountType,
  PaymentStatus,
  RecordStatus,
} from './values';

/** A sale as the till sends it. It waits unchanged on the device while the server is out of reach. */
export interface SaleRequest {
  clientId?: number | null;
  priceListId?: number | null;
  /** At least one. */
  items: SaleItemRequest[];
  /** Only when back-dated: the chosen day with the present time. */
  saleDate?: DateTime | null;
  /** The currency that the sale is made in; the amounts below are in it. */
  currencyMode: CurrencyCode;
  /** Pounds per dollar. */
  currencyRate: number;
  language?: 'ar' | 'en' | null;
  /** What is paid now; the rest is owed. */
  paidAmount: number;
  shiftId?: number | null;
  discountType: DiscountType;
  /** Percent, or an amount in `currencyMode`. */
  discountValue?: number | null;
  /** Only when the cashier rounded the total by hand. */
  amountToCharge?: number | null;
  notes?: string | null;
  workerId?: number | null;
}

/** A line of a new sale. Quantity and prices are per packaging, prices in the base currency. */
export interface SaleItemRequest {
  productId: number;
  quantity: number;
  /** None: the base unit. */
  packagingId?: number | null;
  unitPrice: number;
  /** The name typed for a free line. */
  customName?: string | null;
  costOverride?: number | null;
  /** Only where it differs from the sale's worker. */
  workerId?: number | null;
}

/**
 * A sale, or a return made against one. Amounts are in the base currency, except `totalAmount` and
 * the two `paidAmountDisplay…` fields, which are in the sale's own.
 */
export interface Sale extends Revised {
  /** One number range for sales and returns. */
  id: number;
  type: 'SALE' | 'RETURN';
  status: RecordStatus;
  /** The day it counts for. */
  saleDate: DateTime;
  /** When it was entered; another day than `saleDate` means back-dated. */
  createdAt: DateTime;
  username: string;
  /** None: a walk-in customer. */
  clientId: number | null;
  clientName: string | null;
  clientPhone: string | null;
  originalSaleId: number | null;
  /** On a return, fixed when it is made: "CANCELLED" marks the reversal of a cancelled sale. */
  originalSaleStatus: RecordStatus | null;
  returnIds: number[];
  currencyMode: CurrencyCode;
  currencyRate: number;
  /** After discount and rounding; on a return the value returned. */
  totalAmount: number;
  /** Paid at the sale. */
  paidAmountDisplay: number;
  /** Paid so far, without write-offs. */
  paidAmountDisplayTotal: number;
  baseAmount: number;
  /** The lines before discount. */
  subtotalBase: number;
  discountType: DiscountType;
  /** As entered: percent, or an amount in the sale's currency. */
  discountValue: number | null;
  discountAmount: number;
  /** An unpaid remainder that an edit settled as discount. */
  settlementDiscountAmount: number;
  /** Signed. */
  roundingAmount: number;
  totalCost: number;
  totalProfit: number;
  /** Cash at the sale, credit applied and payments tied to it; write-offs not. */
  paidAmount: number;
  creditApplied: number;
  writtenOffAmount: number;
  /** What the returns against this sale took back, and how much of it came off the client's debt. */
  returnedAmount: number;
  returnedDebtReduction: number;
  /** What other exchange rates have made of the open remainder since, in base. */
  revaluedBy?: number | null;
  paymentStatus: PaymentStatus;
  /** The client's balance around the sale, kept with it. */
  clientBalanceBefore: number | null;
  clientBalanceAfter: number | null;
  notes: string | null;
  editable: boolean;
  editableBlockedReason: SaleEditBlock | null;
  revisionCount: number;
  lastRevisedAt: DateTime | null;
  items: SaleItem[];
  /** The till that made the sale, when it has a name. */
  terminalName?: string | null;
  terminalKind?: 'mobile' | 'pc' | null;
}

/** Why a sale can't be edited. */
export type SaleEditBlock =
  'SALE_ALREADY_CANCELLED' | 'CANNOT_EDIT_RETURN' | 'HAS_LINKED_RETURN' | 'LINKED_PAYMENT_BLOCK';

/** What is known of a sale while it waits on the device: a number of its own and the undiscounted total in base. */
export type ProvisionalSale = Pick<Sale, 'id' | 'saleDate' | 'totalAmount' | 'status' | 'type'>;

/** A sale that waits on this device until the store server has it. */
export interface PendingSale {
  /**
   * "sale_", the milliseconds since 1970, "_" and random characters. The server knows the sale by it
   * too, and books it once however often it is sent.
   */
  id: string;
  saleData: SaleRequest;
  /** UTC. */
  createdAt: string;
  synced: boolean;
  serverSaleId?: number;
  /** Address of the store server that it was made for. Sales kept by earlier versions lack it. */
  server?: string;
}

/** A line of a sale. Quantity and `priceAtSale` are per packaging, amounts in the base currency. */
export interface SaleItem {
  id: number;
  productId: number;
  /** As at the sale. */
  productName: string;
  /** Shown in place of the product's name. */
  customName: string | null;
  /** None: sold in the base unit. */
  packaging: SoldPackaging | null;
  baseUnit: string;
  quantity: number;
  priceAtSale: number;
  totalPrice: number;
  /** An edit must send this line back unchanged. */
  editLocked: boolean;
}

/** A packaging as it was when a document was made. */
export interface SoldPackaging {
  id: number;
  name: string;
  barcode: string | null;
  conversionFactor: number;
}

/** What a page of sales is asked for. Both days are included. */
export interface SaleListFilter {
  page?: number;
  size?: number;
  search?: string | null;
  startDate?: Day | null;
  endDate?: Day | null;
  sortBy?: 'date' | 'amount';
  sortOrder?: 'asc' | 'desc';
  clientId?: number | null;
  paymentStatus?: PaymentStatus | null;
  /** Lists the reversals of cancelled sales too. */
  includeCancelReversals?: boolean;
}

export interface ReturnableSaleItem {
  saleItemId: number;
  productName: string;
  packaging: { name: string } | null;
  originalQuantity: number;
  alreadyReturned: number;
  availableToReturn: number;
  /** In the base currency. */
  pricePerItem: number;
}

export interface SaleReturnRequest {
  items: { saleItemId: number; quantity: number }[];
  reason?: string | null;
}

export interface SaleCancelRequest {
  /** Always empty: the whole sale. */
  itemIds: number[];
  reason?: string | null;
  /** Books the reversal on the sale's own day. */
  backdateToOriginal?: boolean | null;
}

/** A posted sale as it should have been. What is left out becomes "none", except where said. */
export interface SaleEditRequest {
  clientId?: number | null;
  /** Never changed. */
  currencyMode: CurrencyCode;
  currencyRate: number;
  /** Left out: keeps the date. */
  saleDate?: DateTime | null;
  discountType: DiscountType;
  discountValue?: number | null;
  settleRemainderAsDiscount: boolean;
  /** In the sale's currency, may exceed the total; left out: paid in full. */
  paidAmount?: number | null;
  /** In the sale's currency; left out: the total follows from the lines. */
  amountToCharge?: number | null;
  notes?: string | null;
  items: SaleEditItem[];
}

/** Lines with an `id` are kept or changed, those without are new, absent ones go. */
export interface SaleEditItem {
  id?: number | null;
  productId: number;
  quantity: number;
  /** In the base currency. */
  unitPrice: number;
  packagingId?: number | null;
  customName?: string | null;
}

/** Why a line stands in the way of an edit. */
export interface SaleEditIssue {
  saleItemId: number;
  productName: string;
  code: 'CONSIGNMENT_LINE_LOCKED' | 'BOM_LINE_LOCKED' | 'INSUFFICIENT_STOCK';
  message: string;
}

/** What somebody did to a record. */
export interface AuditLogEntry {
  createdAt: DateTime;
  /** None: the system. */
  username: string | null;
  /** Such as "SALE_EDITED". */
  action: string;
  /** Either `before` and `after`, or plain fields; members that are lists hold rows of items. */
  snapshot: Record<string, unknown> | null;
}

/**
 * A cart put aside at the till, kept on the device. Its amounts are in `currencyMode`. Earlier versions
 * have left out what is optional.
 */
export interface ParkedCart {
  id: string;
  /** 1 to 5: the cart's tab and its digit on the keyboard. */
  slot: number;
  /** UTC. */
  savedAt: string;
  currencyMode: CurrencyCode;
  currencyRate: number;
  clientId: number | null;
  clientName: string | null;
  /** As last seen, for a till that can't ask the server. */
  client?: Client | null;
  priceListId: number | null;
  /** What that list asks for the goods in the cart, for a till that can't ask the server. */
  listPrices?: Pick<PackagingPrice, 'packagingId' | 'price' | 'currency'>[];
  discountType?: DiscountType;
  discountValue: number | null;
  saleNote?: string;
  paidAmountInput: number | null;
  amountToCharge: number | null;
  saleDate?: Day;
  /** Why the server did not sell it. */
  refusal?: string;
  lines: ParkedCartLine[];
}

export interface ParkedCartLine {
  productId: string;
  quantity: number | null;
  packagingId: number | null;
  sellingPriceOverride: number | null;
  customName: string | null;
  costOverride: number | null;
  /** Names the line should its product be gone. */
  productName: string | null;
}

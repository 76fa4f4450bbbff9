import type { PurchaseEditIssue } from './purchases';
import type { SaleEditIssue } from './sales';
import type { DateTime } from './values';

/** One page of a list; pages count from 0. */
export interface PagedResult<T> {
  content: T[];
  totalElements: number;
  totalPages: number;
  page: number;
  /** True on the final page, and on an empty one. */
  last: boolean;
}

/** What people edit: the revision rises with each edit and goes back with a save. Other servers know none. */
export interface Revised {
  revision?: number;
}

/** What became of an entry without an answer. */
export interface SettledEntry {
  /** False: it never will be, its key is spent. */
  recorded: boolean;
  /** What was answered; null where that was empty. */
  reply?: unknown;
}

/** The body of a refused request. Which of the fields after `code` are there depends on it. */
export interface ApiError {
  message: string;
  code?: string;

  /** INSUFFICIENT_STOCK; `available` counts base units, of the ingredient when one is named. */
  productId?: number;
  productName?: string;
  available?: number;
  baseUnit?: string;
  ingredientName?: string | null;

  /** SALE_EDIT_REJECTED, PURCHASE_EDIT_REJECTED. */
  issues?: SaleEditIssue[] | PurchaseEditIssue[];

  /** LINKED_PAYMENT_BLOCK, in the base currency. */
  amount?: number;

  /** CHANGED_MEANWHILE: what the request was about, as it is now, and who changed it where that is known. */
  current?: unknown;
  changedBy?: string | null;
  changedAt?: DateTime | null;

  /** PRODUCT_HAS_STOCK. */
  quantity?: number;

  /** CATEGORY_HAS_STOCKED_PRODUCTS. */
  affectedProductCount?: number;
  /** Of them, those whose stock is not tracked any more. */
  uncountedProductCount?: number;

  /** OPENING_STOCK_CORRECTION_REJECTED, with the figures that belong to the reason. */
  reason?: string;
  onHand?: number;
  impliedOpening?: number;
  openingQuantity?: number;
}

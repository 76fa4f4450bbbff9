import type { Revised } from './server';
import type { CurrencyCode, DateTime, DiscountType } from './values';

/** What a table has ordered so far. Stock, money and accounts know nothing of it until the check is closed. */
export interface TableOrder extends Revised {
  id: number;
  /** The table's label as sent when the order was opened. */
  tableNumber: string;
  openedAt: DateTime;
  /** In the base currency. */
  totalAmount: number;
  items: TableOrderItem[];
}

/** A line of an order, as the kitchen gets it too. */
export interface TableOrderItem {
  /** Later lines have higher ids. */
  id: number;
  productId: number;
  productName: string;
  packagingId: number | null;
  /** In the packaging's units; fractional for what is weighed. */
  quantity: number;
  /** In the base currency. */
  pricePerItem: number;
  /** Typed for this line, in place of the product's name. */
  customName: string | null;
  /** How to prepare it. */
  notes: string | null;
  addedAt: DateTime;
  /** What the kitchen has had of it already. */
  sentQuantity: number;
}

export interface TableOrderItemRequest {
  productId: number;
  packagingId?: number | null;
  quantity: number;
  /** In the base currency. */
  unitPrice: number;
  customName?: string | null;
  notes?: string | null;
}

/** Exactly one change of a line; notes "" go. */
export type TableOrderItemUpdate = { quantity: number } | { unitPrice: number } | { notes: string };

/** Closes the check. Amounts are in `currencyMode`. */
export interface TableCheckoutRequest {
  currencyMode: CurrencyCode;
  /** Pounds per dollar; 1 in the base currency. */
  currencyRate: number;
  discountType: DiscountType;
  discountValue?: number | null;
  paidAmount: number;
  /** Who owes what is not paid now. */
  clientId?: number | null;
  /** Only when the cashier rounded the total by hand. */
  amountToCharge?: number | null;
}

export interface TableLayout {
  /** 0 until the floor is set up. */
  tableCount: number;
  /** A table without an entry has four chairs, is square and not reserved. */
  tables: TableLayoutEntry[];
}

export interface TableSetupRow {
  /** The table's number. */
  label: string;
  seats: number;
  shape: TableShape;
}

export type TableShape = 'ROUND' | 'SQUARE';

export interface TableLayoutEntry extends TableSetupRow, Revised {
  reservation: Reservation | null;
}

export interface Reservation {
  name: string;
  phone: string | null;
  /** When the guests come, if known. */
  time: DateTime | null;
  note: string | null;
}

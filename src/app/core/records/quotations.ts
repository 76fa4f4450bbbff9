import type { CurrencyCode, DateTime, Day } from './values';

/** In the order in which they are offered. */
export const QUOTATION_STATUSES = ['DRAFT', 'SENT', 'ACCEPTED', 'REJECTED', 'EXPIRED'] as const;

export type QuotationStatus = (typeof QUOTATION_STATUSES)[number];

/** A written price offer. All amounts are in its own currency; nothing is booked. */
export interface Quotation {
  id: number;
  referenceNumber: string;
  clientId: number | null;
  clientName: string | null;
  clientPhone: string | null;
  status: QuotationStatus;
  totalAmount: number;
  currencyMode: CurrencyCode;
  currencyRate: number;
  createdAt: DateTime;
  validityDate: Day | null;
  notes: string | null;
  items: QuotationItem[];
}

export interface QuotationItem {
  productId: number | null;
  productName: string | null;
  description: string;
  quantity: number;
  unitPrice: number;
  totalPrice: number;
}

export interface QuotationRequest {
  clientId?: number | null;
  clientName?: string | null;
  clientPhone?: string | null;
  validityDate?: Day | null;
  notes?: string | null;
  currencyMode: CurrencyCode;
  currencyRate: number;
  items: QuotationItemRequest[];
}

export interface QuotationItemRequest {
  /** None for what is not among the shop's goods. */
  productId?: number | null;
  description: string;
  quantity: number;
  unitPrice?: number | null;
}

import type { Revised } from './server';
import type { Day } from './values';

/** "PERCENTAGE" of the sales, an amount for each unit sold, or one amount once anything has sold. */
export type CommissionType = 'PERCENTAGE' | 'FIXED_PER_UNIT' | 'FIXED_TOTAL';

/** Goods that a supplier left to be sold on commission. */
export interface ConsignmentLot extends Revised {
  id: number;
  lotNumber: string;
  supplierName: string;
  receivedDate: Day | null;
  status: 'OPEN' | 'SETTLED' | 'CANCELLED';
  commissionType: CommissionType;
  /** Percent, or an amount in the base currency. */
  commissionValue: number;
  notes: string | null;
  items: ConsignmentItem[];
}

/** Quantities and prices are per packaging received. */
export interface ConsignmentItem {
  productName: string;
  quantityReceived: number;
  /** Not sold; stays as it was when the lot is settled. */
  quantityRemaining: number;
  /** What the supplier asks, for comparison. */
  referencePrice: number | null;
  /** In the base currency; null until something has sold. */
  averageSoldPrice: number | null;
}

export interface ConsignmentTerms {
  commissionType: CommissionType;
  commissionValue: number;
  notes?: string | null;
}

export interface ConsignmentLotRequest extends ConsignmentTerms {
  supplierId: number;
  items: ConsignmentLotRequestItem[];
}

export interface ConsignmentLotRequestItem {
  productId: number;
  /** Left out: counted in the base unit. */
  packagingId?: number | null;
  quantityReceived: number;
  referencePrice?: number | null;
}

/** What a lot comes to, in the base currency. */
export interface ConsignmentSettlement {
  status: 'OPEN' | 'FINALIZED';
  grossSalesAmount: number;
  commissionAmount: number;
  totalExpensesAmount: number;
  /** Gross less commission and expenses: what the supplier is owed. */
  netPayableAmount: number;
  expenses: ConsignmentExpense[];
}

export interface ConsignmentExpense {
  expenseType: 'LOADING' | 'TRANSPORT' | 'STORAGE' | 'OTHER';
  amount: number;
  notes?: string | null;
}

export interface ConsignmentSettlementRequest {
  expenses: ConsignmentExpense[];
  /** The net payable on the screen. */
  shown?: number | null;
}

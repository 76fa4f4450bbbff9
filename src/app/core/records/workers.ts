import type { Revised } from './server';
import type { CurrencyCode, DateTime } from './values';

/** Somebody who earns commission on what they sell or do. Rates are percent. */
export interface Worker extends Revised {
  id: number;
  name: string;
  serviceRate: number;
  goodsRate: number;
  /** The login they work with. */
  userId: number | null;
  username: string | null;
  /** Inactive ones are not offered. */
  active: boolean;
  /** Linked to the signed-in user; only where workers are picked for a sale. */
  mine?: boolean;
}

export interface WorkerRequest {
  name: string;
  serviceRate: number;
  goodsRate: number;
  userId?: number | null;
  active: boolean;
}

/** A login that a worker can be linked to. */
export interface WorkerLogin {
  id: number;
  username: string;
}

export interface WorkerPaymentRequest {
  /** Above 0, in `currencyMode`. */
  amount: number;
  currencyMode: CurrencyCode;
  currencyRate: number;
  notes?: string | null;
}

/** A worker's month, in the base currency. */
export interface WorkerCommissionSummary {
  workerId: number;
  name: string;
  active: boolean;
  serviceRate: number;
  goodsRate: number;
  lineCount: number;
  workTotal: number;
  earned: number;
  paid: number;
  /** All ever earned less all ever paid; below 0 an advance. */
  balance: number;
}

/** The same line by line, in the base currency. */
export interface WorkerStatement {
  worker: Pick<Worker, 'id' | 'name' | 'active' | 'serviceRate' | 'goodsRate'>;
  openingBalance: number;
  earned: number;
  paid: number;
  closingBalance: number;
  lines: WorkerStatementLine[];
  payments: { date: DateTime; baseAmount: number; notes: string | null }[];
}

/** A returned line takes its commission back: negative `amount` and `commission`. */
export interface WorkerStatementLine {
  date: DateTime;
  saleId: number;
  saleItemId: number;
  name: string;
  quantity: number;
  amount: number;
  rate: number;
  commission: number;
  type: 'SALE' | 'RETURN';
}

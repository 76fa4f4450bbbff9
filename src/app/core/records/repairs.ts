import type { Revised } from './server';
import type { CurrencyCode, DateTime, Day } from './values';

/** In the order in which they are offered. */
export const REPAIR_STATUSES = [
  'RECEIVED',
  'IN_PROGRESS',
  'WAITING_PARTS',
  'READY',
  'DELIVERED',
  'CANCELLED',
  'UNREPAIRABLE',
] as const;

export type RepairStatus = (typeof REPAIR_STATUSES)[number];

/** What customers hand over with a device, in the order in which it is offered and stored. */
export const ACCESSORY_KEYS = ['charger', 'box', 'sim', 'sdcard', 'case', 'other'] as const;

export type AccessoryKey = (typeof ACCESSORY_KEYS)[number];

/** A device that was taken in for repair. Its amounts are figures on paper: nothing is booked. */
export interface RepairTicket extends Revised {
  id: number;
  /** Running, from 1. */
  ticketNumber: number;
  status: RepairStatus;
  /** Promised for a day gone by, and still being worked on. */
  overdue: boolean;
  receivedAt: DateTime;
  customerName: string;
  customerPhone: string | null;
  deviceBrand: string | null;
  deviceModel: string | null;
  /** Serial number or IMEI. */
  deviceSerial: string | null;
  reportedFault: string | null;
  /** `AccessoryKey`s joined by commas. */
  accessories: string | null;
  conditionNotes: string | null;
  /** In `currencyMode`, as is the deposit. */
  estimatedCost: number | null;
  depositAmount: number | null;
  currencyMode: CurrencyCode;
  technician: string | null;
  promisedAt: Day | null;
  diagnosisNotes: string | null;
  workDone: string | null;
}

/** A text that is left out is none. */
export interface RepairTicketRequest {
  customerName: string;
  customerPhone?: string | null;
  deviceBrand?: string | null;
  deviceModel?: string | null;
  deviceSerial?: string | null;
  reportedFault?: string | null;
  accessories?: string | null;
  conditionNotes?: string | null;
  estimatedCost?: number | null;
  depositAmount?: number | null;
  /** Left out, it stays what it was; for a new ticket the base currency. */
  currencyMode?: CurrencyCode | null;
  technician?: string | null;
  promisedAt?: Day | null;
  diagnosisNotes?: string | null;
  workDone?: string | null;
}

/** How many tickets there are, whatever the list is filtered by. */
export interface RepairTicketStats {
  /** Received, in progress, waiting for parts or ready. */
  totalOpen: number;
  inProgress: number;
  waitingParts: number;
  ready: number;
  overdue: number;
  deliveredThisMonth: number;
}

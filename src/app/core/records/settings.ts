import type { Revised } from './server';
import type { CurrencyCode, DateTime } from './values';

/** What the store was set up with. Without a sign-in only the first three fields come. */
export interface InstallationSetup extends Revised {
  completed: boolean;
  /** Fixed for good once the setup is complete. */
  baseCurrency: CurrencyCode | null;
  appName: string | null;
  phone?: string | null;
  address?: string | null;
  phone2?: string | null;
  taxNumber?: string | null;
}

export interface InstallationSetupRequest {
  baseCurrency: CurrencyCode;
  appName: string;
  phone: string;
  address: string;
}

/** Name and contact data of the shop, as its documents show them. */
export interface StoreInfoRequest {
  appName: string;
  phone: string;
  address: string;
  phone2: string;
  taxNumber: string;
}

/** The rate that all devices share. */
export interface ExchangeRateSettings extends Revised {
  /** Pounds per dollar. */
  rate: number | null;
  /** Saved by an administrator, taken from the latest record in the other currency, or unknown. */
  source: 'SETTING' | 'TRANSACTION' | 'NONE';
}

/** The look of the application. */
export interface AppearanceSettings extends Revised {
  mode: 'classic' | 'custom';
  /** "#" and six hex digits. */
  primary: string;
  accent: string;
  /** 0.5 to 1. */
  surfaceOpacity: number;
  /** 0 to 20. */
  blurPx: number;
  /** 0 to 16. */
  radiusPx: number;
}

/** Receipt paper: rolls of 58 and 80 mm, A5 (148) and A4 (210). */
export type ReceiptWidthMm = 58 | 80 | 148 | 210;

export interface ReceiptSettings extends Revised {
  widthMm: ReceiptWidthMm;
  /** Missing until first saved; the width then decides: rolls print straight away. */
  printWithoutPreview?: boolean;
  /** Data URL of a picture of at most 300 KB; empty or missing for none. A body without it keeps the stored one. */
  logo?: string | null;
}

/** The most by which the amount charged may differ from the rounded total, in each currency; 0 for no limit. */
export interface RoundingSettings extends Revised {
  capUsd: number;
  capSyp: number;
}

/** Hours of the business day, 0 to 23. */
export interface CashBookSettings extends Revised {
  /** The hour at which a business day closes, despite the name. */
  businessDayStartHour: number;
  /** Null: business days are calendar days. */
  openHour: number | null;
}

/** Are tickets sent to a kitchen. */
export interface KitchenSettings extends Revised {
  enabled: boolean;
}

/** Does the shop sell by touch cards. Until somebody has chosen, the installation's switch decides. */
export interface QuickSaleSettings extends Revised {
  enabled?: boolean;
}

export interface BackupSettings {
  /** Null: the default folder. */
  backupDirectory: string | null;
  usingDefault: boolean;
  /** The folder in use. */
  resolvedDirectory: string;
  /** The server's remark after it checked the folder. */
  backupCheckNote: string | null;
  locationLocked: boolean;
  lastBackupAt: DateTime | null;
  lastBackupSizeBytes: number | null;
}

export interface GoogleDriveStatus {
  connected: boolean;
  accountEmail: string | null;
  lastBackupAt: DateTime | null;
  lastBackupStatus: 'SUCCESS' | 'FAILED' | null;
  /** The link has run out and must be made again. */
  reconnectNeeded: boolean;
  reconnectMessage: string | null;
  lastErrorMessage: string | null;
}

/** Only `success` true counts as done. */
export interface GoogleDriveBackupResult {
  success: boolean;
  message: string | null;
}

/** A user account as administrators see it. */
export interface ManagedUser extends Revised {
  id: number;
  username: string;
  /** "ADMIN" holds every permission, whatever `permissions` says. */
  role: string;
  permissions: Permission[];
}

export interface Permission {
  id: number;
  /** Such as "PAGE_PRODUCTS". */
  key: string;
  arTranslation: string | null;
}

/** Contact block of printed documents, kept on the device. A record stored by an older version may lack fields. */
export interface InvoiceSettings {
  phone1?: string;
  phone2?: string;
  address?: string;
  taxNumber?: string;
}

/** Kept on the device. */
export interface KitchenPrinterSettings {
  /** The desktop shell's name for the printer; empty for its default printer. */
  deviceName: string;
}

/** A scale on a serial port, kept on the device. */
export interface ScaleConnectionSettings {
  enabled: boolean;
  /** The port's name as the desktop shell lists it. */
  comPort: string;
  baudRate: number;
}

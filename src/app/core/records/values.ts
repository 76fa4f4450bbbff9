/** The two currencies a shop keeps money in. Amounts without a currency of their own are in the store's base currency. */
export type CurrencyCode = 'USD' | 'SYP';

/** What a document was made in; one without a currency was made in the base currency. */
export interface Denomination {
  currencyMode?: CurrencyCode | null;
  /** Pounds per dollar. */
  currencyRate?: number | null;
}

/** A calendar day, "2026-03-07". */
export type Day = string;

/** Date and time without a zone, in the store server's local time: "2026-03-07T14:05:09". */
export type DateTime = string;

/** Sales, payments, expenses and owners' entries are never erased, only cancelled. */
export type RecordStatus = 'ACTIVE' | 'CANCELLED';

/** How a document's discount was entered: percent of the lines, or an amount in the document's currency. */
export type DiscountType = 'NONE' | 'PERCENTAGE' | 'FIXED';

export type PaymentStatus = 'PAID' | 'PARTIAL' | 'UNPAID';

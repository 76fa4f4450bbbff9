/** A line as it will be sold. Quantity and prices are per packaging. */
export interface SaleSummaryLine {
  lineId: number;
  productId: number;
  quantity: number;
  /** The name typed for a free line, else the product's. */
  productName: string;
  /** In the base currency, as `total` and `costOverride`. */
  unitPrice: number;
  /** In the display currency; null while the price is missing. */
  displayUnitPrice: number | null;
  total: number;
  packagingId: number | null;
  packagingName: string;
  customName: string | null;
  costOverride: number | null;
  workerId: number | null;
}

/** What is being sold; a value that stays as it was when the cart goes on. */
export interface SaleSummary {
  items: readonly SaleSummaryLine[];
  /** In the base currency, before any discount. */
  total: number;
}

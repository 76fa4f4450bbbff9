import type { CartLine } from './sale-cart';
import type { SalePrices } from './sale-prices';
import type { SaleStock } from './sale-stock';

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

/** For a line with a product. */
export function summaryLine(line: CartLine, stock: SaleStock, prices: SalePrices): SaleSummaryLine {
  const product = stock.getProduct(line);
  const cost = line.costOverride ?? 0;
  return {
    lineId: line.id,
    productId: line.productId!,
    quantity: stock.readQty(line),
    productName: stock.getItemName(line),
    unitPrice: prices.getEffectivePrice(line),
    displayUnitPrice: prices.shownPrice(line),
    total: prices.calculateItemTotal(line),
    packagingId: line.packagingId,
    packagingName: stock.getPackagingForItem(line)?.name || product?.baseUnit || 'piece',
    customName: line.customName?.trim() || null,
    costOverride: cost > 0 ? prices.displayToUsd(cost) : null,
    workerId: line.workerId,
  };
}

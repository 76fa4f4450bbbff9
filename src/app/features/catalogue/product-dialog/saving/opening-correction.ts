import { roundTo } from '../../../../core/numbers/numbers';
import type { Product } from '../../../../core/records/catalogue';
import type { OpeningStockCorrectionRequest } from '../../../../core/records/stock';
import type { Day } from '../../../../core/records/values';

/** What a product began with. */
export interface OpeningStock {
  /** Of one base unit, in the pricing currency. */
  costPrice: number;
  /** In base units. */
  quantity: number;
  expiryDate: Day | '';
}

export const openingStockOf = (product: Product): OpeningStock => ({
  costPrice: product.costPrice,
  quantity: product.quantityInStock,
  expiryDate: product.nearestExpiryDate ?? '',
});

/** Rewrites the opening stock of a product that nothing else has moved yet; none when it is right. */
export function openingCorrection(
  product: Product,
  stored: OpeningStock,
  typed: OpeningStock,
  currencyRate: number | null,
): OpeningStockCorrectionRequest | null {
  // The server keeps the date that it is not told.
  const isSameDate = !typed.expiryDate || typed.expiryDate === stored.expiryDate;
  const isSameCost = Math.abs(typed.costPrice - stored.costPrice) <= 0.0001;
  const isSame = isSameDate && isSameCost && typed.quantity === stored.quantity;
  if (!product.openingStockCorrectable || isSame) return null;
  const single = product.packagings.findIndex((each) => each.conversionFactor === 1);
  const openingPackagingIndex = Math.max(single, 0);
  const factor = product.packagings[openingPackagingIndex]?.conversionFactor ?? 1;
  return {
    costPrice: typed.costPrice,
    openingQuantity: roundTo(typed.quantity / factor, 6),
    openingPackagingIndex,
    openingStockExpiryDate: typed.expiryDate || null,
    currencyRate,
  };
}

import type { StocktakeSessionItem } from '../../../core/records/stocktake';
import type { CurrencyCode } from '../../../core/records/values';
import { foldText } from '../../../core/text/fold-text';

type PackagingOption = NonNullable<StocktakeSessionItem['packagingOptions']>[number];

/** A product to be counted; quantities are in its base unit. */
export interface StocktakeCountRow {
  productId: number;
  name: string;
  barcode: string | null;
  categoryId: number | null;
  categoryName: string | null;
  baseUnit: string;
  /** In `pricingCurrency`. */
  costPrice: number;
  pricingCurrency: CurrencyCode | null;
  systemQty: number;
  /** Without the base unit. */
  packagingOptions: readonly PackagingOption[];
  searchKey: string;
}

/** A text as products are searched by while they are counted. */
export function normalizeSearchKey(text: string | null | undefined): string {
  return foldText((text ?? '').replace(/\s+/g, ' ')).trim();
}

/** Servers may write figures as texts. */
export const figure = (value: unknown): number => Number(value) || 0;

export function countRow(item: StocktakeSessionItem): StocktakeCountRow {
  return {
    productId: item.productId,
    name: item.productName,
    barcode: item.barcode || null,
    categoryId: item.categoryId,
    categoryName: item.categoryName,
    baseUnit: item.baseUnit || 'piece',
    costPrice: figure(item.costPrice),
    pricingCurrency: item.pricingCurrency ?? null,
    systemQty: figure(item.expectedQty),
    // The base unit has a field of its own, and two for the same pieces would be counted twice.
    packagingOptions: (item.packagingOptions ?? []).filter(
      ({ conversionFactor }) => Number(conversionFactor) !== 1,
    ),
    searchKey: normalizeSearchKey(item.productName),
  };
}

/*
 * Holds each price in the form against the cost of its packaging and returns those that look
 * wrong, at most one entry for a packaging on a price list.
 */
import type { PriceList } from '../../../../core/records/catalogue';
import { packagingCost } from '../levels/packaging-cost';
import { priceOn, type ProductForm } from '../product-form';

/** A selling price that looks wrong beside the cost. */
export interface PricingOutlier {
  packagingName: string;
  priceList: PriceList;
  /** Of this packaging. */
  cost: number;
  sellingPrice: number;
  kind: 'zeroCost' | 'loss' | 'highMarkup';
  /** Price by cost. */
  multiplier: number;
}

const HIGH_MARKUP = 5;

function judge(cost: number, price: number): PricingOutlier['kind'] | null {
  // Zero cost must be tested first, or any price would pass as a high markup. At a cost of 2, a
  // price of 2 is a loss, 9.99 is fine and 10 is a high markup.
  if (cost <= 0) return 'zeroCost';
  if (price <= cost) return 'loss';
  return price >= HIGH_MARKUP * cost ? 'highMarkup' : null;
}

/** `costPrice` is what one base unit costs. */
export function detectPricingOutliers(
  form: ProductForm,
  costPrice: number,
  priceLists: readonly PriceList[],
): PricingOutlier[] {
  return form.packagings.flatMap((row, index) => {
    const cost = packagingCost(row, costPrice);
    return priceLists.flatMap((priceList) => {
      // A missing or zero price is not judged.
      const sellingPrice = priceOn(row, priceList).amount ?? 0;
      const kind = sellingPrice > 0 ? judge(cost, sellingPrice) : null;
      if (!kind) return [];
      const packagingName = row.name || `#${index + 1}`;
      return {
        packagingName,
        priceList,
        cost,
        sellingPrice,
        kind,
        multiplier: sellingPrice / cost,
      };
    });
  });
}

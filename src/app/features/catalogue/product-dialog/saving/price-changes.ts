import type { PriceList, Product } from '../../../../core/records/catalogue';
import type { CurrencyCode } from '../../../../core/records/values';
import { type PriceEntry, priceOn, type ProductForm } from '../product-form';

/** A selling price to write once the product is saved. */
export interface PriceChange {
  priceListId: number;
  packagingId: number;
  /** None: the packaging has no price on this list any more. */
  price: number | null;
  currency: CurrencyCode;
}

/** What the user changed; opening and saving a product changes no price. */
export function priceChanges(
  form: ProductForm,
  saved: Product,
  priceLists: readonly PriceList[],
  currency: CurrencyCode,
): PriceChange[] {
  return form.packagings.flatMap((row, index) => {
    // The server answers in the order in which it was asked.
    const packaging = row.id
      ? saved.packagings.find(({ id }) => id === row.id)
      : saved.packagings[index];
    if (!packaging) return [];
    return priceLists.flatMap((list) => {
      const price = changedPrice(priceOn(row, list), currency);
      if (price === undefined) return [];
      return { priceListId: list.id, packagingId: packaging.id, price, currency };
    });
  });
}

function changedPrice(entry: PriceEntry, currency: CurrencyCode): number | null | undefined {
  const { amount, stored, isConverted } = entry;
  if (isConverted) return undefined;
  if (amount === null || amount < 0) return stored ? null : undefined;
  const isSame = stored?.price === amount && stored.currency === currency;
  return isSame ? undefined : amount;
}

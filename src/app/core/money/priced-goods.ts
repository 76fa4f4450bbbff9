import type { ProductLookupItem } from '../records/catalogue';
import type { CurrencyService } from './currency.service';

/**
 * Whether all that the goods are priced in has a rate. Without one they would go one to one, a phone of
 * 100 dollars for 100 pounds.
 */
export function hasRateFor(
  currency: Pick<CurrencyService, 'isUsable' | 'resolvePricingCurrency'>,
  { pricingCurrency, packagings }: ProductLookupItem,
  listCurrencies: readonly (string | null | undefined)[] = [],
): boolean {
  const own = packagings.map(({ priceCurrency }) => priceCurrency);
  return [pricingCurrency, ...own, ...listCurrencies].every((code) =>
    currency.isUsable(currency.resolvePricingCurrency(code)),
  );
}

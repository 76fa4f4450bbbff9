import type { PackagingPrice, PriceList } from '../../../core/records/catalogue';
import type { CurrencyCode } from '../../../core/records/values';
import { WEIGHT_UNITS } from '../base-units';
import { syncAreaPrices } from './levels/area-prices';
import {
  NO_PRICE,
  type PackagingRow,
  packagingRow,
  type PriceEntry,
  priceOn,
  type ProductForm,
  type ShopMoney,
  storedPrice,
  withPriceOn,
} from './product-form';

/** The form with something changed, and with whatever follows from that. */
export function changeForm(form: ProductForm, change: Partial<ProductForm>): ProductForm {
  const next = { ...form, ...change };
  if (change.weighed && !WEIGHT_UNITS.includes(next.baseUnit)) next.baseUnit = 'kg';
  next.packagings = syncBasePackagingFromMain(next, form);
  return { ...next, packagings: syncAreaPrices(next, form) };
}

/** The base unit's row has no name and no barcode of its own. */
function syncBasePackagingFromMain(next: ProductForm, form: ProductForm): readonly PackagingRow[] {
  const { baseUnit: name, barcode } = next;
  if (name === form.baseUnit && barcode === form.barcode) return next.packagings;
  const [base, ...others] = next.packagings;
  return [{ ...base, name, barcode: barcode === form.barcode ? base.barcode : barcode }, ...others];
}

export function changeRow(
  form: ProductForm,
  key: number,
  change: (row: PackagingRow) => PackagingRow,
): ProductForm {
  const packagings = form.packagings.map((row) => (row.key === key ? change(row) : row));
  return changeForm(form, { packagings });
}

export function addPackagingRow(form: ProductForm): ProductForm {
  return changeForm(form, { packagings: [...form.packagings, packagingRow()] });
}

export function removePackagingRow(form: ProductForm, key: number): ProductForm {
  const [base, ...others] = form.packagings;
  return changeForm(form, { packagings: [base, ...others.filter((row) => row.key !== key)] });
}

/** The packaging that selling begins with; the base unit keeps a flag of its own. */
export function setDefaultPackaging(form: ProductForm, key: number): ProductForm {
  const [base, ...others] = form.packagings;
  const flagged = others.map((row) => ({ ...row, isDefault: row.key === key }));
  return { ...form, packagings: [base, ...flagged] };
}

/** The prices of a stored product, as far as nobody has typed others meanwhile. */
export function withStoredPrices(
  form: ProductForm,
  prices: readonly PackagingPrice[],
  priceLists: readonly PriceList[],
  { baseCurrency, rate }: ShopMoney,
): ProductForm {
  const currency = form.pricingCurrency ?? baseCurrency;
  const packagings = form.packagings.map((row) =>
    priceLists.reduce((priced, list) => {
      const found = prices.find(
        ({ packagingId, priceListId }) => packagingId === row.id && priceListId === list.id,
      );
      if (!found || priceOn(row, list) !== NO_PRICE) return priced;
      const stored = { price: found.price, currency: found.currency ?? baseCurrency };
      return withPriceOn(priced, list, storedPrice(stored, currency, rate));
    }, row),
  );
  return { ...form, packagings };
}

/**
 * What was typed is from now on read in the new currency. Prices that only show converted are
 * converted anew, so that they still say what the customer pays.
 */
export function changePricingCurrency(
  form: ProductForm,
  pricingCurrency: CurrencyCode | null,
  money: ShopMoney,
): ProductForm {
  const currency = pricingCurrency ?? money.baseCurrency;
  const follow = (entry: PriceEntry): PriceEntry =>
    entry.isConverted && entry.stored
      ? { ...storedPrice(entry.stored, currency, money.rate), isConverted: true }
      : entry;
  const packagings = form.packagings.map((row) => ({
    ...row,
    retailPrice: follow(row.retailPrice),
    extraListPrices: Object.fromEntries(
      Object.entries(row.extraListPrices).map(([listId, entry]) => [listId, follow(entry)]),
    ),
  }));
  return { ...form, pricingCurrency, packagings };
}

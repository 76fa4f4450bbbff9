import { enteredAmount } from '../../../src/app/core/money/entered-amount.ts';
import type { PurchaseRequestItem } from '../../../src/app/core/records/purchases';
import {
  baseCurrency,
  convertPrice,
  exact,
  known,
  sharedRate,
  sum,
  type Denomination,
} from '../../money.ts';
import type { Shop } from '../../shop.ts';
import type { StoreData } from '../../state.ts';
import { productOf } from '../../stock-levels.ts';
import { lineTotal } from '../accounts/invoices.ts';
import { defaultPriceList, findPrice, isMadeAtSale } from '../catalogue/data.ts';
import { setPrice } from '../catalogue/price-lists.ts';
import type { StoredPurchaseItem } from './data.ts';

/** Pounds per dollar as the purchase was entered, else as the store knows it. */
const rateOf = (data: StoreData, money: Denomination): number | null =>
  money.currencyMode === baseCurrency(data) ? sharedRate(data).rate : money.currencyRate;

/**
 * Spreads discount and extra costs over the lines, so that goods are valued at what it took to get
 * them onto the shelf. `typed` are costs as entered for products priced in the other currency.
 */
export function landCosts(
  data: StoreData,
  items: StoredPurchaseItem[],
  typed: PurchaseRequestItem[],
  { discount, extraCosts }: { discount: number; extraCosts: number },
  money: Denomination,
): void {
  const subtotal = sum(items, lineTotal);
  const share = subtotal > 0 ? (subtotal - discount + extraCosts) / subtotal : 1;
  items.forEach((item, index) => {
    const { pricingCurrency } = productOf(data, item.productId);
    const native =
      (pricingCurrency && typed[index]!.costPerItemNative) ??
      known(convertPrice(data, item.unitPrice, null, pricingCurrency, rateOf(data, money)));
    item.landedCost = item.unitPrice * share;
    item.averaged = {
      cost: (native * share) / (item.packaging?.conversionFactor ?? 1),
      currency: pricingCurrency,
    };
  });
}

/** Where nothing is counted there is nothing to blend with: the latest cost stands, unless it did `before`. */
export function noteCosts(
  data: StoreData,
  items: StoredPurchaseItem[],
  before: StoredPurchaseItem[] = [],
): void {
  for (const { id, productId, averaged } of items) {
    const product = productOf(data, productId);
    if (product.trackStock || isMadeAtSale(product)) continue;
    if (before.some((old) => old.id === id && old.averaged.cost === averaged.cost)) continue;
    const { cost, currency } = averaged;
    product.costPrice = exact(known(convertPrice(data, cost, currency, product.pricingCurrency)));
  }
}

/** Writes the selling prices that were entered with the goods, each as typed and in the currency it has. */
export function setSellingPrices(
  shop: Shop,
  items: StoredPurchaseItem[],
  typed: PurchaseRequestItem[],
  money: Denomination,
): void {
  const { data } = shop;
  const { id: listId } = defaultPriceList(data);
  items.forEach((item, index) => {
    const { sellingPriceOverride } = typed[index]!;
    if (!sellingPriceOverride) return;
    const product = productOf(data, item.productId);
    const packagingId = item.packaging?.id ?? product.packagings[0]!.id;
    const present = findPrice(data, listId, packagingId);
    const currency = present ? present.currency : product.pricingCurrency;
    const rate = rateOf(data, money);
    const fromBase = (price: number) => known(convertPrice(data, price, null, currency, rate));
    const toBase = (price: number) => known(convertPrice(data, price, currency, null, rate));
    const kept = exact(sellingPriceOverride);
    // The screen fills the field with the present price; sent back unchanged it is no new one.
    if (present && toBase(present.price) === kept) return;
    setPrice(shop, listId, { packagingId, price: enteredAmount(kept, fromBase, toBase) });
  });
}

import type { PurchaseRequestItem } from '../../../src/app/core/records/purchases';
import {
  baseCurrency,
  cents,
  convertPrice,
  exact,
  known,
  sharedRate,
  sum,
  type Denomination,
} from '../../money.ts';
import type { Shop } from '../../shop.ts';
import type { StoreData } from '../../state.ts';
import { ownStock, productOf } from '../../stock-levels.ts';
import { lineTotal } from '../accounts/invoices.ts';
import {
  blendedCost,
  defaultPriceList,
  findPrice,
  isMadeAtSale,
  unitCostBase,
  type StoredProduct,
} from '../catalogue/data.ts';
import { setPrice } from '../catalogue/price-lists.ts';
import { baseQuantity, type StoredPurchaseItem } from './data.ts';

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

/** Brings the lines of a purchase into the average cost of their products, in place of `before`. */
export function averageCosts(
  data: StoreData,
  items: StoredPurchaseItem[],
  before: StoredPurchaseItem[] = [],
): void {
  for (const productId of new Set([...before, ...items].map((item) => item.productId))) {
    const product = productOf(data, productId);
    if (isMadeAtSale(product)) continue;
    const isMeant = (item: StoredPurchaseItem) => item.productId === productId;
    const [taken, added] = [before.filter(isMeant), items.filter(isMeant)];
    const cost = averageCost(data, product, ownStock(product), taken, added);
    if (cost > 0 || (cost === 0 && before.length === 0)) product.costPrice = cost;
  }
}

/**
 * What one base unit of a cancelled purchase takes along when it leaves the stock, in base. A wrong price
 * leaves nothing behind in the average cost, unless goods were sold at it meanwhile.
 */
export function takeBack(data: StoreData, item: StoredPurchaseItem, boughtAt: string): number {
  const product = productOf(data, item.productId);
  const cost = () => known(unitCostBase(data, product));
  const isSold = data.stock
    .where({ productId: product.id, lotId: null })
    .some(
      ({ date, quantity, reason }) =>
        quantity < 0 && date >= boughtAt && reason !== 'PURCHASE_CANCEL',
    );
  if (isSold) return cost();
  const [onHand, quantity] = [ownStock(product), baseQuantity(item)];
  const value = onHand * cost();
  averageCosts(data, [], [item]);
  return (value - (onHand - quantity) * cost()) / quantity;
}

function averageCost(
  data: StoreData,
  product: StoredProduct,
  onHand: number,
  taken: StoredPurchaseItem[],
  added: StoredPurchaseItem[],
): number {
  const costOf = ({ averaged: { cost, currency } }: StoredPurchaseItem) =>
    known(convertPrice(data, cost, currency, product.pricingCurrency));
  const value = (items: StoredPurchaseItem[]) =>
    sum(items, (item) => baseQuantity(item) * costOf(item));
  const change = value(added) - value(taken);
  const quantity = sum(added, baseQuantity) - sum(taken, baseQuantity);
  // Where nothing is counted there is nothing to blend with.
  const latest = added.at(-1);
  if (!product.trackStock) {
    return latest && change !== 0 ? exact(costOf(latest)) : product.costPrice;
  }
  return blendedCost(product, onHand, quantity, change);
}

/** Half a cent: what is lost when a price is converted there and back. */
const samePrice = 0.005;

/** Writes the selling prices that were entered with the goods, each in the currency it has. */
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
    const price = known(convertPrice(data, sellingPriceOverride, null, currency, rate));
    // The screen fills the field with the present price; sent back unchanged it is no new one.
    if (present && exact(Math.abs(price - present.price)) < samePrice) return;
    setPrice(shop, listId, { packagingId, price: cents(price) });
  });
}

/*
 * Keeps the price lists and the price of each packaging on them, and serves both over the routes
 * at the end. A price is a row in `data.prices`, found by list and packaging, and a currency of
 * null on it stands for the base currency. Single prices are written by way of `setPrice`, which
 * finds the product and raises its revision if `writePrice` changed something. The routes that
 * overwrite or delete a price on a given list first compare it with what the caller says he saw,
 * so that check has to come before the write.
 */
import type {
  PackagingPrice,
  PackagingPriceRequest,
  PriceList,
  PriceListRequest,
  SellingPriceRequest,
} from '../../../src/app/core/records/catalogue';
import type { CurrencyCode } from '../../../src/app/core/records/values';
import { bool, currency, id, numFrom, optional, record, text } from '../../fields.ts';
import { baseCurrency } from '../../money.ts';
import { badRequest, conflict, notFound } from '../../refusals.ts';
import { changedMeanwhile, Edited } from '../../revisions.ts';
import { find, route, signedIn, type Right } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import { byId, newId, type StoreData } from '../../state.ts';
import {
  activeProducts,
  defaultPriceList,
  findPrice,
  findProduct,
  type StoredPrice,
  type StoredProduct,
} from './data.ts';
import { noteEdit, products } from './product-revisions.ts';
import { byText, pricesOf } from './shelves.ts';

/** Creates or replaces a price. Without a currency it keeps its own; a first price takes the product's. */
export function setPrice(shop: Shop, priceListId: number, request: PackagingPriceRequest): void {
  const { data } = shop;
  // Packagings of archived products are not found here, so their prices can no longer be set this
  // way.
  const product = data.products.find(
    ({ archived, packagings }) =>
      !archived && packagings.some(({ id }) => id === request.packagingId),
  );
  if (!product) throw notFound('Packaging');
  const stored = findPrice(data, priceListId, request.packagingId);
  // Sending the price that is already there raises no revision, so nobody else's view of the
  // product becomes outdated for nothing.
  if (writePrice(data, product, stored, { priceListId, ...request })) {
    products.raise(shop, product.id);
  }
}

/** For whoever knows the product and its price already. Tells whether it is another one. */
export function writePrice(
  data: StoreData,
  product: StoredProduct,
  stored: StoredPrice | undefined,
  { priceListId, packagingId, price, currency }: PackagingPriceRequest & { priceListId: number },
): boolean {
  // This asks whether there is a row, not whether it has a currency: null is a currency too, the
  // base one. With `??` a base currency price on a product priced in SYP would turn into SYP at
  // the next change.
  const present = stored ? stored.currency : product.pricingCurrency;
  // The base currency is folded into null. With USD as the base, a request in USD stores null and
  // one in SYP stores SYP, so the comparison below does not take USD and null for two currencies.
  const next = {
    priceListId,
    packagingId,
    price,
    currency: currency ? (currency === baseCurrency(data) ? null : currency) : present,
  };
  if (stored?.price === price && stored.currency === next.currency) return false;
  if (stored) Object.assign(stored, next);
  else data.prices.push({ id: newId(data, 'price'), ...next });
  return true;
}

/** There is always exactly one default: naming another one clears it, and it cannot just be dropped. */
function makeDefault(data: StoreData, list: PriceList): void {
  // A list that is the default already needs no change, and no product is marked as edited for it.
  if (list.isDefault) return;
  // One pass sets the new flag and clears the old one. The list must be in `data.priceLists` by
  // now, or no default would be left.
  for (const each of data.priceLists) each.isDefault = each === list;
  // The tills sell at other prices from now on.
  for (const { id: productId } of activeProducts(data)) noteEdit(data, productId);
}

const listRequest = record<PriceListRequest>({
  nameEn: text,
  nameAr: text,
  description: optional(text),
  isDefault: bool,
});

function namesOf(request: PriceListRequest) {
  // Names are trimmed before the check, so one made of blanks alone is refused like an empty one.
  const [nameEn, nameAr] = [request.nameEn.trim(), request.nameAr.trim()];
  if (!nameEn || !nameAr)
    throw badRequest({
      en: 'A price list needs a name in both languages.',
      ar: 'أدخل اسم قائمة الأسعار باللغتين.',
    });
  return { nameEn, nameAr, description: request.description?.trim() || null };
}

export function createPriceList(data: StoreData, request: PriceListRequest): void {
  const names = namesOf(request);
  // The list starts without the flag even if the request asks for it. `makeDefault` returns at
  // once for a list that has it, and the old default would then keep its own.
  const list = { id: newId(data, 'priceList'), ...names, isDefault: false, system: false };
  data.priceLists.push(list);
  if (request.isDefault) makeDefault(data, list);
}

const findList = (data: StoreData, listId: number) => find(data.priceLists, listId, 'Price list');

const lists = new Edited('priceList', { read: ({ data }, call) => findList(data, call.id) });

function pricesOn(data: StoreData, list: PriceList): PackagingPrice[] {
  // Products of the same name are put in order of their id, so the result does not depend on how
  // they are stored.
  const byName = activeProducts(data).sort((a, b) => byText(a.name, b.name) || a.id - b.id);
  return pricesOf(data, [list], byName);
}

/** Nobody overwrites or deletes a price that he has not seen. */
function refuseUnseenPrice(
  data: StoreData,
  list: PriceList,
  { packagingId, shown }: Pick<PackagingPriceRequest, 'packagingId' | 'shown'>,
): void {
  // A caller who does not say what he saw is let through unchecked.
  if (!shown) return;
  const present = findPrice(data, list.id, packagingId);
  // A missing currency means the base one on both sides. With USD as the base, a shown 5 USD
  // matches a stored 5 without a currency.
  const currencyOf = (price: { currency?: CurrencyCode | null }) =>
    price.currency ?? baseCurrency(data);
  // Where no price is stored, the caller must have seen none either. If he saw 4 and the price has
  // been deleted since, he is refused.
  const isShown = present
    ? shown.price === present.price && currencyOf(shown) === currencyOf(present)
    : (shown.price ?? null) === null;
  if (isShown) return;
  const product = data.products.find(({ packagings }) => byId(packagings, packagingId));
  // The refusal carries the present prices of the list, so the caller can show them and decide
  // again.
  throw changedMeanwhile(pricesOn(data, list), product && products.lastEdit(data, product.id));
}

const writeLists: Right[] = ['PAGE_PRICE_LISTS'];
const writePrices: Right[] = ['PAGE_PRODUCTS', 'PAGE_PURCHASES', 'PAGE_PRICE_LISTS'];

export const priceListRoutes = [
  route('GET', '/price-lists', { gives: lists }, ({ data }) => data.priceLists),
  route('GET', '/price-lists/:id', { gives: lists }, ({ data }, call) => findList(data, call.id)),
  route('POST', '/price-lists', { needs: writeLists, body: listRequest }, ({ data }, { body }) => {
    createPriceList(data, body);
  }),
  route(
    'PUT',
    '/price-lists/:id',
    { needs: writeLists, body: listRequest, edits: lists },
    ({ data }, call) => {
      // The flag `isDefault: false` is passed over here. The default moves only when another list
      // is named.
      const list = findList(data, call.id);
      Object.assign(list, namesOf(call.body));
      if (call.body.isDefault) makeDefault(data, list);
    },
  ),
  route('DELETE', '/price-lists/:id', { needs: writeLists, expects: lists }, ({ data }, call) => {
    const list = findList(data, call.id);
    if (list.isDefault)
      throw conflict({
        en: 'The default price list cannot be deleted.',
        ar: 'لا يمكن حذف قائمة الأسعار الافتراضية.',
      });
    if (list.system)
      throw conflict({
        en: 'This price list is built in and cannot be deleted.',
        ar: 'لا يمكن حذف هذه القائمة — هي من أساس النظام.',
      });
    // Whatever points to the list goes with it: its prices are dropped, and clients who had it are
    // left without a list of their own. Otherwise both would refer to an id that finds nothing.
    data.priceLists = data.priceLists.filter((each) => each !== list);
    data.prices = data.prices.filter((price) => price.priceListId !== list.id);
    for (const client of data.clients) {
      if (client.priceListId === list.id) client.priceListId = null;
    }
  }),

  route('GET', '/price-lists/:id/packagings', signedIn, ({ data }, call) =>
    pricesOn(data, findList(data, call.id)),
  ),
  route('GET', '/price-lists/by-product/:id', signedIn, ({ data }, call) =>
    pricesOf(data, data.priceLists, [findProduct(data, call.id)]),
  ),
  route(
    'PUT',
    '/price-lists/:id/packagings',
    {
      needs: writePrices,
      body: record<PackagingPriceRequest>({
        packagingId: id,
        price: numFrom(0),
        currency: optional(currency),
        shown: optional(record({ price: optional(numFrom(0)), currency: optional(currency) })),
      }),
    },
    (shop, call) => {
      const list = findList(shop.data, call.id);
      refuseUnseenPrice(shop.data, list, call.body);
      setPrice(shop, list.id, call.body);
    },
  ),
  route(
    'DELETE',
    '/price-lists/:id/packagings/:packagingId',
    { needs: writePrices },
    (shop, call) => {
      const { data } = shop;
      const packagingId = Number(call.param('packagingId'));
      const list = findList(data, call.id);
      const price = findPrice(data, list.id, packagingId);
      // A price that is gone already is no error, and this comes before the check of what was
      // shown, so a repeated delete succeeds.
      if (!price) return;
      const shown = call.query.num('shown');
      if (shown !== null) {
        const seen = { price: shown, currency: call.query.currency('currency') };
        refuseUnseenPrice(data, list, { packagingId, shown: seen });
      }
      data.prices = data.prices.filter((each) => each !== price);
      const isPriced = ({ packagings }: StoredProduct) =>
        packagings.some((each) => each.id === packagingId);
      // The owner is looked up among archived products too, unlike in `setPrice`. The lookup
      // counts on every priced packaging belonging to some product.
      products.raise(shop, data.products.find(isPriced)!.id);
    },
  ),

  route(
    'POST',
    '/products/:id/adjust-price',
    {
      needs: ['PAGE_PRODUCTS', 'EDIT_CARD_PRICE'],
      body: record<SellingPriceRequest>({ packagingId: id, price: numFrom(0) }),
    },
    (shop, call) => {
      // The packaging must be one of this product's. `setPrice` finds the product by the packaging
      // alone, and would otherwise change the price of another product than the path names.
      const { packagings } = findProduct(shop.data, call.id);
      find(packagings, call.body.packagingId, 'Packaging');
      setPrice(shop, defaultPriceList(shop.data).id, call.body);
    },
  ),
];

/*
 * Turns stored products into the records that screens read, adding prices from the default list,
 * category names, costs and the quantity that can be sold. Shelves builds its price and category
 * maps in the constructor, and its product and lookupItem methods extend the same common fields.
 * The maps are not refreshed, so an instance made before a change of prices or categories would
 * show the old ones. pricesOf stands apart from the class and asks findPrice, because it works on
 * whichever lists it is given.
 */
import type {
  PackagingPrice,
  PriceList,
  Product,
  ProductLookupItem,
} from '../../../src/app/core/records/catalogue';
import { baseCurrency, convertPrice, exact } from '../../money.ts';
import type { StoreData } from '../../state.ts';
import {
  defaultPriceList,
  findPrice,
  ingredientsOf,
  isMadeAtSale,
  isRecipe,
  keepsStock,
  unitCostBase,
  type StoredPackaging,
  type StoredPrice,
  type StoredProduct,
} from './data.ts';
import { isOpeningCorrectable } from './opening-stock.ts';

/** Products as the screens see them. One is made for each request: it looks through the prices once. */
export class Shelves {
  private readonly data: StoreData;
  /** By packaging, on the default price list. */
  private readonly prices: Map<number, StoredPrice>;
  /**
   * Category names by category id.
   */
  private readonly categories: Map<number, string>;

  constructor(data: StoreData) {
    this.data = data;
    const { id: listId } = defaultPriceList(data);
    const prices = data.prices.filter(({ priceListId }) => priceListId === listId);
    // Should a packaging have two prices on the list, the later one wins.
    this.prices = new Map(prices.map((price) => [price.packagingId, price]));
    this.categories = new Map(data.categories.map(({ id, name }) => [id, name]));
  }

  /** Base units that can be sold; null where nothing is counted. */
  available(product: StoredProduct): number | null {
    // Whatever is not made at sale has a shelf quantity of its own, which is passed on even if it
    // is below zero.
    if (!isMadeAtSale(product)) return product.trackStock ? product.shelf.quantity : null;
    // The scarcest ingredient sets the limit. With 10 on the shelf at 4 a batch and 9 at 3 a
    // batch, 2.5 batches are possible. Ingredients that keep no stock set no limit, and a negative
    // shelf counts as empty.
    const batches = ingredientsOf(this.data, product)
      .map(({ ingredient, quantity }) =>
        keepsStock(ingredient) ? Math.max(ingredient.shelf.quantity, 0) / quantity : Infinity,
      )
      .reduce((fewest, each) => Math.min(fewest, each), Infinity);
    // Rounding down comes after the yield: 2.5 batches of 5 give 12, while rounding the batches
    // first would give 10. Infinity is left when no ingredient limits the recipe, or when it has
    // none.
    return batches === Infinity ? null : Math.floor(exact(batches * product.recipeYield));
  }

  product(product: StoredProduct): Product {
    const { data } = this;
    // The nearest expiry date is read from the first batch, so the batches must stand with the
    // earliest expiry first.
    const { batches } = product.shelf;
    return {
      ...this.common(product),
      description: product.description,
      category: { id: product.categoryId, name: this.categories.get(product.categoryId)! },
      barcodeType: product.barcodeType,
      activeBatchCount: batches.length,
      nearestExpiryDate: batches[0]?.expiryDate ?? null,
      ingredients: product.ingredients,
      canBeIngredient: product.canBeIngredient,
      recipeAvailableQuantity: isMadeAtSale(product) ? this.available(product) : null,
      openingStockCorrectable: isOpeningCorrectable(data, product),
      createdAt: product.createdAt,
    };
  }

  /**
   * Ingredients go out with their raw shelf quantity, which is not raised to 0 as in available.
   * The consigned field is left out altogether unless something is consigned.
   */
  lookupItem(product: StoredProduct): ProductLookupItem {
    return {
      ...this.common(product),
      categoryName: this.categories.get(product.categoryId)!,
      ...(product.shelf.consigned > 0 && { consigned: product.shelf.consigned }),
      recipeIngredients: ingredientsOf(this.data, product).map(({ ingredient, quantity }) => ({
        ingredientProductId: ingredient.id,
        quantityPerBase: quantity,
        quantityInStock: ingredient.shelf.quantity,
        trackStock: keepsStock(ingredient),
      })),
    };
  }

  /** The lookup list: by category, then by name. The search lists group the items in this order. */
  lookup(products: StoredProduct[]): ProductLookupItem[] {
    const items = products.map((product) => this.lookupItem(product));
    // Sorts the new array, so the caller's list keeps its order. The id settles equal names.
    return items.sort(
      (a, b) => byText(a.categoryName!, b.categoryName!) || byText(a.name, b.name) || a.id - b.id,
    );
  }

  private common(product: StoredProduct) {
    const { data } = this;
    return {
      id: product.id,
      name: product.name,
      barcode: product.barcode,
      baseUnit: product.baseUnit,
      pricingCurrency: product.pricingCurrency,
      weighed: product.weighed,
      makeToStock: product.makeToStock,
      system: product.system,
      costPrice: shownCost(data, product),
      quantityInStock: product.shelf.quantity,
      trackStock: product.trackStock,
      recipe: isRecipe(product),
      recipeYield: product.recipeYield,
      packagings: product.packagings.map((packaging) => {
        // A packaging without a price on the default list shows null for price and currency. A
        // price without a currency of its own is in the base currency.
        const price = this.prices.get(packaging.id);
        return {
          ...packaging,
          retailPrice: price?.price ?? null,
          priceCurrency: price ? (price.currency ?? baseCurrency(data)) : null,
        };
      }),
    };
  }
}

/** What products cost on some price lists, for each packaging that has a price there. */
export function pricesOf(
  data: StoreData,
  lists: PriceList[],
  priced: StoredProduct[],
): PackagingPrice[] {
  // An empty array stands for no price, and flatMap then drops the packaging from the result.
  const priceOf = (list: PriceList, product: StoredProduct, packaging: StoredPackaging) => {
    const price = findPrice(data, list.id, packaging.id);
    if (!price) return [];
    return {
      priceListId: list.id,
      priceListName: list.nameEn,
      priceListNameAr: list.nameAr,
      packagingId: packaging.id,
      productId: product.id,
      productName: product.name,
      packagingName: packaging.name,
      price: price.price,
      currency: price.currency ?? baseCurrency(data),
    };
  };
  // Rows run by list, then product, then packaging from the smallest conversion factor up.
  // toSorted makes a copy, so the stored packagings keep their order.
  return lists.flatMap((list) =>
    priced.flatMap((product) =>
      product.packagings
        .toSorted((a, b) => a.conversionFactor - b.conversionFactor)
        .flatMap((packaging) => priceOf(list, product, packaging)),
    ),
  );
}

/**
 * Creating a collator costs far more than a comparison, so one is shared.
 */
const collator = new Intl.Collator('ar');
export const byText = collator.compare.bind(collator);

/**
 * Builds the maps anew for one product, which suits a reply after a change. For a list, share one
 * Shelves instead.
 */
export const productReply = (data: StoreData, product: StoredProduct): Product =>
  new Shelves(data).product(product);

/** In the pricing currency. A recipe whose ingredients cannot be valued yet shows 0. */
export function shownCost(data: StoreData, product: StoredProduct): number {
  // The stored cost is passed on unconverted. A recipe's cost is worked out from its ingredients
  // in the base currency, which null stands for below, and then converted.
  if (!isRecipe(product)) return product.costPrice;
  return convertPrice(data, unitCostBase(data, product) ?? 0, null, product.pricingCurrency) ?? 0;
}

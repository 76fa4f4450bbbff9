import type { Product, ProductLookupItem } from '../../../src/app/core/records/catalogue';
import { baseCurrency, convertPrice, exact } from '../../money.ts';
import type { StoreData } from '../../state.ts';
import { openBatches, stockLevels } from '../../stock-levels.ts';
import {
  defaultPriceList,
  findPrice,
  isMadeAtSale,
  isRecipe,
  keepsStock,
  unitCostBase,
  type StoredProduct,
} from './data.ts';
import { isOpeningCorrectable } from './opening-stock.ts';

/** Products as the screens see them. One is made for each request: it adds up the stock only once. */
export class Shelves {
  private readonly data: StoreData;
  readonly levels: Map<number, number>;

  constructor(data: StoreData) {
    this.data = data;
    this.levels = stockLevels(data);
  }

  stock(product: StoredProduct): number {
    return this.levels.get(product.id) ?? 0;
  }

  /** Base units that can be sold; null where nothing is counted. */
  available(product: StoredProduct): number | null {
    if (!isMadeAtSale(product)) return product.trackStock ? this.stock(product) : null;
    const batches = product.ingredients
      .map(({ ingredientProductId, quantity }) => {
        const ingredient = this.ingredient(ingredientProductId);
        return keepsStock(ingredient) ? Math.max(this.stock(ingredient), 0) / quantity : Infinity;
      })
      .reduce((fewest, each) => Math.min(fewest, each), Infinity);
    return batches === Infinity ? null : Math.floor(exact(batches * product.recipeYield));
  }

  private ingredient(productId: number): StoredProduct {
    return this.data.products.find((each) => each.id === productId)!;
  }

  product(product: StoredProduct): Product {
    const { data } = this;
    const category = data.categories.find((each) => each.id === product.categoryId)!;
    const rows = data.stock.filter((row) => row.productId === product.id);
    const batches = openBatches(rows);
    return {
      ...this.common(product),
      description: product.description,
      category: { id: category.id, name: category.name },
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

  lookupItem(product: StoredProduct): ProductLookupItem {
    const { data } = this;
    return {
      ...this.common(product),
      categoryName: data.categories.find((each) => each.id === product.categoryId)!.name,
      recipeIngredients: product.ingredients.map(({ ingredientProductId, quantity }) => {
        const ingredient = this.ingredient(ingredientProductId);
        return {
          ingredientProductId,
          quantityPerBase: quantity,
          quantityInStock: this.stock(ingredient),
          trackStock: keepsStock(ingredient),
        };
      }),
    };
  }

  /** The lookup list: by category, then by name. The search lists group the items in this order. */
  lookup(products: StoredProduct[]): ProductLookupItem[] {
    const items = products.map((product) => this.lookupItem(product));
    return items.sort(
      (a, b) => byText(a.categoryName!, b.categoryName!) || byText(a.name, b.name) || a.id - b.id,
    );
  }

  private common(product: StoredProduct) {
    const { data } = this;
    const listId = defaultPriceList(data).id;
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
      quantityInStock: this.stock(product),
      trackStock: product.trackStock,
      recipe: isRecipe(product),
      recipeYield: product.recipeYield,
      packagings: product.packagings.map((packaging) => {
        const price = findPrice(data, listId, packaging.id);
        return {
          ...packaging,
          retailPrice: price?.price ?? null,
          priceCurrency: price ? (price.currency ?? baseCurrency(data)) : null,
        };
      }),
    };
  }
}

const collator = new Intl.Collator('ar');
export const byText = collator.compare.bind(collator);

export const productReply = (data: StoreData, product: StoredProduct): Product =>
  new Shelves(data).product(product);

/** In the pricing currency. A recipe whose ingredients cannot be valued yet shows 0. */
export function shownCost(data: StoreData, product: StoredProduct): number {
  if (!isRecipe(product)) return product.costPrice;
  return convertPrice(data, unitCostBase(data, product) ?? 0, null, product.pricingCurrency) ?? 0;
}

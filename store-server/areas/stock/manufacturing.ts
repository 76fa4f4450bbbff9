/*
 * Turns ingredients into finished goods in the stock and lists past orders and the products that
 * can be made. An order takes each stocked ingredient off through moveGoods, adds up what that
 * removed in value, and puts the product in at that same value. It is then kept in
 * data.manufactured, from which the list of orders is read. The same test of what is made to stock
 * guards both production and the list of products.
 */
import type {
  ManufacturableProduct,
  ManufacturingOrder,
  ManufacturingOrderRequest,
} from '../../../src/app/core/records/manufacturing';
import { id, positive, record, type Reader } from '../../fields.ts';
import { addStock } from '../../journals.ts';
import { exact, known, round } from '../../money.ts';
import { badRequest, conflict } from '../../refusals.ts';
import { find, route, type Right } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { stockOf } from '../../stock-levels.ts';
import {
  activeProducts,
  findProduct,
  ingredientsOf,
  isRecipe,
  keepsStock,
  type StoredProduct,
  unitCostBase,
} from '../catalogue/data.ts';
import { refuseShortage } from '../sales/goods.ts';
import { moveGoods } from './corrections.ts';
import type { StoredManufacture } from './data.ts';

const isMadeToStock = (product: StoredProduct): boolean => isRecipe(product) && keepsStock(product);

/** Makes goods out of their ingredients. The value only moves inside the stock. */
export function manufacture(shop: Shop, request: ManufacturingOrderRequest): void {
  const { data, now, user } = shop;
  const { quantityProduced } = request;
  const product = findProduct(data, request.productId);
  if (!isMadeToStock(product))
    throw conflict({
      en: `"${product.name}" is not made to stock.`,
      ar: `«${product.name}» لا تُنتج للمخزون.`,
    });
  const orderId = newId(data, 'manufacture');
  const document = `manufacture:${orderId}`;

  // Two sums run side by side. cost covers the whole recipe and gives the unit cost on the order,
  // while takenOffStock holds just what really left the stock in value.
  let cost = 0;
  let takenOffStock = 0;
  for (const { ingredient, quantity } of ingredientsOf(data, product)) {
    // The recipe's quantities are for recipeYield units: 3 of flour for a yield of 4 become 6 when
    // 8 are made.
    const needed = exact((quantity * quantityProduced) / product.recipeYield);
    const ingredientCost = known(unitCostBase(data, ingredient));
    cost += needed * ingredientCost;
    const available = stockOf(data, ingredient.id);
    // What is left of goods that were counted until lately goes with them.
    const isLeft = !!ingredient.costOnShelf && available >= needed;
    // The cost was added above, before this skip, so an ingredient without stock still shows in
    // the unit cost but moves nothing.
    if (!keepsStock(ingredient) && !isLeft) continue;
    if (available < needed) {
      const item = { productId: product.id, productName: product.name };
      refuseShortage({ item, missing: ingredient, available });
    }
    // moveGoods returns the change in value, which is below 0 for goods that go, so subtracting it
    // makes the sum grow.
    takenOffStock -= moveGoods(shop, document, {
      productId: ingredient.id,
      reason: 'MANUFACTURING_CONSUMPTION',
      referenceId: orderId,
      quantity: -needed,
      unitCostBase: ingredientCost,
    });
  }

  const unitCost = exact(cost / quantityProduced);
  // The value is passed explicitly because quantity times unit cost can be more than what was
  // taken off. With 3 of flour and 0.2 of water for 8 pieces, the cost is 3.2 but the value 3.
  addStock(shop, document, {
    productId: product.id,
    reason: 'MANUFACTURING_PRODUCTION',
    referenceId: orderId,
    quantity: quantityProduced,
    unitCostBase: unitCost,
    // Ingredients that are not counted, such as water, were no value in stock before.
    value: takenOffStock,
  });
  data.manufactured.push({
    id: orderId,
    productId: product.id,
    quantityProduced,
    unitCost,
    date: now,
    username: user.username,
  });
}

/**
 * Name and unit are looked up at the time of the request, whereas the unit cost is the one stored
 * when the goods were made.
 */
function orderReply(data: StoreData, order: StoredManufacture): ManufacturingOrder {
  const { name, baseUnit } = find(data.products, order.productId, 'Product');
  const { id, quantityProduced, unitCost, date, username } = order;
  return {
    id,
    productName: name,
    baseUnit,
    quantityProduced,
    unitCost,
    productionDate: date,
    username,
  };
}

const makeable = (data: StoreData): ManufacturableProduct[] =>
  activeProducts(data)
    .filter(isMadeToStock)
    .map((product) => ({
      id: product.id,
      name: product.name,
      baseUnit: product.baseUnit,
      recipeYield: product.recipeYield,
      ingredients: ingredientsOf(data, product).map(({ ingredient, quantity }) => ({
        ingredientName: ingredient.name,
        quantity,
        ingredientStock: stockOf(data, ingredient.id),
        ingredientBaseUnit: ingredient.baseUnit,
      })),
    }));

/**
 * Rounds to three places and refuses if that changes the number: 1.0005 is refused, 1.005 passes.
 */
const produced: Reader<number> = (value, name) => {
  const quantity = positive(value, name);
  if (round(quantity, 3) !== quantity)
    throw badRequest({
      en: 'At most 3 decimals can be produced.',
      ar: 'أدخل الكمية بثلاث منازل عشرية على الأكثر.',
    });
  return quantity;
};

const listedOrders = 100;
const needs: Right[] = ['PAGE_MANUFACTURING'];

/**
 * Orders are appended as they are made, so the slice takes the latest ones and reverse puts the
 * newest first.
 */
export const manufacturingRoutes = [
  route('GET', '/manufacturing', { needs }, ({ data }) =>
    data.manufactured
      .slice(-listedOrders)
      .reverse()
      .map((order) => orderReply(data, order)),
  ),
  route('GET', '/manufacturing/products', { needs }, ({ data }) => makeable(data)),
  route(
    'POST',
    '/manufacturing',
    {
      needs,
      body: record<ManufacturingOrderRequest>({ productId: id, quantityProduced: produced }),
    },
    (shop, { body }) => manufacture(shop, body),
  ),
];

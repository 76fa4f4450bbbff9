/*
 * Drives SaleLines through an opened sale: goods are added, quantities stepped or typed and
 * packagings changed, then the cart lines are compared. The goods below differ in how their stock
 * is counted: by the piece, by weight, through ingredients or not at all. That decides whether
 * adding is refused and where a quantity is capped. Prices and the checkout are read where a
 * change on a line has to reach them.
 */
import type { SaleScreen } from './sale-screen';
import { addLine, goods, openSale } from './testing/open-sale';

const box = { name: 'box', conversionFactor: 6, retailPrice: 5 };
const tea = goods({ id: 1, price: 1, packagings: [box] });
const cheese = goods({ id: 2, price: 9, quantityInStock: 0.4, weighed: true });
const empty = goods({ id: 3, quantityInStock: 0 });
const service = goods({ id: 4, quantityInStock: 0, trackStock: false });
/**
 * Has no stock of its own; two units of the ingredient at one per dish make two dishes, so a third
 * is refused.
 */
const sandwich = goods({
  id: 5,
  quantityInStock: 0,
  recipe: true,
  recipeIngredients: [{ ingredientProductId: 9, quantityPerBase: 1, quantityInStock: 2 }],
});
const free = goods({ id: 6, price: 0, system: true, trackStock: false });
const products = [tea, cheese, empty, service, sandwich, free];

const lines = (sale: SaleScreen) =>
  sale.cart
    .lines()
    .map(({ productId, packagingId, quantity }) => [productId, packagingId, quantity]);

// Tea without a packaging resolves to the default one, 10, so the third call raises the first line
// to 2 and leaves the box, 11, alone.
it('adds goods to the line that has them in the same packaging', async () => {
  const { sale } = await openSale({ products });
  await sale.lines.addProduct(tea);
  await sale.lines.addProduct(tea, tea.packagings[1]);
  await sale.lines.addProduct(tea);
  expect(lines(sale)).toEqual([
    [1, 10, 2],
    [1, 11, 1],
  ]);
});

it.each([
  ['goods that have run out', empty, 0, 'outOfStock'],
  ['one more than there is', tea, 10, 'stockLimitReached'],
  ['a service', service, 0, null],
  ['a dish whose ingredients are there', sandwich, 0, null],
  ['one dish too many', sandwich, 2, 'stockLimitReached'],
])('answers for %s', async (_, product, held, expected) => {
  const { sale } = await openSale({ products });
  if (held) addLine(sale, product.id, { quantity: held });
  expect(await sale.lines.addProduct(product)).toBe(expected);
  // A refusal must leave no empty line behind: the cart has lines only if some were held before or
  // the goods went in.
  expect(sale.cart.hasCartLines()).toBe(held > 0 || expected === null);
});

// Ten pieces are in stock, so 9.5 + 1 stops at 10 and a typed 12 becomes 10. A step that would
// reach 0 is dropped and the line keeps its 1, while 1.5 may go down to 0.5. An emptied field
// stays null instead of turning into 0.
it.each<[string, number, (sale: SaleScreen, lineId: number) => void, number | null]>([
  ['up', 1, (sale, id) => sale.lines.stepQty(id, 1), 2],
  ['up from an emptied field', 1, (sale, id) => sale.lines.stepQty(id, 1), 2],
  ['up to what there is', 9.5, (sale, id) => sale.lines.stepQty(id, 1), 10],
  ['not below the last piece', 1, (sale, id) => sale.lines.stepQty(id, -1), 1],
  ['down to a part', 1.5, (sale, id) => sale.lines.stepQty(id, -1), 0.5],
  ['typed, more than there is', 1, (sale, id) => sale.lines.typeQuantity(id, 12), 10],
  ['emptied', 1, (sale, id) => sale.lines.typeQuantity(id, null), null],
  [
    'with too many decimals, on leaving',
    1.23456,
    (sale, id) => sale.lines.commitQuantity(id),
    1.235,
  ],
])('quantity goes %s', async (_, quantity, act, expected) => {
  const { sale } = await openSale({ products });
  const line = addLine(sale, 1, { quantity });
  act(sale, line.id);
  expect(sale.cart.line(line.id)!.quantity).toBe(expected);
});

// With no features switched on, 1.5 pieces are read as 2, but 0.345 of weighed goods keeps its
// three decimals.
it('sells whole pieces only, but weighed goods by the gram', async () => {
  const { sale } = await openSale({ products, features: [] });
  const pieces = addLine(sale, 1, { quantity: 1.5 });
  const weighed = addLine(sale, 2, { quantity: 0.345 });
  expect([pieces, weighed].map((line) => sale.stock.readQty(line))).toEqual([2, 0.345]);
});

// One unit is the usual start; with 0.4 in stock the smaller of the two is taken.
it('starts with the rest of what is nearly gone', async () => {
  const { sale } = await openSale({ products });
  expect(addLine(sale, 2).quantity).toBe(0.4);
});

it('starts afresh with another packaging, also in what it takes from the stock', async () => {
  const { sale } = await openSale({ products });
  const { id } = addLine(sale, 1, { quantity: 9, sellingPriceOverride: 3 });
  sale.lines.onPackagingChange(id, 11);
  const line = sale.cart.line(id)!;
  expect(line).toMatchObject({ packagingId: 11, quantity: 1, sellingPriceOverride: null });
  expect(sale.prices.shownPrice(line)).toBe(5);
  // Ten pieces make one full box of six. If the nine pieces from before still counted as taken, no
  // box would be left for this line.
  expect(sale.stock.getQtyCap(line)).toBe(1);
});

it('adds free lines in place of empty ones, at the price that is typed', async () => {
  const { sale } = await openSale({ products });
  const line = sale.lines.addMiscItem()!;
  expect(lines(sale)).toEqual([[6, 60, 1]]);
  // The catalogue price of this product is 0, so the sale can't be confirmed until a price is
  // typed.
  expect(sale.checkout.modalPricesInvalid()).toBe(true);
  sale.lines.typePrice(line.id, 2);
  expect(sale.prices.calculateTotal()).toBe(2);
});

it('calls a free line without a name by what it is, and misses its price', async () => {
  const free = goods({ id: 4, name: 'General Sale', system: true, price: 0 });
  const { sale } = await openSale({ products: [free] });
  sale.lines.addMiscItem();
  const [line] = sale.checkout.saleSummary().items;
  // The summary gives null for the price, not 0, so that a price nobody has typed yet is not shown
  // as free of charge.
  expect(line).toMatchObject({ productName: 'بيع عام', displayUnitPrice: null });
});

/*
 * Sends requests to the product routes and checks the replies, and in places the books and what
 * the tills are told. Each test opens its own store, so ids and balances can be written out as
 * plain numbers. Such a store already holds one built-in product with id 1, which is why the first
 * one added gets id 2 and lists are one longer than expected. Account 1300 is compared with
 * quantity times cost to show that stock and books move together.
 */
import { expect, it } from 'vitest';

import type { ProductUpsertRequest } from '../../../src/app/core/records/catalogue';
import { openStore, type Caller } from '../../support/caller.ts';
import { aProduct } from '../../support/catalogue.ts';
import { aSale, openShop } from '../../support/sales.ts';

/**
 * The request that the tests vary: one packaging, a cost of 2, no barcode. They spread it into new
 * objects, so it stays the same for the next test.
 */
const tea = aProduct();

/**
 * Gives back the product from the reply. Tests that expect a refusal use send instead, which gives
 * status and body.
 */
const addProduct = (admin: Caller, change: Partial<ProductUpsertRequest> = {}) =>
  admin.post('/products', { ...tea, ...change });

it('creates a product with its packagings in the order sent and its opening stock booked', async () => {
  const admin = await openStore();
  // Flagged as default in second place, so the piece before it has to come out as not default.
  const box = { name: 'كرتونة', conversionFactor: 12, barcode: '6210002', isDefault: true };
  // The spaces around the barcode should go, and the first packaging repeats it on purpose: that
  // is no duplicate and is stored as null.
  const product = await addProduct(admin, {
    barcode: ' 6210001 ',
    packagings: [{ ...tea.packagings[0]!, barcode: '6210001' }, box],
    openingQuantity: 2,
    openingPackagingIndex: 1,
    openingStockExpiryDate: '2030-01-31',
  });
  const noPrice = { retailPrice: null, priceCurrency: null };
  // The whole reply is compared, so a field added to it or lost from it fails here.
  // quantityInStock is 2 boxes of 12, that is 24.
  expect(product).toEqual({
    id: 2,
    name: 'شاي أسود',
    description: null,
    category: { id: 1, name: 'Uncategorized' },
    system: false,
    baseUnit: 'piece',
    packagings: [
      { id: 2, name: 'piece', conversionFactor: 1, barcode: null, isDefault: false, ...noPrice },
      { id: 3, ...box, ...noPrice },
    ],
    costPrice: 2,
    pricingCurrency: null,
    barcode: '6210001',
    barcodeType: 'INTERNAL',
    weighed: false,
    trackStock: true,
    quantityInStock: 24,
    activeBatchCount: 1,
    nearestExpiryDate: '2030-01-31',
    recipe: false,
    ingredients: [],
    recipeYield: 1,
    makeToStock: false,
    canBeIngredient: false,
    recipeAvailableQuantity: null,
    openingStockCorrectable: true,
    createdAt: expect.stringMatching(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d$/),
    revision: 1,
  });
  expect(await admin.get('/products/2')).toEqual(product);
  // 24 pieces at a cost of 2.
  expect(admin.store.books().account('1300')).toBe(48);

  const bag = { name: 'كيس', conversionFactor: 1.1, isDefault: false };
  const bags = { packagings: [...tea.packagings, bag], openingPackagingIndex: 1 };
  const rice = await addProduct(admin, { name: 'أرز', ...bags, openingQuantity: 3 });
  // In floating point 3 × 1.1 is 3.3000000000000003. toBe allows no tolerance, so the quantity has
  // to be rounded on its way.
  expect(rice.quantityInStock).toBe(3.3);
});

it('edits without touching the stock, and drops packagings with their prices', async () => {
  const admin = await openStore();
  const box = { name: 'box', conversionFactor: 12, isDefault: true };
  const packagings = [...tea.packagings, box];
  const product = await addProduct(admin, { packagings, openingQuantity: 5, barcode: '77' });
  // These ids tell below which packaging survived the edit and which was replaced.
  const [piece, oldBox] = product.packagings;
  await admin.put('/price-lists/1/packagings', { packagingId: piece.id, price: 3 });
  await admin.put('/price-lists/1/packagings', { packagingId: oldBox.id, price: 30 });

  // The 99 must not reach the stock, and leaving out the barcode clears it. The piece is sent with
  // its id and stays; the carton has none, so it is a new packaging and the old box goes.
  const changed = await admin.put(`/products/${product.id}`, {
    ...tea,
    name: 'شاي أخضر',
    openingQuantity: 99,
    trackStock: undefined,
    packagings: [
      { ...tea.packagings[0], id: piece.id },
      { ...box, name: 'carton' },
    ],
  });
  expect(changed).toMatchObject({ name: 'شاي أخضر', quantityInStock: 5, barcode: null });
  // The kept piece still has its price of 3, while the carton does not inherit the 30 of the box.
  expect(changed.packagings).toMatchObject([
    { id: piece.id, retailPrice: 3 },
    { name: 'carton', retailPrice: null },
  ]);
  // A replacement gets a new id, so nothing stored under the old one can attach to it.
  expect(changed.packagings[1].id).toBeGreaterThan(oldBox.id);
  expect(await admin.get('/price-lists/1/packagings')).toHaveLength(2);
});

it('changes the cost of goods on hand only together with their opening entry', async () => {
  const admin = await openStore();
  await admin.put('/exchange-rate-settings', { rate: 140 });
  // 10 pieces at 2, booked as 20. Nothing has moved yet, so the opening entry can still be
  // corrected.
  const { id } = await addProduct(admin, { openingQuantity: 10 });
  expect(await admin.put(`/products/${id}`, { ...tea, costPrice: 3 })).toMatchObject({
    costPrice: 3,
  });
  // The entry was booked again at 3 each: 10 × 3.
  expect(admin.store.books().account('1300')).toBe(30);
  expect(
    await admin.put(`/products/${id}`, { ...tea, costPrice: 420, pricingCurrency: 'SYP' }),
  ).toMatchObject({ costPrice: 420, pricingCurrency: 'SYP' });
  // 420 SYP at a rate of 140 is 3, so the value of the 10 pieces stays at 30 although the figure
  // on the product changed.
  expect(admin.store.books().account('1300')).toBe(30);
  // Needed only to turn the product into a recipe, which takes it off the path that corrects the
  // opening entry. The 420 sent next is then not taken as a new cost; the stored 420 SYP is
  // converted to 3.
  const flour = await addProduct(admin, { name: 'طحين' });
  const ingredients = [{ ingredientProductId: flour.id, quantity: 1 }];
  // Made here from now on, and priced in dollars: those on hand have still cost 3.
  expect(
    await admin.put(`/products/${id}`, { ...tea, costPrice: 420, makeToStock: true, ingredients }),
  ).toMatchObject({ costPrice: 3, pricingCurrency: null });
});

// The barcode conflicts answer 409, unusable values 400. In the second case the 5 is repeated on
// the second packaging, since on the first it would be allowed.
it.each([
  ['a barcode of another product', { barcode: '111' }, 409, /^BARCODE_DUPLICATE: ./],
  [
    'the same barcode twice',
    { barcode: '5', packagings: [...tea.packagings, { ...tea.packagings[0]!, barcode: '5' }] },
    409,
    /^BARCODE_DUPLICATE: ./,
  ],
  ['a blank name', { name: ' ' }, 400, /name/],
  ['an unknown category', { categoryId: 99 }, 400, /category/],
  ['a negative cost', { costPrice: -1 }, 400, /cost price/],
  ['a negative quantity', { openingQuantity: -1 }, 400, /opening quantity/],
  [
    'a factor of 0',
    { packagings: [{ ...tea.packagings[0]!, conversionFactor: 0 }] },
    400,
    /conversion factor/,
  ],
])('refuses a product with %s', async (_, change, status, message) => {
  const admin = await openStore();
  // The code 111 sits on a packaging and not on the product, so the first case also shows that
  // packaging barcodes count as taken.
  await addProduct(admin, {
    packagings: [...tea.packagings, { ...tea.packagings[0]!, barcode: '111' }],
  });
  expect(await admin.send('POST', '/products', { ...tea, ...change })).toMatchObject({
    status,
    body: { message: expect.stringMatching(message) },
  });
  // The built-in product and the one added above: the refused request left nothing behind.
  expect(await admin.get('/products/all')).toHaveLength(2);
});

it('books nothing in pounds while the rate is unknown', async () => {
  const admin = await openStore();
  // Worth 1400 / 140 = 10 each once the rate is known, so 3 of them are 30.
  const inPounds = { ...tea, pricingCurrency: 'SYP', costPrice: 1400, openingQuantity: 3 };
  // The opening quantity is what makes the rate necessary; checkProduct refuses before the product
  // is stored.
  expect(await admin.send('POST', '/products', inPounds)).toMatchObject({
    status: 409,
    body: { code: 'EXCHANGE_RATE_NOT_SET' },
  });
  await admin.put('/exchange-rate-settings', { rate: 140 });
  await admin.post('/products', inPounds);
  expect(admin.store.books().account('1300')).toBe(30);
});

it('works out cost and availability of a recipe from its ingredients', async () => {
  const admin = await openStore();
  await admin.put('/exchange-rate-settings', { rate: 100 });
  const coffee = await addProduct(admin, {
    name: 'بن',
    baseUnit: 'g',
    costPrice: 0.02,
    openingQuantity: 1000,
  });
  // At a rate of 100 a cup costs 0.05.
  const cup = await addProduct(admin, {
    name: 'كأس',
    costPrice: 5,
    pricingCurrency: 'SYP',
    openingQuantity: 500,
  });
  // One batch gives 2 portions. The 77 has to be ignored, as the cost of a recipe comes from its
  // ingredients.
  const recipe = {
    ...tea,
    name: 'قهوة',
    costPrice: 77,
    recipeYield: 2,
    ingredients: [
      { ingredientProductId: coffee.id, quantity: 15 },
      { ingredientProductId: cup.id, quantity: 2 },
    ],
  };
  const drink = await admin.post('/products', recipe);
  // A batch costs 15 × 0.02 + 2 × 0.05 = 0.40, so a portion costs 0.20. The coffee lasts for 1000
  // / 15 = 66.67 batches or 133.3 portions, the cups for 500, so 133 can be made. Rounding down to
  // whole batches first would give 132.
  expect(drink).toMatchObject({
    recipe: true,
    costPrice: 0.2,
    recipeAvailableQuantity: 133,
    openingStockCorrectable: false,
  });
  const items = await admin.get('/products/lookup');
  expect(items.find(({ id }: { id: number }) => id === drink.id).recipeIngredients).toEqual([
    {
      ingredientProductId: coffee.id,
      quantityPerBase: 15,
      quantityInStock: 1000,
      trackStock: true,
    },
    { ingredientProductId: cup.id, quantityPerBase: 2, quantityInStock: 500, trackStock: true },
  ]);
  expect(await admin.get('/products/raw-materials')).toHaveLength(2);

  // The drink contains coffee, so coffee made from the drink would contain itself.
  const circle = { ...tea, ingredients: [{ ingredientProductId: drink.id, quantity: 1 }] };
  expect(await admin.send('PUT', `/products/${coffee.id}`, circle)).toMatchObject({
    status: 409,
    body: { code: 'CIRCULAR_DEPENDENCY' },
  });
});

it('counts the last portion that the ingredients are just enough for', async () => {
  const admin = await openStore();
  const cheese = await addProduct(admin, { name: 'جبنة', baseUnit: 'kg', openingQuantity: 1.2 });
  const ingredients = [{ ingredientProductId: cheese.id, quantity: 0.4 }];
  // In floating point 1.2 / 0.4 is 2.9999999999999996, which simply rounded down would lose the
  // third portion.
  expect(await addProduct(admin, { ingredients })).toMatchObject({ recipeAvailableQuantity: 3 });
});

it('archives a product only once its stock is gone, and then frees its barcode', async () => {
  const admin = await openStore();
  const stocked = await addProduct(admin, { openingQuantity: 3 });
  expect(await admin.send('DELETE', `/products/${stocked.id}`)).toMatchObject({
    status: 409,
    body: { code: 'PRODUCT_HAS_STOCK', quantity: 3 },
  });
  // Product 1 is built in and refuses deletion whatever its stock.
  expect((await admin.send('DELETE', '/products/1')).status).toBe(409);
  // Has nothing on the shelf, so it can be deleted at once. It then answers 404, and its barcode
  // 42 is accepted for the next product.
  const sold = await addProduct(admin, { name: 'قديم', barcode: '42' });
  await admin.delete(`/products/${sold.id}`);
  expect((await admin.send('GET', `/products/${sold.id}`)).status).toBe(404);
  await addProduct(admin, { name: 'جديد', barcode: '42' });
  expect(await admin.get('/products/by-barcode/42')).toMatchObject({ name: 'جديد' });
});

it('keeps goods that are no longer counted until some of them were sold, and their category too', async () => {
  const { admin, books, line } = await openShop();
  const { id: categoryId } = await admin.post('/categories', { name: 'شاي' });
  // Counting stops while goods are on hand; they stay in the books for now.
  await admin.put(`/products/${line.productId}`, { ...tea, categoryId, trackStock: false });
  const remove = async (path: string) => (await admin.send('DELETE', path)).status;
  await admin.post('/sales', aSale([line], 5));
  // Cancelling takes the sale back, so the goods count as unsold again and both deletions below
  // are refused.
  await admin.post('/sales/1/cancel');
  expect([
    await remove(`/products/${line.productId}`),
    await remove(`/categories/${categoryId}`),
  ]).toEqual([409, 409]);
  // This sale stands. It releases the category, and the whole value of the goods leaves account
  // 1300, not just the part that was sold.
  await admin.post('/sales', aSale([line], 5));
  expect(await remove(`/categories/${categoryId}`)).toBe(200);
  expect(books().account('1300')).toBe(0);
});

it('counts goods again less what was sold of them meanwhile, also when that sale is cancelled later', async () => {
  const { admin, books, line, stockOf } = await openShop();
  const count = (trackStock: boolean) =>
    admin.put(`/products/${line.productId}`, { ...tea, trackStock });
  const sell = (quantity: number) =>
    admin.post('/sales', aSale([{ ...line, quantity }], 5 * quantity));
  // Quantity and book value side by side, so that a change to one without the other shows up.
  const left = async () => [await stockOf(line.productId), books().account('1300')];
  await count(false);
  const { id } = await sell(6);
  await count(true);
  // The shop began with 10 at a cost of 2. The 6 sold while nothing was counted are taken off
  // afterwards: 4 left, worth 8.
  expect(await left()).toEqual([4, 8]);
  // The sale was made while uncounted but is cancelled while counted, and its 6 pieces still have
  // to come back.
  await admin.post(`/sales/${id}/cancel`);
  expect(await left()).toEqual([10, 20]);

  // A delivery that nobody entered.
  await count(false);
  // More than the 10 on hand. Counting again stops at 0 and does not go to -2, and the value does
  // not turn negative either.
  await sell(12);
  await count(true);
  expect(await left()).toEqual([0, 0]);
});

it('tells the tills what moved since they last asked', async () => {
  const admin = await openStore();
  const first = await admin.get('/products/stock-changes');
  // The built-in product is not reported, so a till that asks without a cursor starts from an
  // empty list.
  expect(first).toEqual({ serverTime: expect.any(Number), changes: [] });
  // The serverTime of one reply is the cursor for the next question.
  const since = (cursor: number) => admin.get(`/products/stock-changes?since=${cursor}`);

  const product = await addProduct(admin, { openingQuantity: 3 });
  const second = await since(first.serverTime);
  const row = {
    id: product.id,
    deleted: false,
    created: true,
    edited: false,
    quantityInStock: 3,
    trackStock: true,
  };
  expect(second.changes).toEqual([row]);
  const card = { packagingId: product.packagings[0].id, price: 2 };
  await admin.post(`/products/${product.id}/adjust-price`, card);
  const third = await since(second.serverTime);
  // The creation lies before this cursor, so created is false now. The new price counts as an edit
  // although the stock is still 3.
  const priced = { ...row, created: false, edited: true };
  expect(third.changes).toEqual([priced]);
  // Setting the price it already has must not make the tills read the product again.
  await admin.post(`/products/${product.id}/adjust-price`, card);
  expect((await since(third.serverTime)).changes).toEqual([]);

  // Without stock tracking, the sale of a single piece is enough for the deletion below to go
  // through, though 3 were booked.
  await admin.put(`/products/${product.id}`, { ...tea, trackStock: false });
  await admin.post('/sales', aSale([{ productId: product.id, quantity: 1, unitPrice: 2 }], 2));
  await admin.delete(`/products/${product.id}`);
  // Edit, sale and deletion since the last cursor arrive as one row showing the final state, with
  // the shelf cleared to 0.
  expect((await since(third.serverTime)).changes).toEqual([
    { ...priced, deleted: true, trackStock: false, quantityInStock: 0 },
  ]);
});

it('never gives a barcode twice, nor one that is in use', async () => {
  const admin = await openStore();
  const generate = async (alreadyUsed: string[]) =>
    (await admin.post('/products/generate-sku', { categoryId: 0, alreadyUsed })).sku;
  const first = await generate([]);
  expect(first).toMatch(/^\d{6}$/);
  // Codes run on by one, so the ones expected can be counted from the first.
  const next = (steps: number) => String(Number(first) + steps);
  await addProduct(admin, { barcode: next(1) });
  // The first step is on a product and the second in the list sent along, so the third is given.
  // Naming a code twice makes no difference.
  expect(await generate([next(2), next(2)])).toBe(next(3));
  // The second step is not in this list and on no product, yet it is not offered again: numbers
  // passed over are spent.
  expect(await generate([])).toBe(next(4));
});

it('lets a purchaser create products, and a cashier only read them', async () => {
  const admin = await openStore();
  const purchaser = await admin.withRights('PAGE_PURCHASES');
  const cashier = await admin.withRights('ADD_SALE');
  await addProduct(purchaser);
  expect((await cashier.send('POST', '/products', tea)).status).toBe(403);
  expect((await purchaser.send('DELETE', '/products/2')).status).toBe(403);
  // The built-in product and the one the purchaser added. The cashier may read them although
  // creating was refused.
  expect(await cashier.get('/products/lookup')).toHaveLength(2);
});

// Expected names are in order. A recipe counts with what can be made of it, so كعك is in stock
// with 5 and also low. The search finds لبن by the start of its barcode and حلاقة by its id 3.
// Pages count from 0, so page 2 with size 2 holds the last two of six names. Sorting by id without
// a direction puts the newest first.
it.each([
  ['', 'آيس كريم, حلاقة, خبز, كعك, لبن, General Sale'],
  ['search=شاي', ''],
  ['search=كع', 'كعك'],
  ['search=900', 'لبن'],
  ['search=3', 'حلاقة'],
  ['stockFilter=inStock', 'خبز, كعك, لبن'],
  ['stockFilter=lowStock', 'كعك, لبن'],
  ['stockFilter=outOfStock', 'آيس كريم'],
  ['recipeFilter=recipe', 'كعك'],
  ['kind=service', 'حلاقة'],
  ['kind=goods', 'آيس كريم, خبز, كعك, لبن'],
  ['categoryId=2', 'General Sale'],
  ['sortBy=stock&sortOrder=desc&kind=goods', 'خبز, لبن, كعك, آيس كريم'],
  ['sortBy=price&sortOrder=desc&size=2', 'خبز, لبن'],
  ['sortBy=name&sortOrder=asc&size=2&page=2', 'لبن, General Sale'],
  ['sortBy=id&size=1', 'كعك'],
])('lists products for "%s": %s', async (query, names) => {
  const admin = await openStore();
  await admin.put('/exchange-rate-settings', { rate: 140 });
  // Ids follow the order of creation, 2 for this one up to 6 for the recipe, and the requests
  // below rely on that.
  await addProduct(admin, { name: 'خبز', openingQuantity: 60, pricingCurrency: 'SYP' });
  await addProduct(admin, { name: 'حلاقة', trackStock: false });
  await addProduct(admin, { name: 'لبن', openingQuantity: 10, barcode: '9001' });
  await addProduct(admin, { name: 'آيس كريم' });
  // Product 4 is لبن with 10 in stock, so 2 for each makes 5 available.
  const ingredients = [{ ingredientProductId: 4, quantity: 2 }];
  await addProduct(admin, { name: 'كعك', ingredients });
  // 1400 SYP at 140 is 10, just above the 9 of product 4.
  await admin.post('/products/2/adjust-price', { packagingId: 2, price: 1400 });
  await admin.post('/products/4/adjust-price', { packagingId: 4, price: 9 });

  // Cases without a sort of their own are listed by name, so that their order is predictable.
  const order = query.includes('sortBy') ? '' : '&sortBy=name&sortOrder=asc';
  const { content } = await admin.get(`/products?${query}${order}`);
  expect(content.map(({ name }: { name: string }) => name).join(', ')).toBe(names);
});

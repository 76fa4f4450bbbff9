/*
 * Checks selling from the request to the books: prices, discounts and rounding in two currencies,
 * credit and debt of clients, recipes, refusals, repeated requests, the list and the invoice. Each
 * case starts a store of its own and sends requests as a till would, then compares the reply with
 * the stock, the drawer or the ledger where these matter. The tea that most cases sell starts with
 * 10 packets that cost 2 each and sell for 5.
 */
import { expect, it } from 'vitest';

import type { SaleRequest } from '../../../src/app/core/records/sales';
import { openStore } from '../../support/caller.ts';
import { aProduct } from '../../support/catalogue.ts';
import { aSale, openShop } from '../../support/sales.ts';

it('records a cash sale with everything the receipt needs', async () => {
  const { admin, books, stockOf, tea, line } = await openShop();
  // The second packaging is the box of six, so the sale takes 2 + 6 = 8 packets.
  const packagingId = tea.packagings[1].id;
  const items = [
    { ...line, quantity: 2 },
    { productId: tea.id, packagingId, quantity: 1, unitPrice: 28 },
  ];
  const sale = await admin.post(
    '/sales',
    aSale(items, 34.2, { discountType: 'PERCENTAGE', discountValue: 10 }),
  );
  // Two packets for 10 and a box for 28 make 38, and a tenth off leaves 34.2. Eight packets cost
  // 16, so 18.2 is profit.
  expect(sale).toMatchObject({
    id: 1,
    type: 'SALE',
    status: 'ACTIVE',
    username: 'admin',
    clientId: null,
    totalAmount: 34.2,
    paidAmountDisplay: 34.2,
    paidAmountDisplayTotal: 34.2,
    baseAmount: 34.2,
    subtotalBase: 38,
    discountAmount: 3.8,
    totalCost: 16,
    totalProfit: 18.2,
    paidAmount: 34.2,
    paymentStatus: 'PAID',
    clientBalanceBefore: null,
    editable: true,
    editableBlockedReason: null,
    items: [
      { productName: 'شاي أسود', packaging: null, quantity: 2, priceAtSale: 5, totalPrice: 10 },
      { packaging: { name: 'box', conversionFactor: 6 }, quantity: 1, totalPrice: 28 },
    ],
  });
  // What is read back later must equal the reply to the sale, field by field.
  expect(await admin.get('/sales/1')).toEqual(sale);
  expect(await stockOf(tea.id)).toBe(2);
  expect(books().cash.USD).toBe(34.2);
  // Credits show as negative. The revenue is booked in full and the discount apart from it, so 38
  // less 3.8 gives the 34.2 in the drawer.
  expect(books().account('4100')).toBe(-38);
  expect(books().account('4150')).toBe(3.8);
});

// Two packets come to 10 dollars, or 1400 pounds at 140. Of 2000 pounds handed over, 1400 are
// recorded, while 1401 becomes the new total with 1/140 as rounding. Charging 1350 makes the sale
// worth 1350 / 140 = 9.642857. A fixed discount is given in pounds, so 70 are 0.5 dollars, and one
// above the price stops at the price.
it.each<[string, Partial<SaleRequest>, object]>([
  ['paid exactly', {}, { totalAmount: 1400, baseAmount: 10, paidAmount: 10 }],
  ['more than asked for', { paidAmount: 2000 }, { paidAmountDisplay: 1400, paidAmount: 10 }],
  [
    'rounded by the cashier',
    { amountToCharge: 1350, paidAmount: 1350 },
    { totalAmount: 1350, baseAmount: 9.642857, roundingAmount: -0.357143, paidAmount: 9.642857 },
  ],
  [
    'rounded by the till',
    { paidAmount: 1401 },
    { totalAmount: 1401, roundingAmount: 0.007143, paymentStatus: 'PAID' },
  ],
  [
    'a fixed discount in pounds',
    { discountType: 'FIXED', discountValue: 70, paidAmount: 1330 },
    { discountAmount: 0.5, baseAmount: 9.5, roundingAmount: 0 },
  ],
  [
    'a discount above the price',
    { discountType: 'FIXED', discountValue: 9999, paidAmount: 0 },
    { discountAmount: 10, totalAmount: 0, paymentStatus: 'PAID' },
  ],
])('sells in pounds, %s', async (_, change, expected) => {
  const { admin, books, line } = await openShop();
  const inPounds = { currencyMode: 'SYP' as const, ...change };
  const sale = await admin.post('/sales', aSale([{ ...line, quantity: 2 }], 1400, inPounds));
  expect(sale).toMatchObject({ currencyMode: 'SYP', currencyRate: 140, ...expected });
  // The drawer gains the total of the sale, not what the client handed over, and the dollars stay
  // untouched.
  expect(books().cash).toEqual({ USD: 0, SYP: sale.totalAmount });
});

// Three packets at 700 are 2100 pounds, or 15 dollars at 140. Charging 12 dollars brings in 1680,
// so 420 are rounded away, and after a cost of 840 the profit is 840.
it('sells in dollars where the books are kept in pounds', async () => {
  const admin = await openStore();
  const setup = { baseCurrency: 'SYP', appName: 'دكان', phone: '', address: '' };
  await admin.post('/installation-setup/complete', setup);
  const tea = await admin.post('/products', aProduct({ costPrice: 280, openingQuantity: 5 }));
  const line = { productId: tea.id, quantity: 3, unitPrice: 700 };
  const sale = await admin.post('/sales', aSale([line], 12, { amountToCharge: 12 }));
  expect(sale).toMatchObject({
    totalAmount: 12,
    baseAmount: 1680,
    subtotalBase: 2100,
    roundingAmount: -420,
    totalProfit: 840,
  });
  expect(admin.store.books().cash).toEqual({ USD: 12, SYP: 0 });
});

it('owes nothing more once a sale in dollars is paid, where the books are kept in pounds', async () => {
  const admin = await openStore();
  const setup = { baseCurrency: 'SYP', appName: 'دكان', phone: '', address: '' };
  await admin.post('/installation-setup/complete', setup);
  const tea = await admin.post('/products', aProduct({ costPrice: 280, openingQuantity: 5 }));
  const { id: clientId } = await admin.post('/clients', { name: 'ليلى' });
  const dollars = { currencyMode: 'USD', currencyRate: 14000, clientId };
  // 33,500 pounds are 2.392857 dollars.
  const line = { productId: tea.id, quantity: 1, unitPrice: 33500 };
  const { id: saleId } = await admin.post('/sales', { ...aSale([line], 0), ...dollars });
  // The two payments make 2.39 dollars. The 0.002857 still missing are 40 pounds in the books but
  // less than a cent, so no payment in dollars could ever clear them.
  for (const totalAmount of [1, 1.39]) {
    await admin.post('/payments', { type: 'IN', totalAmount, ...dollars, saleId });
  }
  // The sale must count as paid and the client's balance must be exactly zero, without those 40
  // pounds left over.
  expect(await admin.get(`/sales/${saleId}`)).toMatchObject({ paymentStatus: 'PAID' });
  expect(await admin.get(`/clients/${clientId}`)).toMatchObject({ balance: 0 });
});

// Three sales of 10 follow each other, and each starts from the balance that the one before left.
it('takes what is not paid from the credit of the client, then puts it on the account', async () => {
  const { admin, layla, line } = await openShop();
  const sell = (paid: number) =>
    admin.post('/sales', aSale([{ ...line, quantity: 2 }], paid, { clientId: layla.id }));
  // 840 pounds at 140 give the client a credit of 6 dollars, which shows as a balance of -6.
  await admin.post(`/clients/${layla.id}/adjustments`, {
    amount: 840,
    direction: 'CREDIT',
    type: 'CORRECTION',
    currencyMode: 'SYP',
    currencyRate: 140,
  });
  const credited = { creditApplied: 6, clientBalanceBefore: -6 };
  // 4 in cash and 6 of credit cover the first sale, so nothing is left on either side.
  expect(await sell(4)).toMatchObject({
    ...credited,
    clientBalanceAfter: 0,
    paymentStatus: 'PAID',
  });
  // The credit is used up, so the same sale now leaves 6 on the account.
  expect(await sell(4)).toMatchObject({
    creditApplied: 0,
    paidAmount: 4,
    clientBalanceAfter: 6,
    paymentStatus: 'PARTIAL',
  });
  // Nothing is paid here, so all 10 are added to the 6: the client owes 16 on two sales.
  expect(await sell(0)).toMatchObject({ paidAmountDisplay: 0, paymentStatus: 'UNPAID' });
  expect(await admin.get(`/clients/${layla.id}`)).toMatchObject({
    balance: 16,
    nativeBalanceAmount: 16,
    nativeBalanceCurrency: 'USD',
    unpaidCount: 2,
  });
});

it('records a sale once, however often it is sent', async () => {
  const { admin, books, stockOf, line, tea } = await openShop();
  // Uses fetch directly to set the idempotency key and the headers of the terminal. The terminal's
  // name is percent-encoded because header values cannot carry Arabic letters.
  const send = async (key: string, quantity: number) => {
    const response = await fetch(`http://localhost:${admin.store.port}/api/sales`, {
      method: 'POST',
      headers: {
        Authorization: `Bearer ${admin.token}`,
        'Content-Type': 'application/json',
        'Idempotency-Key': key,
        'X-Tavro-Terminal': '%D8%B5%D9%86%D8%AF%D9%88%D9%82%201',
        'X-Tavro-Terminal-Encoding': 'percent',
        'X-Tavro-Terminal-Kind': 'pc',
      },
      body: JSON.stringify(aSale([{ ...line, quantity }], 5 * quantity)),
    });
    return { status: response.status, body: (await response.json()) as { id: number } };
  };
  // Refused for want of stock, it leaves no trace and can be tried again.
  expect(await send('a', 11)).toMatchObject({ status: 409 });
  await admin.post('/products', aProduct({ name: 'سكر' }));
  // The key of the refused request works again, even with another quantity.
  const first = await send('a', 2);
  expect(first).toMatchObject({
    status: 200,
    body: { terminalName: 'صندوق 1', terminalKind: 'pc' },
  });
  // The same key gives the same reply, down to the id, instead of a second sale.
  expect(await send('a', 2)).toEqual(first);
  // Booked, but the till never hears of it and tries again.
  admin.store.faults.once('POST /sales', { loseReply: true });
  // The caller sees a failure although the sale is booked.
  await expect(send('b', 1)).rejects.toThrow();
  // The repeat returns the sale that was booked, whose number directly follows the first.
  expect((await send('b', 1)).body.id).toBe(first.body.id + 1);
  // Two packets and one have left the shelf, for 15 dollars in two sales; a repeat that booked
  // anew would show in all three figures.
  expect(await stockOf(tea.id)).toBe(7);
  expect(books().cash.USD).toBe(15);
  expect((await admin.get('/sales')).totalElements).toBe(2);
});

// Four glasses take 2 packets, so one glass takes half a packet.
it('makes recipes out of their ingredients, and sells nothing that is short', async () => {
  const { admin, books, stockOf, line, tea } = await openShop();
  const glass = await admin.post(
    '/products',
    aProduct({
      name: 'كأس شاي',
      recipeYield: 4,
      ingredients: [{ ingredientProductId: tea.id, quantity: 2 }],
    }),
  );
  const glasses = (quantity: number) => ({ productId: glass.id, quantity, unitPrice: 1 });
  // Eight packets and five glasses need 10.5 of the 10 in stock. Either line alone would fit, so
  // the shortage shows only when the lines are added up.
  const short = aSale([{ ...line, quantity: 8 }, glasses(5)], 45);
  // The refusal names the glass as the product that cannot be sold and the tea as the ingredient
  // that is short, with the stock counted in tea.
  expect(await admin.send('POST', '/sales', short)).toEqual({
    status: 409,
    body: {
      message: expect.stringMatching(/./),
      code: 'INSUFFICIENT_STOCK',
      productId: glass.id,
      productName: 'كأس شاي',
      available: 10,
      baseUnit: 'piece',
      ingredientName: 'شاي أسود',
    },
  });
  expect(books().cash.USD).toBe(0);

  // One glass fewer needs exactly 10 packets, which cost 20 and empty the shelf. The line made
  // from a recipe is locked against editing, the plain one is not.
  const sale = await admin.post('/sales', aSale([{ ...line, quantity: 8 }, glasses(4)], 44));
  expect(sale).toMatchObject({
    totalCost: 20,
    items: [{ editLocked: false }, { editLocked: true }],
  });
  expect(await stockOf(tea.id)).toBe(0);
});

it('sells services and free lines at the cost given for them', async () => {
  const { admin, books } = await openShop();
  const haircut = await admin.post('/products', aProduct({ name: 'حلاقة', trackStock: false }));
  // This line has its own name and cost, so its two pieces cost 2 whatever product 1 costs. The
  // haircut adds the other 2 of the 4 below.
  const free = { productId: 1, quantity: 2, unitPrice: 3, customName: 'شمعة', costOverride: 1 };
  const sale = await admin.post(
    '/sales',
    aSale([{ productId: haircut.id, quantity: 1, unitPrice: 10 }, free], 16),
  );
  expect(sale).toMatchObject({ totalCost: 4, items: [{}, { customName: 'شمعة' }] });
  expect(books().account('5100')).toBe(4);
});

// In the first case one dollar of the five stays open with no client to owe it.
it.each<[string, Partial<SaleRequest>, number]>([
  ['a debt that nobody owes', { paidAmount: 4 }, 400],
  ['no lines', { items: [] }, 400],
  ['an unknown client', { clientId: 99 }, 404],
  ['pounds without a rate', { currencyMode: 'SYP', currencyRate: 0 }, 400],
  ['a date in the future', { saleDate: '2999-01-01T10:00:00' }, 400],
])('refuses a sale with %s and books nothing', async (_, change, status) => {
  const { admin, books, stockOf, line, tea } = await openShop();
  // The change is laid over a request that is otherwise in order, so the refusal has one cause.
  const reply = await admin.send('POST', '/sales', { ...aSale([line], 5), ...change });
  expect(reply).toMatchObject({ status, body: { message: expect.stringMatching(/./) } });
  expect(await stockOf(tea.id)).toBe(10);
  expect(books().cash.USD).toBe(0);
});

// Sales 1, 2 and 3 come to 10, 5 and 15, and document 4 is a return of 2.5 made today, which puts
// it first by date and last by amount. Both ends of a span of days are included. The return shows
// up under its client but not under a payment status.
it.each([
  ['', '4 3 2 1'],
  ['sortOrder=asc&size=2', '1 2'],
  ['sortBy=amount&sortOrder=desc', '3 1 2 4'],
  ['startDate=2026-01-02&endDate=2026-01-03', '3 2'],
  ['clientId=1', '4 3 2'],
  ['paymentStatus=PAID', '1'],
  ['paymentStatus=PARTIAL', '3'],
  ['paymentStatus=UNPAID&clientId=1', '2'],
  ['search=%232', '2'],
  ['search=ليل', '4 3 2'],
  ['search=شمعة', '1'],
  ['search=هدية', '3'],
])('lists sales for "%s": %s', async (query, ids) => {
  const { admin, layla, line } = await openShop();
  const sell = (quantity: number, paid: number, day: number, change: Partial<SaleRequest>) =>
    admin.post('/sales', {
      ...aSale([{ ...line, quantity }], paid, { saleDate: `2026-01-0${day}T10:00:00` }),
      ...change,
    });
  const clientId = layla.id;
  await sell(2, 10, 1, { items: [{ ...line, quantity: 2, customName: 'شمعة' }] });
  const { items } = await sell(1, 0, 2, { clientId });
  await sell(3, 5, 3, { clientId, notes: 'هدية' });
  // Half of the one packet goes back. Sale 2 stays unpaid, as nothing has been paid towards it.
  await admin.post('/sales/2/return', { items: [{ saleItemId: items[0].id, quantity: 0.5 }] });
  const { content } = await admin.get(`/sales?${query}`);
  expect(content.map(({ id }: { id: number }) => id).join(' ')).toBe(ids);
});

it('draws the invoice for a client to keep', async () => {
  const { admin, line } = await openShop();
  await admin.post('/sales', aSale([line], 5));
  const file = await admin.download('/sales/1/invoice?language=en&phone1=011%20221');
  // Latin-1 turns each byte into one character, so the binary file can be matched as text. The s
  // flag lets the dot run across line breaks between the PDF header and its end mark.
  expect(Buffer.from(file).toString('latin1')).toMatch(/^%PDF.*%%EOF\n$/s);
});

// The searches differ from the stored text in spelling: the product name without its hamza and
// doubling mark, and the phone number in Arabic digits or with brackets and a dash.
it.each(['ارز', '٠٩٨٨ 123', '(0988)123-456'])('finds goods and clients by "%s"', async (search) => {
  const admin = await openStore();
  const { id: clientId } = await admin.post('/clients', { name: 'x', phoneNumber: '0988123456' });
  const product = await admin.post('/products', aProduct({ name: 'أرزّ بسمتي', trackStock: false }));
  const line = { productId: product.id, quantity: 1, unitPrice: 1 };
  await admin.post('/sales', aSale([line], 1, { clientId }));
  const found = async (path: string) => {
    const reply = await admin.get(`${path}${encodeURIComponent(search)}`);
    // Some of these paths answer with a page and others with a plain list.
    return (reply.content ?? reply).length;
  };
  // Each search finds the sale, because sales are searched by client and by goods; the two lists
  // below match just one of these.
  expect(await found('/sales?search=')).toBe(1);
  const isPhone = search !== 'ارز';
  expect(await found('/clients/search?q=')).toBe(isPhone ? 1 : 0);
  expect(await found('/products?search=')).toBe(isPhone ? 0 : 1);
});

it('takes what a recipe is made of off the shelves, also where it is made of others', async () => {
  const { admin, books, stockOf, tea } = await openShop();
  // Each recipe yields two pieces unless the change says otherwise.
  const recipe = (name: string, ingredients: [number, number][], change = {}) =>
    admin.post('/products', {
      ...aProduct({ name, recipeYield: 2, ...change }),
      ingredients: ingredients.map(([ingredientProductId, quantity]) => ({
        ingredientProductId,
        quantity,
      })),
    });
  // Two cups of syrup take a packet; two drinks take two cups and a packet more.
  const syrup = await recipe('شراب', [[tea.id, 1]]);
  const parts: [number, number][] = [
    [syrup.id, 2],
    [tea.id, 1],
  ];
  const drink = await recipe('مشروب', parts);
  // Two drinks take 2 packets in all, so one drink costs 2 and the 10 packets are enough for 10
  // drinks.
  expect(drink).toMatchObject({ costPrice: 2, recipeAvailableQuantity: 10 });
  await admin.post('/sales', aSale([{ productId: drink.id, quantity: 4, unitPrice: 5 }], 20));
  // The same parts, but made ahead and kept in stock, so producing a bottle uses up the tea and
  // selling a drink does so at the sale.
  const bottle = await recipe('قارورة', parts, { makeToStock: true });
  await admin.post('/manufacturing', { productId: bottle.id, quantityProduced: 2 });
  // Four drinks take 4 packets and two bottles 2 more, leaving 4. The drinks move 8 to the cost of
  // goods sold, while the bottles stay in stock with their cost: 4 packets and 2 bottles at 2 each
  // make 12.
  expect([await stockOf(tea.id), books().account('5100'), books().account('1300')]).toEqual([
    4, 8, 12,
  ]);
  expect((await admin.get(`/products/${bottle.id}`)).costPrice).toBe(2);
});

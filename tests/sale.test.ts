/*
 * Covers the everyday sale from the first scan to the booked invoice: by scanner, by keyboard
 * alone, on a client's account, with stock that has run short, and with the server away. Goods are
 * put in the cart, F9 asks for confirmation, Enter sends the sale, and a card then reports it.
 * Most tests finish by reading the sale back from the store, so that page and books must agree.
 * Others look after what happens around a sale, such as which dialog a key belongs to.
 */
import { expectAccessible } from './support/accessibility.ts';
import { expect, test } from './support/shop.ts';
import { callStore, openTill, reconnect } from './support/till.ts';

const tea = '6210010000011';
const cola = '6210010000189';
const milk = '6210010000141';

test('scans, presses F9 and Enter, and has sold', async ({ page, store }) => {
  const till = await openTill(page, store);
  await till.scan(tea, tea, cola);
  await expect.poll(() => till.lines()).toEqual(['شاي سيلاني 450 غ × 2', 'كولا 330 مل × 1']);
  // 2 × 2.75 + 0.50.
  await expect(till.total).toHaveText('$6.00');

  await till.sell();
  await expect(till.card).toContainText('$6.00');
  await till.press('Enter');
  await expect(till.card).toBeHidden();
  // Closing the card leaves an empty cart for the next customer.
  expect(await till.lines()).toEqual([]);

  const [sale] = await till.bookedSales();
  expect(sale).toMatchObject({ totalAmount: 6, paidAmountDisplay: 6, paymentStatus: 'PAID' });
  expect(store.books().faults).toEqual([]);
});

// Three teas, a cola and a bag: 8.25 + 0.50 + 1 = 9.75 in dollars, and at 140 to the dollar 1,155
// + 70 + 70 = 1,295 in pounds. The amount charged is a little lower in both, to show that it
// overrides the sum. Arabic runs from right to left, so there the next field lies to the left.
for (const { language, currency, onward, total, charged } of [
  { language: 'ar', currency: 'USD', onward: 'ArrowLeft', total: '$9.75', charged: 9.5 },
  { language: 'en', currency: 'SYP', onward: 'ArrowRight', total: 'SYP 1,295', charged: 1250 },
] as const) {
  test(`sells without a mouse (${language}, ${currency})`, async ({ page, store }) => {
    const till = await openTill(page, store, { language, currency });
    const focused = page.locator(':focus');
    await till.press('F2');
    await expect(focused).toHaveId('search-input-0');
    await till.type('سيلاني');
    await till.press('Enter');
    await expect(focused).toHaveId('qty-input-0');
    // Replaces the quantity that is there; the booked 3 at the end shows that it was not added
    // behind it.
    await till.type('3');
    await till.press('Enter');
    await expect(focused).toHaveId('sell-price-0');
    await till.press('Enter');
    await expect(focused).toHaveId('search-input-1');
    await till.type('كولا 330');
    await till.press('ArrowDown', 'Enter');
    await expect(focused).toHaveId('qty-input-1');
    // The arrows go where the language goes, and never count.
    await till.press(onward);
    await expect(focused).toHaveId('sell-price-1');
    // Up goes to the same column of the line above. In a number field the browser would otherwise
    // raise the price by a step.
    await till.press('ArrowUp');
    await expect(focused).toHaveId('sell-price-0');

    // Adds a line for something that is not in the catalogue: it has a name field in place of the
    // search.
    await till.press('F6');
    await expect(focused).toHaveId('misc-name-2');
    await till.type('كيس');
    // The first Enter leaves the name, the second passes the quantity, which stays 1.
    await till.press('Enter', 'Enter');
    await expect(focused).toHaveId('sell-price-2');
    await till.type(currency === 'USD' ? '1' : '70');
    await expect(till.total).toHaveText(total);

    await till.press('F9');
    await expect(focused).toHaveId('amount-to-charge');
    await till.type(String(charged));
    await till.press('Enter');
    await till.card.waitFor();
    const [sale] = await till.bookedSales();
    expect(sale).toMatchObject({ totalAmount: charged, currencyMode: currency });
    // The line without a product is booked with the others, in the order of the cart.
    expect(sale!.items.map(({ quantity }) => quantity)).toEqual([3, 1, 1]);
    // The card gives way, and the scan focus too.
    await till.press('F6');
    await expect(focused).toHaveId(/^misc-name-/);
    expect(store.books().faults).toEqual([]);
  });
}

// The same path as the sale without a mouse, but with no look at the focus between the keys. Each
// must reach the field it is meant for even if that field is not there yet.
test('loses no key of a cashier who waits for nothing', async ({ page, store }) => {
  const till = await openTill(page, store);
  await till.press('F2');
  await till.type('سيلاني');
  await till.press('Enter');
  await till.type('3');
  await till.press('Enter', 'Enter');
  await till.type('كولا 330');
  await till.press('ArrowDown', 'Enter', 'F9');
  await till.type('8.5');
  await till.press('Enter');
  await till.card.waitFor();

  const [sale] = await till.bookedSales();
  // 8.50 was typed right after F9, in place of the full 8.75, so no digit went astray while the
  // dialog opened.
  expect(sale!.totalAmount).toBe(8.5);
  expect(sale!.items.map(({ quantity }) => quantity)).toEqual([3, 1]);
});

test('leaves the rest on the account of a client', async ({ page, store }) => {
  const till = await openTill(page, store, { language: 'en' });
  const [client] = await callStore<{ id: number; name: string }[]>(store, 'admin', 'GET /clients');
  await till.scan(tea, tea);
  await till.press('F9');
  const { confirmation } = till;
  await confirmation.getByRole('button', { name: 'Click to sell on debt' }).click();
  await confirmation.getByRole('spinbutton', { name: 'Amount Paid Now' }).fill('2');
  const confirm = confirmation.getByRole('button', { name: 'Confirm & Create Sale' });
  // A debt needs somebody who owes it: no client, no sale.
  await expect(confirm).toBeDisabled();

  await confirmation.getByPlaceholder('Search clients...').fill(client!.name);
  await page.getByRole('option', { name: client!.name }).click();
  // At the prices of the client's list.
  await expect(confirmation).toContainText('Payment short by $2.90');
  await confirm.click();
  await till.card.waitFor();
  const [sale] = await till.bookedSales();
  expect(sale).toMatchObject({ clientId: client!.id, totalAmount: 4.9, paidAmountDisplay: 2 });
  expect(store.books().faults).toEqual([]);
});

test('says what another till has sold meanwhile, and sells the rest', async ({ page, store }) => {
  const till = await openTill(page, store);
  const find = () =>
    callStore<{ id: number; quantityInStock: number }>(
      store,
      'admin',
      `GET /products/by-barcode/${milk}`,
    );
  const product = await find();
  await till.scan(milk);
  await page.locator('#qty-input-0').fill('3');
  // The confirmation is open before the other till sells, so this one still goes by the old stock.
  await till.press('F9');
  await till.confirmation.waitFor();
  // Takes all but one piece, which needs more than one in stock. At a unit price of 1 the amount
  // paid equals the number of pieces, so that sale is paid in full.
  await callStore(store, 'admin', 'POST /sales', {
    items: [{ productId: product.id, quantity: product.quantityInStock - 1, unitPrice: 1 }],
    currencyMode: 'USD',
    currencyRate: 1,
    paidAmount: product.quantityInStock - 1,
    discountType: 'NONE',
  });
  await till.press('Enter');
  await expect(page.getByRole('alert')).toContainText('المخزون غير كافٍ');
  // The refusal names the row and what is left, and the cart is kept, so that the quantity can be
  // corrected on the spot.
  await expect(page.locator('#item-row-0')).toContainText('المتوفر الآن: 1');

  await page.locator('#qty-input-0').fill('1');
  await till.sell();
  expect((await find()).quantityInStock).toBe(0);
});

test('goes on selling while the server is away', async ({ page, store }) => {
  const till = await openTill(page, store);
  // Counted while the server can still answer.
  const before = (await till.bookedSales()).length;
  await store.goAway();
  await till.scan(tea);
  await till.sell();
  await expect(till.card).toContainText('حُفظت الفاتورة دون اتصال');
  // The next customer does not wait for the card to be put away.
  await till.scan(cola);
  await till.sell();
  await store.comeBack();
  await reconnect(page);
  // Both sales are sent once the connection is back, and each is booked once: two more than
  // before.
  await expect.poll(async () => (await till.bookedSales()).length).toBe(before + 2);
  expect(store.books().faults).toEqual([]);
});

test('closes one dialog with one key', async ({ page, store }) => {
  const till = await openTill(page, store, { language: 'en' });
  const before = (await till.bookedSales()).length;
  // The late reply leaves time to open another dialog before the card of the sale is due.
  store.faults.once('POST /sales', { lateMs: 1500 });
  await till.scan(tea);
  await till.press('F9');
  await till.confirmation.waitFor();
  await till.press('Enter');
  await expect(till.confirmation).toBeHidden();
  await till.press('F5');
  const goods = page.getByRole('dialog', { name: 'Take Goods' });
  await goods.waitFor();
  // Now the sale is booked while the goods dialog is still open, so the Escape below has two
  // claimants and must close just the dialog in front.
  await expect.poll(async () => (await till.bookedSales()).length).toBe(before + 1);
  await till.press('Escape');
  await expect(goods).toBeHidden();
  // It has waited for its turn.
  await till.card.waitFor();
  await till.press('Escape');
  await expect(till.card).toBeHidden();
});

test('records an expense without leaving the cart', async ({ page, store }) => {
  const till = await openTill(page, store, { language: 'en' });
  await till.scan(tea);
  await till.press('F4');
  const dialog = page.getByRole('dialog', { name: 'Cash Out' });
  await dialog.waitFor();
  // F9 belongs to the till and must do nothing while the cash dialog is open.
  await till.press('F9');
  await expect(till.confirmation).toBeHidden();
  await till.press('Escape');
  await expect(dialog).toBeHidden();
  // The cart is as it was before the dialog.
  expect(await till.lines()).toEqual(['شاي سيلاني 450 غ × 1']);
});

test('can be read and used by everybody', async ({ page, store }) => {
  const till = await openTill(page, store);
  await till.scan(tea, cola);
  await till.press('F2');
  // The list of products has to be filled first, or the check would look at a page without it.
  await page.getByRole('listbox').getByRole('option').first().waitFor();
  await expectAccessible(page);
  // Escape puts the list away, so that F9 reaches the sale and the second check sees the
  // confirmation.
  await till.press('Escape', 'F9');
  await till.confirmation.waitFor();
  await expectAccessible(page);
});

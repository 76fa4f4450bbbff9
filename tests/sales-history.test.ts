/*
 * Drives the sales page through returns, cancellation, correction and late payment, and compares
 * what the page shows with the stock and cash in the store's books. History is the tests' common
 * tool: open() prepares a shift, a client and a product and must run first, because sell(),
 * watch() and the row steps rely on them. Sales are made directly at the store, while the changes
 * to them are made by hand on the page. watch() fixes a starting point, and the function it
 * returns tells the movement since then.
 */
import type { Page } from '@playwright/test';

import type { Client } from '../src/app/core/records/accounts';
import type { ProductLookupItem } from '../src/app/core/records/catalogue';
import type { Sale, SaleRequest } from '../src/app/core/records/sales';
import type { RunningStore } from '../store-server/store.ts';
import { expectAccessible } from './support/accessibility.ts';
import { signIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';
import { type Language, text } from './support/texts.ts';
import { callStore } from './support/till.ts';

/**
 * Built from the local parts of the date, because toISOString() would give the day in UTC, which
 * can be another one. setDate() with 0 rolls back into the month before, so the first of March
 * gives the last day of February.
 */
const yesterday = () => {
  const day = new Date();
  day.setDate(day.getDate() - 1);
  return `${day.getFullYear()}-${String(day.getMonth() + 1).padStart(2, '0')}-${String(day.getDate()).padStart(2, '0')}`;
};

/** The sales page, with sales of its own to work on: six of a product at a dollar each. */
class History {
  /**
   * Both are filled by open(); before that they are undefined in spite of the exclamation mark.
   */
  client!: Client;
  product!: ProductLookupItem;

  private readonly page: Page;
  private readonly store: RunningStore;
  private readonly language: Language;

  constructor(page: Page, store: RunningStore, language: Language) {
    this.page = page;
    this.store = store;
    this.language = language;
  }

  async open(): Promise<void> {
    const shift = { startingCash: 0, currencyMode: 'USD', currencyRate: 1 };
    await callStore(this.store, 'admin', 'POST /shifts/open', shift);
    const clients = await callStore<Client[]>(this.store, 'admin', 'GET /clients');
    // The first client who is not below zero is taken.
    this.client = clients.find(({ balance }) => balance >= 0)!;
    const products = await callStore<ProductLookupItem[]>(
      this.store,
      'admin',
      'GET /products/lookup',
    );
    this.product = products.find(({ name }) => name.startsWith('سكر أبيض'))!;
    await signIn(this.page, 'admin', { language: this.language, address: '/transactions' });
    // The list has loaded once a row is there, so a test does not start on an empty table.
    await this.page.locator('tbody tr').first().waitFor();
  }

  /**
   * The change is spread last and wins over the defaults, field by field: items given there
   * replace the whole list. Without a change it is 6 pieces at 1 dollar, paid in full with 6
   * dollars.
   */
  sell(change: Partial<SaleRequest> = {}): Promise<Sale> {
    const request: SaleRequest = {
      items: [{ productId: this.product.id, quantity: 6, unitPrice: 1 }],
      currencyMode: 'USD',
      currencyRate: 140,
      paidAmount: 6,
      discountType: 'NONE',
      ...change,
    };
    return callStore(this.store, 'admin', 'POST /sales', request);
  }

  /** What has moved since: pieces on the shelf, dollars and pounds in the safe. */
  watch() {
    // The faults are checked at each reading, so the books must be in order both when the watch
    // starts and whenever a test asks what moved.
    const figures = () => {
      const { cash, stock, faults } = this.store.books();
      expect(faults).toEqual([]);
      return [stock(this.product.id), cash.USD, cash.SYP];
    };
    const before = figures();
    // The difference is taken from the start of the watch and not from the last call, so movements
    // add up. Rounding to cents removes the remainders of floating-point subtraction.
    return () => figures().map((now, index) => Math.round((now - before[index]!) * 100) / 100);
  }

  /**
   * A locator is looked up anew at each use, so a row kept in a variable still works after the
   * list is drawn again.
   */
  row(id: number) {
    return this.page
      .locator('tbody tr')
      .filter({ hasText: `#${id}` })
      .first();
  }

  async find(id: number): Promise<void> {
    await this.page.getByRole('searchbox').first().fill(String(id));
    // Waiting for the number keeps the next click from landing on the list as it was before the
    // search.
    await expect(this.page.locator('tbody tr').first()).toContainText(`#${id}`);
  }

  async choose(id: number, entry: Parameters<typeof text>[1]): Promise<void> {
    await this.find(id);
    await this.row(id)
      .getByRole('button', { name: this.say('moreActions') })
      .click();
    // The menu is searched for on the whole page, not inside the row. The exact name keeps out
    // entries that merely contain the same words.
    await this.page.getByRole('menuitem', { name: this.say(entry), exact: true }).click();
  }

  say(key: Parameters<typeof text>[1]): string {
    return text(this.language, key);
  }

  /**
   * Looks inside the dialog alone, as the page behind it can have a button of the same name:
   * recordPayment is found both in a row and in its dialog.
   */
  press(key: Parameters<typeof text>[1]): Promise<void> {
    return this.page
      .getByRole('dialog')
      .getByRole('button', { name: this.say(key) })
      .click();
  }

  async isDone(): Promise<void> {
    await expect(this.page.getByRole('dialog')).toBeHidden();
  }
}

test('goods come back piece by piece, and a sale of last night is cancelled', async ({
  page,
  store,
}) => {
  const history = new History(page, store, 'ar');
  await history.open();
  await expectAccessible(page);
  const sale = await history.sell();
  // The watch starts after the sale, so the 6 pieces and 6 dollars of the sale itself do not
  // count.
  const moved = history.watch();

  await history.choose(sale.id, 'returnItems');
  await page.getByRole('dialog').getByRole('spinbutton').fill('2');
  await expectAccessible(page);
  // The answer gets lost, so it is sent again, and booked once.
  store.faults.once(`POST /sales/${sale.id}/return`, { loseReply: true });
  await history.press('processReturn');
  // The alert must be there before the second press, otherwise that press could come before the
  // first attempt has failed.
  await expect(page.getByRole('alert')).toContainText(history.say('sendAgain'));
  await history.press('processReturn');
  await history.isDone();
  await expect(history.row(sale.id)).toContainText(history.say('salePartlyReturned'));
  // Two pieces at a dollar are back on the shelf and two dollars have left the safe. Booked twice,
  // it would read 4 and -4.
  expect(moved()).toEqual([2, -2, 0]);

  await history.choose(sale.id, 'returnItems');
  // After 2 of 6 came back, the button has to offer the remaining 4.
  await page
    .getByRole('dialog')
    .getByRole('button', { name: `${history.say('all')} 4` })
    .click();
  await history.press('processReturn');
  await history.isDone();
  await expect(history.row(sale.id)).toContainText(history.say('saleFullyReturned'));
  expect(moved()).toEqual([6, -6, 0]);
  await history.row(sale.id).getByTitle(history.say('viewReturn')).click();
  await expect(page.locator('tbody tr')).toHaveCount(1);
  await expect(page.locator('tbody tr')).toContainText(`#${sale.id}`);

  // The sale takes 6 pieces and brings 6 dollars, which puts all figures at 0; cancelling it must
  // lead back to 6 and -6, as checked at the end.
  const late = await history.sell({ saleDate: `${yesterday()}T23:50:00` });
  await history.choose(late.id, 'cancelTransaction');
  await expect(page.getByRole('dialog')).toContainText(`${yesterday()} 23:50`);
  await page.getByRole('radio').last().click();
  await expectAccessible(page);
  await history.press('confirmCancel');
  await history.isDone();
  await expect(history.row(late.id)).toContainText(history.say('cancelled'));
  expect(moved()).toEqual([6, -6, 0]);
});

test('billions and a long name leave room for the buttons of a row', async ({ page, store }) => {
  const history = new History(page, store, 'en');
  await history.open();
  const client = await callStore<Client>(store, 'admin', 'POST /clients', {
    name: 'International Trading and Import Export Company of Damascus Limited 2026-AB',
  });
  // 400 pieces at 9.25 are 3,700 dollars, less 10 percent 3,330, and at a rate of 1,400,000 that
  // makes the 4,662,000,000 pounds expected below.
  const sale = await history.sell({
    items: [{ productId: history.product.id, quantity: 400, unitPrice: 9.25 }],
    currencyMode: 'SYP',
    currencyRate: 1_400_000,
    clientId: client.id,
    paidAmount: 1_234_567_890,
    discountType: 'PERCENTAGE',
    discountValue: 10,
  });
  await history.find(sale.id);
  const list = page.locator('.table-box');
  await expect(list).toContainText('SYP 4,662,000,000');
  // The content is wider than its box by this many pixels; 0 means nothing has to be scrolled
  // sideways. It is measured once, without retries, so the amount must be on the page first.
  expect(await list.evaluate((box) => box.scrollWidth - box.clientWidth)).toBe(0);
});

test('a sale is corrected, paid later in two sums, and its history tells so', async ({
  page,
  store,
}) => {
  const history = new History(page, store, 'en');
  await history.open();
  // Here the watch starts before the sale, so the sale counts: 6 pieces at 1 dollar and a rate of
  // 140 bring 840 pounds.
  const moved = history.watch();
  const sale = await history.sell({ currencyMode: 'SYP', paidAmount: 840 });
  expect(moved()).toEqual([-6, 0, 840]);

  await history.choose(sale.id, 'edit');
  const dialog = page.getByRole('dialog');
  await expectAccessible(page);
  await dialog.getByLabel(history.say('currencyRate')).fill('150');
  await dialog.getByLabel(history.say('quantity')).fill('4');
  // The price is in the currency of the sale: 4 times 200 makes 800 pounds, and the rate of 150 is
  // not applied again.
  await dialog.getByLabel(history.say('unitPrice')).fill('200');
  await dialog.getByLabel(history.say('amountPaid')).fill('0');
  await expect(dialog).toContainText('SYP 800');
  await dialog.getByPlaceholder(history.say('walkInCustomer')).fill(history.client.name);
  await dialog.getByRole('option', { name: history.client.name }).click();
  await history.press('save');
  await history.press('confirmAndSave');
  await history.isDone();
  // Two of the six pieces are back, and the 840 pounds have left the safe because the amount paid
  // is now 0.
  expect(moved()).toEqual([-4, 0, 0]);
  const row = history.row(sale.id);
  await expect(row).toContainText(history.client.name);
  await expect(row).toContainText(history.say('unpaid'));

  // The sums add up against the 800 owed: 300 leaves the sale partly paid, and 500 more settles
  // it.
  for (const [amount, sum, state] of [
    ['300', 300, 'partial'],
    ['500', 800, 'paid'],
  ] as const) {
    await row.getByRole('button', { name: history.say('recordPayment') }).click();
    await page.locator('#ledger-amount').fill(amount);
    await history.press('recordPayment');
    // The click does not wait for the booking, so the books are asked until the sum has arrived.
    await expect.poll(() => moved()).toEqual([-4, 0, sum]);
    await page.keyboard.press('Escape');
    await history.isDone();
    await expect(row).toContainText(history.say(state));
  }

  await history.choose(sale.id, 'viewHistory');
  // The newest entry comes first: two payments, the correction, then the sale itself.
  await expect(dialog.locator('li header')).toContainText([
    'PAYMENT_ADDED',
    'PAYMENT_ADDED',
    'SALE_EDITED',
    'SALE_CREATED',
  ]);
});

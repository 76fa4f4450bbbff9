import type { Locator, Page } from '@playwright/test';

import type { Sale, SaleRequest } from '../../src/app/core/records/sales';
import type { RunningStore } from '../../store-server/store.ts';
import { type Language, people, signIn } from './people.ts';
import { scan } from './scan.ts';
import { text } from './texts.ts';

interface TillOptions {
  language?: Language;
  /** What the cashier sees and types; the sample shop keeps its books in dollars. */
  currency?: 'USD' | 'SYP';
  person?: keyof typeof people;
}

/** Asks the store server directly, as another device would. */
export async function callStore<T>(
  store: Pick<RunningStore, 'port'>,
  person: keyof typeof people,
  request: string,
  body?: unknown,
): Promise<T> {
  const [method, path] = request.split(' ') as [string, string];
  const call = (verb: string, where: string, content?: unknown, token = '') =>
    fetch(`http://127.0.0.1:${store.port}/api${where}`, {
      method: verb,
      headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` },
      body: content === undefined ? undefined : JSON.stringify(content),
    });
  const { token } = (await (await call('POST', '/auth/login', people[person])).json()) as {
    token: string;
  };
  const reply = await call(method, path, body, token);
  if (!reply.ok) throw new Error(`${request}: ${await reply.text()}`);
  const answer = await reply.text();
  return (answer ? JSON.parse(answer) : null) as T;
}

/** Signs in with an open shift; ends on a till that is ready to sell. */
export async function openTill(
  page: Page,
  store: RunningStore,
  { language = 'ar', currency = 'USD', person = 'admin' }: TillOptions = {},
): Promise<Till> {
  const shift = { startingCash: 0, currencyMode: 'USD', currencyRate: 1 };
  await callStore(store, person, 'POST /shifts/open', shift);
  await page.addInitScript((code) => {
    if (!localStorage.getItem('currency_mode')) localStorage.setItem('currency_mode', code);
    if (!localStorage.getItem('currency_rate')) localStorage.setItem('currency_rate', '140');
  }, currency);
  const loaded = page.waitForResponse('**/products/lookup');
  await signIn(page, person, { language });
  await loaded;
  return new Till(page, store, language);
}

/** The device notices its network; the page would find the server by itself within 15 s. */
export const reconnect = (page: Page): Promise<boolean> =>
  page.evaluate(() => dispatchEvent(new Event('online')));

/** The sale screen as a cashier meets it. */
export class Till {
  readonly page: Page;
  private readonly store: RunningStore;
  readonly total: Locator;
  readonly confirmation: Locator;
  readonly card: Locator;

  constructor(page: Page, store: RunningStore, language: Language) {
    this.page = page;
    this.store = store;
    this.total = page.locator('app-totals-column output');
    this.confirmation = page.getByRole('dialog').filter({ has: page.locator('#amount-to-charge') });
    this.card = page.getByRole('dialog', { name: text(language, 'saleSuccess') });
  }

  async scan(...codes: string[]): Promise<void> {
    for (const code of codes) await scan(this.page, code);
  }

  async press(...keys: string[]): Promise<void> {
    for (const key of keys) await this.page.keyboard.press(key);
  }

  /** At the pace of a quick hand: any faster, and an amount is taken for a scan. */
  async type(text: string): Promise<void> {
    await this.page.keyboard.type(text, { delay: 40 });
  }

  /** As somebody without a mouse gets there. */
  async tabTo(selector: string): Promise<void> {
    const field = this.page.locator(selector);
    await field.waitFor();
    for (let step = 0; step < 100; step++) {
      if (await field.evaluate((element) => element === document.activeElement)) return;
      await this.press('Tab');
    }
    throw new Error(`No way to ${selector} by the Tab key.`);
  }

  /** "name × quantity" of each line with a product. */
  async lines(): Promise<string[]> {
    const rows = this.page.locator('li[id^="item-row-"]');
    return rows.evaluateAll((items) =>
      items.flatMap((item) => {
        const name =
          item.querySelector('.pick:not(.is-empty)')?.textContent ??
          item.querySelector<HTMLInputElement>('[id^="misc-name-"]')?.value;
        const quantity = item.querySelector<HTMLInputElement>('[id^="qty-input-"]')?.value;
        return name === undefined ? [] : `${name.trim()} × ${quantity}`;
      }),
    );
  }

  /** From the cart to the card of the sale, by keyboard. */
  async sell(): Promise<void> {
    // The first goods come into the cart once the products are there.
    await this.page.locator('li[id^="item-row-"]:not(.is-empty)').first().waitFor();
    await this.press('F9');
    await this.confirmation.locator('#amount-to-charge').waitFor();
    await this.press('Enter');
    await this.card.waitFor();
  }

  /** The sales that the store server was asked to book, oldest first. */
  sentSales(): SaleRequest[] {
    return this.store.requests
      .filter(({ method, path }) => method === 'POST' && path === '/sales')
      .map(({ body }) => body as SaleRequest);
  }

  /** Today's sales as the server has booked them, newest first. */
  bookedSales(): Promise<Sale[]> {
    return callStore(this.store, 'admin', 'GET /dashboard/today-transactions');
  }
}

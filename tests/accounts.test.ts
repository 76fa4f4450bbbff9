/*
 * Builds one client's account by requests to the store, then reads its balance in four places: the
 * client's record, the list, the statement and the printed paper. The amount in the list is the
 * thread between them: it is checked against the record first, and then the statement's last line
 * and the paper are checked against it. The runs differ in base currency, in language and in
 * whether the account mixes currencies.
 */
import type { BrowserContext, Page } from '@playwright/test';

import type { Client, Payment } from '../src/app/core/records/accounts.ts';
import type { Product } from '../src/app/core/records/catalogue.ts';
import type { Sale } from '../src/app/core/records/sales.ts';
import type { CurrencyCode } from '../src/app/core/records/values.ts';
import type { RunningStore } from '../store-server/store.ts';
import { aProduct } from '../store-server/support/catalogue.ts';
import { expectAccessible } from './support/accessibility.ts';
import { signIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';
import { type Language, text } from './support/texts.ts';
import { callStore } from './support/till.ts';

// A month of one account: what the list, the statement and its paper say of it.

test.use({ storeStart: 'empty' });

/** Debts at three rates, in both currencies or in one alone, and all that lowers them again. */
async function liveAMonth(
  store: RunningStore,
  base: CurrencyCode,
  only?: CurrencyCode,
): Promise<Client> {
  const call = <T>(request: string, body?: unknown) => callStore<T>(store, 'admin', request, body);
  const shop = { baseCurrency: base, appName: 'Shop', phone: '', address: '' };
  await call('POST /installation-setup/complete', shop);
  await call('PUT /exchange-rate-settings', { rate: 150 });
  await call('POST /shifts/open', { startingCash: 0, currencyMode: 'USD', currencyRate: 150 });
  const tea = await call<Product>('POST /products', aProduct({ openingQuantity: 100 }));
  const { id: clientId } = await call<Client>('POST /clients', {
    name: 'Layla',
    openingBalance: only === 'USD' ? 7 : 1000,
    openingBalanceCurrency: only ?? 'SYP',
    openingBalanceRate: 140,
  });
  // Two pieces are sold at the given dollars each, so sell(10, 'USD', 140) makes a debt of 20
  // dollars. The unit price goes out in the base currency: 10 with USD, 10 * 140 = 1400 with SYP.
  // Where `only` is set, it overrides the currency asked for.
  const sell = (dollars: number, currency: CurrencyCode, currencyRate: number) =>
    call<Sale>('POST /sales', {
      clientId,
      items: [
        {
          productId: tea.id,
          quantity: 2,
          unitPrice: base === 'USD' ? dollars : dollars * currencyRate,
        },
      ],
      currencyMode: only ?? currency,
      currencyRate,
      paidAmount: 0,
      discountType: 'NONE',
    });
  // The amount is given in dollars and turned into pounds at 150 where the payment is in pounds:
  // pay(10, 'SYP') sends 1500. Without a saleId the payment names no particular sale.
  const pay = (dollars: number, currency: CurrencyCode, saleId?: number) => {
    const currencyMode = only ?? currency;
    const totalAmount = currencyMode === 'SYP' ? dollars * 150 : dollars;
    return call<Payment>('POST /payments', {
      ...{ clientId, saleId, type: 'IN', totalAmount, currencyMode, currencyRate: 150 },
    });
  };
  const first = await sell(10, 'USD', 140);
  const second = await sell(5, 'SYP', 145);
  const third = await sell(8, 'USD', 150);
  await pay(6, 'USD', first.id);
  await pay(10, 'SYP');
  const mistaken = await pay(3, 'USD', third.id);
  await call(`POST /payments/${mistaken.id}/cancel`, { reason: 'Typed twice' });
  const [goods] = third.items;
  // One of the two pieces comes back, which is 8 of the 16 dollars of this sale.
  await call(`POST /sales/${third.id}/return`, { items: [{ saleItemId: goods!.id, quantity: 1 }] });
  await call(`POST /clients/${clientId}/adjustments`, { saleId: second.id, note: 'Goodwill' });
  // Read last, so that the balance includes everything booked above.
  return call(`GET /clients/${clientId}`);
}

/** What is written to paper; the print dialog would wait for somebody. */
async function printed(context: BrowserContext, page: Page, print: () => Promise<void>) {
  // Set on the context and not on the page, so that it also reaches the window that is about to
  // open.
  await context.addInitScript(() => (window.print = () => undefined));
  // Begun before print() and awaited after it; a popup that opens in between would otherwise be
  // missed.
  const opened = page.waitForEvent('popup');
  await print();
  const paper = await opened;
  await paper.locator('body *').first().waitFor();
  return paper;
}

/**
 * Keeps digits, point and minus, so 'SYP 1,500' becomes 1500.
 */
const figure = (amount: string): number => Number(amount.replace(/[^\d.-]/g, ''));

// A third entry holds the opening balance, sales and payments to that one currency; without it
// both occur.
for (const [base, language, only] of [
  ['USD', 'ar'],
  ['SYP', 'en'],
  ['USD', 'en', 'SYP'],
  ['SYP', 'ar', 'USD'],
] as [CurrencyCode, Language, CurrencyCode?][]) {
  const kept = only ? `kept in ${only}` : 'in both currencies';
  test(`list, statement and paper agree on an account ${kept}, with ${base} as base`, async ({
    context,
    page,
    store,
  }) => {
    const client = await liveAMonth(store, base, only);
    await signIn(page, 'admin', { language, address: '/clients' });
    const owed = page.locator('app-balance-button app-amount');
    await owed.waitFor();
    await expectAccessible(page);
    const balance = (await owed.textContent())!;
    // An account in one currency is compared in that currency, a mixed one by the balance in the
    // client's record. Precision 0 lets pounds differ by less than 0.5, precision 1 lets the
    // others differ by less than 0.05.
    expect(figure(balance)).toBeCloseTo(
      only ? client.nativeBalanceAmount! : client.balance,
      only === 'SYP' ? 0 : 1,
    );

    await page.goto('/#/account-statement');
    // The address changes before the page does, and the one before has such a field, too.
    await page.locator('app-account-statement').getByRole('combobox').click();
    await page.getByRole('option', { name: 'Layla' }).click();
    await page.getByRole('tab', { name: text(language, 'stmtTabMovements') }).click();
    await expectAccessible(page);
    const rows = await page.locator('app-statement-movements tbody tr').evaluateAll((lines) =>
      lines.map((line) =>
        [...line.querySelectorAll('td.num')].map((cell) => {
          // In the statement's currency: below the amount in the movement's own.
          const amount =
            cell.querySelector('small > app-amount') ?? cell.querySelector('app-amount');
          // Runs inside the browser, where figure() does not exist; hence the same replacement
          // once more. A cell without an amount counts as 0.
          return Number((amount?.textContent ?? '0').replace(/[^\d.-]/g, ''));
        }),
      ),
    );
    // The first row is the opening balance, and the last two are left out because they are not
    // added up as movements.
    const [opening, ...movements] = rows.slice(0, -2);
    const closing = page.locator('app-statement-movements tbody tr').last().locator('app-amount');
    // Without this an empty table would pass, since the loop below would have nothing to compare.
    expect(movements.length).toBeGreaterThan(6);
    let running = opening![2]!;
    for (const [owes, credit, after] of movements) {
      running += owes! - credit!;
      // The amounts are read as shown, so a row may be off by a little under 0.03. The sum then
      // goes on from the figure in the row, so that such differences do not pile up.
      expect(Math.abs(running - after!)).toBeLessThan(0.03);
      running = after!;
    }
    // By now `running` is the balance shown in the last movement and no longer a sum, so both
    // comparisons can be exact.
    expect(figure((await closing.first().textContent())!)).toBe(running);
    expect(running).toBe(figure(balance));

    const paper = await printed(context, page, async () => {
      await page.getByRole('button', { name: text(language, 'print') }).click();
      await page.getByRole('menuitem').first().click();
    });
    // 'SYP 1,500' is looked for as '1,500' and '$12.50' as '12.50', so the paper may write the
    // currency in another way.
    await expect(paper.locator('body')).toContainText(balance.replace(/^SYP |^\$/, ''));
    expect(store.books().faults).toEqual([]);
  });
}

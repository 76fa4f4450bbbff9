/*
 * Takes one client's account through the money dialog, once with each of two base currencies, and
 * compares what the dialog foretells with what the store then holds. The debts are made by
 * requests straight to the store, since they have to exist before the page is opened. From there
 * on the page moves the money, and each step starts from the balance that the last one left, so
 * the steps cannot change places. At the end the store's own books are asked whether they agree.
 */
import type { Client, Payment } from '../src/app/core/records/accounts.ts';
import type { Product } from '../src/app/core/records/catalogue.ts';
import type { CurrencyCode } from '../src/app/core/records/values.ts';
import { aProduct } from '../store-server/support/catalogue.ts';
import { expectAccessible } from './support/accessibility.ts';
import { type Language, signIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';
import { callStore } from './support/till.ts';

// A month of a client's and a supplier's account in the money dialog.

test.use({ storeStart: 'empty' });

const words = {
  ar: { pay: 'دفع', record: 'تسجيل الدفعة', full: 'كامل الرصيد' },
  en: { pay: 'Pay', record: 'Record Payment', full: 'Full balance' },
};

for (const [base, language] of [
  ['USD', 'ar'],
  ['SYP', 'en'],
] as [CurrencyCode, Language][]) {
  test(`books what it foretells, with ${base} as base`, async ({ page, store }) => {
    test.slow();
    const call = <T>(request: string, body?: unknown) =>
      callStore<T>(store, 'admin', request, body);
    const shop = { baseCurrency: base, appName: 'Shop', phone: '', address: '' };
    await call('POST /installation-setup/complete', shop);
    await call('PUT /exchange-rate-settings', { rate: 150 });
    const drawer = { startingCash: 0, currencyMode: 'SYP', currencyRate: 150 };
    await call('POST /shifts/open', drawer);
    const tea = await call<Product>('POST /products', aProduct({ openingQuantity: 100 }));
    const { id: clientId } = await call<Client>('POST /clients', {
      name: 'Layla',
      preferredCurrency: 'SYP',
      openingBalance: 1000,
      openingBalanceCurrency: 'SYP',
      openingBalanceRate: 140,
    });
    // Each sale is worth 1000 pounds whatever its rate: with SYP as base the price is 1000 itself,
    // with USD it is 1000 / 140 = 7.14 dollars, which at 140 come to 1000 pounds again. Nothing is
    // paid on them, so with the opening 1000 the client owes 4000.
    for (const currencyRate of [140, 145, 155]) {
      await call('POST /sales', {
        clientId,
        items: [
          {
            productId: tea.id,
            quantity: 1,
            unitPrice: base === 'SYP' ? 1000 : 1000 / currencyRate,
          },
        ],
        currencyMode: 'SYP',
        currencyRate,
        paidAmount: 0,
        discountType: 'NONE',
      });
    }

    const say = words[language];
    await signIn(page, 'admin', { language, address: '/clients' });
    await page.locator('app-balance-button').click();

    const dialog = page.getByRole('dialog').first();
    const owed = dialog.locator('app-balance-card .figure');
    const amount = dialog.locator('#ledger-amount');
    // Names match in part unless told otherwise, and 'Pay' would also find 'Record Payment'.
    const button = (name: string) => dialog.getByRole('button', { name, exact: true });
    // Any faster, and it would pass for a scanner.
    const type = (figure: string) => page.keyboard.type(figure, { delay: 60 });
    // The foretold balance is awaited before Enter and the booked one after it, against the same
    // text, so a forecast that differs from the booking fails here. Enter goes to whatever has the
    // focus, so that has to be the amount field.
    const record = async (balance: string) => {
      await expect(dialog.locator('app-pay-result .after app-amount')).toHaveText(balance);
      await page.keyboard.press('Enter');
      await expect(dialog.locator('app-ledger-menu')).toBeVisible();
      await expect(owed).toHaveText(balance);
    };
    await expect(owed).toHaveText('SYP 4,000');
    await expectAccessible(page);

    // The newest sale, in part and then to the pound
    await button(say.pay).first().click();
    await expect(amount).toBeFocused();
    await expect(amount).toHaveValue('1000');
    await type('400');
    await page.keyboard.press('Enter');
    await expect(owed).toHaveText('SYP 3,600');
    await expect(dialog.locator('app-linked-invoice')).toContainText('SYP 600');
    await dialog.locator('app-pay-view .btn').first().click();
    // 1000 - 400 leaves 600 on this sale, and the dialog has to propose that remainder by itself.
    await expect(amount).toHaveValue('600');
    await button(say.record).click();
    await expect(owed).toHaveText('SYP 3,000');
    await expect(dialog.locator('app-linked-invoice')).toContainText('SYP 0');
    await dialog.locator('.view-head .btn').click();

    // A round sum on the account, then all of it
    await expect(dialog.locator('app-open-invoices li')).toHaveCount(2);
    // This payment names no sale. Of the 3000 still owed, 1000 from the opening and 1000 from each
    // of the two open sales, it pays 1500.
    await dialog.locator('app-ledger-actions .act').first().click();
    await expect(amount).toBeFocused();
    await type('1500');
    await record('SYP 1,500');
    await dialog.locator('app-ledger-actions .act').first().click();
    await button(say.full).click();
    // The click has left the focus on the button, where Enter would press it again instead of
    // recording.
    await amount.focus();
    await record('SYP 0');

    // An advance is paid out again
    await dialog.locator('app-ledger-actions .act').first().click();
    await expect(amount).toBeFocused();
    await type('300');
    await page.keyboard.press('Enter');
    // The account stood at zero, so these 300 are the client's credit, shown without a minus sign.
    await expect(owed).toHaveText('SYP 300');
    await dialog.locator('.act.btn--danger').click();
    await dialog.locator('.ways button').first().click();
    await dialog.locator('.btn--danger-solid').click();
    await expect(owed).toHaveText('SYP 0');

    const { balance } = await call<Client>(`GET /clients/${clientId}`);
    expect(balance).toBeCloseTo(0, 4);
    const payments = await call<Payment[]>(`GET /payments/client/${clientId}`);
    // The advance stays in the list as a cancelled payment; the four before it must not be
    // cancelled.
    expect(payments.filter(({ status }) => status === 'CANCELLED')).toHaveLength(1);
    expect(store.books().faults).toEqual([]);
    // 400 + 600 + 1500 + 1500 = 4000; the advance of 300 came in and went out again.
    expect(store.books().cash.SYP).toBe(4000);

    await page.keyboard.press('Escape');
    await expect(dialog).toBeHidden();
  });
}

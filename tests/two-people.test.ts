/*
 * Lets an administrator and a cashier, each in a separate browser context, change the same client
 * and the same expense, with both forms open before either is saved. The administrator saves
 * first, so the cashier's save meets newer data each time: changes to different fields are merged,
 * a clash over one field is shown before it can be overwritten, and a changed sum of money must be
 * seen before anything is booked. Results are read back from the store server.
 */
import type { Page } from '@playwright/test';

import type { Client } from '../src/app/core/records/accounts.ts';
import type { Expense } from '../src/app/core/records/cash.ts';
import type { PagedResult } from '../src/app/core/records/server.ts';
import { expectAccessible } from './support/accessibility.ts';
import { signIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';
import { text } from './support/texts.ts';
import { callStore } from './support/till.ts';

const say = (key: Parameters<typeof text>[1]) => text('en', key);

/** The form of the first row, with something typed into it. */
async function edit(page: Page, button: string, field: string, value: string): Promise<void> {
  // The first row must be the same record on both devices, or the two would not collide.
  await page.getByRole('button', { name: button, exact: true }).first().click();
  await page.getByRole('dialog').getByLabel(field).fill(value);
}

async function save(page: Page, button: string): Promise<void> {
  await page.getByRole('dialog').getByRole('button', { name: button, exact: true }).click();
}

test('two people correct the same records, and nobody loses what he wrote', async ({
  page: admin,
  browser,
  baseURL,
  store,
}) => {
  const call = <T>(request: string, body?: unknown) => callStore<T>(store, 'admin', request, body);
  const permissions = await call<{ id: number }[]>('GET /admin/users/permissions');
  const permissionIds = permissions.map(({ id }) => id);
  // User 2 gets every permission the server lists before the cashier signs in, so that both may
  // edit.
  await call('PUT /admin/users/2/permissions', { permissionIds });
  const device = await browser.newContext({ baseURL: baseURL! });
  const cashier = await device.newPage();

  // Different fields of a client: both stand, and nobody is asked.
  await signIn(admin, 'admin', { language: 'en', address: '/clients' });
  await signIn(cashier, 'cashier', { language: 'en', address: '/clients' });
  await edit(cashier, say('edit'), say('address'), 'Hama, Souq');
  await edit(admin, say('edit'), say('phoneNumber'), '0944120031');
  await save(admin, say('update'));
  await expect(admin.getByRole('dialog')).toBeHidden();
  // This form still holds the old phone number, which must not come back over the new one.
  await save(cashier, say('update'));
  await expect(cashier.getByRole('dialog')).toBeHidden();
  const clients = await call<Client[]>('GET /clients');
  expect(clients.find(({ phoneNumber }) => phoneNumber === '0944120031')?.address).toBe(
    'Hama, Souq',
  );

  // The same field: he sees what the other one wrote, and decides.
  await edit(cashier, say('edit'), say('phoneNumber'), '0944000002');
  await edit(admin, say('edit'), say('phoneNumber'), '0944000001');
  await save(admin, say('update'));
  await expect(admin.getByRole('dialog')).toBeHidden();
  await save(cashier, say('update'));
  const told = cashier.getByRole('dialog').getByRole('alert');
  // The message names who changed it, then his value, then the cashier's own; the s flag lets it
  // run over several lines.
  await expect(told).toContainText(/admin.*0944000001.*0944000002/s);
  await expectAccessible(cashier);
  await save(cashier, say('update'));
  await expect(cashier.getByRole('dialog')).toBeHidden();

  // Money: a sum that he has not seen is booked only once he has.
  for (const page of [admin, cashier]) await page.goto('#/expenses');
  await edit(cashier, say('editExpense'), say('notes'), 'Coffee for guests');
  await edit(admin, say('editExpense'), say('amount'), '75');
  await save(admin, say('saveChanges'));
  await expect(admin.getByRole('dialog')).toBeHidden();
  // The first save only brings the 75 into the form and leaves the notes unbooked; the second save
  // books both.
  await save(cashier, say('saveChanges'));
  await expect(cashier.getByRole('dialog').getByLabel(say('amount'))).toHaveValue('75');
  const newest = async () => (await call<PagedResult<Expense>>('GET /expenses')).content[0]!;
  expect((await newest()).notes).not.toBe('Coffee for guests');
  await save(cashier, say('saveChanges'));
  await expect(cashier.getByRole('dialog')).toBeHidden();
  expect(await newest()).toMatchObject({ amount: 75, notes: 'Coffee for guests' });

  // Nor does he take back one that he has not seen.
  const row = cashier.locator('tbody tr').first();
  // This click only asks; the button then waits for a second one to confirm.
  await row.getByRole('button', { name: say('cancelExpense') }).click();
  const { id, category, currencyMode, currencyRate } = await newest();
  // The sum changes to 90 between asking and confirming, behind the page's back.
  await call(`PUT /expenses/${id}`, { category, amount: 90, currencyMode, currencyRate });
  const confirm = row.getByRole('button', { name: say('cancelExpense') });
  await confirm.click();
  await expect(row).toContainText('90');
  expect(await newest()).toMatchObject({ amount: 90, status: 'ACTIVE' });
  // The refused confirmation starts over, so it takes two clicks again.
  await confirm.click();
  await confirm.click();
  await expect(row).toContainText(say('statusCancelled'));
  expect(store.books().faults).toEqual([]);
});

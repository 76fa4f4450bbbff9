/*
 * Drives the café's table orders through the browser against the test's own store server. The
 * first test takes one table from reservation to payment while a second waiter's dish arrives by a
 * direct call; the other lets two browsers work on one order at the same time. Replies lost on
 * purpose, double clicks and simultaneous clicks are where something could be booked twice, so the
 * tests compare line counts, kitchen tickets and the cash in the store's books.
 */
import type { Page } from '@playwright/test';

import type { TableOrder } from '../src/app/core/records/table-orders.ts';
import { expectAccessible } from './support/accessibility.ts';
import { installAs } from './support/install.ts';
import { signIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';
import { text } from './support/texts.ts';
import { callStore } from './support/till.ts';

test('guests are seated, served and pay once, whatever another waiter adds', async ({
  context,
  page,
  store,
}) => {
  const ar = (key: Parameters<typeof text>[1]) => text('ar', key);
  const button = (name: Parameters<typeof text>[1]) =>
    page.getByRole('button', { name: ar(name) }).filter({ visible: true });
  const seat = (label: string) =>
    page.getByRole('group', { name: `${ar('table')} ${label}`, exact: true });
  const lines = page.locator('li[appOrderLine]');
  // The print dialog would wait for somebody.
  await context.addInitScript(() => (window.print = () => undefined));
  await installAs(page, 'cafe');
  await signIn(page, 'cashier');

  await expect(seat('2')).toContainText(ar('tablesBusy'));
  await expectAccessible(page);
  await seat('3')
    .getByRole('button', { name: ar('tablesReserve') })
    .click();
  await page.keyboard.type('رنا', { delay: 40 });
  await page.keyboard.press('Enter');
  await expect(seat('3')).toContainText('رنا');
  await seat('3')
    .getByRole('button', { name: ar('tablesArrived') })
    .dblclick();

  const espresso = page.locator('app-tap-card', { hasText: 'قهوة إسبريسو' }).getByRole('button');
  for (let cup = 0; cup < 3; cup++) await espresso.first().click();
  await expect(lines.getByRole('spinbutton')).toHaveValue('3');
  await expectAccessible(page);
  await button('addNote').click();
  await page.keyboard.type('بلا سكر', { delay: 40 });
  // Two fewer of three cups: the note goes to one, and the order then has two lines, the noted cup
  // first.
  const fewer = page.getByRole('dialog').getByRole('button', { name: '−' });
  await fewer.click();
  await fewer.click();
  await page.keyboard.press('Control+Enter');
  await expect(lines).toHaveCount(2);
  await expect(lines.first()).toContainText('بلا سكر');

  const orders = await callStore<TableOrder[]>(store, 'admin', 'GET /table-orders');
  const { id, items } = orders.find(({ tableNumber }) => tableNumber === '3')!;
  const { productId, packagingId } = items[0]!;
  // Borrows the first line's product under a name and price of its own; the page shows it as a
  // third line.
  const cake = { productId, packagingId, quantity: 1, unitPrice: 2, customName: 'كعكة' };
  await callStore(store, 'admin', `POST /table-orders/${id}/items`, cake);
  await button('sendToKitchen').click();
  // Waited for before the click, or the ticket's window could open unnoticed.
  const opened = page.waitForEvent('popup');
  await button('confirmSendToKitchen').click();
  const ticket = await opened;
  await expect(ticket.locator('body')).toContainText('كعكة');
  await ticket.close();
  await expect(lines).toHaveCount(3);

  const before = store.books().cash.USD;
  // The waiter can't know whether the lost checkout was booked, so he must send it again; the cash
  // may still rise only once.
  store.faults.once('POST /table-orders/*/checkout', { loseReply: true });
  await button('closeCheck').click();
  await button('confirmAndPay').click();
  await expect(page.getByRole('dialog')).toContainText(ar('sendAgain'));
  await button('confirmAndPay').dblclick();
  // Three cups for 2.25 and the cake for 2.
  await expect(page.getByRole('alertdialog')).toContainText('$4.25');
  await page.keyboard.press('Enter');
  await expect(seat('3')).toContainText(ar('tablesFree'));
  expect(store.books().cash.USD - before).toBeCloseTo(4.25);
  expect(store.books().faults).toEqual([]);
});

test('two waiters serve one table, and every dish is cooked and paid once', async ({
  browser,
  baseURL,
  page,
  store,
}) => {
  const { id } = await callStore<TableOrder>(store, 'cashier', 'POST /table-orders', {
    tableNumber: '3',
  });
  const tickets: string[] = [];
  const serve = async (waiter: Page, person: 'admin' | 'cashier') => {
    await waiter.context().addInitScript(() => (window.print = () => undefined));
    // Each print opens a window from the waiter's page; its text is kept, so a ticket printed
    // twice would show as a second entry.
    waiter.on('popup', async (ticket) => tickets.push(await ticket.locator('body').innerText()));
    await installAs(waiter, 'cafe');
    await signIn(waiter, person, { address: `/table-orders/${id}` });
    const button = (name: Parameters<typeof text>[1]) =>
      waiter.getByRole('button', { name: text('ar', name) }).filter({ visible: true });
    const espresso = waiter.locator('app-tap-card', { hasText: 'قهوة إسبريسو' });
    return {
      button,
      tap: () => espresso.getByRole('button').first().click(),
      cups: waiter.locator('li[appOrderLine]').getByRole('spinbutton'),
      more: waiter.locator('li[appOrderLine] app-quantity button').last(),
      dialog: waiter.getByRole('dialog'),
    };
  };
  const rami = await serve(page, 'cashier');
  // A context of its own has its own storage, so the two can be signed in as different people; the
  // store is the same.
  const device = await browser.newContext({ baseURL });
  const rana = await serve(await device.newPage(), 'admin');

  store.faults.once('POST /table-orders/*/items', { loseReply: true });
  await rami.tap();
  await expect(rami.cups).toHaveValue('1');
  for (let cup = 0; cup < 3; cup++) await rana.tap();
  await expect(rana.cups).toHaveValue('4');
  // One more must be added to what the server holds, 1 + 3 + 1 = 5, whatever Rami's screen showed
  // before.
  await rami.more.click();
  await expect(rami.cups).toHaveValue('5');

  for (const { button } of [rami, rana]) await button('sendToKitchen').click();
  // Both confirm at once, yet the five cups may come out on one ticket only.
  await Promise.all([rami, rana].map(({ button }) => button('confirmSendToKitchen').click()));
  for (const { button } of [rami, rana]) await expect(button('sendToKitchen')).toBeDisabled();
  await expect.poll(() => tickets).toEqual([expect.stringMatching(/×\s*5/)]);

  await rami.button('closeCheck').click();
  await expect(rami.button('confirmAndPay')).toBeEnabled();
  // Rami's check was opened with five cups; the sixth makes it out of date, so his payment is
  // refused and the cash stays as it was.
  await rana.tap();
  await expect(rana.cups).toHaveValue('6');
  const before = store.books().cash.USD;
  await rami.button('confirmAndPay').click();
  await expect(rami.dialog).toContainText(text('ar', 'tableChangedMeanwhile'));
  expect(store.books().cash.USD).toBe(before);
  await device.close();
});

/*
 * Tests the orders of a café's tables over the shop's routes: opening, adding and changing lines,
 * sending them to the kitchen, and checkout into a sale, then the layout of the floor and its
 * reservations. Each test starts from openCafe, which makes a fresh shop with an order on table 3.
 * The plain verbs hand back the reply's body, while send also gives the status, so refusals are
 * tested with send.
 */
import { expect, it, onTestFinished, vi } from 'vitest';

import type { TableCheckoutRequest } from '../../../src/app/core/records/table-orders';
import { localTime } from '../../money.ts';
import { openShop } from '../../support/sales.ts';

/** A floor of five tables, with an open order on the third. */
async function openCafe() {
  const shop = await openShop();
  await shop.admin.put('/table-orders/layout', { tableCount: 5 });
  const { id } = await shop.admin.post('/table-orders', { tableNumber: '3' });
  return { ...shop, id, path: `/table-orders/${id}` };
}

/**
 * Without a change this is a payment in dollars with no discount; paidAmount has to match what the
 * test has ordered.
 */
const aCheckout = (
  paidAmount: number,
  change: Partial<TableCheckoutRequest> = {},
): TableCheckoutRequest => ({
  currencyMode: 'USD',
  currencyRate: 1,
  discountType: 'NONE',
  paidAmount,
  ...change,
});

it('keeps one order for each table, whoever opens it', async () => {
  const { admin, id, path, line } = await openCafe();
  // Spaces around the name are dropped, and below upper and lower case are alike, so both calls
  // find the order that is already open.
  expect(await admin.post('/table-orders', { tableNumber: ' 3 ' })).toMatchObject({ id });
  // A name outside the numbered layout gets an order too.
  const terrace = await admin.post('/table-orders', { tableNumber: 'Terrace' });
  expect(await admin.post('/table-orders', { tableNumber: 'terrace' })).toEqual(terrace);
  expect(await admin.get('/table-orders?status=OPEN')).toMatchObject([
    { id, tableNumber: '3', totalAmount: 0, items: [] },
    { id: terrace.id, tableNumber: 'Terrace' },
  ]);

  // A cancelled order can no longer be read (404) or added to (409), and only the terrace is left
  // in the list.
  await admin.post(`${path}/cancel`);
  expect(await admin.send('GET', path)).toMatchObject({ status: 404 });
  expect(await admin.send('POST', `${path}/items`, line)).toMatchObject({ status: 409 });
  expect(await admin.get('/table-orders')).toHaveLength(1);
});

it('joins lines that are alike, and remembers what the kitchen has had', async () => {
  const { admin, path, tea, line } = await openCafe();
  await admin.post(`${path}/items`, line);
  // Naming packagingId as null does not make another line of it: 1 and 1 join to a quantity of 2.
  const { items } = await admin.post(`${path}/items`, { ...line, packagingId: null });
  expect(items).toMatchObject([{ quantity: 2, sentQuantity: 0, productName: tea.name }]);
  const [first] = items;
  // A different note, name or price each keeps a line apart, so the order now has four lines.
  for (const other of [{ notes: 'بلا سكر' }, { customName: 'شاي' }, { unitPrice: 4 }]) {
    await admin.post(`${path}/items`, { ...line, ...other });
  }
  await admin.post(`${path}/send-to-kitchen`);
  // Lowering the quantity after sending leaves sentQuantity at 2: the kitchen has had both. The
  // change of note below keeps it as well.
  await admin.put(`${path}/items/${first.id}`, { quantity: 1 });
  // The lines come to 5 + 5 + 5 + 4 = 19; without the first, 14 are left.
  expect(await admin.put(`${path}/items/${first.id}`, { notes: 'مع نعنع' })).toMatchObject({
    totalAmount: 19,
    items: [
      { quantity: 1, sentQuantity: 2, notes: 'مع نعنع' },
      { notes: 'بلا سكر' },
      { customName: 'شاي' },
      { pricePerItem: 4 },
    ],
  });
  expect(await admin.delete(`${path}/items/${first.id}`)).toMatchObject({ totalAmount: 14 });
  for (const wrong of [{}, { quantity: 1, notes: '' }, { quantity: 0 }, { unitPrice: 0 }]) {
    // The first line was deleted just above, so the order is read again for one that still exists.
    const [{ id }] = (await admin.get(path)).items;
    expect(await admin.send('PUT', `${path}/items/${id}`, wrong)).toMatchObject({ status: 400 });
  }
});

it('cooks nothing twice that was parted or taken off by mistake', async () => {
  // Only the date is faked; real timers go on, so that requests are still answered.
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const { admin, path, line } = await openCafe();
  const add = async (change = {}) =>
    (await admin.post(`${path}/items`, { ...line, ...change })).items;
  // Three are sent. Taking one off below leaves 2 on the line and one dish that the kitchen has
  // made for nobody.
  const [cakes] = await add({ quantity: 3 });
  await admin.post(`${path}/send-to-kitchen`);

  await admin.put(`${path}/items/${cakes.id}`, { quantity: 2 });
  // The spare dish is given to the new line although its note differs, so it counts as sent at
  // once.
  const [, noted] = await add({ quantity: 1, notes: 'بلا سكر' });
  expect(noted.sentQuantity).toBe(1);
  await admin.delete(`${path}/items/${noted.id}`);
  // Deleting the noted line set its dish free again. It covers one of these two, and only the
  // other is still to be cooked.
  expect(await add({ quantity: 2, notes: 'مع نعنع' })).toMatchObject([
    { quantity: 2, sentQuantity: 2 },
    { quantity: 2, sentQuantity: 1 },
  ]);

  // An hour later it is another dish.
  await admin.delete(`${path}/items/${cakes.id}`);
  vi.advanceTimersByTime(3_600_000);
  expect((await add()).at(-1)).toMatchObject({ quantity: 1, sentQuantity: 0 });
});

it('changes a line once, however late the same change comes again', async () => {
  const { admin, path, line } = await openCafe();
  const [{ id }] = (await admin.post(`${path}/items`, line)).items;
  // The method serves as the key, so both PUTs sent this way count as one request, and so do both
  // DELETEs.
  const send = async (method: string, body?: object) =>
    (await admin.send(method, `${path}/items/${id}`, body, { 'Idempotency-Key': method })).body;
  await send('PUT', { quantity: 2 });
  await admin.put(`${path}/items/${id}`, { quantity: 5 });
  // The repeat does not set the quantity back to 2, and its reply shows the order as it is now,
  // with 5.
  expect((await send('PUT', { quantity: 2 })).items).toMatchObject([{ quantity: 5 }]);
  await send('DELETE');
  // The line is gone by now, yet the repeated request gets the order and no refusal.
  expect(await send('DELETE')).toMatchObject({ items: [] });
});

it('counts how long guests have been there from their first order', async () => {
  // The order is opened at 09:00 with nothing on it. That time must not count, nor may the second
  // item at 12:45 move the start.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-14T09:00:00') });
  onTestFinished(() => void vi.useRealTimers());
  const { admin, path, line } = await openCafe();
  for (const time of ['12:30:00', '12:45:00']) {
    vi.setSystemTime(new Date(`2027-03-14T${time}`));
    const { openedAt } = await admin.post(`${path}/items`, line);
    expect(openedAt).toBe('2027-03-14T12:30:00');
  }
});

it('turns the order into a sale, once', async () => {
  const { admin, path, line, books, stockOf, tea } = await openCafe();
  // An order without lines cannot be checked out, even for 0.
  expect(await admin.send('POST', `${path}/checkout`, aCheckout(0))).toMatchObject({ status: 409 });
  await admin.post(`${path}/items`, { ...line, quantity: 3, notes: 'حلو' });
  await admin.post(`${path}/items`, { ...line, packagingId: tea.packagings[1].id, unitPrice: 28 });
  // Ordering takes nothing from stock; only the checkout does.
  expect(await stockOf(tea.id)).toBe(10);
  // 3 × 5 and 28 make 43, and 10 percent less is 38.7. The key lets the same checkout be sent
  // twice.
  const close = () =>
    admin.send(
      'POST',
      `${path}/checkout`,
      aCheckout(38.7, { discountType: 'PERCENTAGE', discountValue: 10 }),
      { 'Idempotency-Key': 'once' },
    );
  const { body: sale } = await close();
  expect(sale).toMatchObject({ type: 'SALE', totalAmount: 38.7, items: [{ quantity: 3 }, {}] });
  // The repeat with the same key gets the first sale again. Below, the same checkout without the
  // key is refused, as the order is closed.
  expect(await close()).toMatchObject({ status: 200, body: { id: sale.id } });
  expect(await admin.send('POST', `${path}/checkout`, aCheckout(38.7))).toMatchObject({
    status: 409,
  });
  // 10 less 3 single ones and the 6 of the larger packaging. A second sale would show here and in
  // the cash.
  expect(await stockOf(tea.id)).toBe(1);
  expect(books().cash.USD).toBe(38.7);
  expect(await admin.get('/table-orders')).toEqual([]);
});

it('leaves the order open when it cannot be paid or served', async () => {
  const { admin, path, line, layla, balanceOf } = await openCafe();
  await admin.post(`${path}/items`, { ...line, quantity: 2 });
  // Two at 5 cost 10, so a payment of 5 does not fit the order.
  expect(await admin.send('POST', `${path}/checkout`, aCheckout(5))).toMatchObject({
    status: 409,
    body: { message: expect.stringContaining('lines were added meanwhile') },
  });
  // Joins the line to 22, which cost 110: the amount is right, but only 10 are in stock.
  await admin.post(`${path}/items`, { ...line, quantity: 20 });
  expect(await admin.send('POST', `${path}/checkout`, aCheckout(110))).toMatchObject({
    body: { code: 'INSUFFICIENT_STOCK' },
  });
  const { items } = await admin.get(path);
  await admin.put(`${path}/items/${items[0].id}`, { quantity: 2 });
  // The order is still open after both refusals. Of its 10, 4 are paid and 6 go on the client's
  // account.
  await admin.post(`${path}/checkout`, aCheckout(4, { clientId: layla.id }));
  expect(await balanceOf(layla.id)).toBe(6);
});

it('sets up the floor', async () => {
  const { admin } = await openCafe();
  const tables = [
    { label: '2', seats: 6, shape: 'ROUND' },
    { label: '5', seats: 2, shape: 'SQUARE' },
  ];
  const layout = await admin.put('/table-orders/layout/tables', { tables });
  expect(layout).toMatchObject({
    tableCount: 5,
    tables: [{ label: '1', seats: 4 }, tables[0], { label: '3' }, { label: '4' }, tables[1]],
  });
  expect((await admin.put('/table-orders/layout', { tableCount: 2 })).tables).toHaveLength(2);
  const grown = await admin.put('/table-orders/layout', { tableCount: 6 });
  // Shrinking to 2 hid tables 3 to 5 but did not forget them: table 5 has its 2 seats again.
  expect(grown.tables.slice(0, 5)).toEqual(layout.tables);
  // There are 6 tables: 7 is past the last, 03 is not how a label is written, and x is no number.
  for (const label of ['7', '03', 'x']) {
    const path = `/table-orders/layout/tables/${label}/reservation`;
    expect(await admin.send('POST', path, { name: 'Rami' })).toMatchObject({ status: 400 });
  }
  const till = await admin.withRights('PAGE_QUICK_SALE');
  expect(await till.get('/table-orders/layout')).toMatchObject({ tableCount: 6 });
  expect(await till.send('PUT', '/table-orders/layout', { tableCount: 1 })).toMatchObject({
    status: 403,
  });
});

// The hours are from now to the booked time, and the last value tells whether the guests who sit
// down are taken for those who booked. One hour ahead they are, five hours ahead they are not.
it.each([
  ['guests without a time', null, true],
  ['guests an hour early', 1, true],
  ['late guests', -3, true],
  ['a booking for the evening', 5, false],
])('seats %s', async (_, inHours, theirs) => {
  const { admin, line } = await openCafe();
  const time = inHours === null ? null : localTime(new Date(Date.now() + inHours * 3_600_000));
  const reservation = { name: 'رامي', phone: null, time, note: null };
  const path = '/table-orders/layout/tables/1/reservation';
  expect(await admin.post(path, reservation)).toMatchObject({ label: '1', seats: 4, reservation });
  const { id } = await admin.post('/table-orders', { tableNumber: '1' });
  const booked = async () => (await admin.get('/table-orders/layout')).tables[0].reservation;
  // Nobody has sat down before something is ordered.
  expect(await booked()).toEqual(reservation);
  await admin.post(`/table-orders/${id}/items`, line);
  expect(await booked()).toEqual(theirs ? null : reservation);
  // Where the guests were seated, the reservation is gone already; removing it again is allowed.
  await admin.delete(path);
  await admin.delete(path);
});

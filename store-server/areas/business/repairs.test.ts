/*
 * Follows repair tickets through the store's routes with the date set by hand. The first test
 * covers search, filters and rights, the second a ticket's way to delivery, its counts and its
 * deletion. Later expectations build on earlier calls and on the day set last.
 */
import { afterEach, expect, it, vi } from 'vitest';

import type { RepairTicket } from '../../../src/app/core/records/repairs';
import { openStore } from '../../support/caller.ts';

afterEach(() => vi.useRealTimers());

/**
 * Fakes Date alone, so real timers still run and requests can finish.
 */
const setDay = (day: string) =>
  vi.useFakeTimers({ now: new Date(`${day}T12:00:00`), toFake: ['Date'] });

it('takes devices in, and finds them by whose they are, number or day', async () => {
  setDay('2026-03-02');
  const admin = await openStore();
  await admin.post('/repair-tickets', {
    customerName: ' Omar ',
    customerPhone: '0944 112',
    deviceSerial: 'IMEI-7',
    promisedAt: '2026-03-04',
  });
  setDay('2026-03-05');
  await admin.post('/repair-tickets', {
    customerName: 'هالة',
    promisedAt: '2026-03-05',
    currencyMode: 'SYP',
    estimatedCost: 0,
  });
  const found = async (query: string) =>
    (await admin.get(`/repair-tickets?${query}`)).content.map((each: RepairTicket) => each.id);
  expect(await found('')).toEqual([2, 1]);
  // On 5 March the ticket promised for the 4th is late and the one promised for that same day is
  // not. "4 11" is found inside the phone 0944 112, and #0002 by its ticket number.
  for (const [query, ids] of [
    ['search=omar', [1]],
    ['search=4 11', [1]],
    ['search=imei-7', [1]],
    [`search=${encodeURIComponent('#0002')}`, [2]],
    ['from=2026-03-03&to=2026-03-05', [2]],
    ['to=2026-03-02', [1]],
    ['overdue=true', [1]],
    ['overdue=true&status=READY', []],
    ['status=RECEIVED', [2, 1]],
  ] as const) {
    expect(await found(query), query).toEqual(ids);
  }
  expect(await admin.get('/repair-tickets/1/receipt')).toMatchObject({
    customerName: 'Omar',
    currencyMode: 'USD',
    overdue: true,
  });
  expect((await admin.send('POST', '/repair-tickets', { customerName: ' ' })).status).toBe(400);
  const seller = await admin.withRights('ADD_SALE');
  expect((await seller.send('GET', '/repair-tickets/1')).status).toBe(403);
});

it('follows a ticket until the device is back with its owner', async () => {
  setDay('2026-03-31');
  const admin = await openStore();
  const ticket = { customerName: 'Omar', technician: 'Rami', currencyMode: 'SYP' };
  await admin.post('/repair-tickets', { ...ticket, promisedAt: '2026-03-30' });
  const move = (status: string) => admin.put('/repair-tickets/1/status', { status });
  expect(await admin.get('/repair-tickets/stats')).toMatchObject({ totalOpen: 1, overdue: 1 });
  expect(await move('DELIVERED')).toMatchObject({ status: 'DELIVERED', overdue: false });
  expect(await admin.get('/repair-tickets/stats')).toMatchObject({ deliveredThisMonth: 1 });

  const edited = { customerName: 'Omar', workDone: 'New screen' };
  // Saving the form empties what it leaves out, such as the technician, but keeps currency and
  // status.
  expect(await admin.put('/repair-tickets/1', edited)).toMatchObject({
    ...edited,
    technician: null,
    promisedAt: null,
    currencyMode: 'SYP',
    status: 'DELIVERED',
  });
  // Setting DELIVERED again in April doesn't renew the delivery day, so it still belongs to March
  // and April counts 0.
  setDay('2026-04-01');
  await move('DELIVERED');
  expect(await admin.get('/repair-tickets/stats')).toEqual({
    totalOpen: 0,
    inProgress: 0,
    waitingParts: 0,
    ready: 0,
    overdue: 0,
    deliveredThisMonth: 0,
  });
  // The number of a deleted ticket is not given out again.
  await admin.delete('/repair-tickets/1');
  expect((await admin.post('/repair-tickets', ticket)).ticketNumber).toBe(2);
});

/*
 * Checks how a till weighs the exchange rate kept in localStorage against the one that the store's
 * server shares. A test stores a session and a rate through `openTill`, lets the service ask, and
 * answers by hand through the HTTP testing controller, so it decides which answer comes first.
 * Service and controller sit in module variables: `openTill` must run before `hear`, which works
 * on the till it opened.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { utcDay } from '../days/days';
import { CurrencyService } from './currency.service';

let till: CurrencyService;
let server: HttpTestingController;

/** A till with somebody signed in, and with the rate of its own that is given. */
function openTill({ rate = '', rateDate = '', role = 'CASHIER' } = {}): void {
  // Stored before the service is injected, so that it finds them even if it reads them on
  // creation.
  localStorage.setItem('auth_token', 'T1');
  localStorage.setItem('current_user', JSON.stringify({ id: 1, username: 'sami', role }));
  localStorage.setItem('currency_rate', rate);
  localStorage.setItem('currency_rate_date', rateDate);
  till = TestBed.inject(CurrencyService);
}

/**
 * `match` takes what it returns off the controller's list, so a later call gives only requests
 * sent since.
 */
const sent = (method: string) =>
  server.match((request) => request.method === method && request.url.endsWith('rate-settings'));

/** Lets the till ask, and answers with this. */
async function hear(rate: number | null, source = 'SETTING'): Promise<void> {
  // Awaited only after the flush: the answer must be given while the call is still waiting for it.
  const heard = till.refreshSharedRate();
  sent('GET')[0].flush({ rate, source });
  await heard;
}

beforeEach(() => {
  vi.stubGlobal('fetch', vi.fn().mockResolvedValue(new Response()));
  TestBed.configureTestingModule({ providers: [provideHttpClientTesting()] });
  server = TestBed.inject(HttpTestingController);
});

afterEach(() => {
  // Here and not in the test that fakes the clock, so that a failing test also gives it back.
  vi.useRealTimers();
  vi.unstubAllGlobals();
  localStorage.clear();
});

it.each([
  ['takes a saved rate', '12000', 12500, 'SETTING', 12500],
  ['keeps its own before one of old records', '12000', 12500, 'TRANSACTION', 12000],
  ['takes one of old records when it has none', '', 12500, 'TRANSACTION', 12500],
  ['keeps its own when the store has none', '12000', null, 'NONE', 12000],
  ['keeps its own before nonsense', '12000', -1, 'SETTING', 12000],
])('%s', async (_, own, rate, source, expected) => {
  openTill({ rate: own });
  await hear(rate, source);
  expect(till.getRateValue()).toBe(expected);
  expect(localStorage.getItem('currency_rate')).toBe(String(expected));
  // Taking a rate from the server does not count as setting it today.
  expect([till.isRateKnown(), till.isRateSetToday()]).toEqual([true, false]);
  expect([till.getServerRateSource(), till.getServerRateValue()]).toEqual([source, rate]);
});

it('keeps the rate of an open cart until the cart is empty', async () => {
  openTill({ rate: '12000' });
  let lines = 2;
  // The hold is a function that is asked anew, so changing `lines` is enough to fill or empty the
  // cart.
  const release = till.registerRateHold('add-sale', () => lines > 0);
  await hear(12500);
  expect([till.getRateValue(), till.getPendingSharedRateValue()]).toEqual([12000, 12500]);
  expect(till.adoptPendingSharedRate()).toBe(false);
  lines = 0;
  expect(till.adoptPendingSharedRate()).toBe(true);
  expect([till.getRateValue(), till.getPendingSharedRateValue()]).toEqual([12500, null]);

  lines = 1;
  await hear(13000);
  // The cart still has a line: it is the release, not an empty cart, that lets 13000 in.
  release();
  expect(till.adoptPendingSharedRate()).toBe(true);
});

it.each([
  ['an administrator who set the rate today', 'ADMIN', utcDay(), 1],
  ['an administrator with an older rate', 'ADMIN', '2020-01-01', 0],
  ['a cashier', 'CASHIER', utcDay(), 0],
])('a store without a rate learns it from %s: %s', async (_, role, rateDate, writes) => {
  openTill({ rate: '12000', rateDate, role });
  await hear(null, 'NONE');
  // One write expects `[{ rate: 12000 }]`, none expects `[]`, so the same line also proves that
  // nothing was sent.
  expect(sent('PUT').map(({ request }) => request.body)).toEqual(
    Array(writes).fill({ rate: 12000 }),
  );
});

it('waits three seconds for the server, and still takes a later answer', async () => {
  // Faked before the till asks, or its three seconds would run on the real clock.
  vi.useFakeTimers();
  openTill({ rate: '12000' });
  let waiting = true;
  void till.refreshSharedRate().then(() => (waiting = false));
  void till.refreshSharedRate();
  const [request, second] = sent('GET');
  expect(second).toBeUndefined();
  await vi.advanceTimersByTimeAsync(2999);
  expect(waiting).toBe(true);
  await vi.advanceTimersByTimeAsync(1);
  expect(waiting).toBe(false);
  request.flush({ rate: 12500, source: 'SETTING' });
  await vi.advanceTimersByTimeAsync(0);
  expect(till.getRateValue()).toBe(12500);
});

it('sets a rate that the server accepts, whatever older answer comes late', async () => {
  openTill({ rate: '12000' });
  till.snoozeRateReminder();
  const asked = till.refreshSharedRate();
  const [late] = sent('GET');
  const saved = till.setRate(13000);
  sent('PUT')[0].flush({ rate: 13000, source: 'SETTING' });
  expect(await saved).toBe(true);
  // The question went out before the new rate was saved, so its 12500 is out of date and must not
  // replace 13000.
  late.flush({ rate: 12500, source: 'SETTING' });
  await asked;
  expect(till.getRateValue()).toBe(13000);
  expect([till.isRateSetToday(), till.isRateReminderSnoozed()]).toEqual([true, false]);
});

it('keeps the old rate when the server refuses the new one', async () => {
  openTill({ rate: '12000' });
  const saved = till.setRate(13000);
  sent('PUT')[0].flush(null, { status: 403, statusText: 'Forbidden' });
  // A refusal comes back as false, not as a rejected promise.
  expect(await saved).toBe(false);
  expect([till.getRateValue(), till.isRateSetToday()]).toEqual([12000, false]);
});

it('shows the rate that somebody else has set meanwhile before it sets another one', async () => {
  openTill({ rate: '12000' });
  const heard = till.refreshSharedRate();
  sent('GET')[0].flush({ rate: 12000, source: 'SETTING', revision: 4 });
  await heard;
  const saved = till.setRate(12100);
  const current = { rate: 13000, source: 'SETTING', revision: 5 };
  const refusal = { code: 'CHANGED_MEANWHILE', current };
  sent('PUT')[0].flush(refusal, { status: 409, statusText: 'Conflict' });
  expect([await saved, till.getRateValue()]).toEqual([false, 13000]);

  void till.setRate(12100);
  // Revision 5 came with the refusal, so the next attempt builds on 13000 and not on the 12000 of
  // revision 4.
  expect(sent('PUT')[0].request.body).toEqual({ rate: 12100, revision: 5 });
});

it.each([0, -3, NaN])('refuses the rate %s without asking', async (rate) => {
  openTill();
  expect(await till.setRate(rate)).toBe(false);
  expect(sent('PUT')).toEqual([]);
});

it('asks for no rate where there is one currency, or nobody signed in', async () => {
  openTill();
  till.initFromConfig('USD', false);
  await till.refreshSharedRate();
  // Two currencies again, so that only the missing token can keep the till from asking.
  till.initFromConfig('USD', true);
  localStorage.removeItem('auth_token');
  await till.refreshSharedRate();
  expect(sent('GET')).toEqual([]);
});

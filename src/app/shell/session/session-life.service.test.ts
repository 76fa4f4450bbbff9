/*
 * Checks that a running till picks up a shift and an exchange rate changed on another device,
 * whichever event prompts it to read again. Each case first receives an open shift and the old
 * rate, then triggers its event and answers the new requests differently.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';

import { ShiftService } from '../../core/data/shift.service';
import { CurrencyService } from '../../core/money/currency.service';
import type { Shift } from '../../core/records/cash';
import { ConnectionStatusService } from '../../core/server/connection-status.service';
import { LostEntries } from '../../core/server/lost-entries';
import { FakeApi } from '../../core/testing/fake-api';
import { provideShop } from '../testing/shop';
import { SessionLifeService } from './session-life.service';

const SHIFT = 'GET /shifts/my/open';
const RATE = 'GET /exchange-rate-settings';

let api: FakeApi;

beforeEach(() => {
  vi.useFakeTimers();
  // Never settles, so a request that goes around FakeApi stays pending.
  vi.stubGlobal('fetch', vi.fn<typeof fetch>().mockReturnValue(new Promise(() => undefined)));
  api = new FakeApi();
  TestBed.configureTestingModule({
    providers: [provideShop({ features: ['shifts'] }), api.provider, provideRouter([])],
  });
  localStorage.setItem('currency_rate', '14000');
  // Creating the service is enough: its constructor subscribes to the user and to the events
  // tested below.
  TestBed.inject(SessionLifeService);
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** The shop goes home with an open shift and comes back to another rate and none. */
it.each([
  ['stays open', () => vi.advanceTimersByTime(60_000)],
  ['is looked at again', () => document.dispatchEvent(new Event('visibilitychange'))],
  [
    'hears of its server again',
    () => {
      const connection = TestBed.inject(ConnectionStatusService);
      connection.updateStatus(false);
      // The status has to fall first, since only a change counts as reconnecting; the fall itself
      // reads nothing, as the till is then offline.
      connection.updateStatus(true);
    },
  ],
  [
    'got no answer',
    () => {
      TestBed.inject(LostEntries).lookAgain();
      TestBed.inject(ConnectionStatusService).updateStatus(true);
    },
  ],
])('a till that %s learns what was changed elsewhere', async (_, happens) => {
  api.answer(SHIFT, { id: 7 } as Shift);
  api.answer(RATE, { rate: 14_000, source: 'SETTING' });
  await vi.advanceTimersByTimeAsync(0);

  // Comes before the answers because it is what sends the requests they belong to. A minute is
  // exactly the interval of the regular reading.
  happens();
  api.answer(SHIFT, null);
  api.answer(RATE, { rate: 15_000, source: 'SETTING' });
  await vi.advanceTimersByTimeAsync(0);
  // Null has to replace shift 7, so an answer of no open shift is told apart from no answer, which
  // would keep it.
  expect(TestBed.inject(ShiftService).activeShift()).toBeNull();
  expect(TestBed.inject(CurrencyService).getRateValue()).toBe(15_000);
});

/*
 * Runs the checks that follow a sign-in against a faked server and looks at what they leave
 * behind: an open setup dialog, a question about the rate, or contact data stored on the device.
 * `signIn` starts the checks without waiting for them, then each test hands out replies and lets
 * them be taken up before it looks at the result. The clock is faked, so the pauses between tries
 * cost no real time.
 */
import { TestBed } from '@angular/core/testing';

import { utcDay } from '../../core/days/days';
import { CurrencyService } from '../../core/money/currency.service';
import { InvoiceSettingsService } from '../../core/settings/invoice-settings.service';
import { FakeApi } from '../../core/testing/fake-api';
import { provideShop, type TestShop } from '../testing/shop';
import { FirstRunService } from './first-run.service';

const SETUP = 'GET /installation-setup';
const RATE = 'GET /exchange-rate-settings';
const finished = { completed: true, baseCurrency: 'USD', appName: 'Tea House' };
const unfinished = { completed: false, baseCurrency: null, appName: null };

let api: FakeApi;
let checks: FirstRunService;

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

/**
 * The device's storage is filled before the service is injected, so its values are there however
 * early they are read. The run is not awaited, because it cannot end before the test has answered
 * its requests.
 */
function signIn(user: TestShop['user'], device: Record<string, string> = {}): void {
  api = new FakeApi();
  TestBed.configureTestingModule({ providers: [...provideShop({ user }), api.provider] });
  for (const [key, value] of Object.entries(device)) localStorage.setItem(key, value);
  checks = TestBed.inject(FirstRunService);
  void checks.runFirstRunChecks();
}

/** Lets replies be taken up. */
const settle = () => vi.advanceTimersByTimeAsync(0);

describe('rate of the day', () => {
  it.each([
    ['ADMIN', 'never had one', {}, null, 'FIRST_TIME'],
    ['ADMIN', 'the store lost it', { currency_rate: '140' }, null, 'SERVER_MISSING'],
    ['ADMIN', 'not yet today', { currency_rate: '140' }, 145, 'DAILY'],
    ['ADMIN', 'set today', { currency_rate: '140', currency_rate_date: utcDay() }, 140, null],
    [['PAGE_DASHBOARD'], 'no administrator', {}, null, null],
  ] as const)('%s, %s', async (user, _, device, rate, question) => {
    signIn(user as TestShop['user'], device);
    api.answer(SETUP, finished);
    await settle();
    // The rate is requested before the setup is looked at, but its answer is used only once the
    // setup is settled.
    api.answer(RATE, { rate, source: rate ? 'SETTING' : 'NONE' });
    await settle();
    expect(checks.rateQuestion()).toBe(question);
  });

  it('shows base amounts alone until a rate is known', () => {
    signIn(['PAGE_DASHBOARD'], { currency_mode: 'SYP' });
    // No reply is needed: the mode is put back to the base currency before the checks first wait
    // for anything.
    expect(TestBed.inject(CurrencyService).getModeValue()).toBe('USD');
  });
});

describe('setup of the store', () => {
  it('is asked for three times, then the rate has its turn', async () => {
    signIn('ADMIN');
    api.answer(RATE, { rate: null, source: 'NONE' });
    // The first two refusals are each followed by a wait of 1500 ms; the third ends the tries at
    // once, so no pause is left to pass.
    for (const pauseMs of [1500, 1500, 0]) {
      api.refuse(SETUP);
      await vi.advanceTimersByTimeAsync(pauseMs);
    }
    await settle();
    expect(checks.rateQuestion()).toBe('FIRST_TIME');
  });

  it.each([
    ['an administrator', 'ADMIN', unfinished],
    ['nobody else', ['PAGE_DASHBOARD'], null],
  ] as const)('is finished by %s', async (_, user, dialog) => {
    signIn(user as TestShop['user']);
    api.answer(SETUP, unfinished);
    await settle();
    expect(checks.openSetup()).toBe(dialog);
  });

  it('does not open for whoever signs in while the answer is on its way', async () => {
    signIn('ADMIN');
    // Signing out makes the running check outdated, so the reply below is dropped although it
    // names an unfinished setup.
    checks.signedOut();
    api.answer(SETUP, unfinished);
    await settle();
    expect(checks.openSetup()).toBeNull();
  });
});

describe('contact data of the shop', () => {
  const device = { phone1: '011 1', phone2: '', address: 'Old Street', taxNumber: '' };
  const store = { ...finished, phone: '', address: 'New Street', phone2: '', taxNumber: '' };

  // A migrated device takes even the store's empty phone. One not yet migrated keeps its own `011
  // 1` where the store has none, but still gets the store's address.
  it.each([
    ['the store has the last word', 'ADMIN', '1', { phone1: '', address: 'New Street' }, true],
    ['an old device tells what it knows', 'ADMIN', '', { phone1: '011 2' }, true],
    ['a cashier only keeps it', ['ADD_SALE'], '', { phone1: '011 1' }, false],
  ] as const)('%s', async (_, user, migrated, expected, isMigrated) => {
    signIn(user as TestShop['user'], {
      tavro_invoice_settings: JSON.stringify(device),
      tavro_invoice_settings_migrated: migrated,
    });
    api.answer(SETUP, store);
    await settle();
    const STORE_INFO = 'PUT /installation-setup/store-info';
    // Only the administrator's unmigrated device sends this request. The reply names `011 2`
    // instead of the `011 1` on the device, which shows that the store's answer is what gets kept.
    if (api.asked.includes(STORE_INFO)) api.answer(STORE_INFO, { ...store, phone: '011 2' });
    await settle();
    const settings = TestBed.inject(InvoiceSettingsService);
    expect(settings.get()).toMatchObject({ address: 'New Street', ...expected });
    expect(settings.isMigratedToBackend()).toBe(isMigrated);
  });
});

/*
 * Checks how the configuration service combines the shop's file, the setup kept by the server and
 * what the device remembers. `setUp` stands for a page load: it makes new services but leaves
 * `localStorage` alone, so calling it twice in a test shows what survives a reload. `load` then
 * plays the server, answering the file first and the setup second, in the order the service asks.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';

import { environment } from '../../../environments/environment';
import { TranslationService } from '../i18n/translation.service';
import { CurrencyService } from '../money/currency.service';
import type { InstallationSetup } from '../records/settings';
import { appMode, setSimulatedPosMode } from '../run/run-settings';
import { ConnectionStatusService } from '../server/connection-status.service';
import { AuthService } from '../session/auth.service';
import type { ClientConfigFile } from './client-config';
import { ClientConfigService } from './client-config.service';

/**
 * A finished setup that differs from the defaults in both name and currency, so a test can tell
 * where a value came from.
 */
const poundShop: InstallationSetup = { completed: true, baseCurrency: 'SYP', appName: 'بيت الشاي' };

let server: HttpTestingController;
let config: ClientConfigService;

/**
 * The service sends its requests after waiting for others, so the request may not exist yet;
 * `expectOne` throws until it does, and `waitFor` tries again. It also takes the request off the
 * open list. Under fake timers each try moves the clock on a little.
 */
const asked = (url: string) => vi.waitFor(() => server.expectOne((sent) => sent.url.endsWith(url)));
const baseCurrency = () => TestBed.inject(CurrencyService).getBaseCurrency();

/** Starts with this file; without a setup the server is out of reach, or still starting. */
async function load(
  file: ClientConfigFile | null,
  setup?: InstallationSetup | 'starting',
): Promise<void> {
  // Not awaited yet: the promise can settle only after the answers below have been given.
  const loaded = config.load();
  if (file) {
    (await asked('assets/client.config.json')).flush(file);
  } else {
    // A 404 in a build that is not hosted is not retried, so the service moves from the static
    // file to the development address and then to its defaults.
    for (const source of ['assets/client.config.json', '/dev/client-config']) {
      (await asked(source)).flush('<html>', { status: 404, statusText: 'Not Found' });
    }
  }
  const reading = await asked('/api/installation-setup');
  // A server that refuses ends the wait of `load`, while the service goes on asking in the
  // background.
  if (setup === 'starting') reading.flush(null, { status: 503, statusText: 'Starting' });
  else if (setup) reading.flush(setup);
  else {
    // Takes the connection offline as well. The service asks again only when the status changes to
    // online, so a test that later sends `online` needs it to be offline first.
    vi.mocked(fetch).mockRejectedValueOnce(new TypeError('Failed to fetch'));
    reading.error(new ProgressEvent('error'));
    const { status } = TestBed.inject(ConnectionStatusService);
    await vi.waitFor(() => expect(status().isOnline).toBe(false));
  }
  await loaded;
}

/** A page load. */
function setUp(): void {
  // Angular does not allow a test module to be configured again once something was injected from
  // it, hence the reset.
  TestBed.resetTestingModule().configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideRouter([{ path: '**', children: [] }]),
    ],
  });
  server = TestBed.inject(HttpTestingController);
  config = TestBed.inject(ClientConfigService);
}

beforeEach(() => {
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
  vi.stubGlobal('fetch', vi.fn<typeof fetch>().mockResolvedValue(new Response()));
  setUp();
});

// The simulated till, the `hosted` flag, the class on the body and the storage live outside the
// test module. Left as they are, they would reach into the next test.
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  setSimulatedPosMode(false);
  environment.hosted = false;
  document.body.className = '';
  localStorage.clear();
});

it('takes name and base currency from the finished setup of the store', async () => {
  await load({ appName: 'Tavro', baseCurrency: 'USD' }, poundShop);
  // Both places must agree: the service that calculates with money and the record that screens
  // read.
  expect([baseCurrency(), config.get().baseCurrency]).toEqual(['SYP', 'SYP']);
  expect([document.title, config.get().appName]).toEqual(['بيت الشاي', 'بيت الشاي']);
});

it('keeps the name of the store for a start without it, until it begins anew', async () => {
  await load({ appName: 'Tavro' }, poundShop);
  // The second start gets no setup, so the name can only come from the device's storage.
  setUp();
  await load({ appName: 'Tavro' });
  expect([document.title, config.get().appName]).toEqual(['بيت الشاي', 'بيت الشاي']);
  window.dispatchEvent(new Event('online'));
  // An unfinished setup sends the service back to the name in the file.
  (await asked('/api/installation-setup')).flush({ ...poundShop, completed: false });
  expect(document.title).toBe('Tavro');
});

it('opens a hosted store as no other while its gateway has lost sight of the files', async () => {
  vi.useFakeTimers();
  environment.hosted = true;
  vi.stubGlobal('location', { hostname: 'tea.example.com' });
  // The service writes its notice into the paragraph inside `.starting`, if there is one.
  document.body.innerHTML = '<div class="starting"><p></p></div>';
  const loaded = config.load();
  const failed = { status: 502, statusText: 'Bad Gateway' };
  (await asked('assets/client.config.json')).flush('<html>', failed);
  expect(document.body.textContent).toContain('تعذّر الوصول إلى المتجر');
  // The hosted build asks for its file again after 3000 ms.
  await vi.advanceTimersByTimeAsync(3000);
  (await asked('assets/client.config.json')).flush({ appName: 'Damascus Tea' });
  (await asked('/api/installation-setup')).flush({ ...poundShop, completed: false });
  await loaded;
  expect(document.title).toBe('Damascus Tea');
});

it('leaves an unfinished setup alone', async () => {
  // The file names no currency, so the base falls back to USD, although the unfinished setup says
  // SYP.
  await load({ appName: 'Tea House' }, { ...poundShop, completed: false });
  expect([baseCurrency(), document.title]).toEqual(['USD', 'Tea House']);
});

it('starts without any file', async () => {
  await load(null, { ...poundShop, completed: false });
  expect([config.get().appName, baseCurrency()]).toEqual(['Tavro', 'USD']);
});

it('starts in the currency of the store that the device knows, until the store says otherwise', async () => {
  await load({ baseCurrency: 'USD' }, poundShop);
  // The base kept from the first start outweighs the USD of the file while the server cannot be
  // reached.
  setUp();
  await load({ baseCurrency: 'USD' });
  expect(baseCurrency()).toBe('SYP');
  window.dispatchEvent(new Event('online'));
  (await asked('/api/installation-setup')).flush({ ...poundShop, completed: false });
  expect(baseCurrency()).toBe('USD');
});

describe('a server that was away at the start', () => {
  it('still sets the base currency when it comes back', async () => {
    await load({});
    expect(baseCurrency()).toBe('USD');
    const changed = vi.fn();
    // Subscribed after loading, so the announcement at the end of `load` is not counted. The one
    // that remains comes from the change of base currency; a new name alone announces nothing.
    config.configChanged.subscribe(changed);
    window.dispatchEvent(new Event('online'));
    (await asked('/api/installation-setup')).flush(poundShop);
    expect(baseCurrency()).toBe('SYP');
    expect(changed).toHaveBeenCalledOnce();
  });

  it('is asked until it has started', async () => {
    vi.useFakeTimers();
    await load({}, 'starting');
    expect(baseCurrency()).toBe('USD');
    // Matches the 5000 ms that the service waits before it asks a starting server again.
    await vi.advanceTimersByTimeAsync(5000);
    (await asked('/api/installation-setup')).flush(poundShop);
    expect(baseCurrency()).toBe('SYP');
  });

  it('does not hold the first screen, and its late answer counts', async () => {
    vi.useFakeTimers();
    let started = false;
    void config.load().then(() => (started = true));
    (await asked('assets/client.config.json')).flush({});
    const reading = await asked('/api/installation-setup');
    // The service holds the start for at most 4000 ms. The setup request is still open here, so
    // `started` shows that the limit ended the wait, not an answer.
    await vi.advanceTimersByTimeAsync(4000);
    expect(started).toBe(true);
    reading.flush(poundShop);
    // Moves no time, but lets waiting promises finish before the check.
    await vi.advanceTimersByTimeAsync(0);
    expect(baseCurrency()).toBe('SYP');
  });
});

it('keeps the setup for the first look into it, but not for somebody who signs in later', async () => {
  await load({}, poundShop);
  expect(config.takeSetup()).toEqual(poundShop);
  // The first call hands the setup over and clears it.
  expect(config.takeSetup()).toBeNull();
  await load({}, poundShop);
  // Signing in changes the user's id, and the service then drops what it had read for nobody.
  TestBed.inject(AuthService).login('admin', 'secret').subscribe();
  (await asked('/login')).flush({ token: 'T', id: 1, username: 'admin', role: 'ADMIN' });
  expect(config.takeSetup()).toBeNull();
});

it('locks the language and turns a browser into a till where the file says so', async () => {
  // Set to English first, so that ending in Arabic proves that the lock did something.
  TestBed.inject(TranslationService).setLanguage('en');
  await load({ features: { multiLanguage: false, simulatePosMode: true } }, poundShop);
  expect(TestBed.inject(TranslationService).getCurrentLanguageValue()).toBe('ar');
  expect(appMode()).toBe('pos');
  expect(document.body.classList).toContain('pos-mode');
});

it('switches features, some of them by the kind of shop', async () => {
  await load({ storeType: 'barber', features: { commissions: false } }, poundShop);
  const changed = vi.fn();
  config.configChanged.subscribe(changed);
  // A barber has commissions even though the file switches them off; subscriptions depend on a gym
  // in the same way.
  expect(config.isFeatureEnabled('commissions')).toBe(true);
  expect(config.isFeatureEnabled('subscriptions')).toBe(false);
  config.setFeature('quickPickCards', true);
  // The repeated call finds the value already set and returns early, so one announcement is
  // expected.
  config.setFeature('quickPickCards', true);
  expect(config.isFeatureEnabled('quickPickCards')).toBe(true);
  expect(changed).toHaveBeenCalledOnce();
});

/*
 * Drives the setup page as a user would, by typing into labelled fields and pressing buttons by
 * their text, and reads what it says. A test first calls open(), which prepares the stored
 * settings and the Android bridge and then creates the page. After that it sets the shared answer,
 * which the stubbed fetch consults for each handshake, while the addresses asked collect in
 * another shared variable. Both are reset before each test.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';

import type { TextKey } from '../../core/i18n/dictionary';
import { TranslationService } from '../../core/i18n/translation.service';
import { readTerminalConfig, writeTerminalConfig } from '../../core/run/terminal-config';
import { RefreshService } from '../../shell/top-bar/refresh.service';
import { provideShop } from '../../shell/testing/shop';
import { MobileSetupComponent } from './mobile-setup.component';

const ready = { reachable: true, mobileEnabled: true };

let page: ComponentFixture<MobileSetupComponent>;
/** Who was asked, and how to answer; without an answer nobody is there. */
let asked: string[];
let answer: (url: string) => unknown;
const refreshApp = vi.fn();

interface Start {
  reason?: TextKey;
  saved?: { host: string; port: number; scheme: 'http' | 'https' };
  /** The phone's own address; without one it runs in a browser. */
  ip?: string;
}

async function open({ reason, saved, ip }: Start = {}): Promise<void> {
  TestBed.configureTestingModule({
    providers: [
      ...provideShop({ user: null }),
      provideRouter([]),
      { provide: RefreshService, useValue: { refreshApp } },
    ],
  });
  // The settings and the bridge have to be in place before the component is created further down,
  // so that it opens with them.
  if (saved) writeTerminalConfig({ ...saved, terminalName: 'Till 2' });
  if (ip !== undefined) {
    const addresses = [{ ip, iface: 'wlan0' }];
    window.tavroAndroid = { LocalNetwork: { getLocalAddresses: async () => ({ addresses }) } };
  }
  TestBed.inject(TranslationService).setLanguage('en');
  page = TestBed.createComponent(MobileSetupComponent);
  page.componentRef.setInput('reason', reason ?? null);
  await page.whenStable();
}

beforeEach(() => {
  asked = [];
  answer = () => undefined;
  refreshApp.mockReset();
  // Only handshakes are answered and noted, with the path cut off so that the tests compare bare
  // addresses. Any other request fails and leaves no trace in the list. An empty answer, such as
  // undefined, null or false, becomes a rejected fetch, just like an address where nobody is.
  vi.stubGlobal('fetch', async (url: string) => {
    if (!url.includes('/handshake')) throw new Error('offline');
    asked.push(url.replace('/api/pos/handshake', ''));
    const body = await answer(url);
    if (!body) throw new Error('nobody there');
    return new Response(JSON.stringify(body));
  });
});
afterEach(() => {
  vi.unstubAllGlobals();
  // Without this, a later test that gives no address would still find the bridge of an earlier
  // one.
  delete window.tavroAndroid;
});

const element = (): HTMLElement => page.nativeElement;
const said = () => element().querySelector('.said')?.textContent.trim() ?? '';
const button = (name: string) =>
  [...element().querySelectorAll('button')].find((each) => each.textContent.includes(name));
const field = (label: string) =>
  [...element().querySelectorAll('app-field')]
    .find((each) => each.querySelector('label')?.textContent === label)
    ?.querySelector('input');

async function press(name: string): Promise<void> {
  button(name)!.click();
  await settle();
}

async function settle(): Promise<void> {
  // A timer runs only after the promise callbacks that are already waiting, so the stubbed answers
  // get through before the page is asked whether it is stable.
  await new Promise((resolve) => setTimeout(resolve));
  await page.whenStable();
}

async function type(label: string, text: string): Promise<void> {
  field(label)!.value = text;
  // Setting the value from code fires no event, so the page would not hear of the new text without
  // this one.
  field(label)!.dispatchEvent(new Event('input', { bubbles: true }));
  await page.whenStable();
}

it.each<[string, Start, Record<string, string | undefined>, string]>([
  ['nothing saved', {}, { 'Computer address': '', Port: '', 'Name for this phone': '' }, ''],
  [
    'a shop computer out of reach',
    { saved: { host: '10.0.0.9', port: 8081, scheme: 'http' }, reason: 'mobileSetupUnreachable' },
    { 'Computer address': '10.0.0.9', Port: '8081', 'Name for this phone': 'Till 2' },
    'Firewall',
  ],
  [
    'an online store out of reach',
    {
      saved: { host: 'a-api.example.com', port: 443, scheme: 'https' },
      reason: 'mobileSetupUnreachable',
    },
    { 'Store link': 'https://a-api.example.com', 'Computer address': undefined },
    'Could not reach that store',
  ],
])('opens with %s', async (_, start, fields, message) => {
  await open(start);
  // A field that is expected to be undefined must not be on the page at all, while an empty string
  // stands for a field that is there and empty.
  for (const [label, text] of Object.entries(fields)) expect(field(label)?.value).toBe(text);
  expect(said()).toContain(message);
  // Every text contains the empty string, so the line above proves nothing when no message is
  // expected.
  if (!message) expect(said()).toBe('');
});

it.each([
  ['Online store', {}, 'Type your store link.'],
  ['Shop computer', { 'Computer address': '10.0.0.9', Port: '70000' }, 'between 1 and 65535'],
  ['Shop computer', { 'Computer address': '10.0.0.9', 'Name for this phone': ' ' }, 'a name'],
])('asks nobody before the entry is complete: %s %o', async (mode, entry, message) => {
  await open();
  await press(mode);
  for (const [label, text] of Object.entries(entry)) await type(label, text);
  await press('Test connection');
  expect(said()).toContain(message);
  expect(asked).toEqual([]);
});

it('saves what was tested, and nothing that has changed since', async () => {
  await open();
  answer = () => ready;
  await type('Computer address', '10.0.0.9');
  await type('Name for this phone', ' Rana ');
  await press('Test connection');
  expect(said()).toContain('Connected');
  await type('Port', '8081');
  expect(button('Save')).toBeUndefined();

  await press('Test connection');
  await press('Save');
  // The port was left empty in the first test, which went to 8080. The second one was needed
  // because typing 8081 took the Save button away.
  expect(asked).toEqual(['http://10.0.0.9:8080', 'http://10.0.0.9:8081']);
  const saved = { host: '10.0.0.9', port: 8081, scheme: 'http', terminalName: 'Rana' };
  expect(readTerminalConfig()).toEqual(saved);
  expect(refreshApp).toHaveBeenCalledOnce();
});

it('lets a test end unheard when the address changed meanwhile', async () => {
  await open({ saved: { host: '10.0.0.9', port: 8080, scheme: 'http' } });
  let reply: (body: unknown) => void = () => undefined;
  // The answer is held back until the test calls reply, so the page is still checking when the
  // address changes.
  answer = () => new Promise((resolve) => (reply = resolve));
  await press('Test connection');
  expect(said()).toContain('Checking');
  await type('Computer address', '10.0.0.8');
  expect(said()).toBe('');
  reply(ready);
  await settle();
  expect(said()).toBe('');
  expect(button('Save')).toBeUndefined();
});

it('says so when the phone keeps nothing', async () => {
  await open({ saved: { host: '10.0.0.9', port: 8080, scheme: 'http' } });
  answer = () => ready;
  await press('Test connection');
  // Storage fails only from here on, after the connection has been tested, so that saving is the
  // one step that goes wrong. It is restored before the expectations, so a failed one cannot leave
  // it broken for the next test.
  const full = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new Error('full');
  });
  await press('Save');
  full.mockRestore();
  expect(said()).toContain('would not save');
  expect(refreshApp).not.toHaveBeenCalled();
});

describe('finding the computer', () => {
  const shop = 'http://192.168.1.7:8080';

  it('fills in the address and asks for a name', async () => {
    await open({ ip: '192.168.1.20' });
    // Gives false for the other addresses, which the stub turns into nobody being there. The slash
    // ends the port, so a longer number that begins with 8080 would not match.
    answer = (url) => url.startsWith(`${shop}/`) && ready;
    await press('Find my computer');
    expect([field('Computer address')!.value, field('Port')!.value]).toEqual([
      '192.168.1.7',
      '8080',
    ]);
    expect(said()).toContain('Found it');
    expect(button('Save')).toBeUndefined();
  });

  it('tests it at once when the phone has a name', async () => {
    const saved = { host: '192.168.1.99', port: 8080, scheme: 'http' } as const;
    await open({ ip: '192.168.1.20', saved });
    answer = (url) => url.startsWith(`${shop}/`) && ready;
    await press('Find my computer');
    await settle();
    expect(asked[0]).toBe('http://192.168.1.99:8080');
    expect(said()).toContain('Connected');
    expect(button('Save')).toBeDefined();
  });

  it('needs a network', async () => {
    await open({ ip: '127.0.0.1' });
    await press('Find my computer');
    expect(said()).toContain('not on a Wi-Fi');
    expect(asked).toEqual([]);
  });

  it.each<[string, () => unknown, string | null]>([
    ['Stop', () => button('Stop')!.click(), 'Search stopped'],
    ['an online store', () => button('Online store')!.click(), 'Search stopped'],
    ['leaving', () => page.destroy(), null],
  ])('ends with %s', async (_, end, message) => {
    await open({ ip: '192.168.1.20' });
    const waiting: ((body: unknown) => void)[] = [];
    // Keeps the whole first batch open, so that the search is ended while its probes are still on
    // their way.
    answer = () => new Promise((resolve) => waiting.push(resolve));
    await press('Find my computer');
    end();
    waiting.forEach((resolve) => resolve(null));
    await new Promise((resolve) => setTimeout(resolve, 20));
    // One batch of 32 and no more: the short wait above would have let a second one begin if the
    // search were still running.
    expect(asked).toHaveLength(32);
    // The destroyed page has no text left to read, so for leaving it is enough that nobody else
    // was asked.
    if (!message) return;
    await page.whenStable();
    expect(said()).toContain(message);
  });
});

/*
 * Drives the updates service on a fake clock, first with a desktop bridge, then as an Android till
 * with a stubbed `fetch`. Each test calls `startIn` before it uses the service, because the
 * platform is read and the listener registered during construction. Desktop tests then send
 * statuses through `report`, Android tests let the feed answer, and `pass` moves the clock to the
 * moment at which a signal is read.
 */
import { TestBed } from '@angular/core/testing';

import { ParkedCartService } from '../../core/drafts/parked-cart.service';
import type { ShellBridge, UpdateStatus } from '../../core/run/shell-bridge';
import { DOWNLOAD_ORIGIN } from './android-update';
import { ReleaseNotesService } from './release-notes.service';
import { UpdatesService } from './updates.service';

const newest = { version: '3.0.2', url: `${DOWNLOAD_ORIGIN}tavro-3.0.2.apk` };

let updates: UpdatesService;
let report: (status: UpdateStatus) => void;
let ownVersion: string;

/** Starts the service in a shell, and waits until it has asked everything. */
async function startIn(bridge: Partial<ShellBridge>): Promise<void> {
  window.tavro = { onUpdateStatus: (listener) => (report = listener), ...bridge };
  ownVersion = '3.0.1';
  TestBed.configureTestingModule({
    providers: [{ provide: ReleaseNotesService, useValue: { appVersion: async () => ownVersion } }],
  });
  updates = TestBed.inject(UpdatesService);
  // Moving by no time at all still lets the promises settle that the constructor has started.
  await pass(0);
}

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);
const manual = () => updates.manualState();

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  delete window.tavro;
  delete window.tavroAndroid;
});

describe('in the desktop shell', () => {
  // The service swallows this rejection, so the outcome depends on a report or on the patience
  // running out.
  const checkForUpdate = vi.fn().mockRejectedValue(new Error('busy'));

  it('takes over what the shell found before the page was there', async () => {
    await startIn({
      isUpdateSupported: async () => true,
      getUpdateStatus: async () => ({ state: 'downloaded', version: '3.1' }),
    });
    expect(updates.supported()).toBe(true);
    expect(updates.state()).toMatchObject({ kind: 'readyToInstall', version: '3.1' });
  });

  it('asks once, and shows the outcome for a while', async () => {
    await startIn({ checkForUpdate });
    updates.checkNow();
    // Returns early, because the first call has already set `checking`.
    updates.checkNow();
    expect(checkForUpdate).toHaveBeenCalledOnce();
    // The shell's own check, which happens to end now.
    report({ state: 'error', reason: 'failed' });
    // An error without `manual` does not answer the user's question, so the check goes on waiting.
    expect(manual().kind).toBe('checking');
    report({ state: 'up-to-date', version: '3.0.1' });
    // The report has replaced the patience timer by one of 4000 ms: at 3999 the outcome still
    // shows, one later it is gone.
    await pass(3999);
    expect(manual().kind).toBe('upToDate');
    await pass(1);
    expect(manual().kind).toBe('idle');
  });

  it('gives up on a shell that never reports', async () => {
    await startIn({ checkForUpdate });
    updates.checkNow();
    // After 15 seconds without a report the check counts as offline. A failure then shows for 6
    // seconds, longer than a success.
    await pass(15_000);
    expect(manual()).toEqual({ kind: 'failed', reason: 'offline' });
    await pass(6000);
    expect(manual().kind).toBe('idle');
  });

  it('puts the sale aside before the application restarts', async () => {
    const steps: string[] = [];
    await startIn({ installUpdate: async () => void steps.push('restart') });
    TestBed.inject(ParkedCartService).registerLiveCartParker(() => steps.push('cart'));
    updates.install();
    // Nothing is awaited, as both steps run before `install` returns. The order matters: after the
    // restart it would be too late to park the cart.
    expect(steps).toEqual(['cart', 'restart']);
  });
});

describe('on an Android till', () => {
  let feed: ReturnType<typeof vi.fn>;
  // Builds a new `Response` for each call, since a body can be read only once.
  const answer =
    (body: unknown, status = 200) =>
    async () =>
      new Response(JSON.stringify(body), { status });

  beforeEach(() => {
    feed = vi.fn(answer(newest));
    vi.stubGlobal('fetch', feed);
  });

  it('asks after ten seconds and every six hours, and never forgets what it found', async () => {
    await startIn({ platform: 'android' });
    await pass(9999);
    expect(feed).not.toHaveBeenCalled();
    await pass(1);
    expect(updates.state()).toMatchObject({ kind: 'available', version: '3.0.2' });

    feed.mockRejectedValue(new TypeError('offline'));
    // The interval counts from the start of the service, not from the first check. At six hours
    // and ten seconds it has fired once, which makes two requests.
    await pass(6 * 3_600_000);
    expect(feed).toHaveBeenCalledTimes(2);
    // An error would hide an available badge on the desktop; on Android `take` keeps it.
    expect(updates.state().kind).toBe('available');
  });

  it('tells whoever asks during a check how that one ends', async () => {
    let reply: (response: Response) => void = () => undefined;
    // Holds the answer back, so that the timed check is still running when the user asks.
    // `checkNow` joins it, and `readFeed` looks for a waiting user only after the answer, so the
    // 503 reaches them.
    feed.mockReturnValue(new Promise((resolve) => (reply = resolve)));
    await startIn({ platform: 'android' });
    await pass(10_000);
    updates.checkNow();
    expect(feed).toHaveBeenCalledOnce();
    reply(new Response('', { status: 503 }));
    await pass(0);
    expect(manual()).toEqual({ kind: 'failed', reason: 'failed' });
  });

  it('leaves the newest package to the browser of the device', async () => {
    // Only the first attempt fails; the second one resolves and sets `openedInBrowser`.
    const openDownload = vi.fn().mockRejectedValueOnce(new Error('no browser'));
    window.tavroAndroid = { AppUpdate: { openDownload } };
    await startIn({ platform: 'android' });
    expect(await updates.openLatestAndroidDownload()).toBe(false);
    expect(updates.openedInBrowser()).toBe(false);
    expect(await updates.openLatestAndroidDownload()).toBe(true);
    expect(openDownload).toHaveBeenLastCalledWith({ url: newest.url });
    expect(updates.openedInBrowser()).toBe(true);
    // The failed attempt keeps the package address, so the second one needs no new request.
    expect(feed).toHaveBeenCalledOnce();
  });

  it('has nothing to open when the till is up to date', async () => {
    feed.mockImplementation(answer({ ...newest, version: '3.0.1' }));
    await startIn({ platform: 'android' });
    expect(await updates.openLatestAndroidDownload()).toBe(false);
  });
});

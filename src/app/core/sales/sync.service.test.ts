/*
 * Checks how SyncService sends queued sales and how the queue in localStorage outlives damage, a
 * full device and other pages. Tests write the queue under KEY, start a replay either through
 * manualSync or by injecting the service with a user stored, and play the server through api,
 * which settles requests by method and path. A queue meant to go out by itself is stored before
 * the injection or announced by a storage event. The outcome is read from localStorage, the
 * returned counts and the toast.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';

import { NotificationService } from '../notifications/notification.service';
import type { PendingSale } from '../records/sales';
import { FakeApi } from '../testing/fake-api';
import { OfflineStorageService } from './offline-storage.service';
import { SyncService } from './sync.service';

const KEY = 'tavro_pending_sales';

/**
 * Without a server in more, replay counts the sale as made for the current one.
 */
const waiting = (id: string, more: Partial<PendingSale> = {}) =>
  ({ id, saleData: { notes: id }, createdAt: '', synced: false, ...more }) as PendingSale;

const queued = () =>
  (JSON.parse(localStorage.getItem(KEY) ?? '[]') as PendingSale[]).map(({ id }) => id);

let api: FakeApi;

beforeEach(() => {
  localStorage.clear();
  vi.stubGlobal('fetch', vi.fn<typeof fetch>().mockResolvedValue(new Response()));
  vi.spyOn(console, 'error').mockReturnValue();
  api = new FakeApi();
  TestBed.configureTestingModule({ providers: [api.provider, provideRouter([])] });
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const elsewhere = waiting('elsewhere', { server: 'http://192.168.1.20:8082' });

it('sends a sale only to the server that it was made for, and tells of refusals', async () => {
  vi.spyOn(window, 'confirm').mockReturnValue(false);
  localStorage.setItem(KEY, JSON.stringify([waiting('a'), elsewhere, waiting('b')]));
  const done = TestBed.inject(SyncService).manualSync();
  const post = 'POST /sales';
  // Sales go one after the other: b is posted only once a is answered, so each reply is tried
  // again until its request is there.
  await vi.waitFor(() => api.answer(post, { id: 41 }));
  await vi.waitFor(() => api.refuse(post, { status: 409 }));
  expect(await done).toEqual({ success: 1, failed: 1 });
  expect(api.asked).toEqual([post, post]);
  expect(queued()).toEqual(['elsewhere', 'b']);
  expect(TestBed.inject(OfflineStorageService).getSyncedSales()).toMatchObject([
    { id: 'a', synced: true, serverSaleId: 41 },
  ]);
  expect(TestBed.inject(NotificationService).toast()?.variant).toBe('critical');
});

it('tells how long a sale has waited, whatever the clock of the device says', async () => {
  // The middle part of the id is the time of the sale in milliseconds. 90,000 ms ago goes out as
  // madeAgo=90, an age instead of a clock time.
  localStorage.setItem(KEY, JSON.stringify([waiting(`sale_${Date.now() - 90_000}_a`)]));
  const done = TestBed.inject(SyncService).manualSync();
  await vi.waitFor(() => api.answer('POST /sales?madeAgo=90', { id: 41 }));
  expect(await done).toEqual({ success: 1, failed: 0 });
});

it('goes on asking a server in trouble, more and more rarely, and tells when that lasts', async () => {
  localStorage.setItem(KEY, JSON.stringify([waiting('a')]));
  localStorage.setItem('auth_token', 'T');
  localStorage.setItem('current_user', JSON.stringify({ id: 1, username: 'rana', role: 'ADMIN' }));
  vi.useFakeTimers();
  TestBed.inject(SyncService);
  const toast = TestBed.inject(NotificationService).toast;
  // With failedTries at 1, 2 and 3 the pauses are 5000 × 2^0, 2^1 and 2^2 ms. One millisecond
  // before each ends, log2(pause / 2500) gives 1, 2 and 3 requests so far, and there is no toast
  // yet.
  for (const pause of [5000, 10_000, 20_000]) {
    await vi.advanceTimersByTimeAsync(0);
    api.refuse('POST /sales', { status: 503 });
    await vi.advanceTimersByTimeAsync(pause - 1);
    expect([api.asked.length, toast()]).toEqual([Math.log2(pause / 2500), null]);
    await vi.advanceTimersByTimeAsync(1);
  }
  // The fourth failure in a row reaches TRIES_UNTIL_NOTICE, and the next pause is 5000 × 2^3 =
  // 40,000 ms.
  api.refuse('POST /sales', { status: 503 });
  await vi.advanceTimersByTimeAsync(0);
  expect(toast()?.variant).toBe('critical');
  await vi.advanceTimersByTimeAsync(40_000);
  api.answer('POST /sales', { id: 41 });
  await vi.advanceTimersByTimeAsync(0);
  expect(queued()).toEqual([]);
});

it('sends what a closed page has left behind', async () => {
  localStorage.setItem('auth_token', 'T');
  localStorage.setItem('current_user', JSON.stringify({ id: 1, username: 'rana', role: 'ADMIN' }));
  TestBed.inject(SyncService);
  const newValue = JSON.stringify([waiting('theirs')]);
  localStorage.setItem(KEY, newValue);
  // Browsers fire storage events only in the other pages, so this one is dispatched by hand. With
  // no oldValue, theirs counts as new, and that is what starts the sending.
  dispatchEvent(new StorageEvent('storage', { key: KEY, newValue }));
  await vi.waitFor(() => api.answer('POST /sales', { id: 41 }));
  await vi.waitFor(() => expect(queued()).toEqual([]));
});

it('asks once whether a server with another address is that of the same shop', async () => {
  const confirm = vi.spyOn(window, 'confirm').mockReturnValueOnce(false);
  localStorage.setItem(KEY, JSON.stringify([elsewhere]));
  const sync = TestBed.inject(SyncService);
  await sync.manualSync();
  await sync.manualSync();
  expect(confirm).toHaveBeenCalledOnce();
  expect(queued()).toEqual(['elsewhere']);

  // The next run of the application.
  TestBed.resetTestingModule();
  // hasAskedForAddress starts afresh with the new service, while localStorage keeps the queue.
  // After the yes, the sale belongs to the current address and is sent.
  TestBed.configureTestingModule({ providers: [api.provider, provideRouter([])] });
  confirm.mockReturnValueOnce(true);
  const done = TestBed.inject(SyncService).manualSync();
  await vi.waitFor(() => api.answer('POST /sales', { id: 41 }));
  expect(await done).toEqual({ success: 1, failed: 0 });
  expect(queued()).toEqual([]);
});

describe('the queue on the device', () => {
  const storage = () => TestBed.inject(OfflineStorageService);
  const sale = waiting('').saleData;

  it('sets aside what it cannot read, and keeps the rest', () => {
    // Valid JSON with one entry that is no sale: a stays in the queue, while the whole original
    // text goes under a key of its own.
    const broken = JSON.stringify([waiting('a'), 'half a s']);
    localStorage.setItem(KEY, broken);
    const id = storage().savePendingSale(sale);
    expect(queued()).toEqual(['a', id]);
    const aside = Object.keys(localStorage).filter((key) => key.startsWith(`${KEY}_unreadable`));
    expect(aside.map((key) => localStorage.getItem(key))).toEqual([broken]);
    expect(TestBed.inject(NotificationService).toast()?.variant).toBe('critical');
  });

  it('takes no sale when the unreadable one would be overwritten', () => {
    localStorage.setItem(KEY, '[{"id":');
    const write = Storage.prototype.setItem;
    vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, key, text) {
      // Only the copy set aside fails; a write to KEY would go through. So the old text stays
      // intact only if savePendingSale throws before it writes the queue.
      if (key !== KEY) throw new DOMException('full', 'QuotaExceededError');
      write.call(this, key, text);
    });
    expect(() => storage().savePendingSale(sale)).toThrow();
    expect(localStorage.getItem(KEY)).toBe('[{"id":');
  });

  it('lets go of sent sales when the device is full', () => {
    localStorage.setItem('tavro_synced_sales', JSON.stringify([waiting('sent')]));
    const write = Storage.prototype.setItem;
    vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, key, text) {
      // Every write fails while the list of sent sales exists, so saving works only after that
      // list is removed.
      if (localStorage.getItem('tavro_synced_sales')) throw new DOMException('full');
      write.call(this, key, text);
    });
    const id = storage().savePendingSale(sale);
    expect(queued()).toEqual([id]);
  });

  it('puts back a sale that another page has overwritten, but none that was sent', () => {
    TestBed.inject(SyncService);
    const lost = storage().savePendingSale(sale);
    const sent = storage().savePendingSale(sale);
    /** Another page writes the whole queue, as far as it knows it. */
    const writeElsewhere = (queue: PendingSale[]) => {
      const newValue = JSON.stringify(queue);
      localStorage.setItem(KEY, newValue);
      dispatchEvent(new StorageEvent('storage', { key: KEY, newValue }));
    };
    // Here this page learns that sent was synced, and lost is missing. The second write drops
    // both, and only lost may come back: restoring sent would queue a sale that the server already
    // has.
    writeElsewhere([waiting('theirs'), waiting(sent, { synced: true })]);
    writeElsewhere([waiting('theirs')]);
    expect(queued()).toEqual(['theirs', lost]);
  });
});

/*
 * Drives the sale catalogue against a fake server and a fake clock, with each reply given by hand.
 * Loading asks for a time mark and for the product list; after that, polls ask for the changes
 * since the last mark. The tests follow what this does to searching, to stock and to the moments
 * when the whole list is read again. The order of replies matters, as several cases depend on a
 * request that is still open while another is answered.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';

import type { ProductLookupItem, StockChange } from '../records/catalogue';
import { ConnectionStatusService } from '../server/connection-status.service';
import { FakeApi } from '../testing/fake-api';
import { SaleCatalogue } from './sale-catalogue';

const CURSOR = 'GET /products/stock-changes';
const LIST = 'GET /products/lookup';

function goods(id: number, name: string, fields: Partial<ProductLookupItem> = {}) {
  const plain = { barcode: `62100${id}`, categoryName: null, system: false, quantityInStock: 5 };
  return { id, name, ...plain, trackStock: true, packagings: [], ...fields } as ProductLookupItem;
}

const tea = goods(12, 'شاي أخضر', { categoryName: 'مشروبات' });
const rice = goods(3, 'أرز بسمتي');
const free = goods(1, 'صنف حر', { system: true });

let api: FakeApi;
/**
 * Made once and shared by the tests, so the setup puts it back online before each one.
 */
const status = new BehaviorSubject({ isOnline: true });
let catalogue: SaleCatalogue;
let stop: () => void;

/**
 * Moving the clock by nothing lets waiting promises run without reaching the next poll.
 */
const settled = () => vi.advanceTimersByTimeAsync(0);
const nextPoll = () => vi.advanceTimersByTimeAsync(5000);
const names = (query: string) => catalogue.search(query).map(({ name }) => name);

async function answer(name: string, reply: unknown): Promise<void> {
  api.answer(name, reply);
  await settled();
}

async function refuse(name: string): Promise<void> {
  api.refuse(name);
  await settled();
}

/**
 * Each reply moves the mark on by one, so the poll after since=40 has to ask with since=41.
 */
async function answerPoll(since: number, ...changes: Partial<StockChange>[]): Promise<void> {
  await answer(`${CURSOR}?since=${since}`, { serverTime: since + 1, changes });
}

beforeEach(async () => {
  // The fake clock must be there before the sync starts, or the polls would run on real time.
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockReturnValue();
  api = new FakeApi();
  status.next({ isOnline: true });
  const connection = { status$: status, getCurrentStatus: () => status.value };
  TestBed.configureTestingModule({
    providers: [api.provider, { provide: ConnectionStatusService, useValue: connection }],
  });
  catalogue = TestBed.inject(SaleCatalogue);
  stop = catalogue.startStockSync();
  // Not awaited, because the test itself answers the requests later.
  void catalogue.loadProducts();
});

afterEach(() => {
  stop();
  vi.useRealTimers();
});

/**
 * The mark 40 is answered before the list and the first poll starts from it, so a stock change
 * between the two is not lost.
 */
async function loaded(): Promise<void> {
  await answer(CURSOR, { serverTime: 40, changes: [] });
  await answer(LIST, [tea, free, rice]);
}

// The server sends tea before rice, but the expected order is by name. The free item is in the
// list and must not turn up, even when its own name is typed.
it.each([
  ['the start of a name, by name', '', ['أرز بسمتي', 'شاي أخضر']],
  ['other forms of a letter', 'ارز', ['أرز بسمتي']],
  ['a category', 'مشروب', ['شاي أخضر']],
  ['a barcode', '621003', ['أرز بسمتي']],
  ['a product number', '12', ['شاي أخضر']],
  ['never the product that carries free lines', 'حر', []],
])('finds by %s', async (_, query, expected) => {
  await loaded();
  expect(names(query)).toEqual(expected);
});

it('follows the stock, also of what is found by its code', async () => {
  await loaded();
  await nextPoll();
  await answerPoll(40, { id: 3, quantityInStock: 2 });
  expect(catalogue.findByCode('621003')?.product.quantityInStock).toBe(2);

  await nextPoll();
  await answerPoll(41, { id: 3, deleted: true });
  expect(catalogue.product(3)).toBeNull();
  // The very same object: a change to one product leaves the records of the others alone.
  expect(catalogue.product(12)).toBe(tea);
  expect(names('')).toEqual(['شاي أخضر']);
});

it('loads the list again for a product that it does not know', async () => {
  await loaded();
  await nextPoll();
  // A stock change carries no name or price, so an unknown id can only be resolved by a new mark
  // and a new list.
  await answerPoll(40, { id: 8, created: true, quantityInStock: 1 });
  await answer(CURSOR, { serverTime: 50, changes: [] });
  await answer(LIST, [tea, goods(8, 'قهوة')]);
  expect(names('')).toEqual(['شاي أخضر', 'قهوة']);
});

it('reads changed prices while nothing is sold, once a minute at most', async () => {
  await loaded();
  // The sync from the setup is replaced by one that can ask whether somebody is paying; the
  // cleanup then stops the new one.
  stop();
  const isPaying = vi.fn(() => false);
  stop = catalogue.startStockSync(isPaying);
  const lists = () => api.asked.filter((name) => name === LIST).length;
  await nextPoll();
  await answerPoll(40, { id: 3, edited: true, quantityInStock: 5 });
  // Ten more polls after the first make 55 seconds since the list was loaded, still short of a
  // minute.
  for (let since = 41; since < 51; since++) {
    await nextPoll();
    await answerPoll(since);
  }
  expect(lists()).toBe(1);

  // Nobody pays another sum than the one he was told.
  isPaying.mockReturnValue(true);
  // The minute is now over, and only the payment holds the new list back.
  await nextPoll();
  await answerPoll(51);
  expect(lists()).toBe(1);
  isPaying.mockReturnValue(false);
  await nextPoll();
  await answerPoll(52);
  await answer(CURSOR, { serverTime: 60, changes: [] });
  await answer(LIST, [tea, goods(3, 'أرز بسمتي', { costPrice: 2 })]);
  expect(catalogue.product(3)?.costPrice).toBe(2);

  // Another minute brings no third list, since no edit was reported after the second.
  await vi.advanceTimersByTimeAsync(60_000);
  await answerPoll(60);
  expect(lists()).toBe(2);
});

it('goes on selling from the old list when a new one cannot be had', async () => {
  await loaded();
  void catalogue.loadProducts();
  await refuse(CURSOR);
  await refuse(LIST);
  expect(catalogue.failed()).toBe(false);
  expect(catalogue.findByCode('621003')?.product).toBe(rice);
  // The failed reload has not moved the mark: the poll still asks from 40 and its figures go into
  // the old list.
  await nextPoll();
  await answerPoll(40, { id: 3, quantityInStock: 1 });
  expect(catalogue.product(3)?.quantityInStock).toBe(1);
});

it('tries again when the server is back', async () => {
  await refuse(CURSOR);
  await refuse(LIST);
  // Here no earlier list exists to fall back on, unlike after a failed reload.
  expect(catalogue.failed()).toBe(true);
  status.next({ isOnline: false });
  status.next({ isOnline: true });
  await loaded();
  expect(catalogue.failed()).toBe(false);
  expect(names('')).toHaveLength(2);
});

it('tries again while a server that is still starting refuses the first list', async () => {
  await refuse(CURSOR);
  await refuse(LIST);
  // The connection never changes in this test, so the new try comes from the passing of time
  // alone.
  await nextPoll();
  // What is scanned meanwhile waits for this try too.
  const ready = vi.fn();
  void catalogue.firstLoaded().then(ready);
  await settled();
  expect(ready).not.toHaveBeenCalled();
  await loaded();
  expect(ready).toHaveBeenCalled();
  expect(catalogue.failed()).toBe(false);
});

it('refuses by fresh figures only, and asks for them once', async () => {
  await loaded();
  // The figures have just been loaded, so there is nothing fresher to ask for and the answer is
  // false at once.
  expect(await catalogue.recheckStockBeforeRefusing()).toBe(false);

  await vi.advanceTimersByTimeAsync(1500);
  // Both calls wait for one request: a single reply settles them, each with true. 1.5 seconds are
  // too few for the regular poll, so the request comes from the rechecks.
  const rechecks = [1, 2].map(() => catalogue.recheckStockBeforeRefusing());
  await answerPoll(40);
  expect(await Promise.all(rechecks)).toEqual([true, true]);
  expect(await catalogue.recheckStockBeforeRefusing()).toBe(false);

  status.next({ isOnline: false });
  await vi.advanceTimersByTimeAsync(1500);
  expect(await catalogue.recheckStockBeforeRefusing()).toBe(false);
});

it('does not put older stock over a list that came meanwhile', async () => {
  await loaded();
  await nextPoll();
  // The poll from mark 40 is still open when this reload brings mark 50. Its late reply of 1 must
  // not replace the 5 from the newer list.
  void catalogue.loadProducts();
  await answer(CURSOR, { serverTime: 50, changes: [] });
  await answer(LIST, [tea]);
  await answerPoll(40, { id: 12, quantityInStock: 1 });
  expect(catalogue.product(12)?.quantityInStock).toBe(5);
});

it('reads old prices anew although the clock was put back', async () => {
  await loaded();
  stop();
  // An hour back and a minute on, the list seems to come from the future. Its age by the clock is
  // negative, and the refresh must load anyway.
  vi.setSystemTime(Date.now() - 3_600_000);
  await vi.advanceTimersByTimeAsync(60_000);
  void catalogue.refresh();
  await answer(CURSOR, { serverTime: 50, changes: [] });
  await answer(LIST, [tea]);
  expect(names('')).toEqual(['شاي أخضر']);
});

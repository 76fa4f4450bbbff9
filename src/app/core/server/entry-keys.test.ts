/*
 * Checks when an entry keeps its key and when it gets another, so that a repeated request is
 * booked once. The first tests ask `EntryKeys` for keys directly. Those for a form send requests
 * through `once` to a fake server, lose or refuse the answers by hand, and then compare the keys
 * sent, the order of requests and what the form was told.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';

import { FakeApi } from '../testing/fake-api';
import { EntryKeys } from './entry-keys';
import { LostEntries } from './lost-entries';

const expense = { amount: 50, notes: 'tea', expenseDate: '2026-03-07T14:05:09' };
const stocktake = (actualQuantity: number, countedAgo: number) => ({
  items: [{ productId: 4, actualQuantity, countedAgo }],
});

it.each([
  [
    'the same entry a little later',
    expense,
    { ...expense, expenseDate: '2026-03-07T14:05:31' },
    true,
  ],
  ['another amount', expense, { ...expense, amount: 60 }, false],
  ['another day', expense, { ...expense, expenseDate: '2026-03-06T14:05:09' }, false],
  ['the same counts a little later', stocktake(2, 10), stocktake(2, 14), true],
  ['another count', stocktake(2, 10), stocktake(3, 14), false],
])('%s', (_, before, entry, isKnown) => {
  // The text of an entry leaves out `countedAgo` and cuts fields ending in Date to the day:
  // 14:05:09 and 14:05:31 both become 2026-03-07, while 2026-03-06 stays different.
  const keys = new EntryKeys();
  const key = keys.keyOf('/', before);
  expect(keys.keyOf('/', entry) === key).toBe(isKnown);
});

it('has another key for the same entry once it begins anew', () => {
  const keys = new EntryKeys();
  const key = keys.keyOf(expense);
  // Needs no way to the server here, since only entries without an answer are handed on.
  keys.renew();
  expect(keys.keyOf(expense)).not.toBe(key);
});

describe('a form', () => {
  const POST = 'POST /expenses';
  const SETTLE = 'POST settle';
  let api: FakeApi;
  let keys: EntryKeys;
  const answers: unknown[] = [];
  const send = (amount: number) =>
    keys.once(api.post('/expenses', { amount })).subscribe({
      // Replies and the status of failures share one list, so a test can check their order too.
      next: (reply) => answers.push(reply),
      error: ({ status }: { status: number }) => answers.push(status),
    });

  beforeEach(() => {
    vi.stubGlobal('fetch', vi.fn<typeof fetch>().mockResolvedValue(new Response()));
    answers.length = 0;
    localStorage.clear();
    api = new FakeApi();
    keys = new EntryKeys();
    TestBed.configureTestingModule({ providers: [api.provider, provideRouter([])] });
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  it('gives its key to what it sends, and to nothing else', () => {
    send(50);
    // Sent outside `once`, so no form stands behind it and it goes out without a key, though its
    // body is the same.
    api.post('/expenses', { amount: 50 }).subscribe();
    expect(api.keys.get(POST)).toEqual([expect.any(String), undefined]);
  });

  // Each row gives the reply to the settle request, how many posts go out in all, and what the
  // form hears. If the first is recorded, the second is refused with 409 and never sent; with a
  // 503 nobody knows, so it is held back as well.
  it.each([
    ['is recorded', () => api.answer(SETTLE, { recorded: true }), 1, [0, 409]],
    ['never arrived', () => api.answer(SETTLE, { recorded: false }), 2, [0]],
    ['is unknown again', () => api.refuse(SETTLE, { status: 503 }), 1, [0, 503]],
    ['is nothing the server knows of', () => api.refuse(SETTLE, { status: 404 }), 2, [0]],
  ])(
    'sends a changed entry only when the first one without an answer %s',
    (_, settle, sent, told) => {
      send(50);
      api.refuse(POST, { status: 0 });
      send(60);
      // The post of 60 is still waiting: the store is asked about the 50 first.
      expect(api.asked).toEqual([POST, SETTLE]);
      settle();
      expect([api.keys.get(POST)!.length, answers]).toEqual([sent, told]);
    },
  );

  it('uses no spent key again, also for the old figure', () => {
    send(50);
    api.refuse(POST, { status: 0 });
    send(60);
    api.answer(SETTLE, { recorded: false });
    api.refuse(POST, { status: 409 });
    send(50);
    // One key for 50, one for 60, and a third for 50 again. The first key was given up when the
    // store said that nothing had arrived, so it must not return.
    expect(new Set(api.keys.get(POST)).size).toBe(3);
  });

  it('makes a change again that was made before, and takes another one’s place', () => {
    const PUT = 'PUT /expenses/7';
    const change = (amount: number) =>
      keys.once(api.put('/expenses/7', { amount })).subscribe({ error: () => undefined });
    change(50);
    api.refuse(PUT, { status: 0 });
    // The same change without an answer may simply be made again, under the same key.
    change(50);
    api.refuse(PUT, { status: 0 });
    // Another change to the same path drops the entry for 50, so no settling is needed before it
    // goes out.
    change(60);
    api.answer(PUT, {});
    change(60);
    api.answer(PUT, {});
    change(50);
    const [first, again, ...others] = api.keys.get(PUT)!;
    expect(again).toBe(first);
    // The keys run A, A, B, C, D: an answer ends B and C, so even the second 60 gets a new key,
    // and the last 50 cannot reuse A.
    expect(new Set([first, ...others]).size).toBe(4);
    expect(api.asked).not.toContain(SETTLE);
  });

  it('has the store asked when it is closed without an answer, as soon as that can be reached', async () => {
    vi.useFakeTimers();
    const lost = TestBed.inject(LostEntries);
    const outcomes: boolean[] = [];
    lost.outcomes$.subscribe((isRecorded) => outcomes.push(isRecorded));
    send(50);
    // The form closes while the request is still on its way. Only when the answer is lost does the
    // entry, no longer among those of the form, go to `LostEntries`.
    keys.renew();
    api.refuse(POST, { status: 0 });
    api.refuse(SETTLE, { status: 0 });
    // The first question gets no answer either; by now it has been asked again.
    await vi.advanceTimersByTimeAsync(3000);
    api.answer(SETTLE, { recorded: true });
    expect(outcomes).toEqual([true]);
  });

  it.each([
    ['while it was on its way', () => undefined],
    ['after no answer came', () => api.refuse(POST, { status: 0 })],
  ])('has the store asked about what an earlier run of the page sent, reloaded %s', (_, lose) => {
    send(50);
    lose();
    // Stands for the reload: a new injector and a new fake server, while `localStorage` is left as
    // it is.
    TestBed.resetTestingModule();
    api = new FakeApi();
    TestBed.configureTestingModule({ providers: [api.provider, provideRouter([])] });
    const lost = TestBed.inject(LostEntries);
    const outcomes: boolean[] = [];
    lost.outcomes$.subscribe((isRecorded) => outcomes.push(isRecorded));
    lost.takeUp(api.settleEntry);
    api.answer(SETTLE, { recorded: true });
    // The entry is settled by now, so taking up again asks nothing more.
    lost.takeUp(api.settleEntry);
    expect([outcomes, api.asked]).toEqual([[true], [SETTLE]]);
  });

  it('says that another window has given the entry up, and sends it anew with the next press', () => {
    send(50);
    api.refuse(POST, { status: 0 });
    send(50);
    api.refuse(POST, { status: 409, error: { code: 'ENTRY_GIVEN_UP' } });
    send(50);
    api.answer(POST, {});
    const [first, second, third] = api.keys.get(POST)!;
    // The second press repeats the first key because its outcome was unknown. The refusal spends
    // that key, and the third is derived from it, so that windows holding the same entry arrive at
    // the same one.
    expect([second, third]).toEqual([first, `${first}+`]);
    expect(answers).toEqual([0, 409, {}]);
  });

  it('hears of the same entry of a closed form before it sends it a second time', () => {
    send(50);
    api.refuse(POST, { status: 0 });
    keys.renew();
    api.refuse(SETTLE, { status: 0 });
    // The new form knows nothing of the closed one; it finds the entry among those left at the
    // same path, and asks before it posts.
    keys = new EntryKeys();
    send(50);
    api.answer(SETTLE, { recorded: true });
    expect([api.keys.get(POST)!.length, answers]).toEqual([1, [0, 409]]);
  });
});

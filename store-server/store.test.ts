/*
 * Runs whole stores and calls them as a client would, to see what survives restarts, old or
 * unreadable data files, failed saves and faults made on purpose. Tests that need the disk take a
 * path from dataFile, and some start a second store on it to prove that the data was really
 * written. Port 0 lets the system pick a free port.
 */
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';

import { expect, it, onTestFinished, vi } from 'vitest';

import { blankData, newStore } from './areas/index.ts';
import { sampleShop } from './sample/index.ts';
import { State, type StoreData } from './state.ts';
import { startStore } from './store.ts';
import { Caller, openStore } from './support/caller.ts';
import { Table } from './table.ts';

function dataFile(): string {
  // The "data" folder inside is not made here: a test that writes its own file first must create
  // it, while a store that starts without a file does so itself.
  const folder = mkdtempSync(join(tmpdir(), 'store-'));
  // Vitest runs these hooks last registered first, so a store whose stop is registered later is
  // stopped before its folder goes.
  onTestFinished(() => rmSync(folder, { recursive: true }));
  return join(folder, 'data', 'store.db');
}

it('keeps data and sign-ins over a restart', async () => {
  const file = dataFile();
  const first = await startStore({ port: 0, dataFile: file, start: 'empty' });
  const before = await new Caller(first, '').signIn('admin', 'admin1234');
  await before.put('/exchange-rate-settings', { rate: 145 });
  // The first store has to let go of the file, which it locks for itself alone, before another can
  // open it.
  await first.stop();

  const store = await startStore({ port: 0, dataFile: file });
  onTestFinished(store.stop);
  // Uses the old token without signing in again, so the session itself must have been stored.
  const after = new Caller(store, before.token);
  expect(await after.get('/exchange-rate-settings')).toMatchObject({ rate: 145 });
  const stored = readFileSync(file, 'utf8');
  expect(stored).not.toContain(before.token);
  expect(stored).not.toContain('admin1234');
});

it('goes on with a data file from before an area existed, also after a refusal', async () => {
  const file = dataFile();
  // Without these two keys the image holds neither part, and opening it has to fill them in from
  // the blank data.
  const { lots: _, sales: __, ...older } = blankData();
  mkdirSync(dirname(file));
  writeFileSync(file, newStore(older as StoreData).image());

  const store = await startStore({ port: 0, dataFile: file });
  onTestFinished(store.stop);
  const visitor = new Caller(store, '');
  // A refused request goes first, to show that the added parts are still there once it is over.
  await visitor.send('POST', '/auth/login', { username: 'admin', password: 'wrong' });
  const admin = await visitor.signIn('admin', 'admin1234');
  expect(await admin.get('/consignment/lots')).toEqual([]);
  expect((await admin.get('/sales')).content).toEqual([]);
});

it('takes over what earlier versions kept in one text file, once', async () => {
  const file = dataFile();
  const sample = State.open(null, blankData(), sampleShop).data;
  // Tables become plain lists and the named figures are dropped, as returning undefined leaves a
  // key out. The store has to work them out anew, which the empty list of faults confirms.
  const asText = JSON.stringify(sample, (name, value) => {
    if (value instanceof Table) return [...value];
    // Figures that were not kept then.
    return ['shelf', 'standing', 'remainder', 'safe', 'latestRate', 'figuresOf'].includes(name)
      ? undefined
      : value;
  });
  mkdirSync(dirname(file));
  const textFile = file.replace('.db', '.json');
  writeFileSync(textFile, asText);

  const first = await startStore({ port: 0, dataFile: textFile });
  const admin = await new Caller(first, '').signIn('admin', 'admin1234');
  expect(first.books().faults).toEqual([]);
  expect(await admin.get('/sales?size=999')).toMatchObject({
    totalElements: sample.sales.count({ reversal: false }),
  });
  await admin.put('/exchange-rate-settings', { rate: 145 });
  await first.stop();

  // Opens the .db path beside the text file. Rate 145 was set after the takeover, so finding it
  // shows that the old text was not read in again.
  const second = await openStore({ dataFile: file });
  expect(await second.get('/exchange-rate-settings')).toMatchObject({ rate: 145 });
});

it('does not start over a data file that it cannot read', async () => {
  const file = dataFile();
  await (await startStore({ port: 0, dataFile: file, start: 'empty' })).stop();
  // Cut-off JSON is no database either. The start must reject and leave these bytes as they are,
  // since an existing file is never replaced by a new store.
  writeFileSync(file, '{"users": [');
  await expect(startStore({ port: 0, dataFile: file })).rejects.toThrow();
  expect(readFileSync(file, 'utf8')).toBe('{"users": [');
});

it('answers a 500 when it cannot save, and keeps nothing of the change', async () => {
  const admin = await openStore({ dataFile: dataFile() });
  vi.spyOn(console, 'error').mockImplementationOnce(() => undefined);
  // Kept before the spy takes its place: calling this.exec inside the mock would call the mock
  // again.
  const { exec } = DatabaseSync.prototype;
  const fullDisk = vi.spyOn(DatabaseSync.prototype, 'exec').mockImplementation(function (
    this: DatabaseSync,
    sql,
  ) {
    // Only COMMIT fails. BEGIN and the writes before it go through, and so does the ROLLBACK that
    // undoes them.
    if (sql === 'COMMIT') throw new Error('database or disk is full');
    exec.call(this, sql);
  });
  expect(await admin.send('PUT', '/exchange-rate-settings', { rate: 145 })).toMatchObject({
    status: 500,
    body: { message: expect.stringMatching(/./) },
  });
  fullDisk.mockRestore();
  expect(await admin.get('/exchange-rate-settings')).toMatchObject({ rate: null });
  // A transaction left open by the failure would make this next change fail at its BEGIN.
  await admin.put('/exchange-rate-settings', { rate: 146 });
});

it('logs refusals beside the data file, without what was typed', async () => {
  const file = dataFile();
  const admin = await openStore({ dataFile: file });
  await admin.send('POST', '/auth/login', { username: 'admin', password: 'my-secret' });
  const log = readFileSync(join(file, '..', 'store.log'), 'utf8');
  expect(log).toContain('POST /api/auth/login 401 Invalid username or password');
  expect(log).not.toContain('my-secret');
});

it('lets pages from anywhere read every reply, refusals and failures too', async () => {
  const { store } = await openStore();
  const url = (path: string) => `http://localhost:${store.port}/api${path}`;
  // Makes the health request below fail once, which gives the 500.
  store.faults.once('GET /health', { fail: true });
  const replies = {
    200: await fetch(url('/products'), { method: 'HEAD' }),
    204: await fetch(url('/sales'), { method: 'OPTIONS' }),
    401: await fetch(url('/auth/refresh'), { method: 'POST' }),
    404: await fetch(url('/unknown')),
    500: await fetch(url('/health')),
  };
  for (const [status, reply] of Object.entries(replies)) {
    expect(reply.status).toBe(Number(status));
    expect(reply.headers.get('Access-Control-Allow-Origin')).toBe('*');
    expect(reply.headers.get('Access-Control-Expose-Headers')).toBe('Content-Disposition, Date');
  }
  const allowed = replies[204].headers.get('Access-Control-Allow-Headers');
  expect(allowed).toContain('Idempotency-Key');
});

// 2 ** 21 is 2,097,152 bytes, so the filler alone fills 2 MB and the rest goes over. The stream
// announces no length, so its size shows only as it arrives.
it.each([
  ['no JSON', '{"rate": '],
  ['no record', '[]'],
  ['nothing', ''],
  ['a missing field', '{}'],
  ['a number as text', '{"rate": "140"}'],
  ['a number that is too large', '{"rate": 1e300}'],
  ['more than 2 MB', `{"rate": 140, "note": "${'x'.repeat(2 ** 21)}"}`],
  ['more than 2 MB that do not say so', new Blob([`{"rate": 140}${' '.repeat(2 ** 21)}`]).stream()],
])('refuses a body with %s and says why', async (_, body) => {
  const admin = await openStore();
  const reply = await fetch(`http://localhost:${admin.store.port}/api/exchange-rate-settings`, {
    method: 'PUT',
    headers: { Authorization: `Bearer ${admin.token}`, 'Content-Type': 'application/json' },
    body,
    // A stream is sent without its length.
    ...{ duplex: 'half' },
  });
  expect(reply.status).toBe(400);
  expect(((await reply.json()) as { message: string }).message).not.toBe('');
});

it('misbehaves on order, once or until lifted', async () => {
  const admin = await openStore();
  const { store } = admin;
  const saveRate = (rate: number) => admin.send('PUT', '/exchange-rate-settings', { rate });
  const rate = async () => (await admin.get('/exchange-rate-settings')).rate;

  // The request is dropped before it does anything, so the rate stays null. With loseReply below
  // the caller sees an error too, but the change was made and the rate is 2.
  store.faults.once('PUT /exchange-rate-settings', { gone: true });
  await expect(saveRate(1)).rejects.toThrow();
  expect(await rate()).toBeNull();

  store.faults.once('PUT /exchange-*', { loseReply: true });
  await expect(saveRate(2)).rejects.toThrow();
  expect(await rate()).toBe(2);

  const refusal = { message: 'Not today.', code: 'INSUFFICIENT_STOCK', available: 3 };
  // Holds for both attempts, until lift. The status goes into the reply's status and the other
  // fields become its body.
  const fault = store.faults.always('PUT *', { refuse: { status: 409, ...refusal } });
  expect(await saveRate(3)).toEqual({ status: 409, body: refusal });
  expect((await saveRate(3)).status).toBe(409);
  fault.lift();

  store.faults.once('PUT *', { lateMs: 80 });
  const started = Date.now();
  await saveRate(4);
  // A little less than 80, because timers and the clock both round to milliseconds.
  expect(Date.now() - started).toBeGreaterThanOrEqual(75);

  await store.goAway();
  await expect(rate()).rejects.toThrow();
  await store.comeBack();
  expect(await rate()).toBe(4);

  // All five attempts are recorded, the dropped, unanswered and refused ones included; 3 stands
  // twice because it was sent twice.
  const asked = store.requests.filter(({ method }) => method === 'PUT').map(({ body }) => body);
  expect(asked).toEqual([1, 2, 3, 3, 4].map((rate) => ({ rate })));
});

/*
 * Runs the real server as a child process on a data file of its own, kills it in the middle of
 * concurrent sales and starts it again on the same file. Each round then repeats its twenty sales
 * under the same idempotency keys. At the end the file is opened within the test itself, and the
 * books must hold every sale exactly once.
 */
import { spawn, type ChildProcess } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

import { expect, it, onTestFinished } from 'vitest';

import { startStore } from './store.ts';
import { aSale } from './support/sales.ts';

/** How often the server is killed; KILLS=10 takes its time. */
const { KILLS = '2' } = process.env;

const program = fileURLToPath(new URL('main.ts', import.meta.url));
const dollars = { currencyMode: 'USD', currencyRate: 1 };

it(
  `loses and doubles no sale when it is killed among twenty (${KILLS} times)`,
  { timeout: 60_000 + 20_000 * Number(KILLS) },
  async () => {
    const folder = mkdtempSync(join(tmpdir(), 'store-'));
    const file = join(folder, 'store.db');
    let server: ChildProcess | undefined;
    onTestFinished(() => {
      server?.kill('SIGKILL');
      rmSync(folder, { recursive: true });
    });

    let address = '';
    let token = '';
    const post = async (path: string, body: object, key = '') => {
      const reply = await fetch(address + path, {
        method: 'POST',
        headers: {
          Authorization: `Bearer ${token}`,
          'Content-Type': 'application/json',
          ...(key && { 'Idempotency-Key': key }),
        },
        body: JSON.stringify(body),
      });
      expect(reply.status).toBe(200);
      return reply.json() as Promise<{ id: number; token: string }>;
    };
    // Port 0 lets the system choose a free one, so the address is read anew after each start from
    // the sentence that main.ts prints; rewording that breaks the match.
    const start = async () => {
      const env = { ...process.env, PORT: '0', STORE_DATA: file, STORE_START: 'empty' };
      server = spawn(process.execPath, [program], { env, stdio: ['ignore', 'pipe', 'inherit'] });
      const said = await new Promise((resolve) => server!.stdout!.once('data', resolve));
      address = `http://127.0.0.1:${/port (\d+)/.exec(String(said))![1]}/api`;
    };

    await start();
    // Fetched once: the login has to outlast the kills too, as later rounds still use this token.
    token = (await post('/auth/login', { username: 'admin', password: 'admin1234' })).token;
    let sold = 0;
    for (let kill = 0; kill < Number(KILLS); kill++) {
      const sell = (till: number) =>
        post(
          '/sales',
          aSale([{ productId: 1, quantity: 1, unitPrice: till }], till, dollars as object),
          `${kill}-${till}`,
        );
      const tills = Array.from({ length: 20 }, (_, till) => till + 1);
      const heard = new Map<number, number>();
      const ended = Promise.allSettled(
        tills.map(async (till) => {
          // Kills after 1 answer in the first round, 8 in the second, 5 in the third.
          heard.set(till, (await sell(till)).id);
          // At another place each time.
          if (heard.size === 1 + ((kill * 7) % 10)) server!.kill('SIGKILL');
        }),
      );
      // Requests cut off by the kill reject, so they are settled here, not awaited as successes.
      await ended;

      await start();
      const again = new Map<number, number>();
      for (const till of tills) again.set(till, (await sell(till)).id);
      // A sale that was answered before the kill must keep its id when repeated.
      for (const [till, id] of heard) expect(again.get(till)).toBe(id);
      sold += 20;
      expect(new Set(again.values()).size).toBe(20);
    }

    const gone = new Promise((resolve) => server!.once('exit', resolve));
    server!.kill();
    await gone;
    const store = await startStore({ port: 0, dataFile: file });
    const books = store.books();
    await store.stop();
    expect(books.faults).toEqual([]);
    // Prices run from 1 to 20, which makes 210 a round.
    expect(books.cash.USD).toBe((sold / 20) * 210);
  },
);

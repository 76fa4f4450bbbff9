/*
 * Compares two store servers, each a process of its own on its own data file: one shop without
 * sales and one with 50,000, otherwise with the same goods and clients. Both files are written
 * before a server starts. Then each request in the list of waits is sent to one server and the
 * other in turn, round after round, and the times are kept under the request's index. At the end
 * the medians are printed with start-up time, memory and file size, and the files are removed.
 */
import { execFileSync, spawn, type ChildProcess } from 'node:child_process';
import { mkdtempSync, rmSync, statSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

import { addDays, localTime } from '../../store-server/money.ts';
import { writeShop } from './old-shop.ts';

const sales = 50_000;
const rounds = 30;
/**
 * Found from the place of this module, so it does not matter in which folder the benchmark is
 * started.
 */
const program = fileURLToPath(new URL('../../store-server/main.ts', import.meta.url));

const today = localTime(new Date()).slice(0, 10);
const lastMonth = `startDate=${addDays(today, -30)}&endDate=${today}`;
/**
 * Three pieces at 2 each, so the 6 paid settle it in full.
 */
const sale = {
  items: [2, 3, 4].map((productId) => ({ productId, quantity: 1, unitPrice: 2 })),
  ...{ currencyMode: 'USD', currencyRate: 1, paidAmount: 6, discountType: 'NONE' },
};

/** What the tills and the office wait for. */
const waits: [what: string, path: string, body?: object][] = [
  ['a sale', '/sales', sale],
  ["the tills' products", '/products/lookup'],
  ['the stock feed', '/products/stock-changes?since=2000'],
  ["today's figures", '/dashboard/business-metrics'],
  ['the client list', '/clients'],
  ["a client's statement", `/reports/client-statement/detailed?clientId=1&${lastMonth}`],
  ['the sales history', '/sales?size=10'],
  ['a search in it', `/sales?size=10&search=${encodeURIComponent('بضاعة 77')}`],
];

/** A server of its own process on a data file. */
class Shop {
  readonly file: string;
  /**
   * One list for each entry of waits, at the same index.
   */
  readonly times = waits.map((): number[] => []);
  startUp = 0;
  private child!: ChildProcess;
  private address = '';
  private token = '';

  constructor(file: string) {
    this.file = file;
  }

  async start(): Promise<void> {
    const started = performance.now();
    const env = { ...process.env, PORT: '0', STORE_DATA: this.file };
    // The standard output is read here for the port; errors go straight to the terminal.
    this.child = spawn(process.execPath, [program], { env, stdio: ['ignore', 'pipe', 'inherit'] });
    const port = await new Promise<string>((resolve) => {
      this.child.stdout!.on('data', (text) => resolve(/port (\d+)/.exec(String(text))![1]!));
    });
    // Taken once the port is announced, so it covers starting the process and opening the data,
    // but not the sign-in.
    this.startUp = performance.now() - started;
    this.address = `http://127.0.0.1:${port}/api`;
    const signIn = { username: 'admin', password: 'admin1234' };
    this.token = JSON.parse(await this.ask('/auth/login', signIn)).token;
  }

  /**
   * A body makes it a POST, none a GET. A refusal throws, so a quick error never passes for a
   * quick answer.
   */
  async ask(path: string, body?: object): Promise<string> {
    const reply = await fetch(this.address + path, {
      method: body ? 'POST' : 'GET',
      headers: { Authorization: `Bearer ${this.token}`, 'Content-Type': 'application/json' },
      body: body && JSON.stringify(body),
    });
    const text = await reply.text();
    if (!reply.ok) throw new Error(`${path}: ${text}`);
    return text;
  }

  async time(index: number): Promise<void> {
    const [, path, body] = waits[index]!;
    const started = performance.now();
    // Waits for the whole text of the answer, not just its first bytes.
    await this.ask(path, body);
    this.times[index]!.push(performance.now() - started);
  }

  /** In MB. */
  memory(): number {
    // The equals sign leaves out the heading, so the output is a bare number in KB: 204,800
    // becomes 200.
    return Number(execFileSync('ps', ['-o', 'rss=', '-p', String(this.child.pid)])) / 1024;
  }

  stop(): Promise<unknown> {
    // Listens before the signal is sent, so the exit cannot be missed.
    const ended = new Promise((resolve) => this.child.once('exit', resolve));
    this.child.kill();
    return ended;
  }
}

/**
 * Of 30 times this is the one at index 15, the upper of the two in the middle. The list itself
 * stays unsorted.
 */
const middle = (times: number[]): number => times.toSorted((a, b) => a - b)[times.length >> 1]!;

/** How long people wait for a store server whose shop is three years old, beside one that opens today. */
export async function measureStoreServer(): Promise<void> {
  const folder = mkdtempSync(join(tmpdir(), 'bench-'));
  const [young, old] = [0, sales].map((count) => {
    const file = join(folder, `${count}.db`);
    writeShop(file, count);
    return new Shop(file);
  }) as [Shop, Shop];
  await young.start();
  await old.start();
  for (let round = 0; round < rounds; round++) {
    // The sale is among these requests, so each round adds one to both shops.
    for (const index of waits.keys()) {
      // In turns: whatever else keeps this computer busy then slows down both.
      await young.time(index);
      await old.time(index);
    }
  }

  console.log(
    `\nStore server. Milliseconds (median) without a sale / with ${sales} over three years\n`,
  );
  const show = (what: string, a: number, b: number, unit = '') =>
    console.log(`  ${what.padEnd(26)} ${a.toFixed(1).padStart(7)} / ${b.toFixed(1)} ${unit}`);
  waits.forEach(([what], index) =>
    show(what, middle(young.times[index]!), middle(old.times[index]!)),
  );
  show('start-up', young.startUp, old.startUp);
  // Asked while both still run, since ps knows only living processes.
  show('memory', young.memory(), old.memory(), 'MB');
  show('file', statSync(young.file).size / 1e6, statSync(old.file).size / 1e6, 'MB');

  // The folder goes only after both processes have ended and let go of their files.
  await Promise.all([young.stop(), old.stop()]);
  rmSync(folder, { recursive: true });
}

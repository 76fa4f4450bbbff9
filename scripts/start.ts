// The application and its store server, with a sample shop to begin with, on this computer.
import { spawn } from 'node:child_process';
import { connect } from 'node:net';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

import { startStore, type RunningStore } from '../store-server/store.ts';
import { buildApp } from './build.ts';
import { listen, serveApp } from './serve-app.ts';
import { standInShell } from './stand-in-shell.ts';
import { type Trade, tradeNames } from './trades.ts';

const appPort = 4200;
/** As in stand-in-shell.proxy.json. */
const shellPort = 4201;
const storePort = Number(process.env['PORT'] ?? 8082);
const root = fileURLToPath(new URL('..', import.meta.url));
const live = process.argv.includes('--live');
/**
 * The first word without a leading dash names the trade, so "--live" alone still means grocery.
 * The cast proves nothing; the check below does.
 */
const trade = (process.argv.slice(2).find((word) => !word.startsWith('-')) ?? 'grocery') as Trade;

// Live mode takes only grocery, because the store server it spawns is not told of any trade.
if (!tradeNames.includes(trade) || (live && trade !== 'grocery')) {
  console.error(`Shops to look at: npm start ${tradeNames.join(' | ')}`);
  process.exit(1);
}

function taken(port: number): Promise<boolean> {
  // An accepted connection means that somebody listens there; an error, such as a refused
  // connection, counts as free.
  return new Promise((resolve) => {
    const probe = connect(port, '127.0.0.1');
    probe.once('connect', () => (probe.destroy(), resolve(true)));
    probe.once('error', () => resolve(false));
  });
}

// Asked before anything is built or started, so a taken port ends the script with nothing to clean
// up.
for (const [port, what] of [
  [storePort, 'the store server'],
  [appPort, 'the application'],
] as const) {
  if (await taken(port)) {
    console.error(`Port ${port} is taken, and ${what} needs it. Stop the other program first.`);
    process.exit(1);
  }
}

/**
 * Stays undefined in live mode, where the store server is a child process that `stopApp` ends.
 */
let store: RunningStore | undefined;
let stopApp: () => Promise<void>;

if (live) {
  const proxy = join(root, 'scripts/stand-in-shell.proxy.json');
  const serveOptions = ['--port', String(appPort), '--host', '0.0.0.0', '--proxy-config', proxy];
  // The server restarts by itself when its code changes; the page reloads when the application's does.
  const children = [
    spawn('node', ['--watch', join(root, 'store-server/main.ts')], { stdio: 'inherit' }),
    spawn('ng', ['serve', ...serveOptions], { stdio: 'inherit' }),
  ];
  const shell = await listen(standInShell, shellPort);
  stopApp = async () => {
    children.forEach((child) => child.kill('SIGTERM'));
    await shell.stop();
  };
} else {
  // Returns quickly when the sources are unchanged since the last build, and throws before the
  // store starts if the build fails.
  const folder = buildApp();
  // Spreading false adds no field, so `dataFile` is passed only for a trade other than grocery
  // while STORE_DATA is unset.
  store = await startStore({
    port: storePort,
    trade,
    // Each trade keeps its own books.
    ...(trade !== 'grocery' &&
      !process.env['STORE_DATA'] && { dataFile: join(root, `data/${trade}.db`) }),
  });
  const app = await serveApp(folder, appPort, trade);
  stopApp = app.stop;
}

console.log(`
  Open      http://localhost:${appPort}
  Sign in   admin / admin1234  (cashier: cashier / cashier1234)
  Printers  http://localhost:${appPort}/?shell  (paper: http://localhost:${appPort}/stand-in-shell/jobs)
  Stop      Ctrl+C
`);

/**
 * Several signals may arrive while stopping is under way; only the first one does the work.
 */
let stopping = false;
async function stop(): Promise<void> {
  if (stopping) return;
  stopping = true;
  // The process exits only after both have finished, so the store can complete its own stop first.
  await Promise.all([stopApp(), store?.stop()]);
  process.exit(0);
}
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, stop);

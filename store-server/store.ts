import { appendFileSync, mkdirSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

import { serve, type ServerType } from '@hono/node-server';

import { blankData, newStoreFile, routes } from './areas/index.ts';
import { checkBooks, type Books } from './books.ts';
import { Faults } from './faults.ts';
import { createApp, type SeenRequest } from './http.ts';
import { localTime } from './money.ts';
import { sampleShop } from './sample/index.ts';
import { State } from './state.ts';
import { earlierStore } from './takeover.ts';

export interface StoreOptions {
  /** 0 takes any free port. */
  port?: number;
  /** The one data file; null keeps everything in memory. */
  dataFile?: string | null;
  /** What a store without a data file begins with. */
  start?: 'sample' | 'empty';
}

export interface RunningStore {
  port: number;
  /** Makes single requests go wrong. */
  faults: Faults;
  /** What was asked, oldest first; the last thousand. */
  requests: SeenRequest[];
  /** The journals and what they add up to. */
  books(): Books;
  /** Out of reach until `comeBack`, which takes the same port again. */
  goAway(): Promise<void>;
  comeBack(): Promise<void>;
  stop(): Promise<void>;
}

const besideTheProgram = fileURLToPath(new URL('../data/store.db', import.meta.url));

/** Settings that are not given are taken from the environment. */
export async function startStore(options: StoreOptions = {}): Promise<RunningStore> {
  const { env } = process;
  const {
    port: wantedPort = Number(env['PORT'] ?? 8082),
    dataFile: wantedFile = env['STORE_DATA'] ?? besideTheProgram,
    start = env['STORE_START'] === 'empty' ? 'empty' : 'sample',
  } = options;

  // A setting from earlier versions names the text file that is taken over.
  const dataFile = wantedFile && wantedFile.replace(/\.json$/, '.db');

  const state = State.open(
    dataFile,
    blankData(),
    () => earlierStore(dataFile) ?? (start === 'empty' ? newStoreFile() : sampleShop()),
  );
  const faults = new Faults();
  const requests: SeenRequest[] = [];
  const app = createApp({ state, routes, faults, requests, log: logBeside(dataFile) });
  let server = await listen(wantedPort);
  const { port } = server.address() as AddressInfo;

  function listen(onPort: number): Promise<ServerType> {
    return new Promise((resolve, reject) => {
      const started = serve({ fetch: app.fetch, port: onPort }, () => resolve(started));
      started.once('error', reject);
    });
  }

  const goAway = () =>
    new Promise<void>((resolve) => {
      server.close(() => resolve());
      if ('closeAllConnections' in server) server.closeAllConnections();
    });

  return {
    port,
    faults,
    requests,
    books: () => checkBooks(state.data),
    goAway,
    comeBack: async () => {
      server = await listen(port);
    },
    stop: async () => {
      await goAway();
      state.close();
    },
  };
}

/** Refused and failed requests, for whoever looks for the reason later. */
function logBeside(dataFile: string | null): (line: string) => void {
  if (dataFile === null) return () => undefined;
  const folder = dirname(dataFile);
  return (line) => {
    try {
      mkdirSync(folder, { recursive: true });
      appendFileSync(join(folder, 'store.log'), `${localTime(new Date())} ${line}\n`);
    } catch {
      // A full disk must not turn every refusal into a failure.
    }
  };
}

import type { AddressInfo } from 'node:net';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

import { serve, type ServerType } from '@hono/node-server';

import { hashQuickly } from './areas/access.ts';
import { backUpDaily } from './areas/drive.ts';
import { newStoreFile, routes } from './areas/index.ts';
import { checkBooks, type Books } from './books.ts';
import { Faults } from './faults.ts';
import { createApp, type SeenRequest, type Served } from './http.ts';
import { RequestLog } from './request-log.ts';
import { sampleShop } from './sample/index.ts';
import { earlierStore } from './takeover.ts';
import { WholeStore } from './whole-store.ts';

export interface StoreOptions {
  /** 0 takes any free port. */
  port?: number;
  /** The one data file; null keeps everything in memory. */
  dataFile?: string | null;
  /** What a store without a data file begins with. */
  start?: 'sample' | 'empty';
  /** What kind of shop the sample is; a grocery unless named. */
  trade?: string;
  /** A gateway on this computer stands before the server, and names the devices. */
  behindGateway?: boolean;
}

export interface RunningStore {
  port: number;
  /** Makes single requests go wrong. */
  faults: Faults;
  /** What was asked of a store in memory, oldest first; the last thousand. */
  requests: SeenRequest[];
  /** The journals and what they add up to. */
  books(): Books;
  /** Out of reach until `comeBack`, which takes the same port again. */
  goAway(): Promise<void>;
  comeBack(): Promise<void>;
  stop(): Promise<void>;
}

const besideTheProgram = fileURLToPath(new URL('../data/store.db', import.meta.url));

/** Soon after a start, and then again and again: the disk may have been away. */
const BACKUP_CHECK_MS = 60_000;

/** A large backup comes back over a slow network. */
const LONGEST_UPLOAD_MS = 60 * 60_000;

/** Settings that are not given are taken from the environment. */
export async function startStore(options: StoreOptions = {}): Promise<RunningStore> {
  const { env } = process;
  const {
    port: wantedPort = Number(env['PORT'] ?? 8082),
    dataFile: wantedFile = env['STORE_DATA'] ?? besideTheProgram,
    start = env['STORE_START'] === 'empty' ? 'empty' : 'sample',
    trade = 'grocery',
    behindGateway = env['STORE_GATEWAY'] === 'yes',
  } = options;

  if (wantedFile === null) hashQuickly();

  // A setting from earlier versions names the text file that is taken over.
  const dataFile = wantedFile && wantedFile.replace(/\.json$/, '.db');

  const anew = (withSample: boolean) =>
    withSample && start === 'sample' ? sampleShop(trade) : newStoreFile();
  const logged = dataFile === null ? null : new RequestLog(join(dirname(dataFile), 'store.log'));
  const log = (line: string) => logged?.write(line);

  const whole = new WholeStore(
    dataFile,
    { first: () => earlierStore(dataFile) ?? anew(true), anew },
    { write: log, read: () => logged?.read() ?? null },
  );
  const served: Served = {
    get state() {
      return whole.state;
    },
    whole,
    routes,
    faults: new Faults(),
    requests: dataFile === null ? [] : null,
    behindGateway,
    log,
  };
  const { faults } = served;
  const backUp = setInterval(() => void backUpDaily(whole), BACKUP_CHECK_MS).unref();
  const app = createApp(served);
  let server = await listen(wantedPort);
  const { port } = server.address() as AddressInfo;

  function listen(onPort: number): Promise<ServerType> {
    return new Promise((resolve, reject) => {
      const serverOptions = { requestTimeout: LONGEST_UPLOAD_MS };
      const options = { fetch: app.fetch, port: onPort, serverOptions };
      const started = serve(options, () => resolve(started));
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
    requests: served.requests ?? [],
    books: () => checkBooks(whole.state.data),
    goAway,
    comeBack: async () => {
      server = await listen(port);
    },
    stop: async () => {
      await goAway();
      clearInterval(backUp);
      await whole.stop();
    },
  };
}

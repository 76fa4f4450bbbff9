import type { AddressInfo } from 'node:net';

import { serve, type ServerType } from '@hono/node-server';
import { Hono } from 'hono';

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
  stop(): Promise<void>;
}

export async function startStore(options: StoreOptions = {}): Promise<RunningStore> {
  const app = new Hono();
  const server = await new Promise<ServerType>((resolve, reject) => {
    const started = serve({ fetch: app.fetch, port: options.port ?? 8082 }, () => resolve(started));
    started.once('error', reject);
  });
  return {
    port: (server.address() as AddressInfo).port,
    stop: () =>
      new Promise((resolve) => {
        server.close(() => resolve());
        if ('closeAllConnections' in server) server.closeAllConnections();
      }),
  };
}

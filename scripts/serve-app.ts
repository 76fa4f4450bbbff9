import { readFile } from 'node:fs/promises';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';

import { serve, type ServerType } from '@hono/node-server';
import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';
import { compress } from 'hono/compress';

export interface ServedApp {
  port: number;
  stop(): Promise<void>;
}

/** Serves a built application folder; port 0 takes any free one. */
export async function serveApp(folder: string, port: number): Promise<ServedApp> {
  await readFile(join(folder, 'index.html'));
  const app = new Hono();
  app.use(compress());
  app.use(serveStatic({ root: folder }));
  const server = await new Promise<ServerType>((resolve, reject) => {
    const started = serve({ fetch: app.fetch, port }, () => resolve(started));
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

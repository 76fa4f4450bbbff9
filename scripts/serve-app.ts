import { readFile } from 'node:fs/promises';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';

import { serve, type ServerType } from '@hono/node-server';
import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';
import { compress } from 'hono/compress';

import { pageInShell, standInShell } from './stand-in-shell.ts';
import { configOf, type Trade } from './trades.ts';

export interface ServedApp {
  port: number;
  stop(): Promise<void>;
}

/**
 * Serves a built application folder; port 0 takes any free one. With "?shell" in its address the
 * page finds a stand-in of the desktop shell around it. For tests and trials all modules are on; without
 * a trade the shop's configuration is the one in the folder.
 */
export async function serveApp(
  folder: string,
  port: number,
  trade: Trade | null = 'everything',
): Promise<ServedApp> {
  const indexFile = join(folder, 'index.html');
  await readFile(indexFile);
  const app = new Hono();
  app.use(compress());
  app.route('/', standInShell);
  app.get('/', async (context, next) =>
    context.req.query('shell') === undefined ? next() : context.html(await pageInShell(indexFile)),
  );
  const configFile = 'assets/client.config.json';
  if (trade) {
    app.get(configFile, async (context) =>
      context.json(await configOf(trade, join(folder, configFile))),
    );
  }
  app.use(serveStatic({ root: folder }));
  return listen(app, port);
}

export async function listen(app: Hono, port: number): Promise<ServedApp> {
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

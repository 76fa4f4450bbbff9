/*
 * Puts a small web server in front of a real store server and answers in its place where a
 * benchmark needs many products or quick sales. It adds made-up products to the store's own list,
 * confirms sales without recording them, serves the bare page and, if asked, one picture for all
 * made-up products. Requests without a route of their own go on to the store. The made-up products
 * follow from their index alone, so each run sees the same ones.
 */
import { readFile } from 'node:fs/promises';
import type { AddressInfo } from 'node:net';

import { serve, type ServerType } from '@hono/node-server';
import { Hono } from 'hono';
import { cors } from 'hono/cors';

import type { ProductLookupItem } from '../../src/app/core/records/catalogue';
import type { SaleRequest } from '../../src/app/core/records/sales';
import { startStore } from '../../store-server/store.ts';
import { barePage } from './bare-page.ts';

const words =
  'شاي قهوة سكر أرز زيت حليب جبنة لبنة خبز عصير مياه بسكويت شوكولا صابون شامبو محارم بطارية شاحن كبل سماعة كفر مصباح دفتر قلم لعبة قميص حذاء عطر ساعة حقيبة'.split(
    ' ',
  );

export const barcodeOf = (index: number): string => `6299${String(index).padStart(9, '0')}`;

function makeProduct(index: number): ProductLookupItem {
  // The word changes every so many products and starts over after the thirtieth. For index 31, the
  // steps 1, 7 and 31 give the words at 1, 4 and 1.
  const word = (step: number) => words[Math.floor(index / step) % words.length];
  const id = 100_000 + index;
  // From 1 to 100.75 in quarters: index 401 costs 1.25, and its box of twelve 15.
  const price = 1 + (index % 400) / 4;
  // Twice the product's id, and one more, keeps the ids of packagings apart: product 0 has 200,000
  // and 200,001, product 1 goes on with 200,002.
  const packagings = [
    { id: id * 2, name: 'قطعة', conversionFactor: 1, barcode: null, isDefault: true },
    { id: id * 2 + 1, name: 'box', conversionFactor: 12, barcode: `8${id}`, isDefault: false },
  ].map((level) => ({
    ...level,
    retailPrice: price * level.conversionFactor,
    priceCurrency: 'USD' as const,
  }));
  // Every ninth product, from index 0 on, has no stock. Whoever scans for a benchmark has to pick
  // codes between them.
  return {
    id,
    name: `${word(1)} ${word(7)} ${word(31)} ${index} غ`,
    barcode: barcodeOf(index),
    baseUnit: 'قطعة',
    costPrice: price * 0.8,
    pricingCurrency: null,
    quantityInStock: index % 9 === 0 ? 0 : 5000,
    trackStock: true,
    weighed: false,
    recipe: false,
    recipeYield: 1,
    makeToStock: false,
    system: false,
    packagings,
    categoryName: word(900) ?? null,
    recipeIngredients: [],
  };
}

/**
 * The sample shop with many more products in the tills' list. They are made here, and their sales are
 * answered here: how long the store server takes is measured by itself.
 */
export async function openLargeShop(productCount: number, { withPictures = false } = {}) {
  const store = await startStore({ port: 0, dataFile: null, start: 'sample' });
  const address = `http://127.0.0.1:${store.port}`;
  const products = Array.from({ length: productCount }, (_, index) => makeProduct(index));
  let list: string | null = null;

  let sales = 0;

  const app = new Hono();
  app.use(cors());
  app.get('/bare.html', ({ html }) => html(barePage));
  app.post('/api/sales', async ({ req, json }) => {
    const { items, currencyMode, currencyRate, paidAmount } = (await req.json()) as SaleRequest;
    return json({ id: ++sales, items, currencyMode, currencyRate, totalAmount: paidAmount });
  });
  app.get('/api/products/lookup', async ({ req, body }) => {
    // Put together once and kept as text, so later requests cost neither the store nor JSON any
    // time. A failed reply is passed on and not kept; the next request tries again.
    if (!list) {
      const reply = await fetch(address + req.path, { headers: req.raw.headers });
      if (!reply.ok) return reply;
      const sample = (await reply.json()) as ProductLookupItem[];
      list = JSON.stringify([...sample, ...products]);
    }
    return body(list, 200, { 'Content-Type': 'application/json' });
  });
  if (withPictures) {
    const picture = await readFile('public/assets/icons/icon-192x192.png');
    app.get('/api/product-images/index', ({ json }) =>
      json(products.map(({ id }) => ({ productId: id, version: 1 }))),
    );
    app.get('/api/product-images/:id/raw', ({ body }) => body(new Uint8Array(picture)));
  }
  // Must stay the last route, as the first that matches answers. A GET or HEAD request may not
  // carry a body, so none is read for them.
  app.all('*', async ({ req }) => {
    const { pathname, search } = new URL(req.url);
    const body = ['GET', 'HEAD'].includes(req.method) ? undefined : await req.arrayBuffer();
    const headers = new Headers(req.raw.headers);
    headers.delete('accept-encoding');
    return fetch(address + pathname + search, { method: req.method, headers, body });
  });
  const server = await new Promise<ServerType>((resolve) => {
    const started = serve({ fetch: app.fetch, port: 0 }, () => resolve(started));
  });
  return {
    port: (server.address() as AddressInfo).port,
    // Open connections are cut rather than waited for. The store goes last, because requests are
    // passed on to it.
    async stop(): Promise<void> {
      server.close();
      if ('closeAllConnections' in server) server.closeAllConnections();
      await store.stop();
    },
  };
}

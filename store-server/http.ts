import type { IncomingMessage } from 'node:http';
import type { AddressInfo } from 'node:net';
import { Readable } from 'node:stream';
import { setTimeout as sleep } from 'node:timers/promises';

import type { HttpBindings } from '@hono/node-server';
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import { Hono, type Context, type MiddlewareHandler } from 'hono';
import { bodyLimit } from 'hono/body-limit';
import type { ContentfulStatusCode } from 'hono/utils/http-status';

import type { Language } from '../src/app/core/i18n/dictionary';
import type { ApiError } from '../src/app/core/records/server';
import { answerOnce } from './answers.ts';
import { userWithToken, type User } from './areas/access.ts';
import { mayDo } from './areas/permissions.ts';
import type { Faults } from './faults.ts';
import { id, optional } from './fields.ts';
import { isFull } from './files/disk.ts';
import { inLanguage } from './general-sale.ts';
import { badRequest, forbidden, noRoom, notFound, Refusal, type Words } from './refusals.ts';
import { Download, LargeDownload, Query, type Call, type Route } from './routes.ts';
import { nobody, shopNow } from './shop.ts';
import { byId, type State } from './state.ts';
import { saveUpload } from './upload.ts';
import type { WholeStore } from './whole-store.ts';

/** A request as the store saw it, for tests to look at. */
export interface SeenRequest {
  method: string;
  /** Without "/api" and without the query. */
  path: string;
  query: Record<string, string>;
  headers: Record<string, string>;
  body: unknown;
}

export interface Served {
  state: State;
  whole: WholeStore;
  routes: Route[];
  faults: Faults;
  /** Null outside of tests: they hold passwords. */
  requests: SeenRequest[] | null;
  behindGateway?: boolean;
  log(line: string): void;
}

interface Env {
  Bindings: HttpBindings;
}

/** In MB. */
const largestBody = 2;
const largestSignIn = 0.01;
const largestFile = 32;
const rememberedRequests = 1000;

const allowed = {
  'Access-Control-Allow-Methods': 'GET, HEAD, POST, PUT, DELETE',
  'Access-Control-Allow-Headers':
    'Authorization, Content-Type, Idempotency-Key, X-Tavro-Terminal, X-Tavro-Terminal-Kind, X-Tavro-Terminal-Encoding',
};

const failure: Words = {
  en: 'The store server failed. Nothing was changed.',
  ar: 'حدث عطل في خادم المحل. لم يتغيّر شيء.',
};

export function createApp(served: Served): Hono<Env> {
  const app = new Hono<Env>();

  // Pages come from local files, other hosts and the Android shell. A refusal without these headers
  // would look like a lost connection, and a sale would be queued instead of refused.
  app.use(async (c, next) => {
    await next();
    c.header('Access-Control-Allow-Origin', '*');
    c.header('Access-Control-Expose-Headers', 'Content-Disposition, Date');
  });
  app.options('*', (c) => c.body(null, 204, allowed));
  app.use(limitBodies(served));
  app.use(misbehave(served));
  // Every device probes this every few seconds: no token, no data.
  app.use('/api/products', async (c, next) =>
    c.req.method === 'HEAD' ? c.body(null, 200) : next(),
  );
  for (const route of served.routes.toSorted(fixedWordsFirst)) {
    app.on(route.method, addressOf(route), (c) => answer(served, route, c));
  }
  app.notFound(() => {
    throw notFound('Address');
  });
  app.onError((error, c) => refuse(served, error, c));
  return app;
}

const addressOf = ({ path, options }: Route): string => (options.outsideApi ? '' : '/api') + path;

/** "/clients/search" before "/clients/:id". */
function fixedWordsFirst(a: Route, b: Route): number {
  const order = (route: Route) => route.path.replaceAll(':', '\uffff');
  return order(a) < order(b) ? -1 : 1;
}

/** Nobody fills the memory without having signed in, or while doing so. */
function limitBodies(served: Served): MiddlewareHandler {
  const open = served.routes.filter(({ method, options }) => method !== 'GET' && options.open);
  const openPaths = new Set(open.map(addressOf));
  return (c, next) => {
    // Without it no body is read.
    if (['GET', 'HEAD'].includes(c.req.method) || !c.req.header('Content-Type')) return next();
    const isOpen = openPaths.has(c.req.path);
    if (!isOpen && userOf(served, c) === nobody) throw signInFirst();
    // The bytes are counted as they arrive: a request need not say how many there are.
    return isJson(c) ? upTo(isOpen ? largestSignIn : largestBody)(c, next) : next();
  };
}

const misbehave =
  ({ faults, requests }: Served): MiddlewareHandler<Env> =>
  async (c, next) => {
    const path = c.req.path.replace(/^\/api/, '');
    if (requests) {
      requests.push({
        method: c.req.method,
        path,
        query: c.req.query(),
        headers: c.req.header(),
        body: await readJson(c).catch(() => undefined),
      });
      if (requests.length > rememberedRequests) requests.shift();
    }

    const fault = faults.take(`${c.req.method} ${path}`) ?? {};
    if (fault.gone) return hangUp(c.env.incoming);
    if (fault.fail) return c.json(failureIn(c), 500);
    if (fault.refuse) {
      const { status, ...body } = fault.refuse;
      return c.json(body, status as ContentfulStatusCode);
    }
    await next();
    if (fault.lateMs) await sleep(fault.lateMs, undefined, { ref: false });
    if (fault.loseReply) c.res = hangUp(c.env.incoming);
    return undefined;
  };

/**
 * Breaks the connection. A browser silently repeats a request when a kept-alive connection closes
 * without a word, so it gets half a line first: then it reports the loss, as on a broken network.
 */
function hangUp({ socket }: IncomingMessage): Response {
  socket.end('HTTP/1.1 200');
  return RESPONSE_ALREADY_SENT;
}

async function answer(served: Served, route: Route, c: Context<Env>): Promise<Response> {
  const { state } = served;
  const user = userOf(served, c);
  if (!route.options.open && user === nobody) throw signInFirst();
  if (route.options.needs && !mayDo(user, route.options.needs)) throw forbidden();
  const call = await readCall(served, route, c, user);
  // Other data have taken their place meanwhile: nobody knows what it would do to those.
  if (served.state !== state) return hangUp(c.env.incoming);

  const shown = (reply: unknown) => route.options.gives?.shownTo(user, reply) ?? reply;
  // A reader may take its time over a document; it has read by then.
  if (route.method === 'GET' || route.options.whole) {
    return send(c, shown(await route.handler(shopNow(state.data, user), call)));
  }
  // Nothing waits here: changes are worked off one after the other.
  return state.change((data) => {
    const caller = byId(data.users, user.id) ?? nobody;
    const work = () => route.handler(shopNow(data, caller), call);
    const key = keyOf(route, c);
    return send(c, shown(key ? answerOnce(data, key, work, route.options.retell) : work()));
  });
}

const signInFirst = () => new Refusal(401, { en: 'Please sign in.', ar: 'سجّل الدخول.' });

function userOf({ state }: Served, c: Context): User {
  const token = tokenOf(c);
  return (token && userWithToken(state.data, token)) || nobody;
}

const tokenOf = (c: Context): string =>
  c.req.header('Authorization')?.replace(/^Bearer /, '') ?? '';

/** What a request is known by when it comes again. */
function keyOf({ method, path }: Route, c: Context): string | null {
  const key = c.req.header('Idempotency-Key');
  // A sign-in books nothing, and its reply holds a token.
  return key && method !== 'GET' && !path.startsWith('/auth/') ? `${c.req.path} ${key}` : null;
}

async function readCall(
  served: Served,
  { options }: Route,
  c: Context<Env>,
  user: User,
): Promise<Call> {
  const json = await readJson(c).catch((refusal) => {
    if (options.body) throw refusal;
  });
  const body = options.body?.(json, 'body');
  const file = options.upload ? await readFile(c) : new Uint8Array();
  const query = new Query(new URL(c.req.url).searchParams);
  return {
    body,
    file,
    saveFile: (path) => saveUpload(c.env.incoming, path),
    query,
    get revision() {
      return optional(id)(Object(json).revision ?? query.num('revision'), 'revision');
    },
    get id() {
      const id = Number(c.req.param('id'));
      if (!Number.isSafeInteger(id)) throw notFound('Record');
      return id;
    },
    param: (name) => c.req.param(name) ?? '',
    header: (name) => c.req.header(name) ?? null,
    token: tokenOf(c),
    language: languageOf(c),
    get address() {
      return addressOfSender(served, c);
    },
    get port() {
      return (c.env.incoming.socket.address() as AddressInfo).port;
    },
    store: served.whole,
    change: (work) =>
      served.state.change((data) => work(shopNow(data, byId(data.users, user.id) ?? nobody))),
  };
}

/** English unless Arabic is asked for first. */
const languageOf = (c: Context): Language =>
  /^\s*ar\b/i.test(c.req.header('Accept-Language') ?? '') ? 'ar' : 'en';

const failureIn = (c: Context): ApiError => ({ message: failure[languageOf(c)] });

/**
 * A gateway on this computer names whom it speaks for, last of all. Where there is none, somebody at this
 * computer could name another device with each guess of a password.
 */
function addressOfSender({ behindGateway }: Served, c: Context<Env>): string {
  const { remoteAddress = '' } = c.env.incoming.socket;
  const isGateway =
    behindGateway && ['127.0.0.1', '::1', '::ffff:127.0.0.1'].includes(remoteAddress);
  const named = isGateway && c.req.header('X-Forwarded-For')?.split(',').at(-1)?.trim();
  return named || remoteAddress;
}

const isJson = (c: Context): boolean => !!c.req.header('Content-Type')?.includes('json');

const upTo = (megabytes: number): MiddlewareHandler =>
  bodyLimit({
    maxSize: megabytes * 1024 * 1024,
    onError: () => {
      throw badRequest({
        en: `The request is larger than ${megabytes} MB.`,
        ar: `الطلب أكبر من ${megabytes} ميغابايت.`,
      });
    },
  });

async function readJson(c: Context): Promise<unknown> {
  if (!isJson(c)) return undefined;
  try {
    return JSON.parse(await c.req.text());
  } catch {
    throw badRequest({ en: 'The request is no valid JSON.', ar: 'تعذّرت قراءة الطلب.' });
  }
}

async function readFile(c: Context): Promise<Uint8Array> {
  await upTo(largestFile)(c, async () => undefined);
  const { file } = await c.req.parseBody().catch(() => ({ file: undefined }));
  if (!(file instanceof File)) throw badRequest({ en: 'A file is missing.', ar: 'اختر ملفاً.' });
  return new Uint8Array(await file.arrayBuffer());
}

const savedAs = (name: string) => ({ 'Content-Disposition': `attachment; filename="${name}"` });

function send(c: Context, reply: unknown): Response {
  if (reply === undefined) return c.body(null, 200);
  if (reply instanceof Download) {
    return c.body(reply.bytes, 200, {
      'Content-Type': reply.type,
      ...(reply.lasting && { 'Cache-Control': 'public, max-age=31536000, immutable' }),
      ...(reply.name && savedAs(reply.name)),
    });
  }
  if (reply instanceof LargeDownload) {
    const { socket } = (c.env as Env['Bindings']).incoming;
    if (socket.destroyed) {
      // Whoever asked has gone, or the store stops: there is nobody to tell of an end.
      reply.content.on('error', () => undefined).destroy();
      return RESPONSE_ALREADY_SENT;
    }
    return c.body(Readable.toWeb(reply.content) as ReadableStream, 200, {
      'Content-Type': reply.type,
      'Content-Length': String(reply.size),
      ...savedAs(reply.name),
    });
  }
  return json(c, reply);
}

function json(c: Context, reply: unknown, status: Refusal['status'] | 200 = 200): Response {
  const text = inLanguage(JSON.stringify(reply), languageOf(c));
  return c.body(text, status, { 'Content-Type': 'application/json' });
}

function refuse(served: Served, failed: Error, c: Context<Env>): Response {
  const error = isFull(failed) ? noRoom() : failed;
  // Neither query nor body: they hold names and passwords.
  const what = `${c.req.method} ${c.req.path}`;
  if (error instanceof Refusal) {
    served.log(`${what} ${error.status} ${error.message}`);
    return json(c, error.in(languageOf(c)), error.status);
  }
  console.error(what, error);
  served.log(`${what} 500 ${error.stack}`);
  return c.json(failureIn(c), 500);
}

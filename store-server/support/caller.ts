/*
 * Gives a test its own running store and a signed-in caller that talks to it over real HTTP.
 * `openStore` starts the store, arranges its end and signs the administrator in; further callers
 * made from that one share the store but carry their own token. The short methods fail the test
 * unless the reply is 200, while `send` and `upload` hand back the status, so refusals can be
 * tested too.
 */
import { expect, onTestFinished } from 'vitest';

import { permissionKeys, type PermissionKey } from '../areas/permissions.ts';
import { localTime } from '../money.ts';
import { startStore, type RunningStore, type StoreOptions } from '../store.ts';

interface Reply {
  status: number;
  // Whatever the endpoint answers; the assertions say what it must be.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  body: any;
}

/** Somebody signed in, who calls the store as the application does. */
export class Caller {
  readonly store: RunningStore;
  readonly token: string;

  constructor(store: RunningStore, token: string) {
    this.store = store;
    this.token = token;
  }

  async send(method: string, path: string, body?: unknown, headers = {}): Promise<Reply> {
    // An empty token sends no Authorization header. For a form the content type is left to
    // `fetch`, which must add the boundary between the parts. Headers given by the caller come
    // last and win.
    const response = await fetch(`http://localhost:${this.store.port}/api${path}`, {
      method,
      headers: {
        ...(this.token && { Authorization: `Bearer ${this.token}` }),
        ...(!(body instanceof FormData) && { 'Content-Type': 'application/json' }),
        ...headers,
      },
      ...(body !== undefined && { body: body instanceof FormData ? body : JSON.stringify(body) }),
    });
    // Read as text first, because parsing an empty body as JSON would throw.
    const text = await response.text();
    return { status: response.status, body: text === '' ? undefined : JSON.parse(text) };
  }

  /**
   * These are arrow functions in fields, so they keep their `this` when taken off the object.
   */
  get = (path: string) => this.done('GET', path);
  post = (path: string, body: unknown = {}) => this.done('POST', path, body);
  put = (path: string, body: unknown = {}) => this.done('PUT', path, body);
  delete = (path: string) => this.done('DELETE', path);

  async download(path: string): Promise<Uint8Array<ArrayBuffer>> {
    const response = await fetch(`http://localhost:${this.store.port}/api${path}`, {
      headers: { Authorization: `Bearer ${this.token}` },
    });
    expect(response.status).toBe(200);
    return new Uint8Array(await response.arrayBuffer());
  }

  upload(path: string, bytes: Uint8Array<ArrayBuffer>): Promise<Reply> {
    const form = new FormData();
    form.set('file', new File([bytes], 'upload.xlsx'));
    return this.send('POST', path, form);
  }

  async signIn(username: string, password: string): Promise<Caller> {
    return new Caller(this.store, (await this.post('/auth/login', { username, password })).token);
  }

  /** The store's day. */
  today = (): string => localTime(new Date()).slice(0, 10);

  /** A new user with these permissions, signed in. */
  async withRights(...keys: PermissionKey[]): Promise<Caller> {
    const user = await this.post('/admin/users', { username: keys.join('+') || 'nobody', password: '1234' });
    // A permission's id is its place in the list plus one, so the first key has id 1.
    const permissionIds = keys.map((key) => permissionKeys.indexOf(key) + 1);
    await this.put(`/admin/users/${user.id}/permissions`, { permissionIds });
    return this.signIn(user.username, '1234');
  }

  /** The reply of a request that must succeed. */
  private async done(method: string, path: string, body?: unknown): Promise<Reply['body']> {
    const reply = await this.send(method, path, body);
    expect(reply, `${method} ${path}`).toMatchObject({ status: 200 });
    return reply.body;
  }
}

/** A store of the test's own, with its administrator signed in. At the end its books must add up. */
export async function openStore(options: StoreOptions = {}): Promise<Caller> {
  // Port 0 lets several stores run side by side. The options come last, so a test can replace any
  // of these settings.
  const store = await startStore({ port: 0, dataFile: null, start: 'empty', ...options });
  // Registered before the sign-in, so the store is stopped even if that fails. The books are read
  // while it still runs, and checked only after the stop, so a failed check leaves no server
  // behind.
  onTestFinished(async () => {
    const { faults } = store.books();
    await store.stop();
    expect(faults).toEqual([]);
  });
  return new Caller(store, '').signIn('admin', 'admin1234');
}

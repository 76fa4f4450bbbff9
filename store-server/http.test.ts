/*
 * Checks how createApp treats requests: undoing failed changes, choosing among routes, demanding a
 * sign-in and picking the language of refusals. Each test hands serve its own small routes and
 * sends requests through ask, which calls the app directly and opens no port. The returned state
 * lets a test look at the data behind the replies.
 */
import { expect, it, vi } from 'vitest';

import { blankData, newStoreFile } from './areas/index.ts';
import { Faults } from './faults.ts';
import { createApp } from './http.ts';
import { conflict } from './refusals.ts';
import { anyone, route, type Route } from './routes.ts';
import { State } from './state.ts';
import type { WholeStore } from './whole-store.ts';

/** A store with endpoints of the test's own. */
function serve(...routes: Route[]) {
  const state = State.open(null, blankData(), newStoreFile);
  // The handlers in these tests don't read call.store, so an empty object will do.
  const whole = {} as WholeStore;
  const log = vi.fn();
  const app = createApp({ state, whole, routes, faults: new Faults(), requests: [], log });
  const ask = async (method: string, path: string, headers = {}) => {
    const response = await app.request(`/api${path}`, { method, headers });
    return { status: response.status, body: await response.text() };
  };
  return { state, ask };
}

it.each([
  ['a refusal', 409, () => conflict({ en: 'Not like this.', ar: 'ليس هكذا.' })],
  ['a mistake in the server', 500, () => new TypeError('x is undefined')],
  ['a full disk', 507, () => Object.assign(new Error('database or disk is full'), { errcode: 13 })],
])('undoes what was written before %s', async (_, status, error) => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const { state, ask } = serve(
    route('POST', '/rate', anyone, ({ data }) => {
      // The write comes before the throw, so the rate is null again at the end only if the whole
      // change is dropped.
      data.exchangeRate = 1;
      throw error();
    }),
  );
  expect((await ask('POST', '/rate')).status).toBe(status);
  expect(state.data.exchangeRate).toBeNull();
});

it('takes a fixed word in a path for itself, wherever its route stands', async () => {
  const { ask } = serve(
    route('GET', '/clients/:id', anyone, (_shop, { id }) => id),
    route('GET', '/clients/search', anyone, () => 'found'),
  );
  expect((await ask('GET', '/clients/search')).body).toBe('"found"');
  expect((await ask('GET', '/clients/12')).body).toBe('12');
  // Number('twelve') is NaN, so reading id throws notFound before the handler returns.
  expect((await ask('GET', '/clients/twelve')).status).toBe(404);
});

it('asks a stranger who sends a body to sign in first, but where anyone may send one', async () => {
  const { ask } = serve(
    route('POST', '/sales', {}, () => 'booked'),
    route('POST', '/consent', { ...anyone, outsideApi: true }, () => 'linked'),
  );
  const form = { 'Content-Type': 'application/x-www-form-urlencoded' };
  // The Content-Type header alone sets off the check; no body is sent.
  expect((await ask('POST', '/sales', form)).status).toBe(401);
  // ask puts "/api" in front, and the URL resolves "/api/../consent" to "/consent", where a route
  // with outsideApi is registered.
  expect((await ask('POST', '/../consent', form)).body).toBe('"linked"');
});

it.each([
  ['ar', 'ليس هكذا.'],
  ['en', 'Not like this.'],
  ['', 'Not like this.'],
])('refuses in the language of the screen: "%s"', async (language, message) => {
  const words = { en: 'Not like this.', ar: 'ليس هكذا.' };
  const { ask } = serve(
    route('GET', '/rate', anyone, () => {
      throw conflict(words);
    }),
  );
  const { body } = await ask('GET', '/rate', { 'Accept-Language': language });
  expect(JSON.parse(body)).toEqual({ message });
});

/*
 * Runs the session service against a testing backend and the `localStorage` of the test
 * environment, which plays the device's memory. `load` fills the storage and then builds a new
 * injector, so a second call within a test acts as a reload: what was in memory is gone, what was
 * stored remains. Requests stay open until a test answers them through `asked`, which looks at the
 * backend of the latest `load`. The storage is cleared after each test, or the next one could
 * start signed in.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';

import { AuthService } from './auth.service';
import { PermissionsService } from './permissions.service';

const rana = { id: 2, username: 'rana', role: 'USER', permissions: ['PAGE_PRODUCTS'] };

let server: HttpTestingController;

/** A page load on a device that remembers this. */
function load(stored: { token?: string; user?: unknown } = {}): AuthService {
  // Writes only what is given and removes nothing, so `load()` without arguments finds whatever
  // the session before it left on the device.
  if (stored.token) localStorage.setItem('auth_token', stored.token);
  if (stored.user) localStorage.setItem('current_user', JSON.stringify(stored.user));
  TestBed.resetTestingModule().configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideRouter([{ path: '**', children: [] }]),
    ],
  });
  server = TestBed.inject(HttpTestingController);
  return TestBed.inject(AuthService);
}

/**
 * `expectOne` fails unless exactly one open request matches, so each use also checks that the
 * service has sent it, and sent it once.
 */
const asked = (action: string) => server.expectOne((sent) => sent.url.endsWith(`/auth/${action}`));

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  localStorage.clear();
});

it('keeps a sign-in over a reload, until the sign-out', async () => {
  let auth = load();
  const names: (string | undefined)[] = [];
  auth.currentUser$.subscribe((user) => names.push(user?.username));
  const answers: boolean[] = [];
  auth.login('rana', 'secret').subscribe((ok) => answers.push(ok));
  asked('login').flush({ ...rana, token: 'T1' });
  expect(answers).toEqual([true]);
  // The leading undefined is the state at subscription: `currentUser$` tells at once that nobody
  // is signed in, then tells of the sign-in.
  expect(names).toEqual([undefined, 'rana']);

  auth = load();
  expect([auth.isAuthenticated(), auth.getToken()]).toEqual([true, 'T1']);

  auth.logout({ reason: 'sessionExpired', returnUrl: '/products?search=tea' });
  // The router navigates asynchronously, so the address is polled. `returnUrl` must be encoded as
  // a whole, or its own `?` and `=` would mix with the query of the sign-in page.
  await vi.waitFor(() =>
    expect(TestBed.inject(Router).url).toBe(
      '/login?reason=sessionExpired&returnUrl=%2Fproducts%3Fsearch%3Dtea',
    ),
  );
  expect(auth.currentUserValue).toBeNull();
  // One more reload shows that the sign-out has reached the storage and not just the memory.
  expect(load().isAuthenticated()).toBe(false);
});

it('signs in on a device without room for the token', () => {
  const auth = load({ token: 'old' });
  // From here on each write fails, so `old` cannot be overwritten on the device. `getToken` must
  // still give the new token, and after the sign-out neither of the two may come back.
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  auth.login('rana', 'secret').subscribe();
  asked('login').flush({ ...rana, token: 'T1' });
  expect([auth.isAuthenticated(), auth.getToken()]).toEqual([true, 'T1']);
  auth.logout();
  expect(auth.getToken()).toBeNull();
});

it.each([
  ['the server says why', { message: 'Account locked' }, 'Account locked'],
  ['the server says nothing', null, 'Invalid username or password'],
])('refuses: %s', (_, body, expected) => {
  const auth = load();
  let message = '';
  auth.login('rana', 'wrong').subscribe({ error: (error: Error) => (message = error.message) });
  asked('login').flush(body, { status: 401, statusText: 'Unauthorized' });
  expect(message).toBe(expected);
  expect(auth.isAuthenticated()).toBe(false);
});

// Token and user are both needed. The 7 in the last row is valid JSON, so parsing alone does not
// turn it away.
it.each([
  ['signed in', { token: 'T', user: rana }, true],
  ['no token', { user: rana }, false],
  ['no user', { token: 'T' }, false],
  ['a broken user', { token: 'T', user: 7 }, false],
])('device remembers: %s', (_, stored, expected) => {
  expect(load(stored).isAuthenticated()).toBe(expected);
});

it('knows what a user may do', () => {
  const may = (user: unknown, key: string) => {
    load({ token: 'T', user });
    // Taken from the injector that `load` has just built, so each call judges by its own stored
    // user. An ADMIN passes without a list of permissions; a USER without one is refused.
    return TestBed.inject(PermissionsService).hasPermission(key);
  };
  expect(may(rana, 'PAGE_PRODUCTS')).toBe(true);
  expect(may(rana, 'PAGE_SETTINGS')).toBe(false);
  expect(may({ id: 1, username: 'admin', role: 'ADMIN' }, 'PAGE_SETTINGS')).toBe(true);
  expect(may({ id: 1, username: 'omar', role: 'USER' }, 'PAGE_SETTINGS')).toBe(false);
});

describe('the renewed session', () => {
  const promoted = { ...rana, role: 'ADMIN', token: 'T2' };

  // The promise has to settle with no request sent, or the test would hang; `verify` then fails if
  // one is still open.
  it('asks nothing when nobody is signed in', async () => {
    await load({ user: rana }).refreshSession();
    server.verify();
  });

  it('brings the present rights', async () => {
    const auth = load({ token: 'T1', user: rana });
    const renewed = auth.refreshSession();
    const sent = asked('refresh');
    expect(sent.request.headers.get('Authorization')).toBe('Bearer T1');
    sent.flush(promoted);
    await renewed;
    expect([auth.getToken(), auth.currentUserValue?.role]).toEqual(['T2', 'ADMIN']);
  });

  it('keeps the old one when the server refuses or is away', async () => {
    const auth = load({ token: 'T1', user: rana });
    const renewed = auth.refreshSession();
    // A dead connection must not reject the promise, since awaiting it would then fail the test.
    asked('refresh').error(new ProgressEvent('error'));
    await renewed;
    expect(auth.getToken()).toBe('T1');
  });

  it('holds the start up for 4 s at most, and still counts when it comes later', async () => {
    // The fake clock must be in place before `refreshSession` starts to wait, or its timer would
    // run in real time.
    vi.useFakeTimers();
    const auth = load({ token: 'T1', user: rana });
    let started = false;
    void auth.refreshSession().then(() => (started = true));
    await vi.advanceTimersByTimeAsync(3999);
    expect(started).toBe(false);
    await vi.advanceTimersByTimeAsync(1);
    expect(started).toBe(true);
    // The wait has ended, but the request has not: `flush` throws on a cancelled one. Its late
    // reply must still replace T1 with T2.
    asked('refresh').flush(promoted);
    expect(auth.getToken()).toBe('T2');
  });

  // The reply comes in after the sign-out and carries a valid token and user; storing them would
  // sign the person in again.
  it('does not bring back who signed out meanwhile', () => {
    const auth = load({ token: 'T1', user: rana });
    void auth.refreshSession();
    auth.logout();
    asked('refresh').flush(promoted);
    expect([auth.getToken(), auth.currentUserValue]).toEqual([null, null]);
  });
});

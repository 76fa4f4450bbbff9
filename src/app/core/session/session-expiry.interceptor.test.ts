/*
 * Checks when a refused request ends the session, by sending real `HttpClient` calls through the
 * interceptor to a fake backend. Each test starts with token `T1` stored and the router on a page
 * with a query. `refused` sends a request, answers it with an error at once and notes the status
 * that reached the caller. `logout` is a mock, so a sign-out is only counted: the token and the
 * address stay as they were, and further refusals can be tried.
 */
import {
  HTTP_INTERCEPTORS,
  HttpClient,
  provideHttpClient,
  withInterceptorsFromDi,
} from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';

import { ParkedCartService } from '../drafts/parked-cart.service';
import { AuthService } from './auth.service';
import { SessionExpiryInterceptor } from './session-expiry.interceptor';
import { bearerHeader } from './session-store';

const logout = vi.fn<AuthService['logout']>();
let failures: number[];

/** A request that the server refuses with this status. */
function refused(path: string, { headers = bearerHeader(), status = 401 } = {}): void {
  // Without options the request carries the stored token, read at the call, and is refused with
  // 401.
  TestBed.inject(HttpClient)
    .get(path, { headers })
    .subscribe({ error: (failure: { status: number }) => failures.push(failure.status) });
  // `flush` delivers synchronously, so `failures` and `logout` can be checked as soon as this
  // returns.
  TestBed.inject(HttpTestingController)
    .match(path)
    .forEach((sent) => sent.flush(null, { status, statusText: 'Refused' }));
}

beforeEach(async () => {
  localStorage.setItem('auth_token', 'T1');
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(withInterceptorsFromDi()),
      provideHttpClientTesting(),
      provideRouter([{ path: '**', children: [] }]),
      { provide: HTTP_INTERCEPTORS, useClass: SessionExpiryInterceptor, multi: true },
    ],
  });
  failures = [];
  // The interceptor injects this same instance, so it calls the mock. The mock outlives a test,
  // hence the reset of its calls and of any implementation.
  TestBed.inject(AuthService).logout = logout.mockReset();
  await TestBed.inject(Router).navigateByUrl('/products?search=tea');
  vi.useFakeTimers();
});

afterEach(() => {
  vi.useRealTimers();
  localStorage.clear();
});

it('signs out once when requests are refused together, and tells each caller', () => {
  for (const path of ['/api/clients', '/api/sales', '/api/shifts']) refused(path);
  expect(failures).toEqual([401, 401, 401]);
  expect(logout.mock.calls).toEqual([
    [{ reason: 'sessionExpired', returnUrl: '/products?search=tea' }],
  ]);
  // The interceptor ignores further refusals for 250 ms after a sign-out. At 300 ms that has
  // passed, so the next one counts again.
  vi.advanceTimersByTime(300);
  refused('/api/clients');
  expect(logout).toHaveBeenCalledTimes(2);
});

it('puts the open cart aside first, with what the refusal has brought back to it', () => {
  const steps: string[] = [];
  TestBed.inject(ParkedCartService).registerLiveCartParker(() => steps.push('cart held'));
  logout.mockImplementation(() => steps.push('signed out'));
  TestBed.inject(HttpClient)
    .post('/api/sales', {}, { headers: bearerHeader() })
    .subscribe({ error: () => steps.push('sale taken back') });
  const refusal = { status: 401, statusText: 'Unauthorized' };
  TestBed.inject(HttpTestingController).expectOne('/api/sales').flush(null, refusal);
  expect(steps).toEqual(['sale taken back', 'cart held', 'signed out']);
});

// Each row breaks one condition for a sign-out and leaves the others met.
it.each([
  ['another failure', '/api/clients', { status: 403 }],
  ['a wrong password', '/api/auth/login', {}],
  ['a request without a token', '/api/clients', { headers: {} }],
  ['the token of an earlier sign-in', '/api/clients', { headers: bearerHeader('T0') }],
])('signs nobody out for %s', (_, path, options) => {
  refused(path, options);
  // Shows that the refusal did arrive; otherwise a request never answered would pass as well.
  expect(failures).toHaveLength(1);
  expect(logout).not.toHaveBeenCalled();
});

it('signs nobody out on the sign-in page', async () => {
  await TestBed.inject(Router).navigateByUrl('/login?reason=sessionExpired');
  refused('/api/clients');
  expect(logout).not.toHaveBeenCalled();
});

/*
 * Checks what `ApiService` sends and how failures come back, with Angular's HTTP testing backend
 * in the server's place. Probes of the connection go through `fetch` instead of the HTTP client,
 * so they are stubbed apart from it. The last group follows the connection state, which both the
 * requests and the probes change.
 */
import { type HttpErrorResponse, provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { ApiService } from './api.service';
import { ConnectionStatusService } from './connection-status.service';
import { isUnanswered } from './patience';

let api: ApiService;
let server: HttpTestingController;
let probe: ReturnType<typeof vi.fn<typeof fetch>>;

beforeEach(() => {
  // A refusal still counts as a sign of life, so probes keep the connection online unless a test
  // says otherwise.
  probe = vi.fn<typeof fetch>().mockResolvedValue(new Response(null, { status: 401 }));
  // Has to be in place before the injection below: `ConnectionStatusService` probes as soon as it
  // is constructed.
  vi.stubGlobal('fetch', probe);
  localStorage.setItem('auth_token', 'T1');
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
  api = TestBed.inject(ApiService);
  server = TestBed.inject(HttpTestingController);
});

afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
  localStorage.clear();
});

const products = () => server.expectOne((sent) => sent.url.endsWith('/api/products'));

it('asks as whoever is signed in when the request goes out', () => {
  const list = api.get('/products');
  // Nothing goes out before the subscription, so the token that is replaced next is never read.
  server.expectNone(() => true);
  localStorage.setItem('auth_token', 'T2');
  list.subscribe();
  expect(products().request.headers.get('Authorization')).toBe('Bearer T2');
  localStorage.clear();
  // The same observable sends a second request and reads the token anew.
  list.subscribe();
  expect(products().request.headers.has('Authorization')).toBe(false);
});

it('leaves the content type of an upload to the browser', () => {
  api.postFormData('/products', new FormData()).subscribe();
  // A content type set by hand would lack the boundary that separates the parts of the form.
  expect(products().request.headers.keys()).toEqual(['Authorization']);
});

it('sends no file that would be refused on its way, but any backup', () => {
  const form = new FormData();
  // 33 MiB, just above the usual limit of 32 MiB.
  form.set('file', new File([new Uint8Array(33 * 1024 * 1024)], 'products.xlsx'));
  const failed = vi.fn();
  api.postFormData('/products', form).subscribe({ error: failed });
  server.expectNone(() => true);
  expect(failed.mock.lastCall![0]).toMatchObject({ status: 413 });
  api.postFormData('/products', form, { largest: Infinity }).subscribe();
  // Fails unless the request has gone out, which shows that `largest` lifts the limit.
  products();
});

it('reads why a download was refused', async () => {
  // The reason arrives as a blob and is read asynchronously, so the error comes only some time
  // after the flush.
  const failure = new Promise<HttpErrorResponse>((resolve) =>
    api.getBlob('/products').subscribe({ error: resolve }),
  );
  products().flush(new Blob(['{"message":"Nothing was logged","code":"EMPTY"}']), {
    status: 404,
    statusText: 'Not Found',
  });
  expect(await failure).toMatchObject({
    status: 404,
    error: { message: 'Nothing was logged', code: 'EMPTY' },
  });
});

it('takes no web page for a file', () => {
  const failed = vi.fn();
  api.getBlob('/products').subscribe({ error: failed });
  // The status is 200 here; the type of the blob alone turns the answer into a failure.
  products().flush(new Blob(['<h1>Sign in to the Wi-Fi</h1>'], { type: 'text/html' }));
  return vi.waitFor(() => expect(isUnanswered(failed.mock.calls[0]?.[0])).toBe(true));
});

describe('the connection', () => {
  const online = () => TestBed.inject(ConnectionStatusService).getCurrentStatus().isOnline;

  it('is in doubt after a request without an answer, and back at any answer', async () => {
    const failed = vi.fn();
    api.get('/products').subscribe({ error: failed });
    // The probe made at construction has already had its 401, so this rejection meets the one that
    // the lost request sets off.
    probe.mockRejectedValueOnce(new TypeError('Failed to fetch'));
    products().error(new ProgressEvent('error'));
    expect(failed).toHaveBeenCalledOnce();
    await vi.waitFor(() => expect(online()).toBe(false));

    api.get('/products').subscribe();
    // Any answer brings the state back at once, without waiting for a probe.
    products().flush([]);
    expect(online()).toBe(true);
  });

  it('is not lost because the server refuses', () => {
    api.get('/products').subscribe({ error: () => undefined });
    products().flush({ message: 'Broken' }, { status: 500, statusText: 'Error' });
    expect(online()).toBe(true);
  });

  it('is probed every 15 s, and every outcome is told', async () => {
    vi.useFakeTimers();
    // The service from `beforeEach` has its interval on the real clock; a new one has to be built
    // under the fake timers.
    TestBed.resetTestingModule();
    const watch = TestBed.inject(ConnectionStatusService);
    const states: boolean[] = [];
    watch.status$.subscribe((state) => states.push(state.isOnline));
    // Lets the first probe settle without moving the clock.
    await vi.advanceTimersByTimeAsync(0);
    probe.mockRejectedValue(new TypeError('Failed to fetch'));
    await vi.advanceTimersByTimeAsync(15_000);
    // The initial state, the 401 of the first probe, and the rejection after 15 s. The second true
    // shows that an unchanged outcome is told as well.
    expect(states).toEqual([true, true, false]);
    expect(probe.mock.lastCall).toMatchObject([
      expect.stringMatching(/\/api\/products$/),
      { method: 'HEAD', cache: 'no-store', headers: { Authorization: 'Bearer T1' } },
    ]);
  });
});

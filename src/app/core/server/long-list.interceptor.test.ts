/*
 * Sends requests through `ApiService` with the interceptor registered and `Worker` replaced by a
 * fake, so that no script runs beside the page. What the fake is given picks the path: a reply
 * goes to `onmessage` and ends as a response or an error by its status, while null goes to
 * `onerror`, which hands the request on to the testing backend.
 */
import { HTTP_INTERCEPTORS, provideHttpClient, withInterceptorsFromDi } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';

import { ApiService } from './api.service';
import { LongListInterceptor, type LongListReply } from './long-list.interceptor';

/** What the browser does with the helper beside the page: it answers, or cannot start it. */
function giveWorkers(reply: LongListReply | null): void {
  class FakeWorker {
    onmessage?: (event: { data: LongListReply }) => void;
    onerror?: () => void;
    terminate = vi.fn();
    postMessage(): void {
      // Answers in a microtask, after the interceptor has returned from `postMessage`, as a real
      // worker would also answer later and not within the call.
      queueMicrotask(() => (reply ? this.onmessage?.({ data: reply }) : this.onerror?.()));
    }
  }
  vi.stubGlobal('Worker', FakeWorker);
}

describe('long lists', () => {
  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(withInterceptorsFromDi()),
        { provide: HTTP_INTERCEPTORS, useClass: LongListInterceptor, multi: true },
        provideHttpClientTesting(),
      ],
    });
  });
  afterEach(() => vi.unstubAllGlobals());

  const ask = () =>
    firstValueFrom(TestBed.inject(ApiService).get('/products/lookup', { isLong: true }));

  it('arrive from beside the page', async () => {
    giveWorkers({ status: 200, statusText: 'OK', body: [{ id: 1 }] });

    expect(await ask()).toEqual([{ id: 1 }]);
  });

  it('fail as every other request does', async () => {
    giveWorkers({ status: 401, statusText: 'Unauthorized', body: { message: 'Sign in again.' } });

    const failure: unknown = await ask().catch((error: unknown) => error);

    expect(failure).toMatchObject({ status: 401, error: { message: 'Sign in again.' } });
  });

  it('are read by the page itself where the browser cannot start a helper', async () => {
    giveWorkers(null);

    const list = ask();
    // The fake's `onerror` has to run first: until then the request has not reached the testing
    // backend, and `expectOne` would find nothing.
    await Promise.resolve();
    await Promise.resolve();
    TestBed.inject(HttpTestingController)
      .expectOne(({ url }) => url.endsWith('/api/products/lookup'))
      .flush([{ id: 2 }]);

    expect(await list).toEqual([{ id: 2 }]);
  });
});

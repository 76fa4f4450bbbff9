import {
  HttpContextToken,
  HttpErrorResponse,
  type HttpEvent,
  type HttpHandler,
  type HttpInterceptor,
  type HttpRequest,
  HttpResponse,
} from '@angular/common/http';
import { Injectable } from '@angular/core';
import { Observable } from 'rxjs';

export interface LongListQuestion {
  url: string;
  headers: Record<string, string>;
}

export interface LongListReply {
  /** 0 without an answer. */
  status: number;
  statusText: string;
  body: unknown;
}

/** Marks a request for a list of many thousand records, each with a name. */
export const LONG_LIST = new HttpContextToken(() => false);

/**
 * Receives long lists beside the page: on a cheap till, the page would stand still for seconds. The
 * last of the interceptors, so that the others see these requests like any other.
 */
@Injectable()
export class LongListInterceptor implements HttpInterceptor {
  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    if (!request.context.get(LONG_LIST) || !('Worker' in globalThis)) return next.handle(request);
    return new Observable((observer) => {
      const worker = new Worker(new URL('./long-list.worker', import.meta.url), { type: 'module' });
      worker.onmessage = ({ data }: MessageEvent<LongListReply>) => {
        const { status, statusText, body } = data;
        const { url } = request;
        if (status >= 200 && status < 300) {
          observer.next(new HttpResponse({ status, statusText, url, body }));
          observer.complete();
        } else {
          observer.error(new HttpErrorResponse({ status, statusText, url, error: body }));
        }
      };
      // Old web views cannot start it.
      worker.onerror = () => next.handle(request).subscribe(observer);
      const { url, headers } = request;
      const sent = Object.fromEntries(
        headers.keys().map((name) => [name, headers.get(name) ?? '']),
      );
      worker.postMessage({ url, headers: sent } satisfies LongListQuestion);
      return () => worker.terminate();
    });
  }
}

import { HttpClient, HttpContext, HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { catchError, defer, from, map, type Observable, switchMap, tap, throwError } from 'rxjs';

import { type EntryRequest, type EntryWay, sendEntry } from './entry-keys';
import { fileNameFrom } from './file-name';
import { TranslationService } from '../i18n/translation.service';
import type { SettledEntry } from '../records/server';
import { absoluteApiUrl } from '../run/run-settings';
import { bearerHeader } from '../session/session-store';
import { ConnectionStatusService } from './connection-status.service';
import { LONG_LIST } from './long-list.interceptor';
import { LostEntries } from './lost-entries';
import { isUnanswered, PATIENCE_MS, whenLost } from './patience';

/** A file that the server built, under the name it gave it. */
export interface NamedBlob {
  blob: Blob;
  filename: string | null;
}

/** In bytes; the server takes no larger ones but backups. */
const LARGEST_FILE = 32 * 1024 * 1024;

/** Then a request counts as one without an answer: nobody waits for a dead line until the page is reloaded. */
const USUAL_PATIENCE_MS = 60_000;

export interface GetOptions {
  /** There may be many thousand records, each with a name. */
  isLong?: boolean;
  /** In ms, as for a post. */
  timeout?: number;
}

export interface PostOptions {
  headers?: Record<string, string>;
  /** A request that takes longer than this, in ms, counts as one without an answer. */
  timeout?: number;
  /** False for what the store no longer knows of once it is done: nobody can ask about it. */
  isEntry?: boolean;
  /** False for what the store does only once anyway: whatever became of it, the next one can go out. */
  isNew?: boolean;
}

/**
 * The way to the store server. A request goes out when its result is subscribed to, once for each
 * subscription; a failure arrives as the `HttpErrorResponse` that it was, status 0 without an answer.
 */
@Service()
export class ApiService implements EntryWay {
  private readonly http = inject(HttpClient);
  private readonly connection = inject(ConnectionStatusService);
  readonly lost = inject(LostEntries);
  private readonly texts = inject(TranslationService);
  private readonly base = absoluteApiUrl('/api');

  get<T>(
    path: string,
    { isLong = false, timeout = USUAL_PATIENCE_MS }: GetOptions = {},
  ): Observable<T> {
    const context = new HttpContext().set(LONG_LIST, isLong);
    return this.send(() =>
      this.http.get<T>(this.base + path, {
        headers: jsonHeaders(),
        context,
        timeout,
      }),
    );
  }

  post<T>(
    path: string,
    body: unknown,
    { headers, timeout = USUAL_PATIENCE_MS, isEntry = true, isNew = true }: PostOptions = {},
  ): Observable<T> {
    const send = (key: Record<string, string> = {}) =>
      this.http.post<T>(this.base + path, body, {
        headers: { ...jsonHeaders(), ...key, ...headers },
        timeout,
      });
    return isEntry ? this.change({ path, body, isNew }, send) : this.watch(() => send());
  }

  settleEntry(key: string): Observable<SettledEntry> {
    const url = `${this.base}/entries/${key}/settle`;
    return this.send(() =>
      this.http.post<SettledEntry>(url, {}, { headers: jsonHeaders(), timeout: PATIENCE_MS }),
    );
  }

  put<T>(path: string, body: unknown, headers: Record<string, string> = {}): Observable<T> {
    const timeout = USUAL_PATIENCE_MS;
    return this.change({ path, body, isNew: false }, (key) =>
      this.http.put<T>(this.base + path, body, {
        headers: { ...jsonHeaders(), ...key, ...headers },
        timeout,
      }),
    );
  }

  delete<T>(path: string, headers: Record<string, string> = {}): Observable<T> {
    const timeout = USUAL_PATIENCE_MS;
    return this.change({ path, isNew: false }, (key) =>
      this.http.delete<T>(this.base + path, {
        headers: { ...jsonHeaders(), ...key, ...headers },
        timeout,
      }),
    );
  }

  postFormData<T>(path: string, form: FormData, { largest = LARGEST_FILE } = {}): Observable<T> {
    const file = form.get('file');
    // Refused on its way, by the server or a gateway before it, it would look like a lost connection.
    if (file instanceof File && file.size > largest) return throwError(() => this.tooLarge());
    return this.watch(() =>
      this.http.post<T>(this.base + path, form, { headers: bearerHeader() }),
    ).pipe(
      catchError((failure: HttpErrorResponse) =>
        throwError(() => (failure.status === 413 ? this.tooLarge() : failure)),
      ),
    );
  }

  getBlob(path: string): Observable<Blob> {
    return this.getBlobWithFilename(path).pipe(map(({ blob }) => blob));
  }

  getBlobWithFilename(path: string): Observable<NamedBlob> {
    return this.send(() =>
      this.http
        .get(this.base + path, {
          headers: bearerHeader(),
          responseType: 'blob',
          observe: 'response',
        })
        .pipe(tap(({ body }) => refuseWebPage(body))),
    ).pipe(
      map(({ body, headers }) => ({
        blob: body ?? new Blob(),
        filename: fileNameFrom(headers.get('Content-Disposition')),
      })),
      catchError((failure: HttpErrorResponse) =>
        from(readRefusal(failure)).pipe(switchMap((readable) => throwError(() => readable))),
      ),
    );
  }

  /** For what the browser loads by itself, such as pictures. */
  absoluteUrl(path: string): string {
    return this.base + path;
  }

  private tooLarge(): HttpErrorResponse {
    const error = { message: this.texts.instant('fileTooLarge') };
    return new HttpErrorResponse({ status: 413, error });
  }

  private change<T>(
    entry: EntryRequest,
    request: (key: Record<string, string>) => Observable<T>,
  ): Observable<T> {
    const send = (key?: string) => this.watch(() => request(key ? { 'Idempotency-Key': key } : {}));
    return defer(() => sendEntry(entry, send, this));
  }

  /** Without an answer, what the screens show may no longer be true. */
  private watch<T>(request: () => Observable<T>): Observable<T> {
    return whenLost(this.send(request), () => this.lost.lookAgain());
  }

  /** The token is read as late as possible: a sign-in counts from the next request on. */
  private send<T>(request: () => Observable<T>): Observable<T> {
    return defer(request).pipe(
      tap({
        next: () => this.connection.answered(),
        error: (failure: unknown) =>
          isUnanswered(failure) ? this.connection.doubt() : this.connection.answered(),
      }),
    );
  }
}

function jsonHeaders(): Record<string, string> {
  return { 'Content-Type': 'application/json', ...bearerHeader() };
}

/** The sign-in of a Wi-Fi would be saved as the shop's backup. */
function refuseWebPage(file: Blob | null): void {
  if (file?.type.startsWith('text/html')) throw new HttpErrorResponse({ status: 200 });
}

/** A refused download brings its reason as a file too; callers read it like any other. */
async function readRefusal(failure: HttpErrorResponse): Promise<HttpErrorResponse> {
  if (!(failure.error instanceof Blob)) return failure;
  const { headers, status, statusText, url } = failure;
  try {
    const error: unknown = JSON.parse(await failure.error.text());
    return new HttpErrorResponse({ error, headers, status, statusText, url: url ?? undefined });
  } catch {
    return failure;
  }
}

import { DestroyRef, inject, Service } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { BehaviorSubject, filter, type Observable, take } from 'rxjs';

import { absoluteApiUrl } from '../run/run-settings';
import { bearerHeader } from '../session/session-store';
import { isGatewayStatus } from './patience';
import { noteServerTime } from './server-time';

const PROBE_EVERY_MS = 15_000;
/** A server that takes calls and never answers is none to sell with. */
const PROBE_PATIENCE_MS = 10_000;
/** After a request without an answer: the next sale should not have to find out as well. */
const DOUBT_PATIENCE_MS = 2000;

/** Whether the store server can be reached, and what waits on the device until it can. */
export interface ConnectionState {
  isOnline: boolean;
  /** Time of the last outcome; null before the first. */
  lastChecked: Date | null;
  /** Sales that wait on this device to be sent. */
  pendingSyncCount: number;
}

/** Watches for the whole run whether the store server answers. */
@Service()
export class ConnectionStatusService {
  private readonly probeUrl = absoluteApiUrl('/api/products');

  private readonly statusSubject = new BehaviorSubject<ConnectionState>({
    isOnline: true,
    lastChecked: null,
    pendingSyncCount: 0,
  });
  readonly status$ = this.statusSubject.asObservable();
  readonly status = toSignal(this.status$, { requireSync: true });

  constructor() {
    const probe = () => this.checkConnection();
    const timer = setInterval(probe, PROBE_EVERY_MS);
    addEventListener('online', probe);
    addEventListener('offline', probe);
    inject(DestroyRef).onDestroy(() => {
      clearInterval(timer);
      removeEventListener('online', probe);
      removeEventListener('offline', probe);
    });
    probe();
  }

  getCurrentStatus(): ConnectionState {
    return this.status();
  }

  /** At once, unless the server is known to be away. */
  whenOnline(): Observable<ConnectionState> {
    return this.status$.pipe(
      filter(({ isOnline }) => isOnline),
      take(1),
    );
  }

  /** Any answer is a sign of life, not only the one to a probe. */
  answered(): void {
    if (!this.status().isOnline) this.updateStatus(true);
  }

  /** One lost answer does not mean that the server is away; it is asked at once. */
  doubt(): void {
    this.checkConnection(DOUBT_PATIENCE_MS);
  }

  /** Asks the server for a sign of life. A refusal is one as well, what a gateway says is none. */
  checkConnection(patienceMs = PROBE_PATIENCE_MS): void {
    // Outside the HTTP client, so that an expired token signs nobody out from here.
    fetch(this.probeUrl, {
      method: 'HEAD',
      mode: 'cors',
      cache: 'no-store',
      signal: AbortSignal.timeout(patienceMs),
      headers: { 'Content-Type': 'application/json', ...bearerHeader() },
    }).then(
      ({ status, headers }) => {
        noteServerTime(headers.get('Date'));
        this.updateStatus(!isGatewayStatus(status));
      },
      () => this.updateStatus(false),
    );
  }

  updateStatus(isOnline: boolean): void {
    this.statusSubject.next({ ...this.statusSubject.value, isOnline, lastChecked: new Date() });
  }

  updatePendingSyncCount(pendingSyncCount: number): void {
    const state = this.statusSubject.value;
    if (state.pendingSyncCount !== pendingSyncCount) {
      this.statusSubject.next({ ...state, pendingSyncCount });
    }
  }
}

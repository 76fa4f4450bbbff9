import { DestroyRef, inject, Service } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { BehaviorSubject } from 'rxjs';

import { absoluteApiUrl } from '../run/run-settings';
import { bearerHeader } from '../session/session-store';

const PROBE_EVERY_MS = 15_000;
/** A server that takes calls and never answers is none to sell with. */
const PROBE_PATIENCE_MS = 10_000;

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

  /** Asks the server for a sign of life. Any answer is one, a refusal as well. */
  checkConnection(): void {
    // Outside the HTTP client, so that an expired token signs nobody out from here.
    fetch(this.probeUrl, {
      method: 'HEAD',
      mode: 'cors',
      cache: 'no-store',
      signal: AbortSignal.timeout(PROBE_PATIENCE_MS),
      headers: { 'Content-Type': 'application/json', ...bearerHeader() },
    }).then(
      () => this.updateStatus(true),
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

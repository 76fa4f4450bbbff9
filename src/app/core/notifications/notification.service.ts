import { DestroyRef, inject, Service } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import {
  BehaviorSubject,
  catchError,
  EMPTY,
  filter,
  map,
  type Observable,
  type Subscription,
  switchMap,
  timer,
} from 'rxjs';

import type { NotificationSummary } from '../records/dashboard';
import { ApiService } from '../server/api.service';

/** "info" done, "warning" done with a caveat, "critical" failed. */
export type ToastVariant = 'info' | 'warning' | 'critical';

export interface ToastMessage {
  message: string;
  variant: ToastVariant;
}

const SUMMARY_POLL_MS = 300_000;
const TOAST_MS = 5_000;

/** Stock and expiry alerts of the bell, and the one short message that any screen may show. */
@Service()
export class NotificationService {
  private readonly api = inject(ApiService);

  private readonly summarySubject = new BehaviorSubject<NotificationSummary | null>(null);
  readonly summary$ = this.summarySubject.asObservable();
  readonly summary = toSignal(this.summary$, { requireSync: true });

  /** Everything that is counted, not only the alerts that the summary lists. */
  readonly unreadCount$ = this.summary$.pipe(map(countAlerts));
  readonly unreadCount = toSignal(this.unreadCount$, { requireSync: true });

  private readonly toastSubject = new BehaviorSubject<ToastMessage | null>(null);
  readonly toast$ = this.toastSubject.asObservable();
  readonly toast = toSignal(this.toast$, { requireSync: true });

  private poll: Subscription | null = null;
  private toastTimer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.stopPolling();
      this.dismissToast();
    });
  }

  /** From sign-in to sign-out. */
  startPolling(): void {
    this.stopPolling();
    this.poll = timer(0, SUMMARY_POLL_MS)
      .pipe(switchMap(() => this.fetchSummary()))
      .subscribe((summary) => this.summarySubject.next(summary));
  }

  stopPolling(): void {
    this.poll?.unsubscribe();
    this.poll = null;
  }

  /** Right away, after something that changes the alerts. */
  refreshSummary(): void {
    this.fetchSummary().subscribe((summary) => this.summarySubject.next(summary));
  }

  /** Shows a translated text; it replaces the one on show. */
  showToast(message: string, variant: ToastVariant = 'warning', durationMs = TOAST_MS): void {
    clearTimeout(this.toastTimer);
    this.toastSubject.next({ message, variant });
    this.toastTimer = setTimeout(() => this.dismissToast(), durationMs);
  }

  dismissToast(): void {
    clearTimeout(this.toastTimer);
    this.toastSubject.next(null);
  }

  /** Without an answer the last summary stays on show. */
  private fetchSummary(): Observable<NotificationSummary> {
    return this.api.get<NotificationSummary | null>('/notifications/summary').pipe(
      filter((reply) => reply !== null),
      map((reply) => ({ ...reply, recentAlerts: reply.recentAlerts ?? [] })),
      catchError(() => EMPTY),
    );
  }
}

function countAlerts(summary: NotificationSummary | null): number {
  if (!summary) return 0;
  return summary.expiredBatchesCount + summary.criticalBatchesCount + summary.outOfStockCount;
}

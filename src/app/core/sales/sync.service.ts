import type { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  combineLatest,
  concatMap,
  distinctUntilChanged,
  filter,
  firstValueFrom,
  fromEvent,
  map,
} from 'rxjs';

import { fillText } from '../i18n/fill-text';
import { TranslationService } from '../i18n/translation.service';
import { askYesNo } from '../run/ask-yes-no';
import { errorText } from '../server/error-text';
import { NotificationService } from '../notifications/notification.service';
import { currentApiBaseUrl } from '../run/run-settings';
import { ApiService } from '../server/api.service';
import { ConnectionStatusService } from '../server/connection-status.service';
import { AuthService } from '../session/auth.service';
import { OfflineStorageService, PENDING_SALES_KEY } from './offline-storage.service';
import { postSale } from './sale-posting';

const REFUSAL_NOTICE_MS = 15_000;

export interface SyncResult {
  success: number;
  failed: number;
}

/**
 * Sends the sales that wait on this device as soon as somebody is signed in and the store server
 * answers: at the start, after a sign-in, and whenever the connection returns.
 */
@Service()
export class SyncService {
  private readonly storage = inject(OfflineStorageService);
  private readonly connection = inject(ConnectionStatusService);
  private readonly api = inject(ApiService);
  private readonly notifications = inject(NotificationService);
  private readonly texts = inject(TranslationService);

  private syncing = false;
  private hasAskedForAddress = false;

  constructor() {
    this.updatePendingCount();

    fromEvent<StorageEvent>(window, 'storage')
      .pipe(
        // Without a key everything was cleared.
        filter(({ key }) => key === PENDING_SALES_KEY || key === null),
        takeUntilDestroyed(),
      )
      .subscribe(({ newValue }) => {
        this.storage.restoreOverwritten(newValue);
        this.updatePendingCount();
      });

    combineLatest([this.connection.status$, inject(AuthService).currentUser$])
      .pipe(
        map(([{ isOnline }, user]) => isOnline && user !== null),
        distinctUntilChanged(),
        filter((canSend) => canSend),
        // What was queued during a replay is sent by the next.
        concatMap(() => this.syncPendingSales()),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  async syncPendingSales(): Promise<SyncResult> {
    if (this.syncing) return { success: 0, failed: 0 };
    this.syncing = true;
    try {
      return await onOnePageAtATime(() => this.replay());
    } finally {
      this.syncing = false;
    }
  }

  async manualSync(): Promise<SyncResult> {
    if (!this.connection.getCurrentStatus().isOnline) throw new Error('Backend is not reachable');
    return this.syncPendingSales();
  }

  updatePendingCount(): void {
    this.connection.updatePendingSyncCount(this.storage.getPendingCount());
  }

  /**
   * One sale after the other: the server refuses sales of the same product that reach it together.
   * What fails stays queued and holds up nobody.
   */
  private async replay(): Promise<SyncResult> {
    const here = currentApiBaseUrl();
    this.askForAddress(here);
    const sales = this.storage.getUnsyncedSales().filter(({ server = here }) => server === here);
    const failures: HttpErrorResponse[] = [];
    for (const { id, saleData } of sales) {
      try {
        const sale = await firstValueFrom(postSale(this.api, id, saleData));
        this.storage.markAsSynced(id, sale.id);
      } catch (failure) {
        console.error('Failed to sync sale:', id, failure);
        failures.push(failure as HttpErrorResponse);
      }
      this.updatePendingCount();
    }
    this.updatePendingCount();
    this.reportRefusals(failures);
    return { success: sales.length - failures.length, failed: failures.length };
  }

  /** Another address may be another shop, or the same one behind a new router. Only people know. */
  private askForAddress(here: string): void {
    const elsewhere = this.storage
      .getUnsyncedSales()
      .filter(({ server = here }) => server !== here);
    if (this.hasAskedForAddress || elsewhere.length === 0) return;
    this.hasAskedForAddress = true;
    const question = this.texts.instant('offlineSalesElsewhere');
    if (askYesNo(fillText(question, { count: elsewhere.length }))) this.storage.sendAllTo(here);
  }

  /** The till took these sales, so somebody has to see to them; they wait until then. */
  private reportRefusals(failures: HttpErrorResponse[]): void {
    // A lost connection and an expired sign-in mend themselves.
    const refusals = failures.filter(({ status }) => status !== 0 && status !== 401);
    if (!refusals.length) return;
    const message = fillText(this.texts.instant('offlineSalesRefused'), {
      count: refusals.length,
      reason: errorText(refusals[0], this.texts.instant('failedToCreateSale')),
    });
    this.notifications.showToast(message, 'critical', REFUSAL_NOTICE_MS);
  }
}

/** Pages without locks (insecure addresses, old devices) rely on the server to know a sale again. */
async function onOnePageAtATime<T>(work: () => Promise<T>): Promise<T> {
  return navigator.locks ? navigator.locks.request(PENDING_SALES_KEY, work) : work();
}

import type { HttpErrorResponse } from '@angular/common/http';
import { DestroyRef, inject, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { combineLatest, distinctUntilChanged, filter, firstValueFrom, fromEvent, map } from 'rxjs';

import { fillText } from '../i18n/fill-text';
import { TranslationService } from '../i18n/translation.service';
import { askYesNo } from '../run/ask-yes-no';
import { parseJson } from '../text/json';
import { errorText } from '../server/error-text';
import { NotificationService } from '../notifications/notification.service';
import { currentApiBaseUrl } from '../run/run-settings';
import { ApiService } from '../server/api.service';
import { ConnectionStatusService } from '../server/connection-status.service';
import { isTrouble } from '../server/patience';
import { AuthService } from '../session/auth.service';
import { OfflineStorageService, PENDING_SALES_KEY, salesIn } from './offline-storage.service';
import { postSale, secondsSince } from './sale-posting';

const REFUSAL_NOTICE_MS = 15_000;

/** For a server that has trouble of its own. The pause doubles with each try. */
const FIRST_PAUSE_MS = 5000;
const LONGEST_PAUSE_MS = 300_000;
/** After so many tries, a good half minute, it is no longer just starting. */
const TRIES_UNTIL_NOTICE = 4;

export interface SyncResult {
  success: number;
  failed: number;
}

/**
 * Sends the sales that wait on this device as soon as somebody is signed in and the store server
 * answers: at the start, after a sign-in, whenever the connection returns, and when another page has
 * left some behind.
 */
@Service()
export class SyncService {
  private readonly storage = inject(OfflineStorageService);
  private readonly connection = inject(ConnectionStatusService);
  private readonly auth = inject(AuthService);
  private readonly api = inject(ApiService);
  private readonly notifications = inject(NotificationService);
  private readonly texts = inject(TranslationService);

  private syncing = false;
  /** Done when no replay is running. */
  private lastReplay = Promise.resolve();
  private hasAskedForAddress = false;
  /** In a row, for trouble of the server. */
  private failedTries = 0;
  private nextTry: ReturnType<typeof setTimeout> | undefined;
  /** Sales that somebody has been told of since the connection came. */
  private readonly reported = new Set<string>();

  constructor() {
    this.updatePendingCount();

    fromEvent<StorageEvent>(window, 'storage')
      .pipe(
        // Without a key everything was cleared.
        filter(({ key }) => key === PENDING_SALES_KEY || key === null),
        takeUntilDestroyed(),
      )
      .subscribe(({ oldValue, newValue }) => {
        this.storage.restoreOverwritten(newValue);
        this.updatePendingCount();
        // A page that is being closed leaves its last sale behind; one that sends only takes away.
        if (hasNewSale(oldValue, newValue)) void this.sendWhatWasLeft();
      });

    combineLatest([this.connection.status$, this.auth.currentUser$])
      .pipe(
        map(() => this.canSend()),
        distinctUntilChanged(),
        filter((canSend) => canSend),
        takeUntilDestroyed(),
      )
      .subscribe(() => {
        this.failedTries = 0;
        this.reported.clear();
        void this.syncPendingSales();
      });
    inject(DestroyRef).onDestroy(() => clearTimeout(this.nextTry));
  }

  private canSend(): boolean {
    return this.connection.getCurrentStatus().isOnline && this.auth.currentUserValue !== null;
  }

  async syncPendingSales(): Promise<SyncResult> {
    if (this.syncing) return { success: 0, failed: 0 };
    this.syncing = true;
    const result = onOnePageAtATime(() => this.replay()).finally(() => (this.syncing = false));
    this.lastReplay = result.then(
      () => undefined,
      () => undefined,
    );
    return result;
  }

  private async sendWhatWasLeft(): Promise<void> {
    await this.lastReplay;
    if (this.canSend()) await this.syncPendingSales();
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
   * What fails stays queued and holds up nobody; what is queued meanwhile goes along.
   */
  private async replay(): Promise<SyncResult> {
    const here = currentApiBaseUrl();
    this.askForAddress(here);
    const tried = new Set<string>();
    const failures = new Map<string, HttpErrorResponse>();
    const next = () =>
      this.storage
        .getUnsyncedSales()
        .find(({ id, server = here }) => server === here && !tried.has(id));
    for (let waiting = next(); waiting; waiting = next()) {
      const { id, saleData } = waiting;
      tried.add(id);
      try {
        const sale = await firstValueFrom(postSale(this.api, id, saleData, secondsSince(id)));
        this.storage.markAsSynced(id, sale.id);
      } catch (failure) {
        console.error('Failed to sync sale:', id, failure);
        failures.set(id, failure as HttpErrorResponse);
      }
      this.updatePendingCount();
    }
    this.updatePendingCount();
    clearTimeout(this.nextTry);
    this.nextTry = undefined;
    const isInTrouble = [...failures.values()].some(isTrouble);
    this.failedTries = isInTrouble ? this.failedTries + 1 : 0;
    if (isInTrouble) this.sendSoon();
    this.reportRefusals(failures);
    return { success: tried.size - failures.size, failed: failures.size };
  }

  /** For a server that counts as there and did not take a sale: nothing would tell when it does. */
  sendSoon(): void {
    const pause = Math.min(
      FIRST_PAUSE_MS * 2 ** Math.max(this.failedTries - 1, 0),
      LONGEST_PAUSE_MS,
    );
    this.nextTry ??= setTimeout(() => {
      this.nextTry = undefined;
      if (this.canSend()) void this.syncPendingSales();
    }, pause);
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
  private reportRefusals(failures: ReadonlyMap<string, HttpErrorResponse>): void {
    const refusals = [...failures].filter(([id, failure]) => {
      // A lost connection and an expired sign-in mend themselves, and so does a start.
      const needsSomebody = isTrouble(failure)
        ? this.failedTries >= TRIES_UNTIL_NOTICE && this.canSend()
        : failure.status !== 401;
      return needsSomebody && !this.reported.has(id);
    });
    if (!refusals.length) return;
    for (const [id] of refusals) this.reported.add(id);
    const message = fillText(this.texts.instant('offlineSalesRefused'), {
      count: refusals.length,
      reason: errorText(refusals[0]![1], this.texts.instant('failedToCreateSale')),
    });
    this.notifications.showToast(message, 'critical', REFUSAL_NOTICE_MS);
  }
}

/** Whether a queue has a sale that it did not have before. */
function hasNewSale(before: string | null, after: string | null): boolean {
  const known = new Set(salesIn(parseJson(before)).map(({ id }) => id));
  return salesIn(parseJson(after)).some(({ id, synced }) => !synced && !known.has(id));
}

/** Pages without locks (insecure addresses, old devices) rely on the server to know a sale again. */
async function onOnePageAtATime<T>(work: () => Promise<T>): Promise<T> {
  return navigator.locks ? navigator.locks.request(PENDING_SALES_KEY, work) : work();
}

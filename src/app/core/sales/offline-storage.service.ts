import { inject, Service } from '@angular/core';

import { TranslationService } from '../i18n/translation.service';
import { isRecord, parseJson } from '../text/json';
import { NotificationService } from '../notifications/notification.service';
import type { PendingSale, SaleRequest } from '../records/sales';
import { currentApiBaseUrl } from '../run/run-settings';
import { deviceStorage } from '../storage/device-storage';
import { lastingStorage } from '../storage/lasting-storage';
import { newSaleId } from './sale-posting';

export const PENDING_SALES_KEY = 'tavro_pending_sales';
const SYNCED_SALES_KEY = 'tavro_synced_sales';

/** Sent sales are only there to look something up; all of them would fill the device one day. */
const SYNCED_SALES_KEPT = 200;

const UNREADABLE_NOTICE_MS = 60_000;

/** The sales that wait on this device for the store server. All open pages share them. */
@Service()
export class OfflineStorageService {
  private readonly notifications = inject(NotificationService);
  private readonly texts = inject(TranslationService);

  /** What this page has added and not yet seen leave. */
  private readonly added = new Map<string, PendingSale>();

  /** Throws when the device cannot keep the sale. */
  savePendingSale(saleData: SaleRequest, id = newSaleId()): string {
    const sale: PendingSale = {
      id,
      saleData,
      createdAt: new Date().toISOString(),
      synced: false,
      server: currentApiBaseUrl(),
    };
    if (!this.append([sale])) throw new Error('This device cannot keep the sale.');
    this.added.set(id, sale);
    // Browsers clear what a page has stored when a device runs short, unless asked not to.
    navigator.storage?.persist?.().catch(() => undefined);
    return id;
  }

  getPendingSales(): PendingSale[] {
    return this.read() ?? [];
  }

  getUnsyncedSales(): PendingSale[] {
    return this.getPendingSales().filter((sale) => !sale.synced);
  }

  getPendingCount(): number {
    return this.getUnsyncedSales().length;
  }

  /** For a shop whose server has got another address. */
  sendAllTo(server: string): void {
    this.write(this.getPendingSales().map((sale) => ({ ...sale, server })));
  }

  markAsSynced(id: string, serverSaleId: number): void {
    const sale = this.getPendingSales().find((each) => each.id === id);
    if (!sale) return;
    const synced = [...this.getSyncedSales(), { ...sale, synced: true, serverSaleId }];
    deviceStorage.write(SYNCED_SALES_KEY, JSON.stringify(synced.slice(-SYNCED_SALES_KEPT)));
    this.removePendingSale(id);
  }

  /** Whoever removes a sale that was not sent gives it up. */
  removePendingSale(id: string): void {
    this.added.delete(id);
    const queue = this.getPendingSales();
    // Marked first: by that other pages tell a sale that has left from one that was overwritten.
    this.write(queue.map((sale) => (sale.id === id ? { ...sale, synced: true } : sale)));
    this.write(queue.filter((sale) => sale.id !== id && !sale.synced));
  }

  /**
   * Pages that write at the same moment overwrite each other's queue. Called with what another page
   * has written, it puts back the sales of this page that are missing there.
   */
  restoreOverwritten(written: string | null): void {
    const theirs = salesIn(parseJson(written));
    for (const { id, synced } of theirs) if (synced) this.added.delete(id);
    const known = new Set([...theirs, ...this.getPendingSales()].map(({ id }) => id));
    const missing = [...this.added.values()].filter(({ id }) => !known.has(id));
    if (missing.length) this.append(missing);
  }

  getSyncedSales(): PendingSale[] {
    return salesIn(parseJson(deviceStorage.read(SYNCED_SALES_KEY)));
  }

  clearSyncedSales(): void {
    deviceStorage.remove(SYNCED_SALES_KEY);
  }

  private append(sales: PendingSale[]): boolean {
    const queue = this.read();
    return queue !== null && this.write([...queue, ...sales]);
  }

  /** Null when the queue is unreadable and could not be set aside: nothing may be written over it. */
  private read(): PendingSale[] | null {
    const text = lastingStorage.read(PENDING_SALES_KEY);
    if (text === null) return [];
    const stored = parseJson(text);
    const sales = salesIn(stored);
    if (Array.isArray(stored) && stored.length === sales.length) return sales;

    console.error('[OfflineSales] The queue could not be read.');
    if (!deviceStorage.write(`${PENDING_SALES_KEY}_unreadable_${Date.now()}`, text)) return null;
    this.write(sales);
    this.notifications.showToast(
      this.texts.instant('offlineSalesUnreadable'),
      'critical',
      UNREADABLE_NOTICE_MS,
    );
    return sales;
  }

  private write(queue: PendingSale[]): boolean {
    const text = JSON.stringify(queue);
    if (lastingStorage.write(PENDING_SALES_KEY, text)) return true;
    // A sale that still has to be sent needs the room more than those that were.
    this.clearSyncedSales();
    return lastingStorage.write(PENDING_SALES_KEY, text);
  }
}

/** The sales in a stored queue; whatever else is there is left out. */
export function salesIn(stored: unknown): PendingSale[] {
  return Array.isArray(stored) ? stored.filter(isPendingSale) : [];
}

function isPendingSale(value: unknown): value is PendingSale {
  return isRecord(value) && typeof value['id'] === 'string' && isRecord(value['saleData']);
}

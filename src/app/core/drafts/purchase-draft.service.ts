import { Service } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { BehaviorSubject, distinctUntilChanged } from 'rxjs';

import {
  DRAFT_VERSION,
  isEmpty,
  isStale,
  parseStored,
  type PurchaseDraftContent,
  type PurchaseDraftSummary,
  summarise,
} from './purchase-draft';
import type { PurchaseDraft } from '../records/purchases';
import { lastingStorage } from '../storage/lasting-storage';

const STORAGE_KEY = 'tavro_purchase_draft_v1';

/** The one unfinished purchase, kept on the device while it is typed. */
@Service()
export class PurchaseDraftService {
  private readonly hasDraftSubject = new BehaviorSubject(this.has());
  readonly hasDraft$ = this.hasDraftSubject.pipe(distinctUntilChanged());
  readonly hasDraft = toSignal(this.hasDraft$, { requireSync: true });

  load(): PurchaseDraft | null {
    return parseStored(lastingStorage.read(STORAGE_KEY));
  }

  has(): boolean {
    return !isEmpty(this.load());
  }

  save(content: PurchaseDraftContent): void {
    if (isEmpty(content)) {
      this.clear();
      return;
    }
    const draft: PurchaseDraft = {
      ...content,
      version: DRAFT_VERSION,
      savedAt: new Date().toISOString(),
    };
    if (lastingStorage.write(STORAGE_KEY, JSON.stringify(draft))) this.hasDraftSubject.next(true);
  }

  clear(): void {
    lastingStorage.remove(STORAGE_KEY);
    this.hasDraftSubject.next(false);
  }

  /** Saved on an earlier day than today. */
  isStale(draft: PurchaseDraft | null): boolean {
    return isStale(draft, new Date());
  }

  summarise(draft: PurchaseDraft): PurchaseDraftSummary {
    return summarise(draft);
  }
}

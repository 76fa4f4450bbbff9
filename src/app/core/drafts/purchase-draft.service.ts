import { inject, Service } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { BehaviorSubject, distinctUntilChanged } from 'rxjs';

import {
  DRAFT_VERSION,
  type DraftKeys,
  isEmpty,
  isStale,
  parseStored,
  type PurchaseDraftContent,
  type PurchaseDraftSummary,
  summarise,
} from './purchase-draft';
import type { PurchaseDraft } from '../records/purchases';
import { keyAfter } from '../server/entry-keys';
import { LostEntries } from '../server/lost-entries';
import { lastingStorage } from '../storage/lasting-storage';

const STORAGE_KEY = 'tavro_purchase_draft_v1';
/** More than anybody leaves unfinished. The first one has the name that there was while it was the only one. */
const PLACES = Array.from({ length: 50 }, (_, at) =>
  at ? `${STORAGE_KEY}_${at + 1}` : STORAGE_KEY,
);

const draftAt = (place: string): PurchaseDraft | null => parseStored(lastingStorage.read(place));

/** Unfinished purchases, kept on the device while they are typed. Each has a place of its own. */
@Service()
export class PurchaseDraftService {
  private readonly hasDraftSubject = new BehaviorSubject(this.has());
  readonly hasDraft$ = this.hasDraftSubject.pipe(distinctUntilChanged());
  readonly hasDraft = toSignal(this.hasDraft$, { requireSync: true });

  constructor() {
    inject(LostEntries)
      .settled$.pipe(takeUntilDestroyed())
      .subscribe(({ key, isRecorded }) => (isRecorded ? this.clear(key) : this.renew(key)));
  }

  /** The one typed last comes first. */
  list(): PurchaseDraft[] {
    const drafts = PLACES.flatMap((place) => draftAt(place) ?? []);
    return drafts
      .filter((draft) => !isEmpty(draft))
      .sort((a, b) => (a.savedAt < b.savedAt ? 1 : -1));
  }

  has(): boolean {
    return PLACES.some((place) => !isEmpty(draftAt(place)));
  }

  /** `before` is the key that the same entry was kept under until now. */
  save(content: PurchaseDraftContent, keys: DraftKeys, before = keys.entryKey): void {
    if (isEmpty(content)) {
      this.clear(before);
      return;
    }
    const draft: PurchaseDraft = {
      ...content,
      ...keys,
      version: DRAFT_VERSION,
      savedAt: new Date().toISOString(),
    };
    const place = this.placeOf(before) ?? PLACES.find((each) => !draftAt(each));
    if (place && lastingStorage.write(place, JSON.stringify(draft))) {
      this.hasDraftSubject.next(true);
    }
  }

  clear(entryKey: string): void {
    const place = this.placeOf(entryKey);
    if (place) lastingStorage.remove(place);
    this.hasDraftSubject.next(this.has());
  }

  /** It was sent and never arrived, and its key is spent. */
  private renew(entryKey: string): void {
    const place = this.placeOf(entryKey);
    if (!place) return;
    const draft = { ...draftAt(place), entryKey: keyAfter(entryKey), isSent: false };
    lastingStorage.write(place, JSON.stringify(draft));
  }

  private placeOf(entryKey: string): string | undefined {
    return PLACES.find((place) => draftAt(place)?.entryKey === entryKey);
  }

  /** Saved on an earlier day than today. */
  isStale(draft: PurchaseDraft | null): boolean {
    return isStale(draft, new Date());
  }

  summarise(draft: PurchaseDraft): PurchaseDraftSummary {
    return summarise(draft);
  }
}

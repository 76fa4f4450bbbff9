import { computed, type Signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { debounceTime, skip } from 'rxjs';

import { isEmpty } from '../../../core/drafts/purchase-draft';
import type { PurchaseDraftService } from '../../../core/drafts/purchase-draft.service';
import type { PurchaseDraft, PurchaseDraftLine } from '../../../core/records/purchases';
import { EntryKeys } from '../../../core/server/entry-keys';

type Content = Omit<PurchaseDraft, 'version' | 'savedAt' | 'entryKey'>;

const TYPED_MS = 400;

/** The fields of a line that are kept. */
export const draftLine = (line: PurchaseDraftLine): PurchaseDraftLine => ({
  productId: line.productId ?? null,
  quantity: line.quantity ?? null,
  costPerItem: line.costPerItem ?? null,
  packagingId: line.packagingId ?? null,
  sellingPriceOverride: line.sellingPriceOverride ?? null,
  expiryDate: line.expiryDate || null,
});

/** What makes it this purchase and no other; how it is paid is decided anew each time. */
const entryText = ({ supplierId, items, purchaseDate, ...content }: Content): string => {
  const { discountType, discountValue, extraCosts, currencyMode } = content;
  return JSON.stringify([
    supplierId,
    items,
    purchaseDate,
    discountType,
    discountValue,
    extraCosts,
    currencyMode,
  ]);
};

/** Keeps a new purchase on the device while it is typed, and the key under which it was sent. */
export class PurchaseDraftKeeper {
  private readonly entry = computed(() => entryText(this.content()));
  private sent: { key: string; entry: string } | null = null;
  /** Only what this screen has put there may be emptied by it. */
  private ownsDraft = false;
  private isPaused = false;

  constructor(
    private readonly content: Signal<Content>,
    extraCosts: Signal<unknown>,
    private readonly drafts: PurchaseDraftService,
  ) {
    toObservable(content)
      .pipe(skip(1), debounceTime(TYPED_MS), takeUntilDestroyed())
      .subscribe(() => this.saveDraft());
    toObservable(extraCosts)
      .pipe(skip(1), takeUntilDestroyed())
      .subscribe(() => this.saveDraft());
  }

  /** While a posted purchase is corrected, a draft waits for the goods, or all is booked. */
  pause(isPaused = true): void {
    this.isPaused = isPaused;
  }

  saveDraft(): void {
    const content = this.content();
    if (this.isPaused || (isEmpty(content) && !this.ownsDraft)) return;
    this.ownsDraft = true;
    const isSent = this.sent?.entry === this.entry();
    this.drafts.save({ ...content, ...(isSent && { entryKey: this.sent!.key }) });
  }

  /** The draft is on the screen by now. */
  restored({ entryKey }: PurchaseDraft): void {
    this.ownsDraft = true;
    this.sent = entryKey ? { key: entryKey, entry: this.entry() } : null;
    this.pause(false);
  }

  /** The key to send the entry with; the same for as long as it is the same. */
  keyForSending(): string {
    const entry = this.entry();
    if (this.sent?.entry !== entry) this.sent = { key: new EntryKeys().keyOf(entry), entry };
    // At once: the power may go before the answer comes.
    this.saveDraft();
    return this.sent.key;
  }

  /** What was sent under this key is booked. True when it is still what stands on the screen. */
  recorded(key: string): boolean {
    if (this.drafts.load()?.entryKey === key) this.drafts.clear();
    return this.sent?.key === key && this.sent.entry === this.entry();
  }
}

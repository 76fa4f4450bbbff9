import { computed, type Signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { debounceTime, skip } from 'rxjs';

import { isEmpty, type PurchaseDraftContent } from '../../../core/drafts/purchase-draft';
import type { PurchaseDraftService } from '../../../core/drafts/purchase-draft.service';
import type { PurchaseDraft, PurchaseDraftLine } from '../../../core/records/purchases';
import { EntryKeys } from '../../../core/server/entry-keys';
import type { PurchaseSaving } from './purchase-saving';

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
const entryText = ({
  supplierId,
  items,
  purchaseDate,
  ...content
}: PurchaseDraftContent): string => {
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

const newKey = (): string => new EntryKeys().keyOf();

/** Keeps a new purchase on the device while it is typed, and the key under which it is sent. */
export class PurchaseDraftKeeper {
  private readonly entry = computed(() => entryText(this.content()));
  /** For what has not been sent. It goes along with the draft, so that two windows send it once. */
  private key = newKey();
  private sent: { key: string; entry: string } | null = null;
  /** The key that the device keeps it under; only what this screen has put there may be emptied by it. */
  private keptAs: string | null = null;
  private isPaused = false;

  constructor(
    private readonly content: Signal<PurchaseDraftContent>,
    extraCosts: Signal<unknown>,
    private readonly drafts: PurchaseDraftService,
    private readonly saving: Pick<PurchaseSaving, 'unanswered' | 'resume'>,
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

  private isSent(): boolean {
    return this.sent?.entry === this.entry();
  }

  saveDraft(): void {
    const content = this.content();
    if (this.isPaused || (isEmpty(content) && !this.keptAs)) return;
    const isSent = this.isSent();
    const entryKey = isSent ? this.sent!.key : this.key;
    const unanswered = this.saving.unanswered().filter((key) => key !== entryKey);
    this.drafts.save(content, { entryKey, isSent, unanswered }, this.keptAs ?? entryKey);
    this.keptAs = entryKey;
  }

  /** The draft is on the screen by now. */
  restored({ entryKey, isSent, unanswered }: PurchaseDraft): void {
    this.keptAs = entryKey;
    // It goes out only once all before it are settled.
    this.saving.resume(isSent && !unanswered.length ? [entryKey] : unanswered);
    if (isSent) this.sent = { key: entryKey, entry: this.entry() };
    else this.key = entryKey;
    this.pause(false);
  }

  /** The key to send the entry with; the same for as long as it is the same. */
  keyForSending(): string {
    if (!this.isSent()) {
      this.sent = { key: this.key, entry: this.entry() };
      // What is changed from now on is another entry.
      this.key = newKey();
    }
    // At once: the power may go before the answer comes.
    this.saveDraft();
    return this.sent!.key;
  }

  /** What was sent under this key is booked. True when it is still what stands on the screen. */
  recorded(key: string): boolean {
    this.drafts.clear(key);
    return this.sent?.key === key && this.isSent();
  }
}

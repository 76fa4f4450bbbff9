import { computed, DestroyRef, inject, signal } from '@angular/core';
import { AsyncSubject, defer, type Observable, switchMap, tap } from 'rxjs';

import type { TextKey } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import type { TranslationService } from '../../../core/i18n/translation.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { Purchase, PurchaseEditIssue } from '../../../core/records/purchases';
import { ApiService } from '../../../core/server/api.service';
import { EntryKeys } from '../../../core/server/entry-keys';
import { errorText } from '../../../core/server/error-text';
import { LostEntries, type SentEntry } from '../../../core/server/lost-entries';
import { isUnanswered, withPatience } from '../../../core/server/patience';
import { FormSaving } from '../../../ui/form/form-saving';

const PURCHASE_EDIT_ISSUE_KEYS: Record<PurchaseEditIssue['code'], TextKey> = {
  INSUFFICIENT_STOCK: 'purchaseEditIssueInsufficientStock',
  NO_STOCK_HISTORY: 'purchaseEditIssueNoStockHistory',
  STOCK_TOUCHED_SINCE: 'purchaseEditIssueStockTouchedSince',
};

/** It is long, and whoever misses it books the goods twice. */
const WARNING_MS = 15_000;

/** Sends a purchase. An answer that comes when nobody waits for it any more still counts. */
export class PurchaseSaving {
  private readonly saving = new FormSaving();
  readonly busy = this.saving.busy;
  /** One was booked after all that has been changed since: sent again, it is another. */
  private readonly warning = signal('');
  readonly error = computed(() => this.warning() || this.saving.error());
  readonly savedPurchase = signal<Purchase | null>(null);
  isLeft = false;
  private readonly notifications = inject(NotificationService);
  private readonly api = inject(ApiService);
  private readonly lost = inject(LostEntries);
  /** Keys of new purchases without an answer. They go along with the draft: it may be sent another day. */
  unanswered: string[] = [];

  constructor(private readonly texts: TranslationService) {
    inject(DestroyRef).onDestroy(() => (this.isLeft = true));
  }

  refuse(text: string): void {
    this.saving.refuse(text);
  }

  warnOfRecorded({ id }: Purchase): void {
    const text = fillText(this.texts.instant('purchaseRecordedBeforeChange'), { id });
    if (this.isLeft) this.notifications.showToast(text, 'warning', WARNING_MS);
    else this.warning.set(text);
  }

  closeError(): void {
    this.warning.set('');
    this.saving.refuse('');
  }

  /** `key` is for a new purchase; a correction can be sent twice without harm. */
  send(
    request: Observable<Purchase>,
    key: string | null,
    recorded: (saved: Purchase) => void,
  ): void {
    const reply = new AsyncSubject<Purchase>();
    const sent = key === null ? request : this.sendNew(request, key);
    // Apart from who waits for it: giving up would abort what may be booked by now.
    const waiting = defer(() => {
      sent.subscribe(reply);
      return reply;
    });
    reply.subscribe({ next: recorded, error: () => undefined });
    this.saving.send(withPatience(waiting), (error) => this.refusalText(error));
  }

  /** Before another purchase takes the place of those without an answer, the store is asked about them. */
  private sendNew(request: Observable<Purchase>, key: string): Observable<Purchase> {
    const before = this.unanswered
      .filter((other) => other !== key)
      .map((other): SentEntry => {
        const settle = () => this.api.settleEntry(other);
        return { key: other, path: '/purchases', state: 'lost', settle };
      });
    this.forget([key]);
    this.unanswered.push(key);
    const answered = () => this.forget([key]);
    const sent = new EntryKeys(() => key)
      .once(request)
      .pipe(tap({ next: answered, error: (failure) => isUnanswered(failure) || answered() }));
    if (before.length === 0) return sent;
    const settled = () => this.forget(before.map((entry) => entry.key));
    return this.lost.settle(before).pipe(
      tap({
        next: settled,
        // Told that one is recorded, people may still want the other as well.
        error: () => before.some(({ state }) => state === 'lost') || settled(),
      }),
      switchMap(() => sent),
    );
  }

  private forget(keys: string[]): void {
    this.unanswered = this.unanswered.filter((key) => !keys.includes(key));
  }

  private refusalText(failure: unknown): string {
    if (isUnanswered(failure)) return this.texts.instant('sendAgain');
    const { error } = failure as { error?: { code?: string; issues?: PurchaseEditIssue[] } | null };
    if (error?.code === 'PURCHASE_EDIT_REJECTED' && Array.isArray(error.issues)) {
      return error.issues.map((issue) => this.issueText(issue)).join(' ');
    }
    return errorText(failure, this.texts.instant('errorSavingPurchase'));
  }

  private issueText({ code, productName, message }: PurchaseEditIssue): string {
    const key: TextKey | undefined = PURCHASE_EDIT_ISSUE_KEYS[code];
    return key
      ? fillText(this.texts.instant(key), { product: productName ?? '' })
      : (message ?? '');
  }
}

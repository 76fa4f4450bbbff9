import { computed, inject, signal } from '@angular/core';
import { type Observable, tap } from 'rxjs';

import type { TextKey } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import type { TranslationService } from '../../../core/i18n/translation.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { Purchase, PurchaseEditIssue } from '../../../core/records/purchases';
import { ApiService } from '../../../core/server/api.service';
import { EntryKeys } from '../../../core/server/entry-keys';
import { errorText } from '../../../core/server/error-text';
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
  /** The key of the draft says whether it is the same purchase; how it is paid may differ. */
  private key = '';
  private readonly keys = new EntryKeys(
    () => this.key,
    () => this.key,
  );

  constructor(private readonly texts: TranslationService) {}

  /** The draft has been kept, with what is unanswered. */
  leave(): void {
    this.isLeft = true;
    this.keys.renew();
  }

  /** Keys of new purchases without an answer. They go along with the draft: it may be sent another day. */
  unanswered(): string[] {
    return this.keys.lostKeys();
  }

  resume(unanswered: string[]): void {
    this.keys.resume(unanswered, '/purchases', this.api);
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
    if (key !== null) this.key = key;
    const sent = withPatience(request).pipe(tap(recorded));
    this.saving.send(key === null ? sent : this.keys.once(sent), (error) =>
      this.refusalText(error),
    );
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

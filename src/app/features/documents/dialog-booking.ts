import { DestroyRef, inject, signal } from '@angular/core';
import type { Observable } from 'rxjs';

import { TranslationService } from '../../core/i18n/translation.service';
import { NotificationService } from '../../core/notifications/notification.service';
import { EntryKeys } from '../../core/server/entry-keys';
import { refusalText } from '../../core/server/error-text';
import { NewestReply } from '../../core/server/newest-reply';
import { isUnanswered, withPatience } from '../../core/server/patience';

/** What a dialog changes on the list page that it was opened from. */
export interface ListPage {
  reload(): void;
  /** Shows what went wrong in the page's banner. */
  report(error: string): void;
}

interface Booking {
  /** What a refusal without a text of the server's says, or makes that text. */
  failure: string | ((error: unknown) => string);
  saved: () => void;
  refused: (text: string, error: unknown) => void;
}

/**
 * Sends what a dialog over a list page has entered: one request at a time, each booked once. The request
 * outlives the dialog. Once that is closed, or open for another record, a success only reloads the list
 * and a refusal is told on the page.
 */
export class DialogBooking {
  private readonly busySignal = signal(false);
  readonly busy = this.busySignal.asReadonly();

  private readonly texts = inject(TranslationService);
  private readonly notifications = inject(NotificationService);
  private readonly openings = new NewestReply();
  private readonly keys = new EntryKeys();
  private isPageGone = false;
  /** After a refusal the list may show what is no longer so. */
  private isUncertain = false;
  /** Whether the dialog is still open for the record it was last opened for. */
  isOpen: () => boolean = () => false;

  constructor(private readonly page: ListPage) {
    inject(DestroyRef).onDestroy(() => {
      this.isPageGone = true;
      this.keys.renew();
    });
  }

  open(): void {
    this.isOpen = this.openings.next();
    this.keys.renew();
    this.busySignal.set(false);
    this.isUncertain = false;
  }

  close(): void {
    this.openings.end();
    this.keys.renew();
    if (this.isUncertain) this.page.reload();
    this.isUncertain = false;
  }

  send(request: Observable<unknown>, { failure, saved, refused }: Booking): void {
    if (this.busy()) return;
    this.busySignal.set(true);
    const { isOpen } = this;
    // Never unsubscribed: that would abort what may already be booked.
    this.keys.once(withPatience(request)).subscribe({
      next: () => {
        if (isOpen()) {
          this.busySignal.set(false);
          this.isUncertain = false;
          this.keys.renew();
          saved();
        }
        if (!this.isPageGone) this.page.reload();
      },
      error: (error: unknown) => {
        const isLost = isUnanswered(error);
        const text = refusalText(error, failure);
        if (isOpen() && !this.isPageGone) {
          this.busySignal.set(false);
          this.isUncertain = !isLost;
          refused(isLost ? this.texts.instant('sendAgain') : text, error);
        } else if (isLost) {
          // Not in the banner: what became of it is told next.
          this.notifications.showToast(this.texts.instant('maybeRecorded'), 'critical');
        } else {
          this.reportLate(text);
        }
      },
    });
  }

  private reportLate(text: string): void {
    if (this.isPageGone) this.notifications.showToast(text, 'critical');
    else this.page.report(text);
  }
}

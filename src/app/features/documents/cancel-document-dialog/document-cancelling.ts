import { inject, type Signal, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { AsyncSubject, catchError, EMPTY, forkJoin, type Observable, tap } from 'rxjs';

import { PaymentService } from '../../../core/data/payment.service';
import { isDifferentBusinessDay } from '../../../core/days/days';
import type { TextKey } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { Payment } from '../../../core/records/accounts';
import type { ApiError } from '../../../core/records/server';
import type { DateTime } from '../../../core/records/values';
import { changeFailure, errorText } from '../../../core/server/error-text';
import { CashBookSettingsService } from '../../../core/settings/cash-book-settings.service';
import { presentRecord } from '../../../core/server/present-record';
import { DialogBooking, type ListPage } from '../dialog-booking';

/** What the user decided in the dialog. */
export interface CancelAnswer {
  /** As typed; empty without one. */
  reason: string;
  /** Only when the dialog asked for the day and the document's own was chosen. */
  backdateToOriginal?: true;
}

/** How one kind of document is cancelled. */
export interface CancelRequests<Document> {
  cancel(document: Document, answer: CancelAnswer): Observable<unknown>;
  /** The payments that are tied to it: they stand in the way. */
  getPayments(document: Document): Observable<Payment[]>;
  failure: TextKey;
}

/**
 * Cancels a document of a list page as a whole, also one with payments that must be freed first.
 * Belongs to the page, which shows the dialog while there is a `document`.
 */
export class DocumentCancelling<Document extends { id: number }> {
  private readonly payments = inject(PaymentService);
  private readonly currency = inject(CurrencyService);
  private readonly texts = inject(TranslationService);
  /** Until they are known, and without them, calendar days count. */
  private readonly hours = toSignal(
    inject(CashBookSettingsService)
      .get()
      .pipe(catchError(() => EMPTY)),
  );

  private readonly documentSignal = signal<Document | null>(null);
  readonly document = this.documentSignal.asReadonly();
  /** The document's own date, when that was another business day than today. */
  readonly otherDay = signal<DateTime | null>(null);
  readonly error = signal('');
  readonly blockingPayments = signal<readonly Payment[]>([]);
  readonly unlinking = signal(false);
  private readonly booking: DialogBooking;
  readonly busy: Signal<boolean>;

  constructor(
    private readonly requests: CancelRequests<Document>,
    page: ListPage,
  ) {
    this.booking = new DialogBooking(page);
    this.busy = this.booking.busy;
  }

  open(document: Document, date: DateTime): void {
    const { openHour = null, businessDayStartHour = 0 } = this.hours() ?? {};
    const isOtherDay = isDifferentBusinessDay(date, new Date(), openHour, businessDayStartHour);
    this.booking.open();
    this.otherDay.set(isOtherDay ? date : null);
    this.error.set('');
    this.blockingPayments.set([]);
    this.unlinking.set(false);
    this.documentSignal.set(document);
  }

  close(): void {
    this.booking.close();
    this.documentSignal.set(null);
  }

  confirm(answer: CancelAnswer): void {
    if (this.busy()) return;
    this.blockingPayments.set([]);
    this.send(answer, (document) => this.loadBlockingPayments(document));
  }

  private send(answer: CancelAnswer, blocked: (document: Document) => void): void {
    const document = this.document();
    if (!document || this.busy()) return;
    this.error.set('');
    this.booking.send(this.requests.cancel(document, answer), {
      failure: (error) => this.refusalText(error),
      saved: () => this.close(),
      refused: (text, error) => {
        this.error.set(text);
        const present = presentRecord<Document>(error);
        if (present) this.documentSignal.set(present);
        if (linkedPaymentBlock(error)) blocked(document);
      },
    });
  }

  private refusalText(error: unknown): string {
    const block = linkedPaymentBlock(error);
    if (!block) return errorText(error, this.texts.instant(this.requests.failure));
    return fillText(this.texts.instant('cancelBlockedLinkedPayment'), {
      amount: this.currency.formatBase(block.amount),
    });
  }

  private loadBlockingPayments(document: Document): void {
    const { isOpen } = this.booking;
    this.requests.getPayments(document).subscribe({
      next: (payments) => {
        if (isOpen()) this.blockingPayments.set(payments);
      },
      // The refusal says what to do without them, too.
      error: () => undefined,
    });
  }

  /** Goods may have been sold meanwhile: payments are only freed while nothing else stands in the way. */
  unlinkAndRetry(answer: CancelAnswer): void {
    const payments = this.blockingPayments();
    if (!payments.length || this.unlinking()) return;
    this.send(answer, () => this.unlinkAll(payments, answer));
  }

  private unlinkAll(payments: readonly Payment[], answer: CancelAnswer): void {
    const { isOpen } = this.booking;
    this.unlinking.set(true);
    this.error.set('');
    forkJoin(payments.map((payment) => this.unlink(payment, isOpen))).subscribe({
      next: () => {
        if (!isOpen()) return;
        this.unlinking.set(false);
        this.confirm(answer);
      },
      error: (error: unknown) => {
        if (!isOpen()) return;
        this.unlinking.set(false);
        this.error.set(changeFailure(error, this.texts, 'unlinkPaymentFailed'));
      },
    });
  }

  /** Runs on when another one fails. A payment that is free leaves the list: it can't be freed twice. */
  private unlink(payment: Payment, isOpen: () => boolean): Observable<Payment> {
    const reply = new AsyncSubject<Payment>();
    const isFree = () => {
      if (!isOpen()) return;
      this.blockingPayments.update((payments) => payments.filter(({ id }) => id !== payment.id));
    };
    this.payments.unlink(payment.id).pipe(tap(isFree)).subscribe(reply);
    return reply;
  }
}

function linkedPaymentBlock(error: unknown): ApiError | null {
  const body = (error as { error?: ApiError | null } | null)?.error;
  return body?.code === 'LINKED_PAYMENT_BLOCK' ? body : null;
}

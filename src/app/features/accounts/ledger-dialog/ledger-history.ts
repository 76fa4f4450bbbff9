/*
 * Loads and keeps the payments and adjustments of the account and merges them into one list sorted
 * by time. Both lists are signals, so the merged list follows when a booking is put in front, a
 * record is replaced or everything is read again. It also remembers which receipts are unfolded
 * and detaches a payment from its invoice, after which the open invoices and the balance in its
 * own currency are read anew.
 */
import { computed, inject, Injectable, signal } from '@angular/core';
import { finalize, forkJoin } from 'rxjs';

import { TranslationService } from '../../../core/i18n/translation.service';
import { askYesNo } from '../../../core/run/ask-yes-no';
import type { BalanceAdjustment, Payment } from '../../../core/records/accounts';
import { errorText } from '../../../core/server/error-text';
import { NewestReply } from '../../../core/server/newest-reply';
import { PaymentService } from '../../../core/data/payment.service';
import { FormSaving } from '../../../ui/form/form-saving';
import { LedgerAccount } from './ledger-account';
import { LedgerInvoices } from './ledger-invoices';
import { LedgerRequests } from './ledger-requests';
import { groupPaymentsByReceipt, type PaymentReceiptGroup } from './receipt-groups';

export type LedgerHistoryItem =
  | ({ kind: 'payment'; date: string } & PaymentReceiptGroup)
  | { kind: 'adjustment'; date: string; adjustment: BalanceAdjustment };

/** Receipts and adjustments, newest first; of the same moment, receipts come first. */
export function historyOf(
  payments: readonly Payment[],
  adjustments: readonly BalanceAdjustment[],
): LedgerHistoryItem[] {
  const items: LedgerHistoryItem[] = [
    ...groupPaymentsByReceipt(payments).map((receipt) => ({
      kind: 'payment' as const,
      date: receipt.lead.paymentDate,
      ...receipt,
    })),
    ...adjustments.map((adjustment) => ({
      kind: 'adjustment' as const,
      date: adjustment.effectiveDate,
      adjustment,
    })),
  ];
  // A day without a time is read as its start in Greenwich.
  const instant = ({ date }: LedgerHistoryItem) => new Date(date).getTime();
  // The sort is stable, so at equal instants receipts keep their place before adjustments. An
  // adjustment dated with a bare day counts from 00:00 UTC and so stands below a receipt of 09:00
  // UTC that day.
  return items.sort((a, b) => instant(b) - instant(a));
}

/**
 * Tied means that the payment names a sale or a purchase.
 */
export const isTied = ({ saleId, purchaseId }: Payment): boolean => !!(saleId ?? purchaseId);

/** The payments and adjustments of the account. */
@Injectable()
export class LedgerHistory {
  private readonly account = inject(LedgerAccount);
  private readonly invoices = inject(LedgerInvoices);
  private readonly requests = inject(LedgerRequests);
  private readonly service = inject(PaymentService);
  private readonly texts = inject(TranslationService);

  /** In the server's order. */
  readonly payments = signal<readonly Payment[]>([]);
  readonly adjustments = signal<readonly BalanceAdjustment[]>([]);
  readonly loadingPayments = signal(false);
  readonly historyError = signal<string | null>(null);
  readonly historyItems = computed(() => historyOf(this.payments(), this.adjustments()));

  readonly expandedHistoryReceipts = signal<ReadonlySet<string>>(new Set());
  readonly unlinkingId = signal<number | null>(null);
  private readonly unlinking = new FormSaving({ inList: true });
  readonly unlinkError = this.unlinking.error;

  private readonly newest = new NewestReply();

  loadHistory(): void {
    // Each load makes the earlier ones outdated. A late reply or error of an older load is
    // dropped, and `loadingPayments` is left for the newest to clear.
    const isCurrent = this.newest.next();
    this.loadingPayments.set(true);
    this.historyError.set(null);
    // Both lists arrive together or not at all: if one request fails, the lists shown before stay
    // and only the error is set.
    forkJoin([this.requests.payments(), this.requests.adjustments()]).subscribe({
      next: ([payments, adjustments]) => {
        if (!isCurrent()) return;
        this.payments.set(payments);
        this.adjustments.set(adjustments);
        this.loadingPayments.set(false);
      },
      error: (error: unknown) => {
        if (!isCurrent()) return;
        this.loadingPayments.set(false);
        this.historyError.set(errorText(error, this.texts.instant('failedToLoadPayments')));
      },
    });
  }

  addPayment(payment: Payment): void {
    this.payments.update((payments) => [payment, ...payments]);
    // One record stands for a receipt that paid several invoices until its others are read.
    if (payment.paymentGroupId) this.loadHistory();
  }

  /** Where nothing was left to correct, the server answers with nothing. */
  addAdjustment(adjustment: BalanceAdjustment): void {
    // An amount of 0 is left out as well.
    if (adjustment.amount) this.adjustments.update((others) => [adjustment, ...others]);
  }

  replace(payment: Payment): void {
    // Keeps the order of the list; a payment that is not in it changes nothing.
    this.payments.update((payments) =>
      payments.map((other) => (other.id === payment.id ? payment : other)),
    );
  }

  isHistoryReceiptExpanded({ groupId }: PaymentReceiptGroup): boolean {
    return groupId !== null && this.expandedHistoryReceipts().has(groupId);
  }

  toggleHistoryReceipt({ groupId }: PaymentReceiptGroup): void {
    if (groupId === null) return;
    // A copy is changed, because a signal given the same set again would not notify its readers.
    // `delete` returns false when the id was not there, and then it is added.
    const expanded = new Set(this.expandedHistoryReceipts());
    if (!expanded.delete(groupId)) expanded.add(groupId);
    this.expandedHistoryReceipts.set(expanded);
  }

  /** The money stays on the account, but the invoice it paid is open again. */
  unlinkPayment(payment: Payment): void {
    // One unlinking at a time for the whole list: while an id is set, further presses end here
    // without a question.
    if (this.unlinkingId() !== null || !askYesNo(this.texts.instant('unlinkPaymentConfirm'))) {
      return;
    }
    this.unlinkingId.set(payment.id);
    // `finalize` frees the list after success and failure alike; without it a failed try would
    // block every later one.
    this.unlinking.send(
      this.service.unlink(payment.id).pipe(finalize(() => this.unlinkingId.set(null))),
      this.texts.instant('unlinkPaymentFailed'),
      (reply) => {
        this.replace(reply);
        this.invoices.loadUnpaidInvoices();
        // Free, it counts in its own currency, and no longer in that of the invoice.
        this.account.refreshNativeBalance();
      },
    );
  }
}

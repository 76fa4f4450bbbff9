/*
 * Turns the entries of an account's history into what the template shows. `LedgerHistory` holds
 * the entries, which are payments or adjustments, and the methods here give them keys, labels,
 * notes and amounts. They only read the entry they are given, so they can be called on every
 * render. Cancelling and papers are left to their own services.
 */
import { Component, inject } from '@angular/core';
import { LucideBan, LucideChevronDown, LucideReceiptText, LucideUnlink } from '@lucide/angular';

import { dateText } from '../../../../core/days/days';
import type { TextKey } from '../../../../core/i18n/dictionary';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import type { AdjustmentType, BalanceAdjustment, Payment } from '../../../../core/records/accounts';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { MoneyInPipe } from '../../../../ui/pipes/money.pipes';
import { StateComponent } from '../../../../ui/state/state.component';
import { systemNoteKey } from '../../system-notes';
import { LedgerCancel } from '../ledger-cancel';
import { isTied, LedgerHistory, type LedgerHistoryItem } from '../ledger-history';
import { RAISES } from '../ledger-money';
import { LedgerPapers } from '../ledger-papers';
import { LedgerParty } from '../ledger-party';

/**
 * The `Record` type makes the compiler ask for a label whenever an adjustment type is added. It
 * cannot vouch for what the server sends, hence the fallback in `adjustmentTypeLabel`.
 */
const TYPE_LABELS: Readonly<Record<AdjustmentType, TextKey>> = {
  OPENING_BALANCE: 'adjustmentOpeningBalance',
  CREDIT_MEMO: 'adjustmentCreditMemo',
  DEBIT_MEMO: 'adjustmentDebitMemo',
  CORRECTION: 'adjustmentCorrection',
  FX_DIFFERENCE: 'adjustmentTypeFxDifference',
  SALE_CANCEL_CREDIT: 'adjustmentSaleCancelCredit',
  OVERPAYMENT_CREDIT: 'adjustmentOverpaymentCredit',
};

/** The account's receipts and corrections, newest first. */
@Component({
  selector: 'app-history-view',
  imports: [
    AmountComponent,
    BannerComponent,
    LucideBan,
    LucideChevronDown,
    LucideReceiptText,
    LucideUnlink,
    MoneyInPipe,
    StateComponent,
  ],
  templateUrl: './history-view.component.html',
  styleUrls: ['../ledger.css', './history-view.component.css'],
})
export class HistoryViewComponent {
  protected readonly texts = inject(TranslationService);
  protected readonly history = inject(LedgerHistory);
  protected readonly cancelling = inject(LedgerCancel);
  protected readonly papers = inject(LedgerPapers);
  private readonly currency = inject(CurrencyService);
  private readonly party = inject(LedgerParty);

  /**
   * A template reaches only members of its class, so the imported functions are handed on as
   * fields.
   */
  protected readonly dateText = dateText;
  protected readonly isTied = isTied;

  /**
   * Gives each entry a stable key. Payments of one group go by the group's id; one without a group
   * goes by its lead payment. The prefixes keep the two kinds apart: payment 12 is "p12" and
   * adjustment 12 is "a12", where a bare 12 would clash.
   */
  protected keyOf(item: LedgerHistoryItem): string {
    return item.kind === 'payment'
      ? (item.groupId ?? `p${item.lead.id}`)
      : `a${item.adjustment.id}`;
  }

  /** "Linked to Sale" or "Linked to Purchase", and the number. */
  protected invoiceOf(payment: Payment): { label: TextKey; piece: TextKey; id: number } | null {
    // The sale is looked at first, so it wins should both ids be set. An id of 0 counts as none,
    // and without either id the result is null.
    if (payment.saleId) return { label: 'linkedToSale', piece: 'invoice', id: payment.saleId };
    if (!payment.purchaseId) return null;
    return { label: 'linkedToPurchase', piece: 'purchase', id: payment.purchaseId };
  }

  /**
   * Which direction raises a balance depends on the kind of account, so a fixed comparison with
   * one direction would be wrong for the other kind.
   */
  protected raisesDebt({ direction }: BalanceAdjustment): boolean {
    return direction === RAISES[this.party.kind()];
  }

  /** A type that this version does not know yet is a charge. */
  protected adjustmentTypeLabel({ type }: BalanceAdjustment): string {
    return this.texts.instant(TYPE_LABELS[type] ?? 'adjustmentDebitMemo');
  }

  /**
   * A note that `systemNoteKey` recognises is shown in the current language, any other as it was
   * written. A missing note becomes an empty string.
   */
  protected noteOf({ note }: BalanceAdjustment): string {
    const key = systemNoteKey(note);
    return key ? this.texts.instant(key) : (note ?? '');
  }

  /**
   * Prefers the amount in the currency of the booking, and needs both the amount and its currency
   * for that; a display amount of 0 still counts. With a base amount of 10 and a display amount of
   * 9, it shows 9 in that currency; without the currency, it shows 10 in base.
   */
  protected adjustmentHistoryAmount(adjustment: BalanceAdjustment): string {
    const { amount, displayAmount, currencyMode } = adjustment;
    return displayAmount != null && currencyMode
      ? this.currency.formatInCurrency(displayAmount, currencyMode)
      : this.currency.formatBase(amount);
  }
}

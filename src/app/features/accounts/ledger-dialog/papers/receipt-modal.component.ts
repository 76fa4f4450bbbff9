/*
 * Shows one payment as a receipt and, on demand, builds a separate page for the printer. The
 * computed values follow the payment input, and printing reads the same ones, so label, amount and
 * cancelled mark are worked out in one place. Closing is left to the parent through the closed
 * output.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { Printer } from 'lucide';

import { dateText } from '../../../../core/days/days';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import type { Payment } from '../../../../core/records/accounts';
import { businessLines, paymentReceiptPage } from '../../../../printing/payment-receipt';
import { printWindow } from '../../../../printing/print-window';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { LedgerPapers } from '../ledger-papers';
import { LedgerParty } from '../ledger-party';

/** The receipt for one payment, to look at and to print. */
@Component({
  selector: 'app-receipt-modal',
  imports: [AmountComponent, DialogComponent, IconDirective],
  templateUrl: './receipt-modal.component.html',
  styleUrl: './receipt-modal.component.css',
})
export class ReceiptModalComponent {
  protected readonly icons = { printer: Printer };

  readonly payment = input.required<Payment>();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly party = inject(LedgerParty);
  protected readonly papers = inject(LedgerPapers);
  private readonly currency = inject(CurrencyService);

  /**
   * Imported functions are out of a template's reach, so they are exposed as members.
   */
  protected readonly dateText = dateText;
  protected readonly businessLines = businessLines;
  /**
   * Fixed text that does not go through the translations, so it stays the same in each language.
   */
  protected readonly footer = 'Tavro sales management';
  protected readonly partyLabel = computed(() =>
    this.texts.instant(this.party.pick('client', 'supplier')),
  );
  /**
   * The amount is shown in the currency stored with the payment, not the one the application
   * displays now. A payment of 120 with currencyMode USD is formatted as 120 in USD; if the mode
   * is missing or empty, the base currency is used. Only the code is chosen here, the number is
   * passed on as it is.
   */
  protected readonly amount = computed(() => {
    const { totalAmount, currencyMode } = this.payment();
    const code = currencyMode || this.currency.getBaseCurrency();
    return this.currency.formatInCurrency(totalAmount, code);
  });

  /**
   * A cancelled payment can still be printed; the page then carries the cancelled mark, where
   * others get null.
   */
  protected readonly isCancelled = computed(() => this.payment().status === 'CANCELLED');

  protected printReceipt(): void {
    const { receiptNumber, paymentDate, notes } = this.payment();
    const { texts } = this;
    // The page is given finished texts: translation, dates and the amount are settled here. Its
    // direction is passed along explicitly, right to left for Arabic and left to right for other
    // languages. Notes are handed over as they are, even when empty.
    const page = paymentReceiptPage({
      business: this.papers.receiptBusinessInfo(),
      direction: texts.getCurrentLanguageValue() === 'ar' ? 'rtl' : 'ltr',
      heading: texts.instant('paymentReceipt'),
      receiptNumber,
      mark: this.isCancelled() ? texts.instant('cancelledStatus') : null,
      rows: [
        { label: texts.instant('date'), value: dateText(paymentDate, 'long') },
        { label: this.partyLabel(), value: this.party.input().partyName },
        { label: texts.instant('notes'), value: notes },
      ],
      amount: { label: texts.instant('amount'), value: this.amount() },
      footer: this.footer,
    });
    printWindow(page, { width: 520, height: 700, delayMs: 400 });
  }
}

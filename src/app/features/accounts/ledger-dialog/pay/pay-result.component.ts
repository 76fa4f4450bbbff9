/*
 * Shows how a typed payment would be spread: the invoices it settles, what goes to the account
 * without an invoice, what becomes credit, and the balance afterwards. All of it is read from the
 * preview in LedgerPayment, and nothing is saved from here. Parts of the preview that are empty or
 * 0 are left out, while the balance line stays as long as there is a preview.
 */
import { Component, computed, inject } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { LedgerAccount } from '../ledger-account';
import { LedgerPayment } from '../ledger-payment';
import { InvoiceTitleComponent } from '../parts/invoice-title.component';

/** What a general payment will settle, and what is owed afterwards. */
@Component({
  selector: 'app-pay-result',
  imports: [AmountComponent, InvoiceTitleComponent],
  template: `
    @if (payment.paymentAllocationPreview(); as plan) {
      @if (plan.rows.length > 0) {
        <h3>{{ texts.instant('paymentWillSettle') }}</h3>
        <ul class="rows rows--tight rows--plain">
          @for (row of plan.rows; track row.id) {
            <li>
              <span class="invoice">
                <b><app-invoice-title [invoiceId]="row.id" /></b>
                <span class="chip" [class]="row.fullyPaid ? 'tone-ok' : 'tone-warn'">
                  {{ texts.instant(row.fullyPaid ? 'fullyPaid' : 'partial') }}
                </span>
              </span>
              <app-amount class="num sum" [text]="currency.formatInMode(row.amount, true)" />
            </li>
          }
        </ul>
      }
      @if (plan.onAccount) {
        <p class="pair">
          <span>{{ texts.instant('unlinkedPayment') }}:</span>
          <app-amount [text]="currency.formatInMode(plan.onAccount, true)" />
        </p>
      }
      @if (plan.credit) {
        <p class="pair">
          <span>{{ texts.instant('paymentExcessBecomesCredit') }}:</span>
          <app-amount [text]="currency.formatInMode(plan.credit, true)" />
        </p>
      }
      <p class="after pair bottom">
        <span>{{ texts.instant('balanceAfterPayment') }}:</span>
        <b>
          <app-amount [text]="currency.formatInMode(balance().size, true)" />
          @if (balance().isCredit) {
            &ngsp;<span>({{ texts.instant(account.labelOf(-1)) }})</span>
          }
        </b>
      </p>
    }
  `,
  styleUrl: '../ledger.css',
  styles: `
    .invoice {
      display: flex;
      flex-wrap: wrap;
      gap: 2px 6px;
    }
  `,
})
export class PayResultComponent {
  protected readonly texts = inject(TranslationService);
  protected readonly currency = inject(CurrencyService);
  protected readonly account = inject(LedgerAccount);
  protected readonly payment = inject(LedgerPayment);

  /**
   * Splits the signed balance into a size and a side, since the template prints the amount without
   * a minus and adds the credit label in brackets.
   */
  protected readonly balance = computed(() => {
    // Without a preview the balance counts as 0; the template then draws nothing anyway.
    const balance = this.payment.paymentAllocationPreview()?.balanceAfterPayment ?? 0;
    // One sign decides both fields below, so the amount and the credit label cannot contradict
    // each other.
    const sign = this.currency.baseAmountSign(balance, this.currency.getModeValue());
    // A balance of -10 with sign -1 gives size 10 and `isCredit` true. With sign 0 the size is
    // exactly 0 and no credit label follows, even if the balance itself holds a tiny fraction.
    return { size: sign === 0 ? 0 : Math.abs(balance), isCredit: sign < 0 };
  });
}

/*
 * Backs the table of payment receipts with its filters, texts and cancelling. The search and both
 * days belong to the parent: the days are two-way models, so a change made here reaches whatever
 * the parent bound to them. Cancelling runs through a helper that calls back into the search, so
 * the list is read again once a cancellation ends, well or badly.
 */
import { Component, inject, input, model } from '@angular/core';
import { Ban, ChevronDown, Search } from 'lucide';

import { dateText } from '../../../core/days/days';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { Payment } from '../../../core/records/accounts';
import type { DateTime, Day } from '../../../core/records/values';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { DayRangeComponent } from '../../../ui/list/day-range/day-range.component';
import { ListFrameComponent } from '../../../ui/list/list-frame/list-frame.component';
import { BaseMoneyPipe, MoneyInPipe } from '../../../ui/pipes/money.pipes';
import { CancelPaymentDialogComponent } from '../cancel-payment-dialog/cancel-payment-dialog.component';
import { receiptGroupTrackKey } from '../ledger-dialog/receipt-groups';
import type { PaymentSearch } from './payment-search';
import { ReceiptCancelling } from './receipt-cancelling';

/** All money from clients and to suppliers, a row for each receipt. */
@Component({
  selector: 'app-payments-tab',
  imports: [
    AmountComponent,
    BaseMoneyPipe,
    CancelPaymentDialogComponent,
    DayRangeComponent,
    FieldComponent,
    IconDirective,
    ListFrameComponent,
    MoneyInPipe,
    TextDirective,
  ],
  templateUrl: './payments-tab.component.html',
  styleUrl: './payments.css',
})
export class PaymentsTabComponent {
  protected readonly icons = { ban: Ban, chevronDown: ChevronDown, search: Search };

  readonly search = input.required<PaymentSearch>();
  readonly from = model.required<Day | ''>();
  readonly to = model.required<Day | ''>();

  protected readonly texts = inject(TranslationService);
  /**
   * The input is read inside the callback, since a required input has no value yet while fields
   * are initialised. The helper calls inject() itself, so it must be created here, in an injection
   * context.
   */
  protected readonly cancelling = new ReceiptCancelling(() => this.search().reload());
  protected readonly trackKey = receiptGroupTrackKey;

  /**
   * Days and search are emptied before applyFilters, so that it runs once on the cleared values.
   */
  protected clearFilters(): void {
    this.from.set('');
    this.to.set('');
    this.search().clear();
    this.search().applyFilters();
  }

  protected formatDate(time: DateTime): string {
    return dateText(time, 'short');
  }

  /** What one record of a receipt paid. */
  protected target({ purchaseId, saleId }: Payment): { label: string; number: string } {
    // A purchase wins over a sale, and a record with neither counts as money on account. With
    // saleId 12 and no purchaseId the result is the invoice label and "#12".
    if (purchaseId) return { label: this.texts.instant('purchase'), number: `#${purchaseId}` };
    if (saleId) return { label: this.texts.instant('invoice'), number: `#${saleId}` };
    return { label: this.texts.instant('unlinkedPayment'), number: '' };
  }
}

/*
 * Groups the day's filtered payments by receipt for the table and adds them up by currency, money
 * in apart from money out. The groups, the rows and both totals are computed from the `day` input
 * and follow the signals they read there. Which receipts stand open is the only state kept here.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { ChevronDown } from 'lucide';

import { dateText } from '../../../core/days/days';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { Payment } from '../../../core/records/accounts';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { MoneyInPipe } from '../../../ui/pipes/money.pipes';
import {
  groupPaymentsByReceipt,
  receiptGroupTrackKey,
} from '../../accounts/ledger-dialog/receipt-groups';
import type { CashBookDay } from './cash-book-day';
import { DayPartComponent } from './day-part.component';
import { paymentsTotals } from './day-totals';

/** What clients paid and suppliers were paid that day, one row for each receipt. */
@Component({
  selector: 'app-day-payments',
  imports: [AmountComponent, DayPartComponent, IconDirective, MoneyInPipe],
  templateUrl: './day-payments.component.html',
  styleUrl: './day-table.css',
})
export class DayPaymentsComponent {
  protected readonly icons = { chevronDown: ChevronDown };

  readonly day = input.required<CashBookDay>();

  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);

  protected readonly paymentGroups = computed(() =>
    groupPaymentsByReceipt(this.day().filteredPayments()),
  );
  /**
   * Only the table's rows go through `shown`; the totals read the filtered payments themselves.
   */
  protected readonly rows = computed(() => this.day().shown(this.paymentGroups()));
  protected readonly paymentsInTotals = computed(() => this.totals('IN'));
  protected readonly paymentsOutTotals = computed(() => this.totals('OUT'));
  private readonly expandedReceipts = signal<ReadonlySet<string>>(new Set());

  protected readonly receiptGroupTrackKey = receiptGroupTrackKey;

  /**
   * A group without an id counts as closed, so it cannot be opened.
   */
  protected isReceiptExpanded(id: string | null): boolean {
    return !!id && this.expandedReceipts().has(id);
  }

  protected toggleReceipt(id: string): void {
    // A signal compares by identity: changing the old set in place and setting it again would not
    // update the view.
    const expanded = new Set(this.expandedReceipts());
    // `delete` tells whether the id was there, so an open receipt closes and a closed one opens.
    if (!expanded.delete(id)) expanded.add(id);
    this.expandedReceipts.set(expanded);
  }

  protected formatDate({ paymentDate }: Payment): string {
    return dateText(paymentDate, 'short');
  }

  /**
   * Cancelled payments don't count, and one without a currency counts in the base currency.
   */
  private totals(type: Payment['type']) {
    return paymentsTotals(this.day().filteredPayments(), type, this.money.getBaseCurrency());
  }
}

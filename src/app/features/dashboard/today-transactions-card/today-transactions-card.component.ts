/*
 * Shows the first few of the sales it is given, each with a label, its payment state and, where
 * allowed, a way to print the receipt. It doesn't sort, so whoever passes `sales` must put the
 * newest first. Label and printing depend on a sale's status and type, and the outcome of the
 * latest print decides which row carries an error.
 */
import { NgTemplateOutlet, SlicePipe } from '@angular/common';
import { Component, computed, inject, input, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { Printer, ReceiptText } from 'lucide';

import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { dateText } from '../../../core/days/days';
import { effectivePaymentStatus } from '../../../core/money/payment-status';
import type { Sale } from '../../../core/records/sales';
import { PermissionsService } from '../../../core/session/permissions.service';
import { ReceiptPrintService } from '../../../printing/receipt-print.service';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { PaymentChipComponent } from '../../../ui/payment-chip/payment-chip.component';
import { MoneyInPipe, MoneyOfPipe } from '../../../ui/pipes/money.pipes';
import { StateComponent } from '../../../ui/state/state.component';

const TODAY_TRANSACTIONS_LIMIT = 5;

/** The server may leave out the currency, meaning the base currency, and the lines. */
type ListedSale = Omit<Sale, 'currencyMode' | 'items'> & Partial<Sale>;

interface TransactionLabel {
  text: TextKey;
  /**
   * Empty for an ordinary sale.
   */
  tone: string;
}

/**
 * Holds statuses and types in one table. Values without an entry, such as `ACTIVE`, give undefined
 * and let the lookup go on.
 */
const labels: Partial<Record<string, TransactionLabel>> = {
  CANCELLED: { text: 'statusCancelled', tone: 'tone-bad' },
  RETURN: { text: 'typeReturn', tone: 'tone-warn' },
  REFUND: { text: 'typeRefund', tone: 'tone-info' },
};

/** The last sales and returns of the day, each in its own currency. */
@Component({
  selector: 'app-today-transactions-card',
  imports: [
    AmountComponent,
    IconDirective,
    MoneyInPipe,
    MoneyOfPipe,
    NgTemplateOutlet,
    PaymentChipComponent,
    RouterLink,
    SlicePipe,
    StateComponent,
  ],
  templateUrl: './today-transactions-card.component.html',
  styleUrl: './today-transactions-card.component.css',
  host: { class: 'card' },
})
export class TodayTransactionsCardComponent {
  protected readonly icons = { printer: Printer };

  readonly sales = input.required<readonly ListedSale[]>();

  protected readonly texts = inject(TranslationService);
  private readonly printing = inject(ReceiptPrintService);
  protected readonly showsAll = inject(PermissionsService).hasPermission('PAGE_TRANSACTIONS');
  protected readonly receipt = ReceiptText;

  protected readonly limit = TODAY_TRANSACTIONS_LIMIT;
  /** A long receipt is read on the page of all sales. */
  protected readonly thingsShown = 4;
  /**
   * Fewer than five sales are all shown. `sales` itself stays whole, so the header can say 5 / 6.
   */
  protected readonly shown = computed(() => this.sales().slice(0, TODAY_TRANSACTIONS_LIMIT));
  /**
   * Holds a single id, so at most one sale is marked at a time.
   */
  protected readonly printReceiptErrorSaleId = signal<number | null>(null);

  protected readonly timeOf = ({ saleDate }: ListedSale) => dateText(saleDate, 'dateTime', '-');
  protected readonly effectivePaymentStatus = effectivePaymentStatus;

  protected getTransactionLabel({ status, type }: ListedSale): TransactionLabel {
    // Status goes before type, so a cancelled return reads as cancelled. An active sale matches
    // neither and falls through to `typeSale`.
    return labels[status] ?? labels[type] ?? { text: 'typeSale', tone: '' };
  }

  protected canPrintReceipt({ type, status }: ListedSale): boolean {
    // Both are needed: a cancelled sale keeps the type `SALE`, and a return isn't one.
    return type === 'SALE' && status !== 'CANCELLED';
  }

  protected async printTransactionReceipt(sale: ListedSale): Promise<void> {
    const isPrinted = await this.printing.print(sale);
    // Set only after printing has ended. A success clears the mark even if it belonged to another
    // sale, and a failure moves it to this one.
    this.printReceiptErrorSaleId.set(isPrinted ? null : sale.id);
  }
}

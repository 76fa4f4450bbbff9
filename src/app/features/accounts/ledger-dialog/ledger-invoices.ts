import { inject, Injectable, signal } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { roundTo } from '../../../core/numbers/numbers';
import { errorText } from '../../../core/server/error-text';
import { NewestReply } from '../../../core/server/newest-reply';
import { LedgerAccount } from './ledger-account';
import {
  inCoins,
  inInvoiceCurrency,
  type LinkedInvoice,
  nativeRemainder,
  type UnpaidInvoiceRow,
} from './ledger-money';
import { LedgerRequests } from './ledger-requests';

/** The open invoices of the account, and the one that is being paid. */
@Injectable()
export class LedgerInvoices {
  private readonly account = inject(LedgerAccount);
  private readonly requests = inject(LedgerRequests);
  private readonly currency = inject(CurrencyService);
  private readonly texts = inject(TranslationService);

  /** Newest first. A failed load keeps the rows. */
  readonly unpaidInvoices = signal<readonly UnpaidInvoiceRow[]>([]);
  readonly loadingInvoices = signal(false);
  readonly unpaidInvoicesTruncated = signal(false);
  readonly invoicesError = signal<string | null>(null);

  readonly linkedSale = signal<LinkedInvoice | null>(null);
  /** Picked from the list and not passed by the page; it lasts until the user goes back there. */
  readonly pickedInvoiceToPay = signal(false);

  private readonly newest = new NewestReply();

  loadUnpaidInvoices(): void {
    const isCurrent = this.newest.next();
    this.loadingInvoices.set(true);
    this.invoicesError.set(null);
    this.requests.openInvoices().subscribe({
      next: ({ rows, truncated }) => {
        if (!isCurrent()) return;
        this.unpaidInvoices.set(rows);
        this.unpaidInvoicesTruncated.set(truncated);
        this.loadingInvoices.set(false);
        // The invoice in hand may have been paid or opened by others.
        const linkedRow = rows.find(({ id }) => id === this.linkedSale()?.id);
        if (linkedRow) this.linkedSale.set(linkedRow);
      },
      error: (error: unknown) => {
        if (!isCurrent()) return;
        this.loadingInvoices.set(false);
        const fallback = this.texts.instant('unpaidInvoicesLoadError');
        this.invoicesError.set(errorText(error, fallback));
      },
    });
  }

  pick(invoice: UnpaidInvoiceRow): void {
    this.linkedSale.set(invoice);
    this.pickedInvoiceToPay.set(true);
  }

  dropPicked(): void {
    if (this.pickedInvoiceToPay()) this.linkedSale.set(null);
    this.pickedInvoiceToPay.set(false);
  }

  /** Money has come in for the invoice in hand: this share of what was open, or more. */
  pay(share: number): void {
    this.linkedSale.update((invoice) => {
      if (!invoice) return null;
      const applied = invoice.remaining * Math.min(share, 1);
      const paidAmount = roundTo(invoice.paidAmount + applied, 6);
      const remaining = roundTo(invoice.remaining - applied, 6);
      return { ...invoice, paidAmount, remaining, remainingNative: null };
    });
  }

  /** The server has closed this invoice, whatever was open on it. */
  close(id: number): void {
    this.unpaidInvoices.update((rows) => rows.filter((row) => row.id !== id));
    this.linkedSale.update((invoice) =>
      invoice?.id === id
        ? { ...invoice, paidAmount: invoice.totalAmount, remaining: 0, remainingNative: null }
        : invoice,
    );
  }

  /** In its own currency, at the rate it was made at. */
  totalLabel(invoice: LinkedInvoice): string {
    const own = inInvoiceCurrency(invoice, invoice.totalAmount, this.account.exchange());
    return this.currency.formatInCurrency(own.amount, own.currency);
  }

  paidLabel(invoice: LinkedInvoice): string {
    const exchange = this.account.exchange();
    const paid = inInvoiceCurrency(invoice, invoice.paidAmount, exchange);
    const total = inInvoiceCurrency(invoice, invoice.totalAmount, exchange);
    const amount =
      invoice.remainingNative == null ? paid.amount : total.amount - invoice.remainingNative;
    return this.currency.formatInCurrency(inCoins(amount), paid.currency);
  }

  unpaidRowRemainingLabel(invoice: LinkedInvoice): string {
    const own = nativeRemainder(invoice, this.account.exchange());
    return this.currency.formatInCurrency(own.amount, own.currency);
  }
}

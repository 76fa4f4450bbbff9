import type { HttpErrorResponse } from '@angular/common/http';
import { computed, DestroyRef, inject, type Signal, signal } from '@angular/core';
import type { Observable } from 'rxjs';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { SaleCatalogue } from '../../../core/goods/sale-catalogue';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { Client } from '../../../core/records/accounts';
import type { ProvisionalSale, Sale } from '../../../core/records/sales';
import type { TableCheckoutRequest } from '../../../core/records/table-orders';
import { isStockRefusal, saleRefusalText, stockToldBy } from '../../../core/sales/sale-refusal';
import { RoundingSettingsService } from '../../../core/settings/rounding-settings.service';
import { CheckoutMoney } from './checkout-money';

/** Whose goods are paid for: a cart's, or a table's. */
export interface CheckoutHost {
  /** All lines, before any discount; base. */
  subtotalBase: Signal<number>;
  /** The same with the prices as they are sent, where those are rounded. */
  sentSubtotalBase?: () => number;
  /** Why nothing can be sold at the moment; null when it can. */
  whyNot?: () => string | null;
  /** Makes the sale. */
  send: (terms: TableCheckoutRequest) => Observable<Sale | ProvisionalSale>;
  /** It is made, or waits on this device until the server is back. */
  sold?: (sale: Sale | ProvisionalSale) => void;
  /** The card of the sale has been closed. */
  finished?: () => void;
  /** What is said when the server gives no reason. */
  failed: 'quickSaleCheckoutFailed' | 'checkoutFailed';
}

/** Takes the money: first what is agreed, then the sale, then its card. */
export class Checkout {
  private readonly texts = inject(TranslationService);
  private readonly currency = inject(CurrencyService);
  private readonly config = inject(ClientConfigService);
  private readonly catalogue = inject(SaleCatalogue);
  private readonly roundingSettings = inject(RoundingSettingsService);
  private readonly notifications = inject(NotificationService);

  readonly checkoutDialogStage = signal<'confirm' | 'success' | null>(null);
  /** The sale is on its way; nobody leaves the dialog until it has arrived. */
  readonly checkingOut = signal(false);
  /** Why it was not made, or what the sale on the card lacks. */
  readonly checkoutError = signal<string | null>(null);
  readonly selectedClient = signal<Client | null>(null);

  /** None for a sale that waits on this device: it has no receipt yet. */
  readonly closedSale = signal<Sale | null>(null);
  readonly closedTotal = signal('');

  readonly money: CheckoutMoney;

  readonly clientLedgerEnabled = computed(() => this.config.isFeatureEnabled('clientLedger'));
  readonly hasDebt = computed(() => this.clientLedgerEnabled() && this.money.shortfall() > 0);

  /** Why the sale can't be paid like this; null when it can. */
  readonly validationError = computed(() => {
    if (this.money.shortfall() <= 0) return null;
    if (!this.clientLedgerEnabled()) return this.texts.instant('shortfallRequiresSettlement');
    return this.selectedClient() ? null : this.texts.instant('debtRequiresPartySelection');
  });
  readonly canConfirm = computed(() => this.money.isWithinCap() && !this.validationError());

  private isLeft = false;

  constructor(private readonly host: CheckoutHost) {
    this.money = new CheckoutMoney(host.subtotalBase, this.currency, this.roundingSettings);
    this.roundingSettings.learn();
    inject(DestroyRef).onDestroy(() => (this.isLeft = true));
  }

  openCheckoutConfirm(): void {
    if (this.checkoutDialogStage()) return;
    this.checkoutError.set(null);
    this.selectedClient.set(null);
    this.money.start();
    this.roundingSettings.learn();
    this.checkoutDialogStage.set('confirm');
  }

  cancelCheckout(): void {
    // A click can come when the sale is made, and its card not drawn yet.
    if (this.checkingOut() || this.checkoutDialogStage() !== 'confirm') return;
    this.checkoutDialogStage.set(null);
    this.checkoutError.set(null);
  }

  confirmCheckout(): void {
    if (this.checkingOut() || this.checkoutDialogStage() !== 'confirm' || !this.canConfirm())
      return;
    const refusal = this.host.whyNot?.() ?? null;
    this.checkoutError.set(refusal);
    if (refusal) return;

    this.checkingOut.set(true);
    const { money, host } = this;
    const charged = this.currency.formatInMode(money.totalToPay());
    const terms = money.terms(this.selectedClient(), host.sentSubtotalBase?.());
    // Never unsubscribed: that would abort a sale that may already be booked.
    host.send(terms).subscribe({
      next: (sale) => {
        this.show(sale, charged);
        host.sold?.(sale);
      },
      error: (failure: HttpErrorResponse) => this.explain(failure),
    });
  }

  private show(sale: Sale | ProvisionalSale, charged: string): void {
    const isBooked = 'items' in sale;
    this.checkingOut.set(false);
    this.selectedClient.set(null);
    this.closedSale.set(isBooked ? sale : null);
    this.closedTotal.set(
      isBooked ? this.currency.formatInCurrency(sale.totalAmount, sale.currencyMode) : charged,
    );
    this.checkoutDialogStage.set('success');
  }

  private explain(failure: HttpErrorResponse): void {
    const text = saleRefusalText(failure, this.texts, this.texts.instant(this.host.failed));
    this.checkingOut.set(false);
    this.checkoutError.set(text);
    // Whoever has left takes the goods for sold.
    if (this.isLeft) this.notifications.showToast(text, 'critical');
    if (!isStockRefusal(failure)) return;
    this.catalogue.applyStockChanges(stockToldBy(failure));
    void this.catalogue.pollStockChanges();
  }

  /** The next customer. */
  finishCheckout(): void {
    this.checkoutDialogStage.set(null);
    this.closedSale.set(null);
    this.closedTotal.set('');
    this.money.resetDiscount();
    this.host.finished?.();
  }
}

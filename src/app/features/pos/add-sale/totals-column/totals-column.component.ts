/*
 * Derives the texts beside the cart from the signals of the sale screen and the currency service,
 * so they follow each change of the cart, its client or the payment without any call from outside.
 * It keeps no amounts of its own.
 */
import { Component, computed, inject, output } from '@angular/core';
import { Check } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BusyComponent } from '../../../../ui/busy/busy.component';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { SaleScreen } from '../sale-screen';

/** What the cart comes to, the button that sells it, and what is to be known of the client. */
@Component({
  selector: 'app-totals-column',
  imports: [AmountComponent, BusyComponent, IconDirective],
  templateUrl: './totals-column.component.html',
  styleUrl: './totals-column.component.css',
})
export class TotalsColumnComponent {
  protected readonly icons = { check: Check };

  readonly cleared = output();

  protected readonly sale = inject(SaleScreen);
  protected readonly texts = inject(TranslationService);
  private readonly currency = inject(CurrencyService);

  protected readonly total = computed(() =>
    this.sale.prices.formatCurrency(this.sale.prices.calculateTotal()),
  );

  /** What the client owes or has to their credit; null for neither. */
  protected readonly selectedClientBalance = computed(() => {
    const client = this.sale.cart.selectedClient();
    // The sign comes from the currency service, not from comparing the balance with zero here, and
    // 0 hides the balance. A negative one is the client's credit: -20 gives `credit` true and a
    // label for 20, since the flag already tells the direction.
    const sign = this.currency.baseAmountSign(client?.balance);
    if (!client || sign === 0) return null;
    const { balance, nativeBalanceAmount: native } = client;
    return {
      credit: sign < 0,
      amountLabel: this.currency.formatBalanceExact(
        Math.abs(balance),
        native && Math.abs(native),
        client.nativeBalanceCurrency,
        client.preferredCurrency,
      ),
    };
  });

  /**
   * Null unless there is credit to use, so zero gives no label.
   */
  protected readonly availableClientCreditLabel = computed(() => {
    const credit = this.sale.payment.availableClientCreditDisplay();
    return credit > 0 ? this.currency.formatInMode(credit, true) : null;
  });
}

/*
 * Shows the payment state of a sale as a chip, with a hint and, in some states, a line of amounts.
 * The values are computed from the `sale` input: first the state, then whether a write-off closed
 * the sale, and from these two which amounts to show. Amounts pass through `inItsCurrency`, so
 * they are formatted in the currency of the sale.
 */
import { Component, computed, inject, input } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { effectivePaymentStatus } from '../../../core/money/payment-status';
import type { Sale } from '../../../core/records/sales';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { PaymentChipComponent } from '../../../ui/payment-chip/payment-chip.component';
import { hasWriteOff } from '../sale-state';

/** How a listed sale stands with its payment, with the amounts where they say more than the word. */
@Component({
  selector: 'app-sale-payment',
  imports: [AmountComponent, PaymentChipComponent],
  template: `
    <app-payment-chip [state]="state()" [writtenOff]="isWrittenOff()" [hint]="hint()" />
    @if (other(); as other) {
      <small class="n"
        ><span class="n"><app-amount [text]="paid()" /> {{ isWrittenOff() ? '+' : '/' }}</span
        >&ngsp;<app-amount [text]="other"
      /></small>
    }
  `,
  styles: `
    small {
      display: block;
      color: var(--text-3);
      font-size: var(--text-xs);
      white-space: normal;
    }
  `,
})
export class SalePaymentComponent {
  readonly sale = input.required<Sale>();

  private readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);

  protected readonly state = computed(() => effectivePaymentStatus(this.sale()));
  /**
   * A write-off counts here only once the sale is PAID; a partly paid sale with one still shows
   * paid against total.
   */
  protected readonly isWrittenOff = computed(
    () => this.state() === 'PAID' && hasWriteOff(this.sale()),
  );
  protected readonly paid = computed(() => {
    const sale = this.sale();
    // The total in the sale's own currency is preferred, and `??` keeps a 0 there. Only when it is
    // missing is `paidAmount` converted.
    return this.inItsCurrency(
      sale.paidAmountDisplayTotal ?? this.money.toDocument(sale.paidAmount ?? 0, sale),
    );
  });
  private readonly total = computed(() => this.inItsCurrency(this.sale().totalAmount));
  private readonly ofTotal = computed(() => `${this.paid()} / ${this.total()}`);
  private readonly writtenOff = computed(() =>
    this.inItsCurrency(this.money.toDocument(this.sale().writtenOffAmount ?? 0, this.sale())),
  );

  /** What stands beside the amount paid. */
  protected readonly other = computed(() => {
    // Paid 40 of 100 in state PARTIAL reads 40 / 100; a PAID sale with 40 paid and 60 written off
    // reads 40 + 60. In other states the text is empty and the template leaves the whole line out.
    if (this.isWrittenOff()) return this.writtenOff();
    return this.state() === 'PARTIAL' ? this.total() : '';
  });
  protected readonly hint = computed(() => {
    const label = (key: 'paid' | 'paidInCash' | 'writtenOff') => this.texts.instant(key);
    if (this.isWrittenOff()) {
      return `${label('paidInCash')}: ${this.paid()} · ${label('writtenOff')}: ${this.writtenOff()}`;
    }
    // UNPAID gets a hint although it has no line of amounts, so the total can still be read there.
    const isOpen = this.state() === 'PARTIAL' || this.state() === 'UNPAID';
    return isOpen ? `${label('paid')}: ${this.ofTotal()}` : '';
  });

  private inItsCurrency(amount: number): string {
    // A sale without a currency of its own is shown in the base currency.
    const code = this.sale().currencyMode ?? this.money.getBaseCurrency();
    return this.money.formatInCurrency(amount, code);
  }
}

import { Component, computed, inject, input } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import { amountsUnbroken } from '../../../core/money/amount-text';
import { CurrencyService } from '../../../core/money/currency.service';
import { effectivePaymentStatus } from '../../../core/money/payment-status';
import type { Sale } from '../../../core/records/sales';
import { PaymentChipComponent } from '../../../ui/payment-chip/payment-chip.component';
import { hasWriteOff } from '../sale-state';

/** How a listed sale stands with its payment, with the amounts where they say more than the word. */
@Component({
  selector: 'app-sale-payment',
  imports: [PaymentChipComponent],
  template: `
    <app-payment-chip [state]="state()" [writtenOff]="isWrittenOff()" [hint]="hint()" />
    @if (detail()) {
      <small class="n" [style.--chars]="total().length">{{ amountsUnbroken(detail()) }}</small>
    }
  `,
  styles: `
    small {
      display: block;
      color: var(--text-3);
      font-size: min(var(--text-xs), calc(var(--room, 100em) / (var(--chars) * 0.52)));
      white-space: normal;
    }
  `,
})
export class SalePaymentComponent {
  protected readonly amountsUnbroken = amountsUnbroken;

  readonly sale = input.required<Sale>();

  private readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);

  protected readonly state = computed(() => effectivePaymentStatus(this.sale()));
  protected readonly isWrittenOff = computed(
    () => this.state() === 'PAID' && hasWriteOff(this.sale()),
  );
  private readonly paid = computed(() => {
    const sale = this.sale();
    return this.inItsCurrency(
      sale.paidAmountDisplayTotal ?? this.money.toDocument(sale.paidAmount ?? 0, sale),
    );
  });
  protected readonly total = computed(() => this.inItsCurrency(this.sale().totalAmount));
  private readonly ofTotal = computed(() => `${this.paid()} / ${this.total()}`);
  private readonly writtenOff = computed(() =>
    this.inItsCurrency(this.money.toDocument(this.sale().writtenOffAmount ?? 0, this.sale())),
  );

  protected readonly detail = computed(() => {
    if (this.isWrittenOff()) return `${this.paid()} + ${this.writtenOff()}`;
    return this.state() === 'PARTIAL' ? this.ofTotal() : '';
  });
  protected readonly hint = computed(() => {
    const label = (key: 'paid' | 'paidInCash' | 'writtenOff') => this.texts.instant(key);
    if (this.isWrittenOff()) {
      return `${label('paidInCash')}: ${this.paid()} · ${label('writtenOff')}: ${this.writtenOff()}`;
    }
    const isOpen = this.state() === 'PARTIAL' || this.state() === 'UNPAID';
    return isOpen ? `${label('paid')}: ${this.ofTotal()}` : '';
  });

  private inItsCurrency(amount: number): string {
    const code = this.sale().currencyMode ?? this.money.getBaseCurrency();
    return this.money.formatInCurrency(amount, code);
  }
}

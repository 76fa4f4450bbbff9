/*
 * Draws a button with an account's balance and emits `opened` on a click; what opens is up to the
 * host. Colour, figure and tooltip are computed from the `account` input with the help of the
 * currency service. The sign is settled first: it picks a tick or an amount, and the amount text
 * is read only when the sign is not 0.
 */
import { Component, computed, inject, input, output } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import { balanceIn } from '../../../core/money/account-balance';
import { CurrencyService } from '../../../core/money/currency.service';
import type { Account } from '../../../core/records/accounts';
import { AmountComponent } from '../../../ui/amount/amount.component';

/** What an account owes or is owed, and the way into it. */
@Component({
  selector: 'app-balance-button',
  imports: [AmountComponent],
  template: `
    <button
      type="button"
      class="btn btn--sm"
      [class.down]="sign() > 0"
      [class.up]="sign() < 0"
      [title]="title()"
      (click)="opened.emit()"
    >
      @if (account().unpaidCount; as count) {
        <span class="count count--soft" [title]="count + ' ' + texts.instant('unpaidInvoices')">{{
          count
        }}</span>
      }
      @if (sign() === 0) {
        ✓
      } @else {
        <app-amount [text]="text()" />
      }
    </button>
  `,
  styles: `
    /* figures under figures, the number of open invoices on their left */
    button {
      min-inline-size: 164px;
      justify-content: flex-end;
      direction: ltr;
      font-size: var(--text-md);
      font-weight: var(--heavy);
    }
    .count {
      margin-inline-end: auto;
    }
    .down {
      color: var(--bad-ink);
    }
    .up {
      color: var(--ok-ink);
    }
    @media (max-width: 1100px) {
      button {
        min-inline-size: 148px;
      }
    }
  `,
})
export class BalanceButtonComponent {
  /**
   * An `unpaidCount` of 0, or none, leaves out the count at the start of the button.
   */
  readonly account = input.required<Account>();
  readonly opened = output();

  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);

  /**
   * Judged on the base balance even where `text` shows a native amount. Above 0 gives the `down`
   * class, below 0 the `up` class.
   */
  protected readonly sign = computed(() => this.money.baseAmountSign(this.account().balance));
  /** An account kept in one currency shows that one, whatever the till displays. */
  protected readonly text = computed(() => {
    const { nativeBalanceAmount, nativeBalanceCurrency } = this.account();
    // Both parts are needed. The test against null lets a native amount of 0 through, where a
    // plain truth test would send it to the conversion below.
    if (nativeBalanceAmount != null && nativeBalanceCurrency) {
      return this.money.formatInCurrency(nativeBalanceAmount, nativeBalanceCurrency, true);
    }
    const [currency, base] = [this.money.getModeValue(), this.money.getBaseCurrency()];
    const rate = this.money.getRateValue();
    return this.money.formatInMode(balanceIn(this.account(), { currency, base, rate }), true);
  });
  protected readonly title = computed(() => {
    const parts = this.account().balanceByCurrency ?? [];
    // One part would add nothing to the figure on the button, so the tooltip is then just the word
    // for balance. From two parts on, each is formatted in its own currency and they are joined
    // with a dot. A missing list counts as empty.
    if (parts.length < 2) return this.texts.instant('balance');
    return parts
      .map(({ amount, currencyMode }) => this.money.formatInCurrency(amount, currencyMode, true))
      .join(' · ');
  });
}

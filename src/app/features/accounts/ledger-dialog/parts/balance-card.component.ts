/*
 * Shows the balance with a label and a colour for its sign, and below it an approximate figure in
 * the base currency where that adds something. The figures come from the shared LedgerAccount, so
 * the card follows it without loading anything. The length of the balance text is handed to the
 * stylesheet as --chars, and balanceFlash sets the is-new class on the host.
 */
import { Component, computed, inject } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { LedgerAccount } from '../ledger-account';
import { LedgerParty } from '../ledger-party';

/** Who owes how much; it stays in place from view to view. */
@Component({
  selector: 'app-balance-card',
  imports: [AmountComponent],
  template: `
    <p>
      <span class="label">{{ texts.instant('balance') }}</span>
      <span class="chip" [class]="tones[account.sign() + 1]">
        {{ texts.instant(account.balanceLabel()) }}
      </span>
    </p>
    <b class="figure" [style.--chars]="account.balanceText().length">
      <app-amount [text]="account.balanceText()" />
    </b>
    @if (baseText(); as text) {
      <span class="about n">≈ {{ text }}</span>
    }
  `,
  styleUrl: './balance-card.component.css',
  host: { class: 'figure-box', '[class.is-new]': 'account.balanceFlash()' },
})
export class BalanceCardComponent {
  protected readonly texts = inject(TranslationService);
  protected readonly account = inject(LedgerAccount);
  private readonly currency = inject(CurrencyService);
  private readonly party = inject(LedgerParty);

  /**
   * Indexed by sign + 1, so the order matters: -1 gives tone-ok, 0 gives tone-muted and 1 gives
   * tone-bad.
   */
  protected readonly tones = ['tone-ok', 'tone-muted', 'tone-bad'];

  /** For an account that is kept in the other currency. */
  protected readonly baseText = computed(() => {
    const preferred = this.party.input().partyPreferredCurrency;
    // Without a preferred currency, or with the base currency as the preferred one, there is
    // nothing to add.
    if (!preferred || preferred === this.currency.getBaseCurrency()) return null;
    // Formatted from the absolute balance: which way the debt runs is told by the label and tone
    // above.
    const text = this.currency.formatBase(this.account.absBalance(), true);
    // If the balance is already displayed in the base currency both texts are the same, and the
    // line would only repeat the figure.
    return text === this.account.balanceText() ? null : text;
  });
}

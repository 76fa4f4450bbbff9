/*
 * Renders the amount field of a view and, where several currencies are enabled, the buttons to
 * switch between them. The number belongs to the parent, bound both ways through the amount model.
 * A switch changes the currency for the application and then has the payment and the adjustment
 * carry their own amounts over. The input has the fixed id ledger-amount, which its label points
 * to, so only one such field may be on the page at a time.
 */
import { Component, inject, input, model } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { convert } from '../../../../core/money/conversion';
import { CurrencyService } from '../../../../core/money/currency.service';
import type { CurrencyCode } from '../../../../core/records/values';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { LedgerAccount } from '../ledger-account';
import { LedgerAdjustment } from '../ledger-adjustment';
import { inCoins } from '../ledger-money';
import { LedgerPayment } from '../ledger-payment';

/**
 * The amount of a view, with the focus as soon as it shows. Its currency is the display currency of
 * the whole application for as long as the dialog is open.
 */
@Component({
  selector: 'app-ledger-amount',
  imports: [FocusSoonDirective, NumberDirective],
  template: `
    <span class="head">
      <label class="label" for="ledger-amount">
        {{ label() }} <span class="n">({{ currency.getModeValue() }})</span>
      </label>
      @if (currency.isMultiCurrencyEnabled()) {
        <span class="choice choice--sm" role="group" [attr.aria-label]="texts.instant('currency')">
          @for (code of codes; track code) {
            <button
              type="button"
              [attr.aria-pressed]="currency.getModeValue() === code"
              [disabled]="!currency.isUsable(code)"
              (click)="setTransactionCurrency(code)"
            >
              @if (code === 'USD') {
                <span class="n">USD $</span>
              } @else {
                {{ texts.instant('sypNew') }}
              }
            </button>
          }
        </span>
      }
    </span>
    <span class="input input--money" [class.is-over]="marked()">
      <input
        id="ledger-amount"
        appFocusSoon
        [(appNumber)]="amount"
        [otherwise]="otherwise()"
        [placeholder]="placeholder()"
      />
      <span class="cur">{{ currency.getModeValue() }}</span>
    </span>
    <ng-content />
  `,
  styleUrl: './ledger-amount.component.css',
  host: { class: 'field' },
})
export class LedgerAmountComponent {
  readonly label = input.required<string>();
  /**
   * null stands for an empty field, which is not the same as 0.
   */
  readonly amount = model.required<number | null>();
  readonly otherwise = input<number | null>(null);
  readonly placeholder = input('0.00');
  /** More than is owed. */
  readonly marked = input(false);

  protected readonly texts = inject(TranslationService);
  protected readonly currency = inject(CurrencyService);
  private readonly account = inject(LedgerAccount);
  private readonly payment = inject(LedgerPayment);
  private readonly adjustment = inject(LedgerAdjustment);

  /**
   * The template writes USD out and gives any other code the sypNew text, so a further code would
   * need a branch of its own there.
   */
  protected readonly codes: readonly CurrencyCode[] = ['USD', 'SYP'];

  /** What was typed keeps its worth; what was filled in is worked out anew. */
  protected setTransactionCurrency(code: CurrencyCode): void {
    // Read before the mode changes: the amounts are still in this currency, and carryOver has to
    // convert from it.
    const { display, rate } = this.account.exchange();
    // Choosing the current currency changes nothing, so amounts are not converted and rounded for
    // no reason. The template disables unusable codes too; the check here also holds for calls
    // from elsewhere.
    if (code === display || !this.currency.isUsable(code)) return;
    // Set before the amounts are carried over, so that both services already find the new currency
    // when changeCurrency runs.
    this.currency.setMode(code, { lasting: false });
    // An empty field stays empty instead of turning into 0. Anything else is converted at the rate
    // read above and then passed through inCoins, as a bare conversion can leave fractions too
    // fine for the currency.
    const carryOver = (amount: number | null) =>
      amount === null ? null : inCoins(convert(amount, display, code, rate));
    // Both are told, whichever view shows, because they share the one currency. Otherwise the
    // amount in the other view would keep its old number beside the new currency code.
    this.payment.changeCurrency(carryOver);
    this.adjustment.changeCurrency(carryOver);
  }
}

/*
 * Asks for confirmation before an account is deleted, and blocks the answer while the account
 * still has a balance. It deletes nothing itself: the dialog's answer leaves as `confirmed` or
 * `closed`, and the host reports back through `busy` and `error`. With a balance, the question
 * gives way to a banner that shows the amount.
 */
import { booleanAttribute, Component, computed, inject, input, output } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { Account } from '../../../core/records/accounts';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { ConfirmDialogComponent } from '../../../ui/confirm/confirm-dialog.component';
import type { AccountWords } from './account-source';

/** Asks before an account is deleted; one with a balance has to be settled first. */
@Component({
  selector: 'app-delete-account',
  imports: [AmountComponent, ConfirmDialogComponent],
  template: `
    <app-confirm-dialog
      danger
      [heading]="texts.instant(words().delete)"
      [text]="hasBalance() ? '' : texts.instant(words().confirmDelete)"
      [confirmText]="texts.instant('delete')"
      [cancelText]="texts.instant('cancel')"
      [blocked]="hasBalance()"
      [busy]="busy()"
      [busyText]="texts.instant('deleting') + '...'"
      [error]="error()"
      (answered)="$event ? confirmed.emit() : closed.emit()"
    >
      @let about = account();
      <p>
        <b
          ><bdi>{{ about.name }}</bdi></b
        >
        @if (about.phoneNumber) {
          - <span class="n">{{ about.phoneNumber }}</span>
        }
      </p>
      @if (hasBalance()) {
        <div class="banner tone-warn" role="status">
          <div>
            <b>{{ texts.instant('deleteBlockedByBalance') }}:</b>&ngsp;
            <b><app-amount [text]="balance()" /></b>
            <p>{{ texts.instant('deleteBlockedByBalanceHint') }}</p>
          </div>
        </div>
      }
    </app-confirm-dialog>
  `,
  styles: `
    .banner {
      margin-block-start: 10px;
    }
  `,
})
export class DeleteAccountComponent {
  readonly account = input.required<Account>();
  /**
   * Holds text keys and not finished texts; the template passes `delete` and `confirmDelete`
   * through the translation service.
   */
  readonly words = input.required<AccountWords>();
  /**
   * The transform lets a bare `busy` attribute count as true.
   */
  readonly busy = input(false, { transform: booleanAttribute });
  readonly error = input('');
  readonly confirmed = output();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);

  /**
   * The currency service decides what counts as zero, on the base balance. This one flag empties
   * the question, blocks the dialog and shows the banner, so the three cannot disagree.
   */
  protected readonly hasBalance = computed(
    () => !this.money.isBaseAmountEffectivelyZero(this.account().balance),
  );
  /** Its size: whoever owes it, it is in the way. */
  protected readonly balance = computed(() => {
    // The sign is dropped from both the base and the native amount, so balances of 25 and -25 are
    // both handed on as 25.
    const { balance, nativeBalanceAmount, nativeBalanceCurrency, preferredCurrency } =
      this.account();
    // A native amount of null has to stay null: `Math.abs(null)` is 0, which would pass for a real
    // native balance of nothing.
    return this.money.formatBalanceExact(
      Math.abs(balance),
      nativeBalanceAmount == null ? null : Math.abs(nativeBalanceAmount),
      nativeBalanceCurrency,
      preferredCurrency,
    );
  });
}

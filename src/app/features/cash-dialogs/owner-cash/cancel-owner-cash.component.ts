/*
 * Asks for a reason and then takes back one cash movement of an owner, a deposit or a withdrawal.
 * The type of the movement picks the texts; the posting dialog asks the question with the facts,
 * and its confirmation sends the request. When the server refuses because the movement has
 * changed, its present state replaces the shown one, so the next confirmation is about the amounts
 * then on screen.
 */
import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';

import { ShareholderService } from '../../../core/data/shareholder.service';
import { accountsTexts } from '../../../core/i18n/accounts-texts';
import { cashBookTexts } from '../../../core/i18n/cash-book-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { ShareholderTransaction } from '../../../core/records/equity';
import { takePresent } from '../../../core/server/error-text';
import { BannerComponent } from '../../../ui/banner/banner.component';
import type { Fact } from '../../../ui/facts/facts.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { PostingDialogComponent } from '../../../ui/posting/posting-dialog.component';
import { PostingSteps } from '../../../ui/posting/posting-steps';

// Runs once when the module is loaded, before any instance looks up a text.
addTexts(accountsTexts, cashBookTexts);

/**
 * Keyed by the type of the transaction, so each type needs an entry here with all three keys.
 */
const TEXTS = {
  CONTRIBUTION: {
    title: 'cancelDepositTitle',
    warning: 'cancelDepositWarning',
    failure: 'errorCancellingDeposit',
  },
  WITHDRAWAL: {
    title: 'cancelWithdrawalTitle',
    warning: 'cancelWithdrawalWarning',
    failure: 'errorCancellingWithdrawal',
  },
} as const;

/** Takes back what an owner has put in or taken out: a reason first, then the question. */
@Component({
  selector: 'app-cancel-owner-cash',
  imports: [BannerComponent, FieldComponent, PostingDialogComponent, TextDirective],
  template: `
    @let title = texts.instant(keys().title);
    <app-posting-dialog
      canLeaveWhileSending
      danger
      doneText=""
      [posting]="posting"
      [heading]="title"
      [canSubmit]="canSubmit"
      [missing]="missing"
      [submitText]="title"
      [question]="title"
      [facts]="facts()"
      (confirmed)="confirmCancelTx()"
      (closed)="closed.emit()"
    >
      <app-banner tone="warn" [text]="texts.instant(keys().warning)" />
      <app-field required [label]="texts.instant('reason')">
        <span class="input">
          <textarea rows="2" maxlength="500" [(appText)]="reason"></textarea>
        </span>
      </app-field>
    </app-posting-dialog>
  `,
})
export class CancelOwnerCashComponent {
  readonly moved = input.required<ShareholderTransaction>();
  readonly partnerName = input.required<string>();
  readonly saved = output();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);
  private readonly shareholders = inject(ShareholderService);

  /** As it is by now: what is taken back is what the question showed. */
  private readonly shown = linkedSignal(() => this.moved());
  protected readonly keys = computed(() => TEXTS[this.moved().type]);
  protected readonly reason = signal('');
  protected readonly posting = new PostingSteps<void>({ saved: () => this.saved.emit() });
  /**
   * A reason of spaces only does not count, matching the trimmed text that is sent.
   */
  protected readonly canSubmit = () => this.reason().trim() !== '';
  protected readonly missing = () => this.texts.instant('fieldRequired');

  protected facts(): Fact[] {
    return [
      { label: this.texts.instant('partner'), value: this.partnerName() },
      { label: this.texts.instant('amount'), value: this.amountText() },
      { label: this.texts.instant('reason'), value: this.reason() },
    ];
  }

  private amountText(): string {
    // Read from shown, not moved, so the question follows a refreshed record.
    const { totalAmount, currencyMode, baseAmount } = this.shown();
    const base = this.money.getBaseCurrency();
    const amount = this.money.formatInCurrency(totalAmount, currencyMode ?? base);
    // The value in base currency is added only where it says something new: with base USD, 100 EUR
    // worth 110 USD gives both amounts, while 100 USD or an amount without a currency gives one.
    if (!currencyMode || currencyMode === base) return amount;
    return `${amount} (${this.money.formatBase(baseAmount)})`;
  }

  protected confirmCancelTx(): void {
    // Built anew for each confirmation, so a second try carries the refreshed movement and the
    // reason as it reads by then.
    const request = this.shareholders.cancelTransaction(this.shown(), this.reason().trim());
    this.posting.send(
      request.pipe(takePresent((now: ShareholderTransaction) => this.shown.set(now))),
      this.texts.instant(this.keys().failure),
    );
  }
}

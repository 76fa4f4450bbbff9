/*
 * Prepares what the form for correcting a balance shows. The balance comes from `LedgerAccount`,
 * while the correction itself lives in `LedgerAdjustment`; this class books nothing and keeps no
 * state of its own beyond computed values. `currentBalance` is a text without a sign, whereas
 * `presentBalance` keeps the sign, since it stands in for a new balance that can lie on either
 * side of zero.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject } from '@angular/core';
import { LucideArrowDown, LucideArrowUp } from '@lucide/angular';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { FieldComponent } from '../../../../ui/field/field.component';
import { ScannedTextDirective } from '../../../../ui/form/scanned-text.directive';
import { TextDirective } from '../../../../ui/form/text.directive';
import { LedgerAccount } from '../ledger-account';
import { ADJUSTMENT_REASONS, type AdjustmentReason, LedgerAdjustment } from '../ledger-adjustment';
import { inCoins, nativeBalance } from '../ledger-money';
import { FxPanelComponent } from '../parts/fx-panel.component';
import { LedgerAmountComponent } from '../parts/ledger-amount.component';

/** Corrects the balance: to what it should be, or by an amount with a reason. */
@Component({
  selector: 'app-adjust-view',
  imports: [
    AmountComponent,
    FieldComponent,
    FxPanelComponent,
    LedgerAmountComponent,
    LucideArrowDown,
    LucideArrowUp,
    NgTemplateOutlet,
    ScannedTextDirective,
    TextDirective,
  ],
  templateUrl: './adjust-view.component.html',
  styleUrls: ['../ledger.css', './adjust-view.component.css'],
})
export class AdjustViewComponent {
  protected readonly texts = inject(TranslationService);
  protected readonly currency = inject(CurrencyService);
  /**
   * `LedgerAccount` is not provided in root, so this view works only below an injector that
   * provides it.
   */
  protected readonly account = inject(LedgerAccount);
  protected readonly adjustment = inject(LedgerAdjustment);

  protected readonly reasons = ADJUSTMENT_REASONS;
  /**
   * The first reason follows the direction: adding to the balance offers a debit memo, taking off
   * a credit memo. The other two fit both ways and stay in place when the direction is switched.
   */
  protected readonly offeredReasons = computed<AdjustmentReason[]>(() => [
    this.adjustment.isAddBalanceDirection() ? 'DEBIT_MEMO' : 'CREDIT_MEMO',
    'OPENING_BALANCE',
    'CORRECTION',
  ]);

  /**
   * The minus sign is dropped, so a native balance of -30 is formatted as 30 in its own currency.
   */
  protected readonly currentBalance = computed(() => {
    const native = nativeBalance(this.account.standing());
    // Without a currency of its own it is read in the one that the new balance is typed in.
    return native
      ? this.currency.formatInCurrency(Math.abs(native.amount), native.currency, true)
      : this.currency.formatInMode(this.account.exactBalanceInDisplayCurrency(), true);
  });
  /** Shown until another balance is typed. */
  protected readonly presentBalance = computed(() =>
    inCoins(this.account.signedBalanceInDisplayCurrency()),
  );
}

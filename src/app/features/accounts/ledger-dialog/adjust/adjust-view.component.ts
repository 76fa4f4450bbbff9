import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject } from '@angular/core';
import { LucideArrowDown, LucideArrowUp } from '@lucide/angular';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { FieldComponent } from '../../../../ui/field/field.component';
import { TextDirective } from '../../../../ui/form/text.directive';
import { LedgerAccount } from '../ledger-account';
import { ADJUSTMENT_REASONS, type AdjustmentReason, LedgerAdjustment } from '../ledger-adjustment';
import { inCoins, nativeBalance } from '../ledger-money';
import { LedgerParty } from '../ledger-party';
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
    TextDirective,
  ],
  templateUrl: './adjust-view.component.html',
  styleUrls: ['../ledger.css', './adjust-view.component.css'],
})
export class AdjustViewComponent {
  protected readonly texts = inject(TranslationService);
  protected readonly currency = inject(CurrencyService);
  protected readonly account = inject(LedgerAccount);
  protected readonly adjustment = inject(LedgerAdjustment);
  private readonly party = inject(LedgerParty);

  protected readonly reasons = ADJUSTMENT_REASONS;
  protected readonly offeredReasons = computed<AdjustmentReason[]>(() => [
    this.adjustment.isAddBalanceDirection() ? 'DEBIT_MEMO' : 'CREDIT_MEMO',
    'OPENING_BALANCE',
    'CORRECTION',
  ]);

  protected readonly currentBalance = computed(() => {
    const native = nativeBalance(this.account.standing());
    return this.currency.formatBalanceExact(
      Math.abs(this.account.currentBalance()),
      native && Math.abs(native.amount),
      native?.currency,
      this.party.input().partyPreferredCurrency,
    );
  });
  /** Shown until another balance is typed. */
  protected readonly presentBalance = computed(() =>
    inCoins(this.account.signedBalanceInDisplayCurrency()),
  );
}

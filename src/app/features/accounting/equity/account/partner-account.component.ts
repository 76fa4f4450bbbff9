/*
 * Shows one partner's statement from the account object handed in, and reports what the user wants
 * to do next through outputs. It loads and changes no amounts itself: the parent supplies both
 * partner and account and reacts to the events. Its own state is whether the history is open.
 */
import { booleanAttribute, Component, inject, input, output, signal } from '@angular/core';
import { ChevronDown, History } from 'lucide';

import { dateText } from '../../../../core/days/days';
import type { TextKey } from '../../../../core/i18n/dictionary';
import { TranslationService } from '../../../../core/i18n/translation.service';
import type { Shareholder, ShareholderStatementRow } from '../../../../core/records/equity';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { DayRangeComponent } from '../../../../ui/list/day-range/day-range.component';
import { BaseMoneyPipe } from '../../../../ui/pipes/money.pipes';
import { StateComponent } from '../../../../ui/state/state.component';
import type { PartnerAccount } from './partner-account';

/**
 * Keyed by the row type, so a type added to the record does not compile until it has a label here.
 */
const labels: Record<ShareholderStatementRow['type'], TextKey> = {
  SHAREHOLDER_CONTRIBUTION: 'shareholderContribution',
  SHAREHOLDER_WITHDRAWAL: 'shareholderWithdrawal',
  SHAREHOLDER_RETAINED_EARNINGS_ALLOCATION: 'retainedEarningsAllocation',
  SHAREHOLDER_PROFIT_SHARE: 'profitShare',
  SHAREHOLDER_LOSS_SHARE: 'lossShare',
};

/** The account of the chosen partner: what he has, how it came about, and the way to more of it. */
@Component({
  selector: 'app-partner-account',
  imports: [AmountComponent, BaseMoneyPipe, DayRangeComponent, IconDirective, StateComponent],
  templateUrl: './partner-account.component.html',
  styleUrl: './partner-account.component.css',
  host: { class: 'card' },
})
export class PartnerAccountComponent {
  protected readonly icons = { chevronDown: ChevronDown, history: History };

  readonly partner = input.required<Shareholder>();
  readonly account = input.required<PartnerAccount>();
  /**
   * With booleanAttribute the bare attribute in a template counts as true.
   */
  readonly canBuyOut = input(false, { transform: booleanAttribute });

  readonly contributing = output();
  readonly withdrawing = output();
  readonly buyingOut = output();

  protected readonly texts = inject(TranslationService);
  protected readonly historyExpanded = signal(false);
  protected readonly dateText = dateText;

  /**
   * Names a row in the current language. A contribution with a debit of 200 gets the reversed text
   * in brackets after its label, and so does a withdrawal with a debit of 0; the other types show
   * their label alone.
   */
  protected typeOf({ type, referenceLabel, debit }: ShareholderStatementRow): string {
    // The check is made at run time, because a reply may hold a type that the compiler does not
    // know. Such a row shows its own reference label.
    if (!(type in labels)) return referenceLabel;
    const label = this.texts.instant(labels[type]);
    // Money put in or taken out that was booked the other way round later.
    const isTakenBack =
      (type === 'SHAREHOLDER_CONTRIBUTION' && debit > 0) ||
      (type === 'SHAREHOLDER_WITHDRAWAL' && debit === 0);
    return isTakenBack ? `${label} (${this.texts.instant('accJournalReversed')})` : label;
  }
}

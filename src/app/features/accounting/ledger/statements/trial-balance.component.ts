/*
 * Hands a trial balance to its template, along with the translated texts, the ledger's wording and
 * a test for accounts without movement. It keeps no state of its own beyond the input.
 */
import { Component, inject, input } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import type { TrialBalance, TrialBalanceLine } from '../../../../core/records/accounting';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BaseMoneyPipe } from '../../../../ui/pipes/money.pipes';
import { AccountKindComponent } from '../account-kind.component';
import { AccountLinkComponent } from '../account-link.component';
import { LedgerWords } from '../ledger-words.service';
import { CheckLineComponent } from './check-line.component';

/** What moved on each account in some days. */
@Component({
  selector: 'app-trial-balance',
  imports: [
    AccountKindComponent,
    AccountLinkComponent,
    AmountComponent,
    BaseMoneyPipe,
    CheckLineComponent,
  ],
  templateUrl: './trial-balance.component.html',
  styleUrl: './trial-balance.component.css',
})
export class TrialBalanceComponent {
  readonly trial = input.required<TrialBalance>();

  protected readonly texts = inject(TranslationService);
  protected readonly words = inject(LedgerWords);

  /**
   * Both sides have to be exactly zero. An account with 50 in debit and 50 in credit is not still,
   * though its net change is zero, because something was booked on it.
   */
  protected isStill({ totalDebit, totalCredit }: TrialBalanceLine): boolean {
    return totalDebit === 0 && totalCredit === 0;
  }
}

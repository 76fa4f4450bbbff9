/*
 * Prepares a profit and loss report for its template: the report itself comes from the input, the
 * margin is derived from it as text, and a helper picks the tone of an amount.
 */
import { Component, computed, inject, input } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import type { ProfitAndLoss } from '../../../../core/records/accounting';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BaseMoneyPipe } from '../../../../ui/pipes/money.pipes';
import { LedgerWords } from '../ledger-words.service';
import { AnswerComponent } from './answer.component';
import { marginText } from './margin-text';

/** What the shop earned in some days, and on the way to that. */
@Component({
  selector: 'app-profit-and-loss',
  imports: [AmountComponent, AnswerComponent, BaseMoneyPipe],
  templateUrl: './profit-and-loss.component.html',
  styleUrl: './statement.css',
})
export class ProfitAndLossComponent {
  readonly pnl = input.required<ProfitAndLoss>();

  protected readonly texts = inject(TranslationService);
  protected readonly words = inject(LedgerWords);
  /**
   * A margin of 32.46 becomes `32.5%`, and a null one an empty string, not `0.0%`.
   */
  protected readonly margin = computed(() => marginText(this.pnl().grossMarginPct));
  /**
   * Only amounts below zero are `down`; zero counts as `up`.
   */
  protected readonly toneOf = (amount: number) => (amount < 0 ? 'down' : 'up');
}

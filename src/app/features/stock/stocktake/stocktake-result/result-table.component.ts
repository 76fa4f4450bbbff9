/*
 * Supplies the table of result rows with its data and formatting; the rows come from the host and
 * nothing is fetched here.
 */
import { Component, computed, inject, input } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { formatQty, signedQty, signedText } from '../../../../core/numbers/numbers';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import type { StocktakeResultRow } from '../result-rows';

/** What an approved session found, product by product: expected, moved meanwhile, counted, difference. */
@Component({
  selector: 'app-result-table',
  imports: [AmountComponent],
  templateUrl: './result-table.component.html',
  styleUrl: './result-table.component.css',
})
export class ResultTableComponent {
  readonly rows = input.required<readonly StocktakeResultRow[]>();

  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);
  /**
   * A template reaches only members of its class, so the imported functions are held as fields.
   */
  protected readonly formatQty = formatQty;
  protected readonly signedQty = signedQty;
  /**
   * True as soon as one row has a discrepancy of exactly 0; an empty list gives false.
   */
  protected readonly hasCovered = computed(() =>
    this.rows().some(({ discrepancy }) => discrepancy === 0),
  );

  /**
   * The amount is formatted in the same way as the net figure of the summary, so both read alike.
   */
  protected formatImpact(amount: number): string {
    return signedText(amount, (size) => this.money.format(size));
  }
}

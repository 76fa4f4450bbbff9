/*
 * Shows the counted differences once more and asks whether they are meant. The items to be sent
 * are matched with the rows of the running count, which supplies difference and money impact. The
 * answer goes out as a boolean; nothing is posted from here.
 */
import { Component, computed, inject, input, output } from '@angular/core';

import { fillText } from '../../../../core/i18n/fill-text';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { formatQty, signedQty, signedText } from '../../../../core/numbers/numbers';
import type { StocktakeSubmitRequest } from '../../../../core/records/stocktake';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import type { StocktakeCountRow } from '../count-rows';
import type { StocktakeCount } from '../stocktake-count';

/** The differences once more, before they change the stock. What is as expected is not named. */
@Component({
  selector: 'app-confirm-stocktake',
  imports: [AmountComponent, DialogComponent],
  templateUrl: './confirm-stocktake.component.html',
  styleUrl: './confirm-stocktake.component.css',
})
export class ConfirmStocktakeComponent {
  readonly count = input.required<StocktakeCount>();
  readonly items = input.required<StocktakeSubmitRequest['items']>();
  readonly answered = output<boolean>();

  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);
  protected readonly formatQty = formatQty;
  protected readonly signedQty = signedQty;

  /**
   * An item is dropped if its product is not in the count or its difference is 0. Expected 10 and
   * counted 8 stays, with −2.
   */
  protected readonly rows = computed(() =>
    this.items().flatMap(({ productId, actualQuantity }) => {
      const row = this.count().row(productId);
      const difference = row && this.count().difference(row);
      return difference ? [{ row, actualQuantity, difference }] : [];
    }),
  );

  protected confirmBodyText(): string {
    // Counts the differing rows, not the items, so items that all match give the text for an equal
    // count.
    const count = this.rows().length;
    if (!count) return this.texts.instant('stocktakeConfirmEqual');
    return fillText(this.texts.instant('stocktakeConfirmBody'), { count });
  }

  protected formatImpact(row: StocktakeCountRow): string {
    // Each impact is written in the currency its product is priced in, which may differ between
    // rows.
    const format = (size: number) => this.money.formatProductPrice(size, row.pricingCurrency);
    return signedText(this.count().impact(row), format);
  }
}

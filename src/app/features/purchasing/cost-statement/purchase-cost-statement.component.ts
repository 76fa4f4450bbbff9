/*
 * Shows the cost of a purchase's goods with the extra costs included. The total adds up the landed
 * cost of each item times its quantity and follows the `purchase` input. A missing quantity counts
 * as 0, and without a purchase the total is 0.
 */
import { Component, computed, inject, input } from '@angular/core';

import { addTexts } from '../../../core/i18n/dictionary';
import { printingTexts } from '../../../core/i18n/printing-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { Purchase } from '../../../core/records/purchases';
import { landedCost } from '../../../printing/purchase-figures';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { MoneyInPipe, MoneyOfPipe } from '../../../ui/pipes/money.pipes';
import { UnitLabelPipe } from '../../../ui/pipes/unit-label.pipe';

// Runs once when the module loads, so the texts are registered before any instance looks them up.
addTexts(printingTexts);

/** What the goods of a purchase really cost, with transport and the like; nothing for one without. */
@Component({
  selector: 'app-purchase-cost-statement',
  imports: [AmountComponent, MoneyInPipe, MoneyOfPipe, UnitLabelPipe],
  templateUrl: './purchase-cost-statement.component.html',
  styleUrls: ['../sums.css', './purchase-cost-statement.component.css'],
})
export class PurchaseCostStatementComponent {
  readonly purchase = input<Purchase | null>(null);

  protected readonly texts = inject(TranslationService);
  /**
   * Made a member so that the template can call it for a single item, with the same reckoning as
   * in the total.
   */
  protected readonly landedCost = landedCost;
  /** In the base currency. */
  protected readonly landedTotal = computed(() =>
    (this.purchase()?.items ?? []).reduce(
      (sum, item) => sum + landedCost(item) * (item.quantity ?? 0),
      0,
    ),
  );
}

/*
 * Renders the items of one purchase as a table, one row per item, with the purchase's own total in
 * the footer. It fetches nothing: the record comes in through the input, and the template passes
 * each amount through the base-money pipe before showing it. The grand total is read from the
 * purchase's `baseAmount` and not summed from the rows, so the two agree only as far as the record
 * does.
 */
import { Component, inject, input } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { formatQty } from '../../../../core/numbers/numbers';
import type { Purchase } from '../../../../core/records/purchases';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BaseEquivalentPipe } from '../../../../ui/pipes/base-equivalent.pipe';
import { BaseMoneyPipe } from '../../../../ui/pipes/money.pipes';
import { UnitLabelPipe } from '../../../../ui/pipes/unit-label.pipe';

/** The goods of a purchase in the base currency, as the ledger has them. */
@Component({
  selector: 'app-purchase-lines',
  imports: [AmountComponent, BaseEquivalentPipe, BaseMoneyPipe, UnitLabelPipe],
  template: `
    <div class="table-box" tabindex="0">
      <table class="table">
        <thead>
          <tr>
            <th>{{ texts.instant('product') }}</th>
            <th>{{ texts.instant('quantity') }}</th>
            <th class="num wide">{{ texts.instant('costPrice') }}</th>
            <th class="num">{{ texts.instant('totalAmount') }}</th>
          </tr>
        </thead>
        <tbody>
          @for (item of purchase().items; track item.id) {
            <tr>
              <td>
                <bdi>{{ item.productName }}</bdi>
              </td>
              <td>
                <span class="n">{{ formatQty(item.quantity) }}</span>
                {{ item.packaging ? (item.packaging.name | unitLabel) : '—'
                }}{{ item | baseEquivalent }}
              </td>
              <td class="num wide"><app-amount [text]="item.costPerItem | baseMoney" /></td>
              <td class="num">
                <b><app-amount [text]="item.totalCost | baseMoney" /></b>
              </td>
            </tr>
          }
        </tbody>
        <tfoot>
          <tr>
            <td colspan="2">{{ texts.instant('grandTotal') }}</td>
            <td class="wide"></td>
            <td class="num">
              <b><app-amount [text]="purchase().baseAmount | baseMoney" /></b>
            </td>
          </tr>
        </tfoot>
      </table>
    </div>
  `,
})
export class PurchaseLinesComponent {
  /**
   * Rows are tracked by `item.id`, so the ids must be distinct within one purchase. An item
   * without packaging shows a dash where the unit name would stand.
   */
  readonly purchase = input.required<Purchase>();

  protected readonly texts = inject(TranslationService);
  /**
   * A template reaches only members of its class, so the imported function is held here under the
   * same name.
   */
  protected readonly formatQty = formatQty;
}

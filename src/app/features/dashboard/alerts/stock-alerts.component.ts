/*
 * Draws products that run low as rows inside an alert card. The card picks the visible products
 * from the list, and the template here turns the quantity of each into icon, tone, bar and text.
 * It shares card and row with the expiry alerts; only the rules for the look differ.
 */
import { Component, inject, input } from '@angular/core';
import { CircleX, TriangleAlert } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import { formatQty } from '../../../core/numbers/numbers';
import type { Product } from '../../../core/records/catalogue';
import { AlertCardComponent } from './alert-card/alert-card.component';
import type { AlertList } from './alert-list';
import { AlertRowComponent } from './alert-row/alert-row.component';
import { getStockBarWidth, getStockSeverity } from './alert-severity';

/** Goods that run out or have run out. */
@Component({
  selector: 'app-stock-alerts',
  imports: [AlertCardComponent, AlertRowComponent],
  template: `
    <app-alert-card
      [heading]="texts.instant('stockAlerts')"
      [subtitle]="texts.instant('productsNeedRestocking')"
      [emptyText]="texts.instant('noLowStockProducts')"
      tone="warn"
      [icon]="icon"
      [count]="count()"
      [list]="list()"
    >
      <ng-template let-product>
        <app-alert-row
          [icon]="product.quantityInStock === 0 ? soldOut : icon"
          [name]="product.name"
          [category]="product.category?.name"
          [severity]="getStockSeverity(product.quantityInStock)"
          [at]="getStockBarWidth(product.quantityInStock)"
        >
          <span state>
            @if (product.quantityInStock === 0) {
              {{ texts.instant('outOfStock') }}
            } @else {
              <span class="n">{{ formatQty(product.quantityInStock) }}</span>
              {{ texts.instant('unitsLeft') }}
            }
          </span>
        </app-alert-row>
      </ng-template>
    </app-alert-card>
  `,
})
export class StockAlertsComponent {
  /**
   * Loaded by the parent; this component only hands it on to the card.
   */
  readonly list = input.required<AlertList<Product>>();
  readonly count = input.required<number>();

  protected readonly texts = inject(TranslationService);
  protected readonly icon = TriangleAlert;
  /**
   * For a quantity of exactly 0, together with the words for out of stock. A quantity of -2 keeps
   * the triangle and is shown as a number.
   */
  protected readonly soldOut = CircleX;
  /**
   * Passed on as fields so that the template can call them. A quantity of 3 gives the tone "warn"
   * and a bar of 30 percent, and 0 gives "bad" and an empty bar.
   */
  protected readonly getStockSeverity = getStockSeverity;
  protected readonly getStockBarWidth = getStockBarWidth;
  protected readonly formatQty = formatQty;
}

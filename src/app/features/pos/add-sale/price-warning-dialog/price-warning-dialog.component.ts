/*
 * Lists the lines whose price the checkout has flagged, with cost beside unit price, and passes
 * the seller's answer back to it. Closing the dialog and the button for going back both end in the
 * same cancel call; the other button confirms. The component keeps no state of its own and does
 * not close itself, so what is shown and what follows is up to the checkout. A click on the
 * backdrop is switched off as a way out, so that the question is not dismissed by accident.
 */
import { Component, inject } from '@angular/core';
import { TriangleAlert } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { SaleScreen } from '../sale-screen';

/** Asks whether goods are meant to be sold for less than they cost. */
@Component({
  selector: 'app-price-warning-dialog',
  imports: [AmountComponent, DialogComponent],
  template: `
    <app-dialog
      ask
      [width]="480"
      [icon]="icon"
      [heading]="texts.instant('salePriceBelowCostTitle')"
      [subtitle]="texts.instant('salePriceBelowCostSubtitle')"
      [closeOnBackdrop]="false"
      (closed)="checkout.cancelSalePriceWarning()"
    >
      <ul>
        @for (line of checkout.salePriceOutliers(); track line.lineId) {
          <li>
            <b
              ><bdi>{{ line.productName }}</bdi></b
            >
            <span class="chip">{{ texts.unitLabel(line.packagingName) }}</span>
            <span class="side">
              {{ texts.instant('cost') }}:
              <app-amount [text]="sale.prices.formatCurrency(line.cost)" />
            </span>
            <span class="down">
              {{ texts.instant('unitPrice') }}:
              <app-amount [text]="sale.prices.formatCurrency(line.unitPrice)" />
            </span>
          </li>
        }
      </ul>
      <button dialogFoot type="button" class="btn" (click)="checkout.cancelSalePriceWarning()">
        {{ texts.instant('goBackAndFix') }}
      </button>
      <button
        dialogFoot
        type="button"
        class="btn btn--danger"
        (click)="checkout.confirmSalePriceWarning()"
      >
        {{ texts.instant('sellAnyway') }} <kbd>↵</kbd>
      </button>
    </app-dialog>
  `,
  styles: `
    ul {
      list-style: none;
    }
    li {
      display: flex;
      flex-wrap: wrap;
      align-items: baseline;
      gap: 2px 12px;
      padding-block: 8px;
      border-block-end: 1px solid var(--border-color-soft);
    }
    b {
      flex: 1 1 75%;
      font-weight: var(--bold);
    }
    .side {
      color: var(--text-2);
    }
  `,
})
export class PriceWarningDialogComponent {
  /**
   * The template formats cost and unit price through `sale.prices` in the same way, without naming
   * a currency, so that the two figures can be compared directly.
   */
  protected readonly sale = inject(SaleScreen);
  /**
   * Depends on `sale` above it, since fields are initialised in the order they are written.
   */
  protected readonly checkout = this.sale.checkout;
  protected readonly texts = inject(TranslationService);
  protected readonly icon = TriangleAlert;
}

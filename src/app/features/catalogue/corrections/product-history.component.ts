/*
 * Loads the stock movements of one product when the dialog starts and offers the template
 * formatters for their reason, date and cost. The rows live in `stockHistory`, which goes from
 * null to an array whether the request succeeds or fails.
 */
import { Component, inject, input, type OnInit, output, signal } from '@angular/core';
import { History } from 'lucide';

import { StockAdjustmentService } from '../../../core/data/stock-adjustment.service';
import { dateText } from '../../../core/days/days';
import { reasonLabel } from '../../../core/goods/stock-reasons';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { formatQty, signedQty } from '../../../core/numbers/numbers';
import type { Product } from '../../../core/records/catalogue';
import type { StockAdjustment } from '../../../core/records/stock';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { StateComponent } from '../../../ui/state/state.component';

/** Every movement of a product's stock. */
@Component({
  selector: 'app-product-history',
  imports: [AmountComponent, DialogComponent, StateComponent],
  templateUrl: './product-history.component.html',
  styles: `
    .table thead th {
      white-space: normal;
    }
  `,
})
export class ProductHistoryComponent implements OnInit {
  readonly product = input.required<Product>();
  readonly closed = output();

  private readonly stock = inject(StockAdjustmentService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = History;
  /**
   * The template can reach only members of the class, so the imported functions are exposed as
   * fields.
   */
  protected readonly formatQty = formatQty;
  protected readonly signedQty = signedQty;

  /** Null while it is on its way. */
  protected readonly stockHistory = signal<readonly StockAdjustment[] | null>(null);

  ngOnInit(): void {
    // A required input can't be read in the constructor, hence the hook. It runs once, so a later
    // change of `product` loads nothing new.
    this.stock.getHistory(this.product().id).subscribe({
      next: (history) => this.stockHistory.set(history),
      error: () => this.stockHistory.set([]),
    });
  }

  protected reasonLabel({ reason }: StockAdjustment): string {
    // The bare name is the imported function, not this method, so nothing recurses.
    return reasonLabel(reason, this.texts);
  }

  protected formatDate({ createdAt }: StockAdjustment): string {
    return dateText(createdAt, 'short');
  }

  protected formatCost({ unitCost, pricingCurrency }: StockAdjustment): string {
    // Loose equality catches null and undefined, while a cost of 0 is still formatted as a price,
    // in the row's own currency.
    return unitCost == null ? '—' : this.money.formatProductPrice(unitCost, pricingCurrency);
  }
}

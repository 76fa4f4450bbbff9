/*
 * Lists a product's name, its present stock and, on request, its cost price as rows of facts. The
 * rows are one computed value, so they follow the product, the chosen option and the language
 * service they read from.
 */
import { booleanAttribute, Component, computed, inject, input } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { Product } from '../../../core/records/catalogue';
import { type Fact, FactsComponent } from '../../../ui/facts/facts.component';
import { displayStock } from '../stock-text';

/** Which product a dialog corrects, and how it stands now. */
@Component({
  selector: 'app-corrected-product',
  imports: [FactsComponent],
  template: `<app-facts [rows]="facts()" />`,
})
export class CorrectedProductComponent {
  readonly product = input.required<Product>();
  /**
   * The bare attribute is enough to switch this on, because booleanAttribute reads an empty string
   * as true.
   */
  readonly withCost = input(false, { transform: booleanAttribute });

  private readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);

  protected readonly facts = computed<Fact[]>(() => {
    const product = this.product();
    // Formatted in the product's own pricing currency. Without withCost the row stays in the list
    // with a null value.
    const cost = this.money.formatProductPrice(product.costPrice, product.pricingCurrency);
    return [
      { label: this.texts.instant('product'), value: product.name },
      { label: this.texts.instant('currentStock'), value: displayStock(product, this.texts) },
      { label: this.texts.instant('costPrice'), value: this.withCost() ? cost : null },
    ];
  });
}

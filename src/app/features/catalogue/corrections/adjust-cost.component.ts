/*
 * Takes a new cost price for the stock on hand and posts it with an exchange rate and an optional
 * note. The fields start from the product's present cost and the shop's current rate.
 * submitAdjustCost() builds the request and hands it to PostingSteps, which emits closed through
 * its saved callback. The price is sent in the product's pricing currency; only the rate goes with
 * it, no currency code.
 */
import { Component, computed, inject, input, type OnInit, output, signal } from '@angular/core';
import { Coins } from 'lucide';

import { ProductService } from '../../../core/data/product.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { Product } from '../../../core/records/catalogue';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { NumberDirective } from '../../../ui/number/number.directive';
import { OtherCurrencyComponent } from '../../../ui/other-currency/other-currency.component';
import { PostingDialogComponent } from '../../../ui/posting/posting-dialog.component';
import { PostingSteps } from '../../../ui/posting/posting-steps';
import { CorrectedProductComponent } from './corrected-product.component';
import { CorrectionNoteComponent } from './correction-note.component';

/** Gives the stock on hand another cost. */
@Component({
  selector: 'app-adjust-cost',
  imports: [
    BannerComponent,
    CorrectedProductComponent,
    CorrectionNoteComponent,
    FieldComponent,
    NumberDirective,
    OtherCurrencyComponent,
    PostingDialogComponent,
  ],
  templateUrl: './adjust-cost.component.html',
  styleUrl: './corrections.css',
})
export class AdjustCostComponent implements OnInit {
  readonly product = input.required<Product>();
  readonly closed = output();

  private readonly products = inject(ProductService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = Coins;

  protected readonly newCostPrice = signal<number | null>(null);
  /**
   * A rate of 0 starts as an empty field instead of a zero.
   */
  protected readonly currencyRate = signal<number | null>(this.money.getRateValue() || null);
  protected readonly note = signal('');

  protected readonly pricingCurrency = computed(() =>
    this.money.resolvePricingCurrency(this.product().pricingCurrency),
  );
  /**
   * True when the product is priced in something other than the base currency.
   */
  protected readonly needsExchangeRate = computed(
    () => this.pricingCurrency() !== this.money.getBaseCurrency(),
  );

  /**
   * Zero is a valid cost, an empty field is not: null becomes -1 and fails the comparison.
   */
  protected readonly canSubmit = () => (this.newCostPrice() ?? -1) >= 0;
  protected readonly posting = new PostingSteps<void>({ saved: () => this.closed.emit() });

  ngOnInit(): void {
    // A product without a cost starts at 0, which can be submitted as it stands. The input is not
    // yet available in a field initialiser, so this waits for ngOnInit.
    this.newCostPrice.set(this.product().costPrice || 0);
  }

  protected submitAdjustCost(): void {
    // Relies on canSubmit having ruled out a null price. An emptied or zero rate goes out as null,
    // and an empty note is left undefined, so it does not appear in the JSON.
    const request = this.products.adjustCost(this.product().id, {
      newCostPrice: this.newCostPrice()!,
      currencyRate: this.currencyRate() || null,
      note: this.note() || undefined,
    });
    this.posting.send(request, this.texts.instant('failedToSaveProduct'));
  }
}

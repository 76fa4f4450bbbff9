/*
 * Changes the stock of a product by a signed quantity and shows beforehand what that does to the
 * stock and to the profit. Quantity and reason feed a chain of computed values: the stock that
 * results, the kind of effect, the estimated amount and a matching hint. canSubmit draws on the
 * same values to decide whether the change may be sent. applyAdjustment() then posts the quantity
 * with its reason, note and the current rate, and closed follows once it is saved.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { PackagePlus } from 'lucide';

import { StockAdjustmentService } from '../../../core/data/stock-adjustment.service';
import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { formatQty, roundTo, signedText } from '../../../core/numbers/numbers';
import type { Product } from '../../../core/records/catalogue';
import type { StockAdjustmentRequest } from '../../../core/records/stock';
import { FieldComponent } from '../../../ui/field/field.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { NumberDirective } from '../../../ui/number/number.directive';
import { PostingDialogComponent } from '../../../ui/posting/posting-dialog.component';
import { PostingSteps } from '../../../ui/posting/posting-steps';
import { unitOf } from '../stock-text';
import { CorrectedProductComponent } from './corrected-product.component';
import { CorrectionNoteComponent } from './correction-note.component';
import { estimatedPnlImpact, profitEffect } from './profit-effect';

type Reason = StockAdjustmentRequest['reason'];

/**
 * Pairs each reason that can be sent with the key of its label. MANUAL_CORRECTION is not listed,
 * as it is what an empty choice becomes.
 */
const REASONS: readonly (readonly [Reason, TextKey])[] = [
  ['DAMAGED', 'reasonDamage'],
  ['LOSS', 'reasonLoss'],
  ['FOUND', 'reasonFound'],
];

/** Goods that were lost, broken or found: changes the stock of one product by hand. */
@Component({
  selector: 'app-adjust-stock',
  imports: [
    CorrectedProductComponent,
    CorrectionNoteComponent,
    FieldComponent,
    NumberDirective,
    PostingDialogComponent,
    TextDirective,
  ],
  templateUrl: './adjust-stock.component.html',
  styleUrl: './corrections.css',
})
export class AdjustStockComponent {
  readonly product = input.required<Product>();
  readonly closed = output();

  private readonly stock = inject(StockAdjustmentService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = PackagePlus;
  protected readonly reasons = REASONS;
  protected readonly formatQty = formatQty;

  protected readonly quantityChange = signal<number | null>(0);
  protected readonly reason = signal('');
  protected readonly note = signal('');

  /**
   * An emptied field counts as 0 here, so the previews keep working; canSubmit looks at the raw
   * value to notice the gap.
   */
  private readonly change = computed(() => this.quantityChange() ?? 0);
  protected readonly isDecrease = computed(() => this.change() < 0);
  /**
   * Rounding removes binary remainders: 0.3 - 0.1 gives 0.19999999999999998, which becomes 0.2. It
   * also keeps such a remainder from pushing an exact zero below zero in canSubmit.
   */
  protected readonly adjustedStockPreview = computed(() =>
    roundTo(this.product().quantityInStock + this.change(), 6),
  );
  protected readonly unit = computed(() => this.texts.unitLabel(unitOf(this.product())));

  protected readonly effect = computed(() => profitEffect(this.change(), this.reason()));
  private readonly impact = computed(() =>
    estimatedPnlImpact(this.product(), this.change(), this.reason()),
  );
  /**
   * Empty when no estimate can be made. Otherwise the amount is shown with its sign: losing 0.1 of
   * a product that costs $5 reads −$0.50.
   */
  protected readonly impactText = computed(() => {
    const impact = this.impact();
    if (impact === null) return '';
    const { pricingCurrency } = this.product();
    return signedText(impact, (size) => this.money.formatProductPrice(size, pricingCurrency));
  });
  /**
   * A change of zero is tested first, so it gets the neutral hint whatever reason is chosen. An
   * effect that is neither loss nor gain has no hint.
   */
  protected readonly hint = computed<TextKey | null>(() => {
    if (this.change() === 0) return 'adjustmentPnlNeutralHint';
    if (this.effect() === 'loss') return 'adjustmentPnlLossHint';
    return this.effect() === 'gain' ? 'adjustmentPnlGainHint' : null;
  });
  /**
   * Tells a missing estimate apart from having nothing to estimate: only a real change without an
   * amount counts.
   */
  protected readonly lacksCost = computed(() => this.change() !== 0 && this.impact() === null);

  /**
   * Needs a quantity, a resulting stock of at least zero and, for a decrease, a note that is more
   * than blanks. With 0.3 in stock, -1 would leave -0.7 and is refused.
   */
  protected readonly canSubmit = () =>
    this.quantityChange() !== null &&
    this.adjustedStockPreview() >= 0 &&
    (!this.isDecrease() || this.note().trim() !== '');
  protected readonly posting = new PostingSteps<void>({ saved: () => this.closed.emit() });

  protected applyAdjustment(): void {
    // The cast only tells the compiler that the chosen text is one of the known reasons; an empty
    // choice falls through to MANUAL_CORRECTION. An empty note is left undefined, so the JSON does
    // not carry it.
    const request = this.stock.createAdjustment({
      productId: this.product().id,
      quantityChange: this.change(),
      reason: (this.reason() as Reason) || 'MANUAL_CORRECTION',
      note: this.note() || undefined,
      currencyRate: this.money.getRateValue(),
    });
    this.posting.send(request, this.texts.instant('failedToUpdateStock'));
  }
}

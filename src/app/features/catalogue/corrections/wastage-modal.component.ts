/*
 * Records a quantity of a product as damaged and shows beforehand what that does to stock and
 * cost. The typed quantity feeds computed values for the remaining stock, the loss and the
 * validity, and the fact lists are built from them. `confirmAndSave` hands the adjustment to
 * `posting`, whose callbacks pass the remaining stock and the closing on to the parent.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { PackageX } from 'lucide';

import { StockAdjustmentService } from '../../../core/data/stock-adjustment.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { roundTo } from '../../../core/numbers/numbers';
import type { Product } from '../../../core/records/catalogue';
import { asFigure } from '../../../core/text/direction';
import { type Fact, FactsComponent } from '../../../ui/facts/facts.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { NumberDirective } from '../../../ui/number/number.directive';
import { PostingDialogComponent } from '../../../ui/posting/posting-dialog.component';
import { PostingSteps } from '../../../ui/posting/posting-steps';
import { unitOf } from '../stock-text';

/**
 * The lower bound in `canSubmit`: 0.001 passes, 0.0005 and an empty field do not.
 */
const SMALLEST_QUANTITY = 0.001;

/** Writes off what is spoiled or broken. */
@Component({
  selector: 'app-wastage-modal',
  imports: [FactsComponent, FieldComponent, NumberDirective, PostingDialogComponent, TextDirective],
  templateUrl: './wastage-modal.component.html',
})
export class WastageModalComponent {
  readonly product =
    input.required<
      Pick<
        Product,
        'id' | 'name' | 'baseUnit' | 'quantityInStock' | 'costPrice' | 'pricingCurrency'
      >
    >();
  /** What is left in stock. */
  readonly saved = output<number>();
  readonly closed = output();

  private readonly stock = inject(StockAdjustmentService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = PackageX;

  protected readonly damagedQuantity = signal<number | null>(null);
  protected readonly notes = signal('');

  /**
   * An empty field counts as 0 in the sums; `damagedQuantity` keeps the null so that
   * `quantityError` can tell empty from zero.
   */
  private readonly quantity = computed(() => this.damagedQuantity() ?? 0);
  protected readonly unit = computed(() => this.texts.unitLabel(unitOf(this.product())));
  private readonly currentStock = computed(() => this.product().quantityInStock || 0);
  /**
   * Stock 0.3 less 0.1 is 0.19999999999999998 in floating point, which the rounding makes 0.2. The
   * floor of 0 matters while too much is typed: 5 less 8 previews as 0, though it can't be
   * submitted.
   */
  private readonly stockAfter = computed(() =>
    Math.max(roundTo(this.currentStock() - this.quantity(), 6), 0),
  );
  protected readonly exceedsStock = computed(() => this.quantity() > this.currentStock());

  protected readonly onHand = computed<Fact[]>(() => [
    { label: this.texts.instant('product'), value: this.product().name },
    { label: this.texts.instant('currentStock'), value: this.inUnits(this.currentStock()) },
  ]);
  protected readonly preview = computed<Fact[]>(() => {
    const { costPrice, pricingCurrency } = this.product();
    // 3 at a cost of 2.5 is a loss of 7.5; the amount stays positive and the minus sign is put in
    // front of the formatted text.
    const loss = this.money.formatProductPrice(this.quantity() * costPrice, pricingCurrency);
    return [
      {
        label: this.texts.instant('stockAfterAdjustment'),
        value: this.inUnits(this.stockAfter()),
      },
      { label: this.texts.instant('costLoss'), value: asFigure(`− ${loss}`), tone: 'down' },
    ];
  });
  protected readonly facts = computed<Fact[]>(() => [
    { label: this.texts.instant('product'), value: this.product().name },
    { label: this.texts.instant('damagedQuantity'), value: this.inUnits(this.quantity()) },
    ...this.preview(),
    { label: this.texts.instant('notes'), value: this.notes() || null },
  ]);

  protected readonly canSubmit = () => this.quantity() >= SMALLEST_QUANTITY && !this.exceedsStock();
  protected readonly posting = new PostingSteps<void>({
    // Computed from the stock this component knows, not taken from the server's reply.
    saved: () => this.saved.emit(this.stockAfter()),
    closed: () => this.closed.emit(),
  });

  /** Too much is said at once, the rest once the field was left. */
  protected quantityError(isTouched: boolean): string {
    // Comes first, since a quantity above the stock also fails `canSubmit` and would otherwise get
    // the text for a quantity that isn't positive.
    if (this.exceedsStock()) {
      return `${this.texts.instant('exceedsAvailableStock')} (${this.inUnits(this.currentStock())})`;
    }
    if (!isTouched || this.canSubmit()) return '';
    const isEmpty = this.damagedQuantity() === null;
    return this.texts.instant(isEmpty ? 'fieldRequired' : 'quantityMustBePositive');
  }

  protected confirmAndSave(): void {
    // The typed quantity is positive and goes out negative: 3 damaged is a change of -3. Notes of
    // blanks only are sent as undefined.
    const request = this.stock.createAdjustment({
      productId: this.product().id,
      quantityChange: -this.quantity(),
      reason: 'DAMAGED',
      note: this.notes().trim() || undefined,
      currencyRate: this.money.getRateValue(),
    });
    this.posting.send(request, this.texts.instant('errorRecordingSpoilage'));
  }

  private inUnits(quantity: number): string {
    return `${quantity} ${this.unit()}`;
  }
}

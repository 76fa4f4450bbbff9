/*
 * Takes a counted quantity and corrects the opening stock so that the product matches it. On
 * opening, the stock history is read to find what was recorded at the beginning, and from that and
 * the count the dialog works out what the opening should have been. applyOpeningCorrection() then
 * takes one of two ways: it rewrites the opening stock itself where openingCorrection() yields a
 * body, and otherwise posts the count as a correction of its own. Both ways end in the same
 * PostingSteps, with errors translated by their content.
 */
import { Component, computed, inject, input, type OnInit, output, signal } from '@angular/core';
import { ClipboardPen } from 'lucide';

import { ProductService } from '../../../core/data/product.service';
import { StockAdjustmentService } from '../../../core/data/stock-adjustment.service';
import { basePackaging } from '../../../core/goods/packagings';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { formatQty, roundTo, signedQty } from '../../../core/numbers/numbers';
import type { Product } from '../../../core/records/catalogue';
import { asFigure } from '../../../core/text/direction';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { type Fact, FactsComponent } from '../../../ui/facts/facts.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { NumberDirective } from '../../../ui/number/number.directive';
import { PostingDialogComponent } from '../../../ui/posting/posting-dialog.component';
import { PostingSteps } from '../../../ui/posting/posting-steps';
import { openingCorrection, openingStockOf } from '../product-dialog/saving/opening-correction';
import { unitOf } from '../stock-text';
import { CorrectedProductComponent } from './corrected-product.component';
import { CorrectionNoteComponent } from './correction-note.component';
import {
  impliedOpening,
  type OpeningRecord,
  openingRecord,
  translateOpeningCorrectionError,
} from './opening-count';

/** Puts a wrong opening quantity right: those goods never existed, so nothing was lost. */
@Component({
  selector: 'app-correct-opening',
  imports: [
    BannerComponent,
    CorrectedProductComponent,
    CorrectionNoteComponent,
    FactsComponent,
    FieldComponent,
    NumberDirective,
    PostingDialogComponent,
  ],
  templateUrl: './correct-opening.component.html',
  styleUrl: './corrections.css',
})
export class CorrectOpeningComponent implements OnInit {
  readonly product = input.required<Product>();
  readonly closed = output();

  private readonly products = inject(ProductService);
  private readonly stock = inject(StockAdjustmentService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = ClipboardPen;

  protected readonly countedQuantity = signal<number | null>(null);
  protected readonly note = signal('');

  /** Undefined until the history has been read; it can also stay unread. */
  private readonly opening = signal<OpeningRecord | 'unread' | undefined>(undefined);
  /**
   * Null both while the history is loading and when it stayed unread. Code that must tell these
   * two apart has to look at `opening` itself.
   */
  private readonly record = computed(() => {
    const opening = this.opening();
    return typeof opening === 'object' ? opening : null;
  });
  /** Its stock came by purchases, so there is no opening quantity that could be wrong. */
  protected readonly isBlocked = computed(
    () =>
      this.opening() !== undefined &&
      this.record()?.recorded == null &&
      !this.product().openingStockCorrectable,
  );
  /**
   * The purchase explanation is given only when the history was really read. If it stayed unread,
   * the dialog can still be blocked, but this stays empty because the cause is not known.
   */
  protected readonly reason = computed(() =>
    this.isBlocked() && this.record()
      ? this.texts.instant('correctOpeningQuantityNoOpeningStock')
      : '',
  );

  protected readonly unit = computed(() => this.texts.unitLabel(unitOf(this.product())));
  /**
   * What the count adds to or takes from the present stock: 3 counted with 5 on hand gives -2. An
   * empty field gives 0, and rounding to six places keeps binary remainders from looking like a
   * difference.
   */
  protected readonly delta = computed(() => {
    const counted = this.countedQuantity();
    return counted === null ? 0 : roundTo(counted - this.product().quantityInStock, 6);
  });
  /**
   * Stays null without a history record or without a difference, so no opening figure is claimed
   * that nothing supports.
   */
  protected readonly implied = computed(() => {
    const record = this.record();
    return record && this.delta() !== 0 ? impliedOpening(record, this.delta()) : null;
  });
  /**
   * The two opening figures appear together or not at all: both values are null while nothing is
   * implied. The difference is given in any case.
   */
  protected readonly consequences = computed<Fact[]>(() => {
    const implied = this.implied();
    const recorded = this.record()?.recorded;
    // A negative opening cannot have existed, so it is toned as a warning sign. It does not stop
    // the correction, since canSubmit looks at the count alone.
    const isNegative = (implied ?? 0) < 0;
    return [
      {
        label: this.texts.instant('adjustmentCountedQuantityDelta'),
        value: asFigure(signedQty(this.delta())),
      },
      {
        label: this.texts.instant('openingRecordedLabel'),
        value: implied === null ? null : formatQty(recorded),
      },
      {
        label: this.texts.instant('openingImpliedLabel'),
        value: implied === null ? null : asFigure(formatQty(implied)),
        tone: isNegative ? 'down' : undefined,
      },
    ];
  });

  /**
   * Counting zero is allowed; an empty field becomes -1 and is refused.
   */
  protected readonly canSubmit = () => (this.countedQuantity() ?? -1) >= 0;
  protected readonly posting = new PostingSteps<void>({ saved: () => this.closed.emit() });

  /**
   * A failed read is stored as 'unread' instead of leaving undefined. From then on isBlocked goes
   * by the product's openingStockCorrectable flag alone, and until then nothing is blocked.
   */
  ngOnInit(): void {
    this.stock.getHistory(this.product().id).subscribe({
      next: (history) => this.opening.set(openingRecord(history)),
      error: () => this.opening.set('unread'),
    });
  }

  protected applyOpeningCorrection(): void {
    const product = this.product();
    const counted = this.countedQuantity()!;
    const currencyRate = this.money.getRateValue();
    // The opening as the product holds it now. Only its quantity is replaced below, so that the
    // rest, such as cost and expiry date, is sent back as it was.
    const stored = openingStockOf(product);
    // A rewrite needs a base packaging; without one, rewritten is null and the count is posted
    // instead.
    const rewritten = basePackaging(product)
      ? openingCorrection(product, stored, { ...stored, quantity: counted }, currencyRate)
      : null;
    const request = rewritten
      ? this.products.correctOpeningStock(product.id, rewritten)
      : this.stock.createOpeningStockCorrection({
          productId: product.id,
          countedQuantity: counted,
          note: this.note() || undefined,
          currencyRate,
        });
    // The error text is worked out from the error itself, because a refusal can carry a code and
    // figures that one fixed message could not convey.
    this.posting.send(request, (error) =>
      translateOpeningCorrectionError(error, (key) => this.texts.instant(key)),
    );
  }
}

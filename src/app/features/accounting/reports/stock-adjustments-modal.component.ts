/*
 * Loads the stock adjustments of a period once, when the dialog is created, and shows them as
 * rows, as sums by reason and as a total. Both sums are computed from the same rows signal, so
 * they follow as soon as the answer is stored. The arithmetic lives in stock-adjustments; this
 * class keeps the state of the request and adds language and tone.
 */
import { Component, computed, inject, input, type OnInit, output, signal } from '@angular/core';

import { StockAdjustmentService } from '../../../core/data/stock-adjustment.service';
import { reasonLabel } from '../../../core/goods/stock-reasons';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { StockAdjustment } from '../../../core/records/stock';
import type { Day } from '../../../core/records/values';
import { asFigure } from '../../../core/text/direction';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { MoneyPipe } from '../../../ui/pipes/money.pipes';
import { StateComponent } from '../../../ui/state/state.component';
import { adjustmentBuckets, adjustmentTime, adjustmentTotal, rowValue } from './stock-adjustments';

/** What the stock lost and gained in a period, and why. */
@Component({
  selector: 'app-stock-adjustments-modal',
  imports: [AmountComponent, DialogComponent, MoneyPipe, StateComponent],
  templateUrl: './stock-adjustments-modal.component.html',
  styleUrl: './stock-adjustments-modal.component.css',
})
export class StockAdjustmentsModalComponent implements OnInit {
  readonly start = input.required<Day>();
  readonly end = input.required<Day>();
  readonly closed = output();

  private readonly service = inject(StockAdjustmentService);
  protected readonly texts = inject(TranslationService);

  protected readonly rows = signal<readonly StockAdjustment[]>([]);
  /**
   * True from the start, so that no rows yet is not taken for a period without adjustments.
   */
  protected readonly loading = signal(true);
  protected readonly failed = signal(false);
  protected readonly buckets = computed(() => adjustmentBuckets(this.rows()));
  protected readonly total = computed(() => adjustmentTotal(this.rows()));

  /**
   * Templates reach only members of the class, hence these two imported functions are held as
   * fields.
   */
  protected readonly rowValue = rowValue;
  protected readonly asFigure = asFigure;

  /**
   * Required inputs have no value yet in the constructor and reading them there throws. They are
   * read once: other days given later do not load again.
   */
  ngOnInit(): void {
    this.service.getRange(this.start(), this.end()).subscribe({
      next: (rows) => {
        // An answer of null counts as no adjustments.
        this.rows.set(rows ?? []);
        this.loading.set(false);
      },
      error: () => {
        // The rows stay empty; this flag tells a failure from an empty period.
        this.failed.set(true);
        this.loading.set(false);
      },
    });
  }

  protected reasonLabel(code: string): string {
    return reasonLabel(code, this.texts);
  }

  protected when({ createdAt }: StockAdjustment): string {
    return adjustmentTime(createdAt, this.texts.getCurrentLanguageValue());
  }

  /**
   * Exactly 0 gets no tone.
   */
  protected tone(value: number): string {
    return value > 0 ? 'up' : value < 0 ? 'down' : '';
  }
}

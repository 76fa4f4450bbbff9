/*
 * Lists the prices that look wrong beside their cost and asks whether to save them all the same.
 * The entries arrive already judged, and a single boolean goes out through `answered`. Going back
 * and the dialog's `closed` event both emit false; only the confirming button emits true. The
 * component neither hides itself nor empties its list, so whoever shows it has to take it away
 * after the answer.
 */
import { Component, inject, input, output } from '@angular/core';
import { TriangleAlert } from 'lucide';

import type { TextKey } from '../../../../core/i18n/dictionary';
import { TranslationService } from '../../../../core/i18n/translation.service';
import type { CurrencyCode } from '../../../../core/records/values';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import type { PricingOutlier } from './price-warnings';

/** Prices that look wrong, before they are saved. */
@Component({
  selector: 'app-price-question',
  imports: [DialogComponent],
  template: `
    <app-dialog
      ask
      closeOnEscape
      [closable]="false"
      [width]="560"
      [icon]="icon"
      [heading]="texts.instant('pricingOutlierTitle')"
      [subtitle]="texts.instant('pricingOutlierSubtitle')"
      (closed)="answered.emit(false)"
    >
      <ul>
        @for (outlier of pricingOutliers(); track $index) {
          <li>
            <b>
              <bdi>{{ texts.unitLabel(outlier.packagingName) }}</bdi> ·
              <bdi>{{
                texts.language() === 'ar' ? outlier.priceList.nameAr : outlier.priceList.nameEn
              }}</bdi>
            </b>
            <span class="chip" [class]="tones[outlier.kind]">
              {{ texts.instant(kinds[outlier.kind]) }}
              @if (outlier.kind === 'highMarkup') {
                · <span class="n">{{ outlier.multiplier.toFixed(1) }}×</span>
              }
            </span>
            <span class="muted">
              {{ texts.instant('cost') }}:
              <span class="n">{{ outlier.cost.toFixed(2) }} {{ currency() }}</span>
            </span>
            <span>
              {{ texts.instant('sellingPrice') }}:
              <b class="n">{{ outlier.sellingPrice.toFixed(2) }} {{ currency() }}</b>
            </span>
          </li>
        }
      </ul>
      <button dialogFoot type="button" class="btn" (click)="answered.emit(false)">
        {{ texts.instant('goBackAndFix') }}
      </button>
      <button
        dialogFoot
        type="button"
        class="btn btn--primary btn--lg"
        (click)="answered.emit(true)"
      >
        {{ texts.instant('confirmAndSaveAnyway') }}
      </button>
    </app-dialog>
  `,
  styles: `
    ul {
      display: grid;
      gap: 8px;
      list-style: none;
    }
    li {
      display: grid;
      grid-template-columns: minmax(0, 1fr) auto;
      align-items: center;
      gap: 4px 16px;
      padding: 9px 12px;
      border: 1px solid var(--border-color);
      border-radius: var(--radius-md);
    }
    .chip {
      justify-self: end;
    }
    /* Billions have no room beside each other. */
    @media (max-width: 700px) {
      .muted,
      .muted + span {
        grid-column: 1 / -1;
      }
    }
  `,
})
export class PriceQuestionComponent {
  /**
   * The entries have no id, so the template tracks them by position. It shows the multiplier for
   * `highMarkup` alone: with a cost of zero it is a division by zero and would read as infinity.
   */
  readonly pricingOutliers = input.required<readonly PricingOutlier[]>();
  /** The product's pricing currency. */
  readonly currency = input.required<CurrencyCode>();
  /** True: save all the same. */
  readonly answered = output<boolean>();

  protected readonly texts = inject(TranslationService);
  protected readonly icon = TriangleAlert;
  /**
   * Chip texts by kind. Because the record is typed over `kind`, a new kind in `PricingOutlier`
   * does not compile until it has an entry here and in `tones`.
   */
  protected readonly kinds: Record<PricingOutlier['kind'], TextKey> = {
    loss: 'outlierLoss',
    zeroCost: 'outlierZeroCost',
    highMarkup: 'outlierHighMarkup',
  };
  /**
   * These classes are bound beside the chip's fixed class and do not replace it.
   */
  protected readonly tones: Record<PricingOutlier['kind'], string> = {
    loss: 'tone-bad',
    zeroCost: 'tone-muted',
    highMarkup: 'tone-warn',
  };
}

import { Component, computed, inject, input } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { splitAreaIntoBoxes, SQUARE_METRE_UNIT } from '../../../../core/goods/area-goods';
import { SaleScreen } from '../sale-screen';
import type { CartLine } from '../sale-cart';

/** What an area comes to in boxes and pieces, and the way to whole ones; nothing for goods without boxes. */
@Component({
  selector: 'app-area-split',
  templateUrl: './area-split.component.html',
  styles: `
    :host {
      display: block;
      padding-inline: 7px;
      color: var(--text-3);
      font-size: var(--text-xs);
      line-height: 1.4;
    }
    .btn {
      min-block-size: 0;
      font-size: inherit;
    }
  `,
})
export class AreaSplitComponent {
  readonly line = input.required<CartLine>();

  protected readonly sale = inject(SaleScreen);
  protected readonly texts = inject(TranslationService);

  protected readonly area = computed(() => {
    const line = this.line();
    const factor = this.sale.stock.getPackagingForItem(line)?.conversionFactor ?? 1;
    const packagings = this.sale.stock.getProduct(line)?.packagings;
    return splitAreaIntoBoxes((line.quantity ?? 0) * factor, packagings);
  });

  /** Rounding up to whole boxes, and to whole pieces where that is less. */
  protected readonly roundings = computed(() => {
    const area = this.area();
    if (!area || !this.sale.stock.fractionalQtyEnabled()) return [];
    const { fullBoxesArea, fullPiecesArea } = area;
    return [
      { text: 'areaRoundBoxes', hint: 'areaRoundBoxesHint', area: fullBoxesArea },
      { text: 'areaRoundPieces', hint: 'areaRoundPiecesHint', area: fullPiecesArea },
    ].filter(
      (way, index, ways): way is Rounding =>
        way.area !== null && way.area !== area.area && (index === 0 || way.area !== ways[0]!.area),
    );
  });

  protected unit(): string {
    return this.texts.unitLabel(SQUARE_METRE_UNIT);
  }
}

interface Rounding {
  text: 'areaRoundBoxes' | 'areaRoundPieces';
  hint: 'areaRoundBoxesHint' | 'areaRoundPiecesHint';
  area: number;
}

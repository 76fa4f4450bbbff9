import { Component, computed, inject, input, output } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { splitAreaIntoBoxes, SQUARE_METRE_UNIT } from '../../../../core/goods/area-goods';
import type { ProductPackaging } from '../../../../core/records/catalogue';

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
  /** In square metres. */
  readonly covered = input.required<number>();
  readonly packagings = input.required<readonly ProductPackaging[] | undefined>();
  /** Parts of a packaging can be sold. */
  readonly canRound = input.required<boolean>();
  /** The area that is wanted instead. */
  readonly rounded = output<number>();

  protected readonly texts = inject(TranslationService);

  protected readonly area = computed(() => splitAreaIntoBoxes(this.covered(), this.packagings()));

  /** Rounding up to whole boxes, and to whole pieces where that is less. */
  protected readonly roundings = computed(() => {
    const area = this.area();
    if (!area || !this.canRound()) return [];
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

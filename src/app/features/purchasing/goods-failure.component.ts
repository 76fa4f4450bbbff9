import { Component, inject } from '@angular/core';

import { TranslationService } from '../../core/i18n/translation.service';
import { PurchaseGoods } from './purchase-goods.service';

/** Says that the goods could not be loaded, where nothing can be found without them. */
@Component({
  selector: 'app-goods-failure',
  template: `
    @if (goods.failed()) {
      <div class="banner tone-bad" role="alert">
        <p class="grow">{{ texts.instant('failedToLoadProducts') }}</p>
        <button type="button" class="btn btn--sm" (click)="goods.load()">
          {{ texts.instant('tryAgain') }}
        </button>
      </div>
    }
  `,
  // Without a failure it takes no place between its neighbours.
  styles: ':host { display: contents; }',
})
export class GoodsFailureComponent {
  protected readonly goods = inject(PurchaseGoods);
  protected readonly texts = inject(TranslationService);
}

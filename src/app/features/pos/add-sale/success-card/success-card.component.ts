/*
 * Presents a finished sale in a dialog, from a card that the parent hands in rather than from the
 * cart, which may already hold the next sale. The sale screen's `result` is exposed so that the
 * template can work with it.
 */
import { Component, inject, input } from '@angular/core';
import { CircleCheckBig, Printer } from 'lucide';

import { fillText } from '../../../../core/i18n/fill-text';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { SaleScreen } from '../sale-screen';
import type { SuccessSaleCard } from '../sale-result';

/** Shows the sale that was just made, while the next cart waits behind it. */
@Component({
  selector: 'app-success-card',
  imports: [AmountComponent, DialogComponent, IconDirective],
  templateUrl: './success-card.component.html',
  styleUrl: './success-card.component.css',
})
export class SuccessCardComponent {
  protected readonly icons = { printer: Printer };

  readonly card = input.required<SuccessSaleCard>();

  protected readonly result = inject(SaleScreen).result;
  protected readonly texts = inject(TranslationService);
  protected readonly icon = CircleCheckBig;

  /**
   * Takes the amount as text, already formatted, and puts it in the translated sentence, looked up
   * anew at each call.
   */
  protected creditText(amount: string): string {
    return fillText(this.texts.instant('saleCreditAppliedMsg'), { amount });
  }
}

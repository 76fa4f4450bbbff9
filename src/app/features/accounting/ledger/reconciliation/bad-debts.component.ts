/*
 * Shows the steps of a write-off and passes Escape on to the BadDebts object it is given. The
 * state is kept in that object, and this class only reads its view and step. Escape may come at
 * any step, because cancelBadDebt does nothing outside 'confirm'.
 */
import { Component, computed, inject, input } from '@angular/core';
import { CircleCheck, Info } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { BusyComponent } from '../../../../ui/busy/busy.component';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { ignoreHeld } from '../../../../ui/dialog/ignore-held';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { BaseMoneyPipe } from '../../../../ui/pipes/money.pipes';
import type { BadDebts } from './bad-debts';

/** Offers to write off what deleted clients still owe. */
@Component({
  selector: 'app-bad-debts',
  imports: [
    AmountComponent,
    BannerComponent,
    BaseMoneyPipe,
    BusyComponent,
    FocusSoonDirective,
    IconDirective,
  ],
  templateUrl: './bad-debts.component.html',
  styleUrl: './bad-debts.component.css',
  host: { 'data-asks': '', '(keydown.escape)': 'badDebts().cancelBadDebt()' },
})
export class BadDebtsComponent {
  protected readonly icons = { circleCheck: CircleCheck, info: Info };

  /**
   * Comes from outside, so its state outlasts this component when it is removed and drawn again.
   */
  readonly badDebts = input.required<BadDebts>();

  protected readonly texts = inject(TranslationService);
  /**
   * Held in a field so that the template can reach the imported function.
   */
  protected readonly ignoreHeld = ignoreHeld;
  protected readonly view = computed(() => this.badDebts().posting.view());
  /**
   * Reads the step, the same value that BadDebts tests before it cancels or restarts.
   */
  protected readonly isSending = computed(() => this.badDebts().posting.step() === 'sending');
}

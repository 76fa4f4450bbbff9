/*
 * Holds the state of the deposits tab: the list it is given, the day range it shares with its
 * parent, and the transactions picked for editing or cancelling. The list and the days belong to
 * the parent, while the two picked transactions live here and are reset to null by the close
 * methods.
 */
import { Component, inject, input, model, signal } from '@angular/core';
import { Ban, Pencil } from 'lucide';

import { dateText } from '../../../core/days/days';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { ShareholderTransaction } from '../../../core/records/equity';
import type { DateTime, Day } from '../../../core/records/values';
import { PermissionsService } from '../../../core/session/permissions.service';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { DayRangeComponent } from '../../../ui/list/day-range/day-range.component';
import { ListFrameComponent } from '../../../ui/list/list-frame/list-frame.component';
import { BaseMoneyPipe, MoneyInPipe } from '../../../ui/pipes/money.pipes';
import { CancelOwnerCashComponent } from '../../cash-dialogs/owner-cash/cancel-owner-cash.component';
import { EditOwnerCashComponent } from '../../cash-dialogs/owner-cash/edit-owner-cash.component';
import type { OwnerCashList } from '../../cash-dialogs/owner-cash/owner-cash-list';

/** What the owners have put into the business; administrators change and cancel it. */
@Component({
  selector: 'app-deposits-tab',
  imports: [
    AmountComponent,
    BaseMoneyPipe,
    CancelOwnerCashComponent,
    DayRangeComponent,
    EditOwnerCashComponent,
    FieldComponent,
    IconDirective,
    ListFrameComponent,
    MoneyInPipe,
    TextDirective,
  ],
  templateUrl: './deposits-tab.component.html',
  styleUrl: './payments.css',
})
export class DepositsTabComponent {
  protected readonly icons = { ban: Ban, pencil: Pencil };

  readonly deposits = input.required<OwnerCashList>();
  /**
   * As models, `from` and `to` are bound both ways: a range set in this tab is written back to the
   * parent. An empty string stands for an open end.
   */
  readonly from = model.required<Day | ''>();
  readonly to = model.required<Day | ''>();

  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);
  /**
   * Asked once, while the component is created, and not again during its life.
   */
  protected readonly isAdmin = inject(PermissionsService).isAdmin();

  /**
   * Null means that no transaction is being edited; `cancellingTx` below follows the same rule for
   * cancelling. The two are independent, so setting one does not reset the other.
   */
  protected readonly editingTx = signal<ShareholderTransaction | null>(null);
  protected readonly cancellingTx = signal<ShareholderTransaction | null>(null);

  protected formatDate(time: DateTime): string {
    return dateText(time, 'short');
  }

  /**
   * A transaction without a currency counts as one in the base currency. With USD as base, 'SYP'
   * gives true, while 'USD' and an empty mode give false.
   */
  protected isInOtherCurrency({ currencyMode }: ShareholderTransaction): boolean {
    return !!currencyMode && currencyMode !== this.money.getBaseCurrency();
  }

  /**
   * Drops the picked transaction without loading the list again.
   */
  protected closeEditTx(): void {
    this.editingTx.set(null);
  }

  protected closeCancelTx(): void {
    this.cancellingTx.set(null);
  }
}

/*
 * Shows the cash dialog that belongs to an action id and passes its closing on to the parent. The
 * five cases match the entries of `QUICK_ACTIONS` that have no route, so a new action without a
 * route needs a case here as well.
 */
import { Component, input, output } from '@angular/core';

import { ContributeCapitalModalComponent } from '../cash-dialogs/contribute-capital/contribute-capital-modal.component';
import { CurrencyExchangeModalComponent } from '../cash-dialogs/currency-exchange/currency-exchange-modal.component';
import { ExpenseModalComponent } from '../cash-dialogs/expense/expense-modal.component';
import { OwnerGoodsWithdrawalModalComponent } from '../cash-dialogs/owner-goods/owner-goods-withdrawal-modal.component';
import { OwnerWithdrawalModalComponent } from '../cash-dialogs/owner-withdrawal/owner-withdrawal-modal.component';
import type { QuickActionId } from './quick-actions';

/** The dialog of an action that no page does. */
@Component({
  selector: 'app-quick-action-dialog',
  imports: [
    ContributeCapitalModalComponent,
    CurrencyExchangeModalComponent,
    ExpenseModalComponent,
    OwnerGoodsWithdrawalModalComponent,
    OwnerWithdrawalModalComponent,
  ],
  template: `
    @switch (action()) {
      @case ('expense') {
        <app-expense-modal (closed)="closed.emit()" />
      }
      @case ('withdrawCash') {
        <app-owner-withdrawal-modal (closed)="closed.emit()" />
      }
      @case ('depositCash') {
        <app-contribute-capital-modal (closed)="closed.emit()" />
      }
      @case ('currencyExchange') {
        <app-currency-exchange-modal (closed)="closed.emit()" />
      }
      @case ('takeGoods') {
        <app-owner-goods-withdrawal-modal (closed)="closed.emit()" />
      }
    }
  `,
})
export class QuickActionDialogComponent {
  /**
   * The type also admits ids that have a page of their own. Those match no case, so nothing is
   * drawn and `closed` does not fire.
   */
  readonly action = input.required<QuickActionId>();
  /**
   * Nothing here remembers being open; the parent has to take the component away when this fires.
   */
  readonly closed = output();
}

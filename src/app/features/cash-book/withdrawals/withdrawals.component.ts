/*
 * Holds the page with the cash and the goods that owners took, one tab for each. Both lists are
 * created here and read the same two day signals, so a period chosen on one tab holds on the
 * other. The cash list loads at once; the goods list loads when its tab is first opened. On a
 * change of tab the list that comes into view is asked to catch up with the days.
 */
import { Component, inject, signal } from '@angular/core';
import { BanknoteArrowUp, ShoppingBag } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import { dayByClock } from '../../../core/days/today';
import { PermissionsService } from '../../../core/session/permissions.service';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { OwnerCashList } from '../../cash-dialogs/owner-cash/owner-cash-list';
import { OwnerCashTabComponent } from '../../cash-dialogs/owner-cash/owner-cash-tab.component';
import { OwnerGoodsWithdrawalModalComponent } from '../../cash-dialogs/owner-goods/owner-goods-withdrawal-modal.component';
import { OwnerWithdrawalModalComponent } from '../../cash-dialogs/owner-withdrawal/owner-withdrawal-modal.component';
import { defaultPeriod } from '../expenses/expense-totals';
import { GoodsTaken } from './goods-taken';
import { GoodsTakenTabComponent } from './goods-taken-tab.component';

type MainTab = 'partners' | 'goods';

/** What the owners took out of the business. */
@Component({
  selector: 'app-withdrawals',
  imports: [
    GoodsTakenTabComponent,
    IconDirective,
    OwnerCashTabComponent,
    OwnerGoodsWithdrawalModalComponent,
    OwnerWithdrawalModalComponent,
  ],
  templateUrl: './withdrawals.component.html',
  styles: `
    .tabs {
      margin-block-end: 10px;
    }
  `,
})
export class WithdrawalsComponent {
  protected readonly icons = { banknoteArrowUp: BanknoteArrowUp, shoppingBag: ShoppingBag };

  protected readonly texts = inject(TranslationService);
  protected readonly isAdmin = inject(PermissionsService).isAdmin();

  /**
   * The period follows from the day of the clock: on 14 March 2025 it runs from 1 January to 31
   * March.
   */
  protected readonly filterFrom = dayByClock((today) => defaultPeriod(today).from);
  protected readonly filterTo = dayByClock((today) => defaultPeriod(today).to);
  protected readonly cash = new OwnerCashList('WITHDRAWAL', this.filterFrom, this.filterTo);

  /**
   * Has to be created in a field or the constructor, because GoodsTaken injects services and ties
   * its subscription to this component. Its getters read the signals on each load.
   */
  protected readonly goods = new GoodsTaken(this.filterFrom, this.filterTo);

  protected readonly activeMainTab = signal<MainTab>('partners');
  protected readonly showWithdrawProfitModal = signal(false);
  protected readonly showOwnerGoodsWithdrawalModal = signal(false);

  constructor() {
    // Cancelled withdrawals are fetched as well; the filter hides them until the user changes it.
    this.cash.statusFilter.set('ACTIVE');
    this.cash.load();
  }

  protected switchMainTab(tab: MainTab): void {
    // A press on the tab that is already open must not cause a request.
    if (tab === this.activeMainTab()) return;
    this.activeMainTab.set(tab);
    // On the first visit this always loads: no days are recorded as loaded yet. Later it loads
    // when the days differ or the list is empty.
    if (tab === 'goods') this.goods.catchUp();
    else this.cash.catchUp();
  }
}

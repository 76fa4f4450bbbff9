/*
 * Joins two lists, owners' deposits and payments, under one pair of day filters. Both lists are
 * built on the same two signals, so days chosen on one tab hold for the other as well. The
 * constructor starts both, and a later switch of tabs tells the list that comes into view to catch
 * up.
 */
import { Component, inject, signal } from '@angular/core';
import { BanknoteArrowDown } from 'lucide';

import { accountsTexts } from '../../../core/i18n/accounts-texts';
import { cashBookTexts } from '../../../core/i18n/cash-book-texts';
import { catalogueTexts } from '../../../core/i18n/catalogue-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { Day } from '../../../core/records/values';
import { PermissionsService } from '../../../core/session/permissions.service';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { ContributeCapitalModalComponent } from '../../cash-dialogs/contribute-capital/contribute-capital-modal.component';
import { OwnerCashList } from '../../cash-dialogs/owner-cash/owner-cash-list';
import { OwnerCashTabComponent } from '../../cash-dialogs/owner-cash/owner-cash-tab.component';
import { PaymentSearch } from './payment-search';
import { PaymentsTabComponent } from './payments-tab.component';

// Runs when the module loads, so the texts are registered before a component of this page is
// created.
addTexts(accountsTexts, cashBookTexts, catalogueTexts);

type MainTab = 'deposits' | 'payments';

/** Money that came or went outside of selling and buying: from owners, from clients and to suppliers. */
@Component({
  selector: 'app-payments',
  imports: [
    ContributeCapitalModalComponent,
    IconDirective,
    OwnerCashTabComponent,
    PaymentsTabComponent,
  ],
  templateUrl: './payments.component.html',
  styles: `
    .tabs {
      margin-block-end: 10px;
    }
  `,
})
export class PaymentsComponent {
  protected readonly icons = { banknoteArrowDown: BanknoteArrowDown };

  protected readonly texts = inject(TranslationService);
  /**
   * Asked once, at creation; the page keeps this answer for as long as it lives.
   */
  protected readonly isAdmin = inject(PermissionsService).isAdmin();

  /** Of both tabs. */
  protected readonly filterFrom = signal<Day | ''>('');
  /**
   * Both day signals must stay above the two lists, because fields are initialised in order and
   * the lists take the signals themselves, not their values.
   */
  protected readonly filterTo = signal<Day | ''>('');
  protected readonly search = new PaymentSearch(this.filterFrom, this.filterTo);
  protected readonly deposits = new OwnerCashList('CONTRIBUTION', this.filterFrom, this.filterTo);

  protected readonly activeMainTab = signal<MainTab>('deposits');
  protected readonly showContributeCapitalModal = signal(false);

  constructor() {
    this.search.applyFilters();
    this.deposits.load();
  }

  protected switchMainTab(tab: MainTab): void {
    // Choosing the open tab again does nothing, so it does not make its list catch up.
    if (tab === this.activeMainTab()) return;
    this.activeMainTab.set(tab);
    if (tab === 'payments') this.search.catchUp();
    else this.deposits.catchUp();
  }
}

import { Component, computed, inject, input, model } from '@angular/core';
import { ChevronRight } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import type { ChartOfAccounts } from '../../../../core/records/accounting';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { BaseMoneyPipe } from '../../../../ui/pipes/money.pipes';
import { AccountKindComponent } from '../account-kind.component';
import { AccountLinkComponent } from '../account-link.component';
import { LedgerWords } from '../ledger-words.service';
import { buildCoaTree, coaGroups, shownRows } from './account-tree';

/** Every account of the books with its balance: the map of the ledger. */
@Component({
  selector: 'app-chart-of-accounts',
  imports: [
    AccountKindComponent,
    AccountLinkComponent,
    AmountComponent,
    BannerComponent,
    BaseMoneyPipe,
    IconDirective,
  ],
  templateUrl: './chart-of-accounts.component.html',
  styleUrls: ['../statements/statement.css', './chart-of-accounts.component.css'],
})
export class ChartOfAccountsComponent {
  protected readonly icons = { chevronRight: ChevronRight };

  readonly chart = input.required<ChartOfAccounts>();
  /** Codes of the accounts whose parts are folded away. */
  readonly coaCollapsed = model.required<ReadonlySet<string>>();

  protected readonly texts = inject(TranslationService);
  protected readonly words = inject(LedgerWords);
  protected readonly groups = computed(() =>
    coaGroups(this.chart().accounts).map((group) => ({
      ...group,
      rows: shownRows(buildCoaTree(group.rows), this.coaCollapsed()),
      // What makes the result stands beside what the shop has and owes.
      isSecond: group.type === 'REVENUE',
    })),
  );

  /** They need wider columns, the same in all tables. */
  protected readonly hasMillions = computed(() =>
    this.chart().accounts.some(({ balance }) => Math.abs(balance) >= 1_000_000),
  );

  protected toggleCoaNode(code: string): void {
    const collapsed = new Set(this.coaCollapsed());
    if (!collapsed.delete(code)) collapsed.add(code);
    this.coaCollapsed.set(collapsed);
  }
}

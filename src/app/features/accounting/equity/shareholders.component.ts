/*
 * Holds the state behind the partners page: one loaded list, the id of the chosen partner, and the
 * snapshots on which the open wizards work. The chosen partner is looked up in the list by id, so
 * a fresh list renews the record behind the account without losing the choice. Loading starts in
 * the constructor and again whenever the service reports a capital change. Opening a wizard sets
 * its snapshot first and then asks the server apart from the list; the reply replaces the snapshot
 * if the wizard is still open.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { ChartPie } from 'lucide';

import { ShareholderService } from '../../../core/data/shareholder.service';
import { accountingTexts } from '../../../core/i18n/accounting-texts';
import { cashBookTexts } from '../../../core/i18n/cash-book-texts';
import { cashDialogsTexts } from '../../../core/i18n/cash-dialogs-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { salesHistoryTexts } from '../../../core/i18n/sales-history-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { Shareholder } from '../../../core/records/equity';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { WholeList } from '../../../ui/list/whole-list';
import { BaseMoneyPipe } from '../../../ui/pipes/money.pipes';
import { StateComponent } from '../../../ui/state/state.component';
import { PartnerAccount } from './account/partner-account';
import { PartnerAccountComponent } from './account/partner-account.component';
import { PartnerRoster } from './roster/partner-roster';
import { PartnerRosterComponent } from './roster/partner-roster.component';
import {
  ShareholderTransactionModalComponent,
  type TransactionMode,
} from './transaction/shareholder-transaction-modal.component';
import { AddPartnerWizardComponent } from './wizards/add-partner-wizard.component';
import { BuyoutWizardComponent } from './wizards/buyout-wizard.component';

addTexts(accountingTexts, cashBookTexts, cashDialogsTexts, salesHistoryTexts);

/** The partners: who has how much, one partner's account, and the shares. */
@Component({
  selector: 'app-shareholders',
  imports: [
    AddPartnerWizardComponent,
    AmountComponent,
    BannerComponent,
    BaseMoneyPipe,
    BuyoutWizardComponent,
    IconDirective,
    PartnerAccountComponent,
    PartnerRosterComponent,
    RouterLink,
    ShareholderTransactionModalComponent,
    StateComponent,
  ],
  templateUrl: './shareholders.component.html',
  styleUrl: './shareholders.component.css',
})
export class ShareholdersComponent {
  protected readonly icons = { chartPie: ChartPie };

  private readonly service = inject(ShareholderService);
  protected readonly texts = inject(TranslationService);

  protected readonly shareholders = new WholeList<Shareholder>(
    () => this.service.getAll(),
    (all) => [...all],
  );
  private readonly selectedShareholderId = signal<number | null>(null);
  /**
   * Null when nobody is chosen, and also when the chosen id is missing from the list.
   */
  protected readonly selected = computed(
    () => this.shareholders.all().find(({ id }) => id === this.selectedShareholderId()) ?? null,
  );
  /**
   * Passes the id alone. A reload brings new objects with the same ids, so this value stays equal
   * and notifies nobody; reload() must therefore renew the account itself.
   */
  protected readonly account = new PartnerAccount(computed(() => this.selected()?.id));
  protected readonly roster = new PartnerRoster(this.shareholders.all, () => {
    this.shareholders.load();
    this.account.reloadAll();
  });

  /**
   * Comparing objects works because selected() comes out of this same array. With Samir chosen and
   * Omar inactive, Layla alone is left.
   */
  private readonly otherActiveShareholders = computed(() =>
    this.shareholders.all().filter((each) => each.active && each !== this.selected()),
  );
  /**
   * Somebody must be there to take over the share, so the last active partner cannot be bought
   * out.
   */
  protected readonly canBuyoutSelected = computed(
    () => !!this.selected()?.active && this.otherActiveShareholders().length > 0,
  );

  /**
   * The roster's own error goes before a failed load; list and account share one general text.
   */
  protected readonly error = computed(() => {
    if (this.roster.error()) return this.roster.error();
    const hasFailed = this.shareholders.failure() || this.account.failed();
    return hasFailed ? this.texts.instant('errorLoadingData') : '';
  });

  /** Whose money moves in the open dialog. */
  protected readonly transaction = signal<{ partner: Shareholder; mode: TransactionMode } | null>(
    null,
  );

  // Each keeps the partners as they were when it opened, or when it was refused for them: the list is
  // loaded anew while it books.
  /** The partners whom a new one joins. */
  protected readonly joined = signal<readonly Shareholder[] | null>(null);
  protected readonly buyout = signal<{ leaving: Shareholder; others: Shareholder[] } | null>(null);

  /**
   * takeUntilDestroyed() without an argument needs an injection context, which the constructor
   * provides.
   */
  constructor() {
    this.shareholders.load();
    // Also from the quick actions, and from a dialog that was closed before the reply came.
    this.service.capitalChanges$.pipe(takeUntilDestroyed()).subscribe(() => this.reload());
  }

  protected reload(): void {
    this.shareholders.load();
    this.account.reload();
  }

  protected openAddPartner(): void {
    // Set before the renewal, which passes over a wizard that is not open yet.
    this.joined.set(this.shareholders.all());
    this.renewWizard();
  }

  protected openBuyout(leaving: Shareholder): void {
    this.buyout.set({ leaving, others: this.otherActiveShareholders() });
    this.renewWizard();
  }

  /** The list may be from this morning. */
  protected renewWizard(): void {
    this.service.getAll().subscribe({
      next: (all) => {
        // Null stays null, so a late reply does not open a closed wizard again. An empty array is
        // truthy and still counts as open.
        this.joined.update((open) => open && all);
        this.buyout.update((open) => {
          // Found anew by id, so that the comparison below meets an object of the same reply. If
          // he is gone from it, the old snapshot stays.
          const leaving = all.find(({ id }) => id === open?.leaving.id);
          if (!open || !leaving) return open;
          return { leaving, others: all.filter((each) => each.active && each !== leaving) };
        });
      },
      // The wizard goes on with the partners it opened with; without a handler RxJS would report
      // the error as unhandled.
      error: () => undefined,
    });
  }

  protected forgetLeaving(): void {
    this.selectedShareholderId.set(null);
    this.shareholders.load();
  }

  protected selectShareholder({ id }: Shareholder): void {
    // Setting a signal to the value it already holds notifies nobody, so a second click on the
    // same partner has to reload by hand.
    if (id === this.selectedShareholderId()) this.account.reloadAll();
    else this.selectedShareholderId.set(id);
  }
}

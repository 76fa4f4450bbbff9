import { Component, inject, signal } from '@angular/core';
import {
  LucideChevronDown,
  LucideEraser,
  LucideHandCoins,
  LucideHistory,
  LucideScale,
} from '@lucide/angular';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { LedgerAccount } from '../ledger-account';
import { LedgerAdjustment } from '../ledger-adjustment';
import { LedgerErase } from '../ledger-erase';
import { LedgerHistory } from '../ledger-history';
import { LedgerParty } from '../ledger-party';
import { LedgerViews } from '../ledger-views';

/** What can be done with the account as a whole. */
@Component({
  selector: 'app-ledger-actions',
  imports: [LucideChevronDown, LucideEraser, LucideHandCoins, LucideHistory, LucideScale],
  templateUrl: './ledger-actions.component.html',
  styleUrl: './ledger-actions.component.css',
})
export class LedgerActionsComponent {
  protected readonly texts = inject(TranslationService);
  protected readonly party = inject(LedgerParty);
  protected readonly account = inject(LedgerAccount);
  protected readonly history = inject(LedgerHistory);
  protected readonly views = inject(LedgerViews);
  protected readonly erase = inject(LedgerErase);
  private readonly adjustment = inject(LedgerAdjustment);

  protected readonly isAdvancedOpen = signal(false);

  protected openAdjustFromMenu(): void {
    this.adjustment.enterExactBalanceMode();
    this.views.show('adjust');
  }

  protected openEraseFromMenu(): void {
    this.erase.start();
    this.views.show('erase');
  }
}

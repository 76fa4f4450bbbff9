/*
 * Holds the state and click handlers behind the actions on the whole account. Opening a view from
 * here takes two steps: the service that owns the view's state is prepared, then LedgerViews
 * switches to it. The services are injected rather than created, so the view that opens can work
 * on the same state.
 */
import { Component, inject, signal } from '@angular/core';
import { ChevronDown, Eraser, HandCoins, History, Scale } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { LedgerAccount } from '../ledger-account';
import { LedgerAdjustment } from '../ledger-adjustment';
import { LedgerErase } from '../ledger-erase';
import { LedgerHistory } from '../ledger-history';
import { LedgerParty } from '../ledger-party';
import { LedgerViews } from '../ledger-views';

/** What can be done with the account as a whole. */
@Component({
  selector: 'app-ledger-actions',
  imports: [IconDirective],
  templateUrl: './ledger-actions.component.html',
  styleUrl: './ledger-actions.component.css',
})
export class LedgerActionsComponent {
  protected readonly icons = {
    chevronDown: ChevronDown,
    eraser: Eraser,
    handCoins: HandCoins,
    history: History,
    scale: Scale,
  };

  protected readonly texts = inject(TranslationService);
  protected readonly party = inject(LedgerParty);
  protected readonly account = inject(LedgerAccount);
  protected readonly history = inject(LedgerHistory);
  protected readonly views = inject(LedgerViews);
  protected readonly erase = inject(LedgerErase);
  private readonly adjustment = inject(LedgerAdjustment);

  /**
   * Kept in the component, so it is closed again whenever the component is created anew.
   */
  protected readonly isAdvancedOpen = signal(false);

  /**
   * The mode is set on each opening from here, before the switch; show by itself knows nothing of
   * modes.
   */
  protected openAdjustFromMenu(): void {
    this.adjustment.enterExactBalanceMode();
    this.views.show('adjust');
  }

  /**
   * start() runs before the view is shown and again on each later opening, so going through show
   * alone would skip it.
   */
  protected openEraseFromMenu(): void {
    this.erase.start();
    this.views.show('erase');
  }
}

/*
 * Stacks the cards for manual bookings on one page and hands two things down to them. `active`
 * tells the capital and revaluation cards whether the tab is showing, and `accounts` goes to the
 * year-end card alone. The cards share no state here; each runs its own booking. While `active` is
 * true the component also holds back the barcode scanner.
 */
import { Component, inject, input } from '@angular/core';

import { ClientConfigService } from '../../../../core/config/client-config.service';
import type { LedgerAccount } from '../../../../core/records/accounting';
import { DialogStack } from '../../../../ui/dialog/dialog-stack';
import { CapitalDepositComponent } from './capital-deposit.component';
import { ExchangeCardComponent } from './exchange-card.component';
import { PeriodCloseComponent } from './period-close.component';
import { RevaluationComponent } from './revaluation.component';

/** What the owner books by hand, straight into the ledger. Keeps what was typed while other tabs show. */
@Component({
  selector: 'app-ledger-actions',
  imports: [
    CapitalDepositComponent,
    ExchangeCardComponent,
    PeriodCloseComponent,
    RevaluationComponent,
  ],
  template: `
    <app-capital-deposit [active]="active()" />
    <app-revaluation [active]="active()" />
    @if (currencyExchangeEnabled) {
      <app-exchange-card />
    }
    <app-period-close [accounts]="accounts()" />
  `,
  styles: `
    :host {
      display: flow-root;
      padding: 16px 16px 4px;
    }
    :host > * {
      display: block;
      margin-block-end: 12px;
    }
    /* Two piles of cards, each as high as what is in it; read from line to line. */
    @media (min-width: 1001px) {
      :host > * {
        inline-size: calc(50% - 6px);
      }
      app-capital-deposit,
      app-exchange-card {
        float: inline-start;
        clear: inline-start;
      }
      app-revaluation,
      app-period-close {
        float: inline-end;
        clear: inline-end;
      }
    }
    @media (max-width: 700px) {
      :host {
        padding: 12px;
      }
    }
  `,
})
export class LedgerActionsComponent {
  readonly active = input.required<boolean>();
  readonly accounts = input.required<readonly LedgerAccount[]>();

  /**
   * Read once, when the component is created, so the exchange card neither appears nor disappears
   * later on. The `inject` call has to stay in a field initialiser or the constructor, where
   * Angular allows it.
   */
  protected readonly currencyExchangeEnabled =
    inject(ClientConfigService).isFeatureEnabled('currencyExchange');

  /**
   * The callback is handed over instead of the value, because a required input cannot be read yet
   * while the constructor runs.
   */
  constructor() {
    // A scan would open the sale screen, and what was typed here would be lost.
    inject(DialogStack).holdScannerWhile(() => this.active());
  }
}

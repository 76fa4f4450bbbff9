/*
 * Renders a settlement offer while LedgerFx says there is one, and nothing otherwise. It decides
 * nothing itself: the amount and the wording come from LedgerFx, and a click goes back to it
 * through askToSettleFx.
 */
import { Component, inject } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BusyComponent } from '../../../../ui/busy/busy.component';
import { LedgerFx } from '../ledger-fx';
import { LedgerSaving } from '../ledger-saving';

/** Offers to clear what the rates have left of a debt. */
@Component({
  selector: 'app-fx-panel',
  imports: [AmountComponent, BusyComponent],
  template: `
    @if (fx.showFxSettlementPanel()) {
      <section class="bill">
        <span class="pair">
          <h3>
            {{ texts.instant(fx.isLargeFxDiff() ? 'fxRateDifference' : 'fxResidualTitle') }}
          </h3>
          <b><app-amount [text]="fx.fxSettlementAmountLabel()" /></b>
        </span>
        <p class="hint">
          {{ texts.instant(fx.isLargeFxDiff() ? 'fxDiffHint' : 'fxResidualHint') }}
        </p>
        <button
          type="button"
          class="btn"
          [appBusy]="saving.savingAdj()"
          [busyText]="texts.instant('saving') + '...'"
          (click)="fx.askToSettleFx()"
        >
          {{ texts.instant('settleFxDiff') }}
        </button>
      </section>
    }
  `,
  styleUrl: '../ledger.css',
})
export class FxPanelComponent {
  protected readonly texts = inject(TranslationService);
  /**
   * isLargeFxDiff picks both the heading and the hint, so the two have to change together.
   */
  protected readonly fx = inject(LedgerFx);
  /**
   * The button looks busy during any adjustment sent through this service, not just one started
   * here. A payment does not show on it, though send ignores a second booking while one is
   * running.
   */
  protected readonly saving = inject(LedgerSaving);
}

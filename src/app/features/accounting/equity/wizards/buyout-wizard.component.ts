/*
 * Takes a partner out with two bookings: the cash he is paid, if any, and then a roster in which
 * he is inactive and the others hold new shares. Three steps collect confirmation, payment and
 * shares, and nothing is booked before the last. The payment goes first, so it may stand while the
 * roster is refused; settlementPosted remembers that, and the next press sends the roster alone.
 */
import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';

import { ShareholderService } from '../../../../core/data/shareholder.service';
import type { TextKey } from '../../../../core/i18n/dictionary';
import { TranslationService } from '../../../../core/i18n/translation.service';
import type { Shareholder, ShareholderRosterRow } from '../../../../core/records/equity';
import { errorText } from '../../../../core/server/error-text';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { SubmitDirective } from '../../../../ui/form/submit.directive';
import { BaseMoneyPipe } from '../../../../ui/pipes/money.pipes';
import { CashEntry } from '../../../../ui/posting/cash-entry';
import { WizardShellComponent } from '../../../../ui/wizard/wizard-shell.component';
import { NewSharesComponent } from './new-shares.component';
import { isSettled, OptionalCashComponent } from './optional-cash.component';
import { isDivided, type RebalanceRow, sharesAfterLeaving } from './shares';
import { WizardRun } from './wizard-run';

const steps: readonly TextKey[] = [
  'wizardStepConfirm',
  'wizardStepSettlement',
  'wizardStepRebalance',
];

/** Lets a partner go: what he is paid, and who takes over his share. */
@Component({
  selector: 'app-buyout-wizard',
  imports: [
    AmountComponent,
    BannerComponent,
    BaseMoneyPipe,
    FocusSoonDirective,
    NewSharesComponent,
    OptionalCashComponent,
    SubmitDirective,
    WizardShellComponent,
  ],
  templateUrl: './buyout-wizard.component.html',
  styleUrl: './wizard.css',
})
export class BuyoutWizardComponent {
  readonly exitingShareholder = input.required<Shareholder>();
  readonly otherActiveShareholders = input<readonly Shareholder[]>([]);
  /** Somebody else has changed the partners meanwhile. */
  readonly outdated = output();
  readonly saved = output();
  readonly closed = output();

  private readonly shareholders = inject(ShareholderService);
  protected readonly texts = inject(TranslationService);

  protected readonly today = new Date().toLocaleDateString();
  protected readonly run = new WizardRun(steps, {
    saved: () => this.saved.emit(),
    closed: () => this.closed.emit(),
  });

  protected readonly settlement = new CashEntry();
  protected readonly settlementPosted = signal(false);
  /**
   * Worked out again whenever the list of the others is renewed, which replaces shares edited by
   * hand. If Samir leaves with 50, Layla goes from 50 to 100.
   */
  protected readonly rebalancedRows = linkedSignal<RebalanceRow[]>(() =>
    sharesAfterLeaving(this.otherActiveShareholders()),
  );

  protected readonly canGoNext = computed(() => {
    switch (this.run.step()) {
      case 0:
        return true;
      case 1:
        // Money already paid cannot be changed here, so the step stays open whatever the entry
        // holds.
        return this.settlementPosted() || isSettled(this.settlement);
      default:
        // There is no newcomer whose share would count, so the others must make the whole among
        // themselves.
        return isDivided(this.rebalancedRows());
    }
  });

  protected next(): void {
    if (!this.canGoNext() || this.run.busy()) return;
    if (this.run.isLastStep()) this.finish();
    else this.run.goOn();
  }

  /** Does the next thing that is still to be done. */
  private finish(): void {
    // Without an amount there is nothing to pay, and the roster is the one booking.
    if (!this.settlement.amount() || this.settlementPosted()) {
      this.saveRoster();
      return;
    }
    const { id } = this.exitingShareholder();
    this.run.send(
      this.shareholders.withdraw(id, this.settlement.toRequest()),
      this.run.left('wizardErrorSettlementFailed'),
      () => {
        // Marked before the roster is sent, because that request may fail and bring the user back
        // to finish().
        this.settlementPosted.set(true);
        this.saveRoster();
      },
    );
  }

  private saveRoster(): void {
    // The revision comes with the record of the leaving partner, so it is as old as the snapshot
    // the page handed over.
    const { id, name, ownershipPercentage, revision } = this.exitingShareholder();
    // He is sent with his old share, which no longer counts once he is inactive: 50 for him stands
    // beside 100 for the others.
    const rows: ShareholderRosterRow[] = [
      { id, name, ownershipPercentage, active: false },
      ...this.rebalancedRows().map((row) => ({
        id: row.id,
        name: row.name,
        ownershipPercentage: row.newPercentage ?? 0,
        active: true,
      })),
    ];
    const refuse = (error: unknown) =>
      errorText(error, this.texts.instant('shareholderTransactionError'));
    const request = this.shareholders.updateRoster(rows, revision);
    // The roster is the last booking and nothing is read from its reply, so success ends the run.
    this.run.sendRoster(request, refuse, this.outdated, () => this.run.finish());
  }
}

/*
 * Brings a partner in with up to three bookings in a fixed order: the roster with the new shares,
 * then his cash, then his part of earlier earnings. Four steps collect the input, canGoNext()
 * guards each, and nothing is booked before the last. finish() sends the first booking still
 * missing and runs again after the roster and the cash, so a press after a failure takes up where
 * it stopped. The figure for unallocated earnings is asked for once, at creation; if that fails it
 * stays undefined and does not hold up the wizard.
 */
import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { catchError, map, of } from 'rxjs';

import { AccountingReportService } from '../../../../core/data/accounting-report.service';
import { ShareholderService } from '../../../../core/data/shareholder.service';
import type { TextKey } from '../../../../core/i18n/dictionary';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import type { Shareholder, ShareholderRosterRow } from '../../../../core/records/equity';
import { errorText, takePresent } from '../../../../core/server/error-text';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../../ui/field/field.component';
import { revisionOf } from '../../../../ui/form/record-edit';
import { SubmitDirective } from '../../../../ui/form/submit.directive';
import { TextDirective } from '../../../../ui/form/text.directive';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { BaseMoneyPipe } from '../../../../ui/pipes/money.pipes';
import { CashEntry } from '../../../../ui/posting/cash-entry';
import { NotesFieldComponent } from '../../../../ui/posting/notes-field.component';
import { WizardShellComponent } from '../../../../ui/wizard/wizard-shell.component';
import { NewSharesComponent } from './new-shares.component';
import { isSettled, OptionalCashComponent } from './optional-cash.component';
import { isDivided, isShare, type RebalanceRow, shareOf, sharesBesideNew } from './shares';
import { WizardRun } from './wizard-run';

/**
 * The order is tied to the step numbers in canGoNext(), which must change along with it.
 */
const steps: readonly TextKey[] = [
  'wizardStepDetails',
  'wizardStepContribution',
  'wizardStepOwnership',
  'wizardStepRetainedEarnings',
];

/** Takes a partner into the business: his name, his cash, his share, and earnings from before. */
@Component({
  selector: 'app-add-partner-wizard',
  imports: [
    AmountComponent,
    BannerComponent,
    BaseMoneyPipe,
    FieldComponent,
    FocusSoonDirective,
    NewSharesComponent,
    NotesFieldComponent,
    NumberDirective,
    OptionalCashComponent,
    SubmitDirective,
    TextDirective,
    WizardShellComponent,
  ],
  templateUrl: './add-partner-wizard.component.html',
  styleUrl: './wizard.css',
})
export class AddPartnerWizardComponent {
  readonly existingShareholders = input<readonly Shareholder[]>([]);
  /** Somebody else has changed the partners meanwhile. */
  readonly outdated = output();
  readonly saved = output();
  readonly closed = output();

  private readonly shareholders = inject(ShareholderService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);

  protected readonly today = new Date().toLocaleDateString();
  protected readonly run = new WizardRun(steps, {
    saved: () => this.saved.emit(),
    closed: () => this.closed.emit(),
  });

  protected readonly name = signal('');
  protected readonly isNameTouched = signal(false);

  protected readonly contribution = new CashEntry();

  /**
   * Inactive partners do not count: with nobody but Omar on the list, the newcomer is still the
   * first.
   */
  private readonly isAlone = computed(
    () => !this.existingShareholders().some(({ active }) => active),
  );
  /**
   * Starts at 0 beside others, which canGoNext() refuses, so a share has to be typed. It starts
   * over when isAlone() changes, not with each new list, so a typed 20 outlives a renewal.
   */
  protected readonly percentage = linkedSignal<number | null>(() => (this.isAlone() ? 100 : 0));
  /**
   * Worked out again when the list or the new share changes, which replaces shares edited by hand.
   * With 20 for the newcomer, 70 and 30 become 56 and 24.
   */
  protected readonly rebalancedRows = linkedSignal<RebalanceRow[]>(() =>
    sharesBesideNew(this.existingShareholders(), this.percentage() ?? 0),
  );

  /** Undefined while it is not known. */
  protected readonly unallocatedRetainedEarnings = toSignal(
    inject(AccountingReportService)
      .getUnallocatedRetainedEarnings()
      .pipe(
        map(({ amount }) => amount),
        catchError(() => of(undefined)),
      ),
  );
  protected readonly allocate = signal(false);
  protected readonly allocation = signal<number | null>(null);
  protected readonly allocationNotes = signal('');
  protected readonly baseCurrency = this.money.getBaseCurrency();

  /** Once he is on the roster; from then on his name and all shares stand. */
  protected readonly partnerId = signal<number | null>(null);
  /**
   * Tells a roster that was saved, but in which the newcomer was not found, from one that was
   * never saved. Both have no partnerId.
   */
  private isStored = false;
  protected readonly hasContributed = signal(false);

  protected readonly canGoNext = computed(() => {
    const share = this.percentage();
    switch (this.run.step()) {
      case 0:
        return this.name().trim() !== '';
      case 1:
        return isSettled(this.contribution);
      case 2:
        if (!isShare(share) || share === 0) return false;
        // The first partner has nobody beside him, so there are no rows to add up with his share.
        return this.isAlone() || isDivided(this.rebalancedRows(), share);
      default:
        // Earnings are optional, but once chosen they need an amount above zero; an empty field
        // counts as 0.
        return !this.allocate() || (this.allocation() ?? 0) > 0;
    }
  });

  protected next(): void {
    // While a request is under way a second press would make finish() send the same booking again.
    if (!this.canGoNext() || this.run.busy()) return;
    if (this.run.isLastStep()) {
      this.finish();
      return;
    }
    this.run.goOn();
  }

  /**
   * Typed shares are brought to two decimals first, so 20.003 becomes 20.
   */
  protected typeShare(share: number | null): void {
    this.percentage.set(shareOf(share));
  }

  /** Does the next thing that is still to be done. */
  private finish(): void {
    // The roster goes first because cash and earnings are booked under the id that its reply
    // brings.
    const id = this.partnerId();
    if (id === null) {
      if (this.isStored) this.run.finish();
      else this.saveRoster();
    } else if (this.contribution.amount() && !this.hasContributed()) {
      this.run.send(
        this.shareholders.contribute(id, this.contribution.toRequest()),
        this.run.left('wizardErrorContributionFailed'),
        () => {
          // Set before finish() runs again, or it would come into this branch once more and book
          // the cash twice.
          this.hasContributed.set(true);
          this.finish();
        },
      );
    } else if (this.allocate()) {
      // The last booking, so success ends the run and needs no flag. The amount is there because
      // canGoNext() asked for it, and the rate is 1 because it is in the base currency.
      this.run.send(
        this.shareholders.allocateRetainedEarnings(id, {
          amount: this.allocation()!,
          currencyMode: this.baseCurrency,
          currencyRate: 1,
          notes: this.allocationNotes() || undefined,
        }),
        this.run.left('wizardErrorAllocationFailed'),
        () => this.run.finish(),
      );
    } else {
      this.run.finish();
    }
  }

  private saveRoster(): void {
    // Read once, so that the reply is searched for the very name that was sent.
    const name = this.name();
    // The row without an id is the partner to be created.
    const rows: ShareholderRosterRow[] = [
      ...this.rebalancedRows().map((row) => ({
        id: row.id,
        name: row.name,
        ownershipPercentage: row.newPercentage ?? 0,
        active: true,
      })),
      { id: null, name, ownershipPercentage: this.percentage()!, active: true },
    ];
    const refuse = (error: unknown) =>
      errorText(error, this.texts.instant('shareholderTransactionError'));
    // Taken from the list on which the shares were worked out, so that the roster goes out with
    // the revision it rests on.
    const revision = revisionOf(this.existingShareholders());
    // Nobody gives away shares that he has not seen.
    const showShares = () => this.run.step.set(steps.indexOf('wizardStepOwnership'));
    const request = this.shareholders.updateRoster(rows, revision).pipe(takePresent(showShares));
    this.run.sendRoster(request, refuse, this.outdated, (roster) => {
      // Set before the search below: if the newcomer is not found, the next press ends the run and
      // does not add him again.
      this.isStored = true;
      const known = new Set(this.existingShareholders().map(({ id }) => id));
      // Neither test is enough alone: an older partner may bear the same name, and another new id
      // may belong to somebody else.
      const added = roster.find((partner) => partner.name === name && !known.has(partner.id));
      if (!added) {
        this.run.refuse(this.texts.instant('wizardErrorCreatedPartnerNotFound'));
        return;
      }
      this.partnerId.set(added.id);
      this.finish();
    });
  }
}

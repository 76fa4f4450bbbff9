/*
 * Drives the dialog in which cash from an owner is recorded. The owner comes from an OwnerChoice,
 * the amount, day and notes from a CashEntry, and PostingSteps sends the request and passes its
 * outcome on as the saved and closed outputs. facts() sums up the entry for display, and
 * confirmAndSave() builds the request from the same state, so what is shown and what is sent come
 * from one source. Both the owner and the entry must be complete before the dialog can be
 * submitted.
 */
import { Component, computed, inject, output } from '@angular/core';
import { BanknoteArrowDown } from 'lucide';

import { ShareholderService } from '../../../core/data/shareholder.service';
import { cashDialogsTexts } from '../../../core/i18n/cash-dialogs-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { PostingSteps } from '../../../ui/posting/posting-steps';
import type { CapitalContributionRequest } from '../../../core/records/equity';
import type { Fact } from '../../../ui/facts/facts.component';
import { MoneyEntryComponent } from '../../../ui/money-entry/money-entry.component';
import { CashEntry } from '../../../ui/posting/cash-entry';
import { MovementDayComponent } from '../../../ui/posting/movement-day.component';
import { NotesFieldComponent } from '../../../ui/posting/notes-field.component';
import { OwnerChoice } from '../owner-choice/owner-choice';
import { OwnerPickerComponent } from '../owner-choice/owner-picker.component';
import { PostingDialogComponent } from '../../../ui/posting/posting-dialog.component';

addTexts(cashDialogsTexts);

/** Records cash that an owner or partner puts into the business. */
@Component({
  selector: 'app-contribute-capital-modal',
  imports: [
    MoneyEntryComponent,
    MovementDayComponent,
    NotesFieldComponent,
    OwnerPickerComponent,
    PostingDialogComponent,
  ],
  templateUrl: './contribute-capital-modal.component.html',
  styleUrl: '../pair.css',
})
export class ContributeCapitalModalComponent {
  readonly saved = output();
  readonly closed = output();

  /**
   * Fields are set from top to bottom: texts has to stand above choice, which reads a text from it
   * at once.
   */
  private readonly shareholders = inject(ShareholderService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = BanknoteArrowDown;

  protected readonly choice = new OwnerChoice(this.texts.instant('errorLoadingContributeCapital'));
  protected readonly entry = new CashEntry();
  /**
   * Wrapped in arrow functions so that the outputs are emitted when the steps call back, not while
   * this object is built.
   */
  protected readonly posting = new PostingSteps<void>({
    saved: () => this.saved.emit(),
    closed: () => this.closed.emit(),
  });

  /**
   * Follows the choice of owner: a general line until someone is chosen, then a label with the
   * name.
   */
  protected readonly subtitle = computed(() => {
    const owner = this.choice.owner();
    return owner
      ? `${this.texts.instant('withdrawProfitForOwner')}: ${owner.name}`
      : this.texts.instant('contributeCapitalSubtitle');
  });

  /**
   * A plain function, not a computed, so it asks both parts anew on each call and does not depend
   * on their being signals.
   */
  protected readonly canSubmit = () => this.choice.isSettled() && this.entry.isValid();

  /**
   * A day that was not changed and empty notes become null rather than an empty text. The notes
   * and the day are read at the moment of the call.
   */
  protected facts(): Fact[] {
    return [
      { label: this.texts.instant('amount'), value: this.entry.amountText(true) },
      {
        label: this.texts.instant('contributionDateLabel'),
        value: this.entry.backdatedDay() ?? null,
      },
      { label: this.texts.instant('notes'), value: this.entry.notes() || null },
    ];
  }

  protected confirmAndSave(): void {
    const owner = this.choice.owner();
    // Without an owner there is no id to send the contribution for, so nothing happens.
    if (!owner) return;
    // The day is written after the spread and so decides over whatever toRequest() holds for it.
    // It is the same backdatedDay() that facts() shows.
    const request: CapitalContributionRequest = {
      ...this.entry.toRequest(),
      transactionDate: this.entry.backdatedDay(),
    };
    // The text goes along with the request as the message for a failure; the steps report back
    // through the callbacks given above.
    this.posting.send(
      this.shareholders.contribute(owner.id, request),
      this.texts.instant('errorSavingContributeCapital'),
    );
  }
}

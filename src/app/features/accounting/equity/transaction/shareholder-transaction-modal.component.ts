/*
 * Books one cash movement between a partner and the business, in either direction. The mode given
 * from outside is the starting choice; heading, button text, icon and the request itself follow
 * the mode chosen inside the dialog. The entry holds what was typed, and confirmAndSave() turns it
 * into the matching request and hands that to the posting steps, which report back through the
 * outputs.
 */
import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { BanknoteArrowDown, BanknoteArrowUp } from 'lucide';

import { ShareholderService } from '../../../../core/data/shareholder.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import type { Fact } from '../../../../ui/facts/facts.component';
import { MoneyEntryComponent } from '../../../../ui/money-entry/money-entry.component';
import { CashEntry } from '../../../../ui/posting/cash-entry';
import { NotesFieldComponent } from '../../../../ui/posting/notes-field.component';
import { PostingDialogComponent } from '../../../../ui/posting/posting-dialog.component';
import { PostingSteps } from '../../../../ui/posting/posting-steps';

export type TransactionMode = 'CONTRIBUTION' | 'WITHDRAWAL';

/** Records cash that the chosen partner puts in or takes out. */
@Component({
  selector: 'app-shareholder-transaction-modal',
  imports: [MoneyEntryComponent, NotesFieldComponent, PostingDialogComponent],
  templateUrl: './shareholder-transaction-modal.component.html',
  styles: `
    .choice {
      display: flex;
    }
  `,
})
export class ShareholderTransactionModalComponent {
  readonly shareholderId = input.required<number>();
  readonly shareholderName = input('');
  readonly mode = input<TransactionMode>('CONTRIBUTION');
  readonly saved = output();
  readonly closed = output();

  private readonly shareholders = inject(ShareholderService);
  protected readonly texts = inject(TranslationService);

  protected readonly kinds = [
    { mode: 'CONTRIBUTION', label: 'shareholderContribution' },
    { mode: 'WITHDRAWAL', label: 'shareholderWithdrawal' },
  ] as const;
  /** The user can change his mind inside the dialog. */
  protected readonly chosenMode = linkedSignal(() => this.mode());
  /**
   * Texts, icon and request all hang on this one signal, so they cannot disagree. Whatever is not
   * a contribution is treated as a withdrawal, so a third mode would need its own branch in each
   * place.
   */
  protected readonly isContribution = computed(() => this.chosenMode() === 'CONTRIBUTION');
  protected readonly heading = computed(() =>
    this.texts.instant(this.isContribution() ? 'shareholderContribution' : 'shareholderWithdrawal'),
  );
  protected readonly recordText = computed(() =>
    this.texts.instant(
      this.isContribution() ? 'shareholderRecordContribution' : 'shareholderRecordWithdrawal',
    ),
  );
  protected readonly icon = computed(() =>
    this.isContribution() ? BanknoteArrowDown : BanknoteArrowUp,
  );

  protected readonly entry = new CashEntry();
  protected readonly posting = new PostingSteps<void>({
    saved: () => this.saved.emit(),
    closed: () => this.closed.emit(),
  });

  /**
   * The first row repeats the heading, so it changes with the direction when the user changes his
   * mind.
   */
  protected facts(): Fact[] {
    return [
      { label: this.texts.instant('shareholderTransactionType'), value: this.heading() },
      { label: this.texts.instant('amount'), value: this.entry.amountText() },
      { label: this.texts.instant('notes'), value: this.entry.notes() || null },
    ];
  }

  protected confirmAndSave(): void {
    // Id and direction are read at the press; a later change of mode does not touch the request
    // handed over. The amount stays in the currency typed: 1400 SYP goes out as 1400 with its rate
    // of 140, not as 10 dollars.
    const id = this.shareholderId();
    const body = this.entry.toRequest();
    this.posting.send(
      this.isContribution()
        ? this.shareholders.contribute(id, body)
        : this.shareholders.withdraw(id, body),
      this.texts.instant('shareholderTransactionError'),
    );
  }

  /**
   * After an error, saved goes out before closed, so the parent hears of a possible booking before
   * it hears that the dialog is done.
   */
  protected leave(): void {
    // Without an answer it may have been recorded all the same.
    if (this.posting.error()) this.saved.emit();
    this.closed.emit();
  }
}

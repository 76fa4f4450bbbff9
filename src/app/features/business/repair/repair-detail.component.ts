/*
 * Edits one repair ticket in a dialog: its fields, its status and its deletion, each sent through
 * the desk that the parent hands in. The ticket input fills the form by way of a record edit, so a
 * ticket replaced while the dialog is open reaches the form without starting it afresh. Saving,
 * changing the status and deleting keep separate busy states. The dialog does not hide itself; it
 * emits an event and leaves that to the parent.
 */
import {
  Component,
  ElementRef,
  inject,
  input,
  type OnChanges,
  output,
  signal,
  type SimpleChanges,
  viewChild,
} from '@angular/core';
import { Printer, Trash2 } from 'lucide';

import { dateText } from '../../../core/days/days';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import {
  REPAIR_STATUSES,
  type RepairStatus,
  type RepairTicket,
} from '../../../core/records/repairs';
import { asFigure } from '../../../core/text/direction';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FocusNextDirective } from '../../../ui/focus-next/focus-next.directive';
import { FormSaving } from '../../../ui/form/form-saving';
import { refusesHalfTypedDay } from '../../../ui/form/half-typed-day';
import { RecordEdit } from '../../../ui/form/record-edit';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { InlineQuestionComponent } from '../../../ui/inline-question/inline-question.component';
import type { RepairDesk } from './repair-desk';
import { RepairStatusComponent, statusLabel } from './repair-status.component';
import { TicketFieldsComponent } from './ticket-fields.component';
import { TicketForm } from './ticket-form';

/** One ticket, while the device is in the shop and after. */
@Component({
  selector: 'app-repair-detail',
  imports: [
    BannerComponent,
    BusyComponent,
    DialogComponent,
    FocusNextDirective,
    IconDirective,
    InlineQuestionComponent,
    RepairStatusComponent,
    SubmitDirective,
    TicketFieldsComponent,
  ],
  templateUrl: './repair-detail.component.html',
  styleUrl: './repair-detail.component.css',
})
export class RepairDetailComponent implements OnChanges {
  protected readonly icons = { printer: Printer, trash: Trash2 };
  protected readonly statuses = REPAIR_STATUSES;

  readonly desk = input.required<RepairDesk>();
  /** As the server has it by now; what is typed stays. */
  readonly ticket = input.required<RepairTicket>();
  readonly canPrint = input.required<boolean>();
  readonly reprint = output();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly statusLabel = statusLabel;
  protected readonly asFigure = asFigure;
  protected readonly form = new TicketForm(inject(CurrencyService).getBaseCurrency());
  private readonly edit = new RecordEdit(this.form.record);
  protected readonly saving = new FormSaving();
  protected readonly nameError = signal('');
  protected readonly statusSaving = signal(false);
  protected readonly confirmDelete = signal(false);
  /**
   * Separate from the saving of the form, so that a failed deletion has an error text of its own
   * to show beside the question.
   */
  protected readonly deletion = new FormSaving();
  private readonly fields = viewChild.required<ElementRef<HTMLFormElement>>('fields');

  /**
   * A new desk or print permission leaves the form alone. The first ticket begins the edit; each
   * later object goes to takeOver, which brings in what the server has without losing what was
   * typed.
   */
  ngOnChanges({ ticket }: SimpleChanges): void {
    if (ticket?.firstChange) this.edit.begin(this.ticket());
    else if (ticket) this.edit.takeOver(this.ticket());
  }

  /** Whole, in a line of its own if need be. */
  protected receivedText(): string {
    // With no-break spaces the date and the time wrap as one piece instead of parting at a space.
    return dateText(this.ticket().receivedAt, 'mediumTime').replaceAll(' ', '\u00a0');
  }

  protected saveDetail(): void {
    if (this.saving.busy()) return;
    const isComplete = this.form.isComplete();
    this.nameError.set(isComplete ? '' : this.texts.instant('repairFieldCustomerNameRequired'));
    // A date input that is only half typed reads as an empty value, so the form's values alone
    // could not tell it from a day left out. Hence the look at the form element itself.
    if (!isComplete || refusesHalfTypedDay(this.fields().nativeElement)) return;
    // The revision comes from the edit and not from the ticket input, so the request is built
    // inside the callback, where it is known.
    const saving = this.edit.save((revision) =>
      this.desk().update(this.ticket().id, { ...this.form.toRequest(), revision }),
    );
    this.saving.send(saving, this.texts.instant('repairSaveFailed'));
  }

  protected changeStatus(status: RepairStatus): void {
    if (this.statusSaving() || status === this.ticket().status) return;
    this.statusSaving.set(true);
    this.desk()
      .setStatus(this.ticket().id, status)
      .subscribe({
        next: () => this.statusSaving.set(false),
        // The lock is released here too, or no further status could be chosen. The desk only loads
        // the list again after a failed request, so the message has to be asked for.
        error: (error: unknown) => {
          this.statusSaving.set(false);
          this.desk().fail(error);
        },
      });
  }

  protected deleteDetail(): void {
    const failure = this.texts.instant('repairSaveFailed');
    this.deletion.send(this.desk().remove(this.ticket()), failure, () => this.close());
  }

  protected close(): void {
    this.closed.emit();
  }
}

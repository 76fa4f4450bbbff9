/*
 * Collects the fields of a new repair in a dialog, creates the ticket through the desk and passes
 * its id on for printing. Submitting checks the input, opens the print window and sends the
 * request, in that order; the reply then prints into that window or closes it. The window is kept
 * in a local value that the reply handlers hold on to, not in a field of the component.
 */
import { Component, ElementRef, inject, input, output, signal, viewChild } from '@angular/core';
import { Wrench } from 'lucide';
import { tap } from 'rxjs';

import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FormFootComponent } from '../../../ui/dialog/form-foot.component';
import { FocusNextDirective } from '../../../ui/focus-next/focus-next.directive';
import { FormSaving } from '../../../ui/form/form-saving';
import { refusesHalfTypedDay } from '../../../ui/form/half-typed-day';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import type { RepairDesk } from './repair-desk';
import type { RepairReceipts } from './repair-receipts';
import { TicketFieldsComponent } from './ticket-fields.component';
import { TicketForm } from './ticket-form';

/** Takes a device in; its owner gets a receipt at once. */
@Component({
  selector: 'app-repair-intake',
  imports: [
    BannerComponent,
    DialogComponent,
    FocusNextDirective,
    SubmitDirective,
    FormFootComponent,
    TicketFieldsComponent,
  ],
  template: `
    <app-dialog
      holdsScanner
      [width]="720"
      [icon]="icon"
      [closeOnBackdrop]="false"
      [closeOnEscape]="form.isAsIn()"
      [heading]="texts.instant('repairIntakeTitle')"
      (closed)="closed.emit()"
    >
      <form #fields id="repair-intake" appFocusNext (appSubmit)="submitIntake()">
        <app-ticket-fields [form]="form" [nameError]="nameError()" />
      </form>
      <app-banner [text]="saving.error()" />
      <app-form-foot
        dialogFoot
        form="repair-intake"
        [submitText]="texts.instant(receipts().available ? 'repairSaveAndPrint' : 'save')"
        [busy]="saving.busy()"
        (cancelled)="closed.emit()"
      />
    </app-dialog>
  `,
  styles: `
    app-banner {
      display: block;
      margin-block-start: var(--s3);
    }
  `,
})
export class RepairIntakeComponent {
  protected readonly icon = Wrench;

  readonly desk = input.required<RepairDesk>();
  readonly receipts = input.required<RepairReceipts>();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly form = new TicketForm(inject(CurrencyService).getBaseCurrency());
  protected readonly saving = new FormSaving();
  protected readonly nameError = signal('');
  private readonly fields = viewChild.required<ElementRef<HTMLFormElement>>('fields');

  protected submitIntake(): void {
    // Has to come first: the request is sent only after the window has been opened, so a check at
    // that point would let a second press open another window.
    if (this.saving.busy()) return;
    const isComplete = this.form.isComplete();
    this.nameError.set(isComplete ? '' : this.texts.instant('repairFieldCustomerNameRequired'));
    // Both checks stand before the opening of the window, so that refused input leaves no empty
    // window behind.
    if (!isComplete || refusesHalfTypedDay(this.fields().nativeElement)) return;
    // Read once, so that the same object opens the window and later prints into it.
    const receipts = this.receipts();
    // Within the click: browsers refuse a window that only a reply opens.
    const paper = receipts.open();
    this.saving.send(
      this.desk()
        .create(this.form.toRequest())
        .pipe(
          // Also when the dialog has been closed meanwhile: the customer waits for the paper.
          tap({
            // The paper may be null. Null does not trigger the default of that parameter, as
            // undefined would, so no second window is tried and the ticket is simply saved without
            // a print.
            next: ({ id }) => receipts.printReceipt(id, paper),
            // Without a ticket there is no id to print, so the waiting window goes; what was typed
            // stays for another try.
            error: () => paper?.close(),
          }),
        ),
      this.texts.instant('repairSaveFailed'),
      () => this.closed.emit(),
    );
  }
}

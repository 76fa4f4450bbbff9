/*
 * Asks the user to confirm a cancellation and gathers the reason and the day on which it counts.
 * These two are its only own state: the rest comes in through inputs, and decisions leave as
 * events. `confirmed` and `unlinkAndRetry` both carry a `CancelAnswer`, the shape that `answer`
 * puts together. It sends no requests, and it is up to the page to take the dialog away.
 */
import { booleanAttribute, Component, inject, input, output, signal } from '@angular/core';
import { Ban, TriangleAlert, Unlink } from 'lucide';

import { dateText } from '../../../core/days/days';
import { accountsTexts } from '../../../core/i18n/accounts-texts';
import { addTexts, type TextKey } from '../../../core/i18n/dictionary';
import { salesHistoryTexts } from '../../../core/i18n/sales-history-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { Payment } from '../../../core/records/accounts';
import type { DateTime } from '../../../core/records/values';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { type Fact, FactsComponent } from '../../../ui/facts/facts.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { BaseMoneyPipe } from '../../../ui/pipes/money.pipes';
import type { CancelAnswer } from './document-cancelling';

// Runs once when the module loads, so the texts are registered before a dialog is created.
addTexts(accountsTexts, salesHistoryTexts);

/** What the dialog says about one kind of document. */
export interface CancelWording {
  heading: TextKey;
  question: TextKey;
  consequence: TextKey;
  otherDay: TextKey;
  originalDayHint: TextKey;
  todayHint: TextKey;
  back: TextKey;
  confirm: TextKey;
}

/** Cancelling a document as a whole. `DocumentCancelling` keeps its state and sends the requests. */
@Component({
  selector: 'app-cancel-document-dialog',
  imports: [
    AmountComponent,
    BannerComponent,
    BaseMoneyPipe,
    BusyComponent,
    DialogComponent,
    FactsComponent,
    FieldComponent,
    IconDirective,
    TextDirective,
  ],
  templateUrl: './cancel-document-dialog.component.html',
  styleUrl: './cancel-document-dialog.component.css',
})
export class CancelDocumentDialogComponent {
  protected readonly icons = { triangleAlert: TriangleAlert, unlink: Unlink };

  readonly wording = input.required<CancelWording>();
  /** What the document says about itself. */
  readonly facts = input<readonly Fact[]>([]);
  /** The document's date, to ask on which day the cancellation counts; null asks nothing. */
  readonly dayQuestion = input<DateTime | null>(null);
  /**
   * With `booleanAttribute` the bare attribute counts as true, while the string "false" counts as
   * false.
   */
  readonly asksReason = input(false, { transform: booleanAttribute });
  readonly closeOnBackdrop = input(true, { transform: booleanAttribute });
  /**
   * Empty until a cancellation is refused because of linked payments; it shrinks as payments are
   * freed.
   */
  readonly blockingPayments = input<readonly Payment[]>([]);
  readonly busy = input(false, { transform: booleanAttribute });
  /**
   * Separate from `busy`, because payments are freed between two attempts to cancel.
   */
  readonly unlinking = input(false, { transform: booleanAttribute });
  readonly error = input('');

  readonly confirmed = output<CancelAnswer>();
  readonly unlinkAndRetry = output<CancelAnswer>();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly icon = Ban;
  protected readonly reason = signal('');
  /**
   * The document's own day is the default, but it has no effect while `dayQuestion` is null.
   */
  protected readonly isOnOriginalDay = signal(true);
  protected readonly dateText = dateText;

  protected answer(): CancelAnswer {
    const isBackdated = this.dayQuestion() !== null && this.isOnOriginalDay();
    // Spreading `false` adds nothing, so the key is absent and not set to false. Without a day
    // question an untouched dialog gives only an empty reason; with one, it adds
    // `backdateToOriginal: true` unless the user chose the other day.
    return { reason: this.reason(), ...(isBackdated && { backdateToOriginal: true }) };
  }
}

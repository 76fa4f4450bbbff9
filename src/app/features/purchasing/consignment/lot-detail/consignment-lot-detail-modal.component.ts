/*
 * Shows one lot with a preview of its settlement and lets its commission terms and notes be edited
 * in place. The preview is requested once when the dialog starts, and the rest can be used without
 * it. Editing runs from `startEdit` to `save` or `cancelEdit`: `terms` holds what is typed, `edit`
 * supplies the revision to save against, and `saving` carries the request and its failure text. A
 * successful save is passed on through `updated`.
 */
import { Component, inject, input, type OnInit, output, signal } from '@angular/core';
import { Package } from 'lucide';

import { ConsignmentService } from '../../../../core/data/consignment.service';
import { dateText } from '../../../../core/days/days';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { formatQty } from '../../../../core/numbers/numbers';
import type {
  ConsignmentItem,
  ConsignmentLot,
  ConsignmentSettlement,
} from '../../../../core/records/consignment';
import { asName } from '../../../../core/text/direction';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { BusyComponent } from '../../../../ui/busy/busy.component';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { FormSaving } from '../../../../ui/form/form-saving';
import { RecordEdit } from '../../../../ui/form/record-edit';
import { SubmitDirective } from '../../../../ui/form/submit.directive';
import { BaseMoneyPipe } from '../../../../ui/pipes/money.pipes';
import { NotesFieldComponent } from '../../../../ui/posting/notes-field.component';
import { commissionText, quantitySold } from '../lot-figures';
import { LotStatusComponent } from '../lot-status.component';
import { LotTerms } from '../lot-terms';
import { LotTermsComponent } from '../lot-terms.component';

/** How a lot has sold and what it comes to; its commission can be changed while it is open. */
@Component({
  selector: 'app-consignment-lot-detail-modal',
  imports: [
    AmountComponent,
    BannerComponent,
    BaseMoneyPipe,
    BusyComponent,
    DialogComponent,
    LotStatusComponent,
    LotTermsComponent,
    NotesFieldComponent,
    SubmitDirective,
  ],
  templateUrl: './consignment-lot-detail-modal.component.html',
  styleUrls: ['../../sums.css', './consignment-lot-detail-modal.component.css'],
})
export class ConsignmentLotDetailModalComponent implements OnInit {
  protected readonly icon = Package;

  readonly lot = input.required<ConsignmentLot>();
  /**
   * Emitted after a successful save. `lot` is an input and not changed here, so fresh data has to
   * come from the parent.
   */
  readonly updated = output();
  readonly closed = output();

  private readonly consignment = inject(ConsignmentService);
  protected readonly texts = inject(TranslationService);

  /**
   * Null while the preview is under way and also after it failed; `loadingFinancials` tells the
   * two apart.
   */
  protected readonly financials = signal<ConsignmentSettlement | null>(null);
  /**
   * True from the start, since the request goes out in `ngOnInit`, before there is anything to
   * show.
   */
  protected readonly loadingFinancials = signal(true);
  protected readonly editing = signal(false);
  protected readonly terms = new LotTerms();
  /**
   * Works on the record inside `terms`, so `terms` has to be initialized above it.
   */
  private readonly edit = new RecordEdit(this.terms.record);
  protected readonly saving = new FormSaving();

  protected readonly commissionText = commissionText;
  protected readonly formatQty = formatQty;
  protected readonly quantitySold = quantitySold;

  ngOnInit(): void {
    // Asked here and not in the constructor: a required input throws when read before it is set.
    this.consignment.previewSettlement(this.lot().id).subscribe({
      next: (financials) => {
        this.financials.set(financials);
        this.loadingFinancials.set(false);
      },
      // The failure just ends the loading. `financials` stays null, and the lot's own data remains
      // on view.
      error: () => this.loadingFinancials.set(false),
    });
  }

  protected subtitle(): string {
    const { supplierName, receivedDate } = this.lot();
    return `${asName(supplierName)} · ${asName(dateText(receivedDate, 'date', '-'))}`;
  }

  /**
   * With either price missing there is nothing to compare, so the answer is false. Equal prices
   * are not below: 5 against 5 is false, 4.9 against 5 is true.
   */
  protected isBelowReference({ averageSoldPrice, referencePrice }: ConsignmentItem): boolean {
    return (
      averageSoldPrice !== null && referencePrice !== null && averageSoldPrice < referencePrice
    );
  }

  protected startEdit(): void {
    const lot = this.lot();
    // Gets the lot at hand together with a request for the same lot by id, so editing can begin
    // without waiting for the answer here.
    this.edit.begin(lot, this.consignment.getLot(lot.id));
    this.editing.set(true);
  }

  protected cancelEdit(): void {
    this.saving.refuse('');
    this.editing.set(false);
  }

  protected save(): void {
    // Guards against a submit outside editing or with invalid terms; neither sends anything.
    if (!this.editing() || !this.terms.isValid()) return;
    this.saving.send(
      this.edit.save((revision) =>
        this.consignment.updateLot(this.lot().id, { ...this.terms.toRequest(), revision }),
      ),
      this.texts.instant('consignmentLotSaveFailed'),
      () => this.updated.emit(),
    );
  }
}

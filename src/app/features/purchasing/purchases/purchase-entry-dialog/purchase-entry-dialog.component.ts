/*
 * Frames the purchase form in a dialog and gives it its heading. A purchase to edit makes it a
 * correction, and that decides heading, subtitle and whether Escape closes it. Saving, cancelling
 * and dismissing all end in the same event, so the parent learns that the entry has closed but not
 * how.
 */
import { Component, computed, inject, input, output, viewChild } from '@angular/core';
import { Truck } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import type { Purchase, PurchaseDraft } from '../../../../core/records/purchases';
import { asFigure } from '../../../../core/text/direction';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { AddPurchaseComponent } from '../../entry/add-purchase.component';

/**
 * The frame around a purchase that is entered or corrected. Escape leaves a new one, which is kept as
 * unfinished; of a correction nothing would be left.
 */
@Component({
  selector: 'app-purchase-entry-dialog',
  imports: [AddPurchaseComponent, DialogComponent],
  template: `
    <app-dialog
      [width]="1120"
      [height]="900"
      [closeOnBackdrop]="false"
      [closeOnEscape]="!editSource()"
      [locked]="!!entry()?.submitting()"
      [icon]="icon"
      [heading]="heading()"
      [subtitle]="texts.instant(editSource() ? 'editPurchaseSubtitle' : 'receivingStockFrom')"
      (closed)="closed.emit()"
    >
      <app-add-purchase
        [editSource]="editSource()"
        [draft]="draft()"
        (purchaseSaved)="closed.emit()"
        (cancelled)="closed.emit()"
      />
    </app-dialog>
  `,
})
export class PurchaseEntryDialogComponent {
  readonly editSource = input<Purchase | null>(null);
  /**
   * Passed on to the form untouched; the heading is that of a new purchase with or without it.
   */
  readonly draft = input<PurchaseDraft | null>(null);
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly icon = Truck;
  /**
   * Undefined until the form has been created, hence the optional call in the template. While the
   * form submits, the dialog is locked.
   */
  protected readonly entry = viewChild(AddPurchaseComponent);
  protected readonly heading = computed(() => {
    const source = this.editSource();
    return source
      ? `${this.texts.instant('editPurchase')} ${asFigure(`#${source.id}`)}`
      : this.texts.instant('newPurchase');
  });
}

/*
 * Asks for confirmation and then deletes one product at the revision on display. A yes from the
 * dialog sends the request through `deleting`, which feeds the dialog's busy state and error text;
 * a no only closes. If a current record is handed back, it replaces the displayed one, so the next
 * yes sends that record's revision.
 */
import { Component, inject, input, linkedSignal, output } from '@angular/core';

import { ProductService } from '../../../core/data/product.service';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { Product } from '../../../core/records/catalogue';
import type { ApiError } from '../../../core/records/server';
import { errorText, takePresent } from '../../../core/server/error-text';
import { ConfirmDialogComponent } from '../../../ui/confirm/confirm-dialog.component';
import { FormSaving } from '../../../ui/form/form-saving';

/** Takes a product out of the catalogue, once nothing of it is left. */
@Component({
  selector: 'app-delete-product',
  imports: [ConfirmDialogComponent],
  template: `
    <app-confirm-dialog
      danger
      [heading]="texts.instant('deleteProductTitle')"
      [text]="texts.instant('confirmDeleteProduct')"
      [confirmText]="texts.instant('deleteProduct')"
      [cancelText]="texts.instant('cancel')"
      [busy]="deleting.busy()"
      [busyText]="texts.instant('deletingProduct')"
      [error]="deleting.error()"
      (answered)="answer($event)"
    >
      <b>
        <bdi>{{ shown().name }}</bdi>
      </b>
      <p class="hint">{{ texts.instant('deleteProductSoftHint') }}</p>
    </app-confirm-dialog>
  `,
})
export class DeleteProductComponent {
  readonly product = input.required<Product>();
  /** As it is by now, when somebody else has changed it. */
  protected readonly shown = linkedSignal(() => this.product());
  readonly deleted = output();
  readonly closed = output();

  private readonly products = inject(ProductService);
  protected readonly texts = inject(TranslationService);
  protected readonly deleting = new FormSaving();

  protected answer(isMeant: boolean): void {
    if (!isMeant) {
      this.closed.emit();
      return;
    }
    // Read at the moment of the answer, so id and revision belong to the record whose name the
    // dialog displays.
    const { id, revision } = this.shown();
    const request = this.products.deleteProduct(id, revision);
    this.deleting.send(
      request.pipe(takePresent((now: Product) => this.shown.set(now))),
      (error) => this.refusal(error),
      () => {
        // The parent hears of the deletion first and of the closing second; a cancelled deletion
        // emits `closed` alone.
        this.deleted.emit();
        this.closed.emit();
      },
    );
  }

  private refusal(failure: unknown): string {
    const { error } = failure as { error?: Partial<ApiError> | null };
    // Just this code gets a text of its own; other failures, also those without an error body, go
    // to `errorText` along with the general message.
    if (error?.code !== 'PRODUCT_HAS_STOCK') {
      return errorText(failure, this.texts.instant('failedToDeleteProduct'));
    }
    const { trackStock, baseUnit } = this.product();
    // With `trackStock` true or missing the stock wording is used; a refusal that carries quantity
    // 5 puts 5 and the unit label into it.
    const reason =
      trackStock === false ? 'productDeleteBlockedUncounted' : 'productDeleteBlockedStock';
    return fillText(this.texts.instant(reason), {
      quantity: error.quantity ?? '',
      unit: this.texts.unitLabel(baseUnit),
    });
  }
}

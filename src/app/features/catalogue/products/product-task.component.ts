/*
 * Opens one correction or information dialog, picked by the id of the action in the given task,
 * and hands it that task's product. What the dialog reports is passed on to the host through three
 * outputs. Nothing is kept here and nothing closes by itself: the dialog stays until the host
 * takes this component away. An action id without a case shows nothing.
 */
import { Component, computed, input, output } from '@angular/core';

import { PrintBarcodesModalComponent } from '../../../printing/labels/print-barcodes-modal.component';
import { AdjustCostComponent } from '../corrections/adjust-cost.component';
import { AdjustStockComponent } from '../corrections/adjust-stock.component';
import { CorrectOpeningComponent } from '../corrections/correct-opening.component';
import { DeleteProductComponent } from '../corrections/delete-product.component';
import { ProductHistoryComponent } from '../corrections/product-history.component';
import { WastageModalComponent } from '../corrections/wastage-modal.component';
import { productBarcodeItemsFor, type ProductTask } from './product-actions';

/** The dialog for what was chosen in the menu of a product's row. */
@Component({
  selector: 'app-product-task',
  imports: [
    AdjustCostComponent,
    AdjustStockComponent,
    CorrectOpeningComponent,
    DeleteProductComponent,
    PrintBarcodesModalComponent,
    ProductHistoryComponent,
    WastageModalComponent,
  ],
  template: `
    @let product = task().product;
    @switch (task().action.id) {
      @case ('adjustStock') {
        <app-adjust-stock [product]="product" (closed)="closed.emit()" />
      }
      @case ('recordSpoilage') {
        <app-wastage-modal
          [product]="product"
          (saved)="stockChanged.emit($event)"
          (closed)="closed.emit()"
        />
      }
      @case ('correctOpeningQuantity') {
        <app-correct-opening [product]="product" (closed)="closed.emit()" />
      }
      @case ('adjustCostTitle') {
        <app-adjust-cost [product]="product" (closed)="closed.emit()" />
      }
      @case ('printBarcodes') {
        <app-print-barcodes-modal [items]="labels()" (closed)="closed.emit()" />
      }
      @case ('viewHistory') {
        <app-product-history [product]="product" (closed)="closed.emit()" />
      }
      @case ('deleteProduct') {
        <app-delete-product
          [product]="product"
          (deleted)="deleted.emit()"
          (closed)="closed.emit()"
        />
      }
    }
  `,
})
export class ProductTaskComponent {
  /**
   * Action and product arrive as one value, so a dialog cannot be paired with the product of an
   * earlier choice.
   */
  readonly task = input.required<ProductTask>();
  /** What is left in stock, before the list comes anew. */
  readonly stockChanged = output<number>();
  /**
   * Kept apart from `closed`, so the host can tell a removal from a dialog that was merely shut.
   */
  readonly deleted = output();
  readonly closed = output();

  /**
   * Computed on first reading, and just the barcode case reads it, so other tasks do not build
   * label items.
   */
  protected readonly labels = computed(() => productBarcodeItemsFor(this.task().product));
}

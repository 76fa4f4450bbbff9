/*
 * Exports the catalogue to a spreadsheet or a scale file and imports it from a spreadsheet. Each
 * of the three has its own state, and `error` joins their messages into one. Instances must be
 * made where Angular's `inject` works, such as in a field of a component.
 */
import { computed, inject } from '@angular/core';
import type { Observable } from 'rxjs';

import { ProductService } from '../../../core/data/product.service';
import { utcDay } from '../../../core/days/days';
import { saveFile } from '../../../core/files/files';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { ProductImportResult } from '../../../core/records/catalogue';
import { FormSaving } from '../../../ui/form/form-saving';
import { FileImport } from '../../../ui/import-progress/file-import';

/** The whole catalogue as files: out to a spreadsheet or a scale, and in from a spreadsheet. */
export class ProductFiles {
  private readonly products = inject(ProductService);
  private readonly texts = inject(TranslationService);

  /**
   * Kept apart so that one export does not mark the button of the other as busy.
   */
  private readonly excel = new FormSaving();
  private readonly scale = new FormSaving();

  readonly exporting = this.excel.busy;
  readonly exportingScalePlu = this.scale.busy;
  readonly import: FileImport<ProductImportResult>;
  /**
   * Shows one message at a time: that of the import first, then the spreadsheet, then the scale.
   */
  readonly error = computed(() => this.import.error() || this.excel.error() || this.scale.error());

  constructor(reload: () => void) {
    this.import = new FileImport((file) => this.products.importExcel(file), reload);
  }

  exportExcel(): void {
    this.export(this.excel, this.products.exportExcel(), 'products-export', 'xlsx');
  }

  exportScalePlu(): void {
    this.export(this.scale, this.products.exportScalePlu(), 'scale-plu-export', 'csv');
  }

  /**
   * Clears all three, since otherwise closing one message would bring up the next.
   */
  closeError(): void {
    this.import.closeError();
    this.excel.refuse('');
    this.scale.refuse('');
  }

  private export(saving: FormSaving, file: Observable<Blob>, name: string, type: string): void {
    // The name is put together when the file has arrived, with the day in UTC, which near midnight
    // can differ from the local one.
    saving.send(file, this.texts.instant('productsExportFailed'), (blob) =>
      saveFile(blob, `${name}-${utcDay()}.${type}`),
    );
  }
}

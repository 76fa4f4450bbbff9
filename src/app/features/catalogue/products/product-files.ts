import { computed, inject, signal } from '@angular/core';
import type { Observable } from 'rxjs';

import { ProductService } from '../../../core/data/product.service';
import { utcDay } from '../../../core/days/days';
import { saveFile, takeFile } from '../../../core/files/files';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { ProductImportResult } from '../../../core/records/catalogue';
import { errorText } from '../../../core/server/error-text';
import { FormSaving } from '../../../ui/form/form-saving';
import { ImportRun } from '../../../ui/import-progress/import-run';

/** The whole catalogue as files: out to a spreadsheet or a scale, and in from a spreadsheet. */
export class ProductFiles {
  private readonly products = inject(ProductService);
  private readonly texts = inject(TranslationService);

  private readonly excel = new FormSaving();
  private readonly scale = new FormSaving();
  private readonly importing = new FormSaving();
  private readonly all = [this.excel, this.scale, this.importing];

  readonly exportingExcel = this.excel.busy;
  readonly exportingScalePlu = this.scale.busy;
  readonly importingExcel = this.importing.busy;
  readonly importRun = new ImportRun();
  /** Until it is closed or the next import starts. */
  readonly importResult = signal<ProductImportResult | null>(null);
  readonly error = computed(() => this.all.map((file) => file.error()).find(Boolean) ?? '');

  constructor(private readonly reload: () => void) {}

  exportExcel(): void {
    this.export(this.excel, this.products.exportExcel(), 'products-export', 'xlsx');
  }

  exportScalePlu(): void {
    this.export(this.scale, this.products.exportScalePlu(), 'scale-plu-export', 'csv');
  }

  onImportFileSelected(event: Event): void {
    const file = takeFile(event);
    if (!file || this.importingExcel()) return;
    this.importResult.set(null);
    this.importRun.start(file.name);
    const refuse = (error: unknown) => {
      this.importRun.end();
      // Some of it may have arrived.
      this.reload();
      return errorText(error, this.texts.instant('productsImportFailed'));
    };
    this.importing.send(this.products.importExcel(file), refuse, (result) => {
      this.importRun.end();
      this.importResult.set(result);
      if (result.created > 0) this.reload();
    });
  }

  closeError(): void {
    for (const file of this.all) file.refuse('');
  }

  private export(saving: FormSaving, file: Observable<Blob>, name: string, type: string): void {
    saving.send(file, this.texts.instant('productsExportFailed'), (blob) =>
      saveFile(blob, `${name}-${utcDay()}.${type}`),
    );
  }
}

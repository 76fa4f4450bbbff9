import { inject } from '@angular/core';
import type { Observable } from 'rxjs';

import { saveFile } from '../../core/files/files';
import { TranslationService } from '../../core/i18n/translation.service';
import { FormSaving } from '../form/form-saving';
import { FileImport } from './file-import';

/** Where a list goes to as a spreadsheet, and comes from. */
interface FileSource<Result> {
  fileName: string;
  exportExcel(): Observable<Blob>;
  importExcel(file: File): Observable<Result>;
}

/** The whole list as a spreadsheet: out to a file, and in from one. */
export class ListFiles<Result extends { created: number }> {
  private readonly texts = inject(TranslationService);
  private readonly exportSaving = new FormSaving();

  readonly exporting = this.exportSaving.busy;
  readonly import: FileImport<Result>;

  constructor(
    private readonly source: FileSource<Result>,
    reload: () => void,
  ) {
    this.import = new FileImport((file) => source.importExcel(file), reload);
  }

  error(): string {
    return this.import.error() || this.exportSaving.error();
  }

  closeError(): void {
    this.import.closeError();
    this.exportSaving.refuse('');
  }

  exportExcel(): void {
    this.exportSaving.send(
      this.source.exportExcel(),
      this.texts.instant('productsExportFailed'),
      (file) => saveFile(file, this.source.fileName),
    );
  }
}

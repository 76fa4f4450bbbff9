/*
 * Moves a list of accounts to and from an Excel file and merges the outcomes of both into one
 * error text. Import runs through FileImport, which is handed the reload callback; export runs
 * through a FormSaving, which supplies the busy flag and the failure text.
 */
import { inject } from '@angular/core';

import { saveFile } from '../../../core/files/files';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { AccountImportResult } from '../../../core/records/accounts';
import { FormSaving } from '../../../ui/form/form-saving';
import { FileImport } from '../../../ui/import-progress/file-import';
import type { AccountSource } from './account-source';

/** The whole list as a spreadsheet: out to a file, and in from one. */
export class AccountFiles {
  private readonly texts = inject(TranslationService);
  private readonly exportSaving = new FormSaving();

  readonly exporting = this.exportSaving.busy;
  readonly import: FileImport<AccountImportResult>;

  constructor(
    private readonly source: AccountSource,
    reload: () => void,
  ) {
    this.import = new FileImport((file) => source.importExcel(file), reload);
  }

  error(): string {
    return this.import.error() || this.exportSaving.error();
  }

  /**
   * error() puts the import's message before the export's, so both are cleared here; clearing the
   * import's alone could bring an export message into view.
   */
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

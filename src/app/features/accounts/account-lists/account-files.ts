import { inject, signal } from '@angular/core';

import { saveFile, takeFile } from '../../../core/files/files';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { AccountImportResult } from '../../../core/records/accounts';
import { errorText } from '../../../core/server/error-text';
import { FormSaving } from '../../../ui/form/form-saving';
import { ImportRun } from '../../../ui/import-progress/import-run';
import type { AccountSource } from './account-source';

/** The whole list as a spreadsheet: out to a file, and in from one. */
export class AccountFiles {
  private readonly texts = inject(TranslationService);
  private readonly exportSaving = new FormSaving();
  private readonly importSaving = new FormSaving();

  readonly exporting = this.exportSaving.busy;
  readonly importing = this.importSaving.busy;
  readonly importRun = new ImportRun();
  /** Until it is closed or the next import starts. */
  readonly importResult = signal<AccountImportResult | null>(null);

  constructor(
    private readonly source: AccountSource,
    private readonly reload: () => void,
  ) {}

  error(): string {
    return this.importSaving.error() || this.exportSaving.error();
  }

  closeError(): void {
    this.importSaving.refuse('');
    this.exportSaving.refuse('');
  }

  exportExcel(): void {
    this.exportSaving.send(
      this.source.exportExcel(),
      this.texts.instant('productsExportFailed'),
      (file) => saveFile(file, this.source.fileName),
    );
  }

  onImportFileSelected(event: Event): void {
    const file = takeFile(event);
    if (!file || this.importing()) return;
    this.importResult.set(null);
    this.importRun.start(file.name);
    const finish = () => {
      this.importRun.end();
      // Also after a failure: some of it may have arrived.
      this.reload();
    };
    const refuse = (error: unknown) => {
      finish();
      return errorText(error, this.texts.instant('productsImportFailed'));
    };
    this.importSaving.send(this.source.importExcel(file), refuse, (result) => {
      finish();
      this.importResult.set(result);
    });
  }
}

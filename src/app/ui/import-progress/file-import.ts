/*
 * Sends a chosen file through the function the owner supplies, and keeps what a page needs to show
 * for it: busy state, error, running clock and result. Success and failure both stop the clock.
 */
import { inject, signal } from '@angular/core';
import type { Observable } from 'rxjs';

import { takeFile } from '../../core/files/files';
import { TranslationService } from '../../core/i18n/translation.service';
import { errorText } from '../../core/server/error-text';
import { FormSaving } from '../form/form-saving';
import { ImportRun } from './import-run';

/** Reads a spreadsheet into the list of a page. */
export class FileImport<Result extends { created: number }> {
  /**
   * Needs an injection context, as does the ImportRun below, so instances have to be created in a
   * constructor or field initializer.
   */
  private readonly texts = inject(TranslationService);
  private readonly saving = new FormSaving();

  readonly busy = this.saving.busy;
  readonly error = this.saving.error;
  readonly run = new ImportRun();
  /** Until it is closed or the next import starts. */
  readonly result = signal<Result | null>(null);

  constructor(
    private readonly send: (file: File) => Observable<Result>,
    private readonly reload: () => void,
  ) {}

  take(event: Event): void {
    const file = takeFile(event);
    if (!file || this.busy()) return;
    this.result.set(null);
    this.run.start(file.name);
    const refuse = (error: unknown) => {
      this.run.end();
      // Some of it may have arrived.
      this.reload();
      return errorText(error, this.texts.instant('productsImportFailed'));
    };
    this.saving.send(this.send(file), refuse, (result) => {
      this.run.end();
      this.result.set(result);
      // With 0 created and 12 skipped, the list is not reloaded.
      if (result.created > 0) this.reload();
    });
  }

  closeError(): void {
    this.saving.refuse('');
  }
}

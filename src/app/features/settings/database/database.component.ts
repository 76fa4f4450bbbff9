/*
 * Exports the data and the log, restores a backup and resets the store. The four actions go
 * through run(), which lets one in at a time, words the failures and hands a successful reply on:
 * exports save a file, while restore and reset begin waiting for the restart. Restore and reset
 * ask for confirmation first, exports do not.
 */
import type { HttpErrorResponse } from '@angular/common/http';
import { Component, inject, signal } from '@angular/core';
import { ArchiveRestore, Database, DatabaseBackup, FileText, Trash2 } from 'lucide';
import { catchError, finalize, type Observable, throwError } from 'rxjs';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { saveFile, takeFile } from '../../../core/files/files';
import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { askYesNo } from '../../../core/run/ask-yes-no';
import type { NamedBlob } from '../../../core/server/api.service';
import { errorText } from '../../../core/server/error-text';
import { isUnanswered } from '../../../core/server/patience';
import { DatabaseService } from '../../../core/settings/database.service';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { SectionMessageComponent } from '../section/section-message.component';
import { SectionSaving } from '../section/section-saving';
import { SettingsSectionComponent } from '../section/settings-section.component';
import { downloadName } from './download-name';
import { RestartWait } from './restart-wait';

type Action = 'export' | 'exportLog' | 'restore' | 'reset';

/** The store's data as a whole: taken along, brought back, or given up. */
@Component({
  selector: 'app-database',
  imports: [
    BusyComponent,
    DialogComponent,
    IconDirective,
    SectionMessageComponent,
    SettingsSectionComponent,
  ],
  templateUrl: './database.component.html',
  styleUrl: './database.component.css',
})
export class DatabaseComponent {
  protected readonly icons = {
    archiveRestore: ArchiveRestore,
    databaseBackup: DatabaseBackup,
    fileText: FileText,
    trash2: Trash2,
  };

  private readonly database = inject(DatabaseService);
  private readonly config = inject(ClientConfigService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = Database;

  protected readonly baseCurrency = this.config.get().baseCurrency;
  protected readonly hasSeedDemoData = this.config.isFeatureEnabled('seedDemoData');
  /**
   * Starts ticked where the shop has demo data, so a reset brings that data back unless the user
   * unticks it.
   */
  protected readonly reseedDemoOnReset = signal(this.hasSeedDemoData);

  /** One at a time: a copy taken during a restore would be neither the old data nor the new. */
  protected readonly running = signal<Action | null>(null);
  protected readonly saving = new SectionSaving(() => null);
  protected readonly restart = new RestartWait();

  protected exportDatabase(): void {
    this.download('export', this.database.exportDatabase(), ['tavro-backup', 'zip'], {
      done: 'exportDatabaseSuccess',
      failed: () => 'exportDatabaseError',
    });
  }

  protected exportLog(): void {
    this.download('exportLog', this.database.exportLog(), ['tavro-backend-log', 'log'], {
      done: 'exportLogSuccess',
      // Status 404 means here that there is no log to fetch, which gets its own text apart from a
      // failed export.
      failed: (status) => (status === 404 ? 'exportLogNotAvailable' : 'exportLogError'),
    });
  }

  protected restoreDatabase(event: Event): void {
    const backup = takeFile(event);
    // Without a chosen file no question is asked. The file is taken first, so the question comes
    // after the choice.
    if (!backup || !this.asks('restoreDatabaseConfirm')) return;
    this.run('restore', this.database.restore(backup), {
      done: 'restoreDatabaseSuccess',
      failed: () => 'restoreDatabaseError',
      then: () => this.restart.begin('restoreDatabaseSuccess'),
    });
  }

  protected resetDatabase(): void {
    // Skipping needs both the demo feature and an unticked box. Without the feature this is false,
    // and the ordinary question is asked.
    const skipsReseed = this.hasSeedDemoData && !this.reseedDemoOnReset();
    if (!this.asks(skipsReseed ? 'resetDatabaseConfirmNoReseed' : 'resetDatabaseConfirm')) return;
    this.run('reset', this.database.reset(skipsReseed), {
      done: 'resetDatabaseSuccess',
      failed: () => 'resetDatabaseError',
      then: () => this.restart.begin('resetDatabaseSuccess'),
    });
  }

  /**
   * While an action runs this is false without a question, so nobody confirms something that run()
   * would then drop.
   */
  private asks(question: TextKey): boolean {
    return !this.running() && askYesNo(this.texts.instant(question));
  }

  /**
   * The name sent by the server wins; the start and ending given here are used to build one when
   * there is none.
   */
  private download(
    action: Action,
    request: Observable<NamedBlob>,
    name: [start: string, ending: string],
    texts: { done: TextKey; failed: (status: number) => TextKey },
  ): void {
    this.run(action, request, {
      ...texts,
      then: ({ blob, filename }) => saveFile(blob, filename ?? downloadName(...name)),
    });
  }

  private run<Reply>(
    action: Action,
    request: Observable<Reply>,
    {
      done,
      failed,
      then,
    }: { done: TextKey; failed: (status: number) => TextKey; then: (reply: Reply) => void },
  ): void {
    // Needed even though asks() has looked already, because the exports come here without a
    // question.
    if (this.running()) return;
    this.running.set(action);
    // An unanswered request is replaced by an error without a status, so reason() ends up at the
    // action's general text. For the log that is the export error, as an undefined status is not
    // 404. finalize() frees the next action after success and failure alike; without it one
    // failure would block the other three until the page is opened anew.
    const told = request.pipe(
      // The usual words for a lost answer promise that pressing again does it only once.
      catchError((failure: HttpErrorResponse) =>
        throwError(() => (isUnanswered(failure) ? { error: null } : failure)),
      ),
      finalize(() => this.running.set(null)),
    );
    this.saving.save(told, done, (error) => this.reason(error, failed), then);
  }

  /**
   * A 403 gets the same text for each action. For the two size statuses the server's explanation
   * may be shown, with the action's own text as the fallback; other failures show that text alone.
   */
  private reason(error: unknown, failed: (status: number) => TextKey): string {
    const { status } = error as HttpErrorResponse;
    if (status === 403) return this.texts.instant('databaseAdminOnly');
    const text = this.texts.instant(failed(status));
    // The backup may be sound, but too large for the disk or for the way there.
    return status === 507 || status === 413 ? errorText(error, text) : text;
  }
}

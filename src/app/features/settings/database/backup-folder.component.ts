/*
 * Shows the backup settings and lets the user pick, save or open the folder. The stored settings
 * and the text in the field are kept apart: a loaded or saved reply fills both, while browsing and
 * typing change just the field until it is saved. Picking and opening a folder need the desktop
 * shell, which may be absent or lack either ability.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { CircleAlert, ShieldCheck, TriangleAlert } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import type { BackupSettings } from '../../../core/records/settings';
import { shellBridge } from '../../../core/run/shell-bridge';
import { errorText } from '../../../core/server/error-text';
import { BackupSettingsService } from '../../../core/settings/backup-settings.service';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { SectionMessageComponent } from '../section/section-message.component';
import { SectionSaving } from '../section/section-saving';
import { backupDate, backupSize, isOldBackup } from './backup-labels';

/** Where the daily backups go, and how old the last one is. */
@Component({
  selector: 'app-backup-folder',
  imports: [BusyComponent, IconDirective, SectionMessageComponent, TextDirective],
  templateUrl: './backup-folder.component.html',
  styleUrl: './backup-folder.component.css',
})
export class BackupFolderComponent {
  protected readonly icons = {
    circleAlert: CircleAlert,
    shieldCheck: ShieldCheck,
    triangleAlert: TriangleAlert,
  };

  private readonly settings = inject(BackupSettingsService);
  protected readonly texts = inject(TranslationService);
  private readonly shell = shellBridge();

  protected readonly stored = signal<BackupSettings | null>(null);
  protected readonly directory = signal('');
  protected readonly saving = new SectionSaving(() => this.directory().trim());

  protected readonly isManaged = computed(() => this.stored()?.locationLocked === true);
  protected readonly canBrowse = !!this.shell?.selectBackupFolder;
  protected readonly canOpen = !!this.shell?.openBackupFolder;
  /**
   * Without a readable date this is an empty string, so the size is not shown on its own either. A
   * backup counts as old after more than 48 hours.
   */
  protected readonly lastBackup = computed(() => {
    const { lastBackupAt = null, lastBackupSizeBytes = null } = this.stored() ?? {};
    const date = backupDate(lastBackupAt, this.texts.language());
    const size = backupSize(lastBackupSizeBytes, this.texts.language());
    return date && { date, size, isOld: isOldBackup(lastBackupAt) };
  });

  constructor() {
    this.saving.load(this.settings.get(), 'backupSettingsLoadFailed', (stored) =>
      this.show(stored),
    );
  }

  /**
   * A cancelled choice, a failed one and a missing shell all end without a folder, and the field
   * keeps its text. The choice still has to be saved.
   */
  protected async browseForBackupFolder(): Promise<void> {
    const folder = await this.shell?.selectBackupFolder?.().catch(() => null);
    if (folder) this.directory.set(folder);
  }

  protected async openBackupFolder(): Promise<void> {
    this.saving.clear();
    // Opens the folder the server has resolved, not the text in the field, which may be unsaved.
    const folder = this.stored()?.resolvedDirectory ?? '';
    const opened = await this.shell?.openBackupFolder?.(folder).catch(() => null);
    if (opened?.ok) return;
    const isMissing = opened?.reason === 'not-found';
    this.saving.refuse(isMissing ? 'backupOpenFolderNotFound' : 'backupOpenFolderFailed');
  }

  /**
   * An empty field is sent as null, the counterpart of show(), which turns a null directory into
   * an empty field.
   */
  protected saveBackupLocation(): void {
    this.saving.save(
      this.settings.save(this.directory().trim() || null),
      'backupLocationSaveSuccess',
      (error) => errorText(error, this.texts.instant('backupLocationSaveError')),
      (stored) => {
        this.show(stored);
        const saved = this.texts.instant('backupLocationSaveSuccess');
        // The server's note on its check of the folder follows the success text; without one,
        // trim() removes the blank left over.
        this.saving.tell([saved, stored.backupCheckNote ?? ''].join(' ').trim(), true);
        // The first backup in the new folder may still be on its way.
        this.settings
          .get()
          .subscribe({ next: (later) => this.stored.set(later), error: () => null });
        return true;
      },
    );
  }

  private show(stored: BackupSettings): void {
    this.stored.set(stored);
    this.directory.set(stored.backupDirectory ?? '');
  }
}

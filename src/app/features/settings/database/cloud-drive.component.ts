/*
 * Connects and disconnects the cloud account, starts a copy by hand and shows how the last one
 * went. The status is read at the start, whenever the window regains focus and after a
 * disconnection or an answered copy. Actions run through one shared saving object, which also
 * carries their messages, while failed status reads stay silent.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { CloudUpload } from 'lucide';
import { fromEvent } from 'rxjs';

import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { GoogleDriveStatus } from '../../../core/records/settings';
import { askYesNo } from '../../../core/run/ask-yes-no';
import { errorText } from '../../../core/server/error-text';
import { NewestReply } from '../../../core/server/newest-reply';
import { GoogleDriveBackupService } from '../../../core/settings/google-drive-backup.service';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { SectionMessageComponent } from '../section/section-message.component';
import { SectionSaving } from '../section/section-saving';
import { backupDate } from './backup-labels';

/** The owner's own cloud account, to which the server sends a copy of each daily backup. */
@Component({
  selector: 'app-cloud-drive',
  imports: [BusyComponent, IconDirective, SectionMessageComponent],
  templateUrl: './cloud-drive.component.html',
  styleUrl: './cloud-drive.component.css',
})
export class CloudDriveComponent {
  protected readonly icons = { cloudUpload: CloudUpload };

  private readonly drive = inject(GoogleDriveBackupService);
  protected readonly texts = inject(TranslationService);

  protected readonly status = signal<GoogleDriveStatus | null>(null);
  private readonly reply = new NewestReply();
  protected readonly saving = new SectionSaving(() => null);

  protected readonly lastAttempt = computed(() =>
    backupDate(this.status()?.lastBackupAt ?? null, this.texts.language()),
  );
  /**
   * A needed reconnection comes before a failed copy. In both cases the server's own message wins
   * and the translated text stands in when it is empty; otherwise there is no problem to show.
   */
  protected readonly problem = computed(() => {
    const status = this.status();
    if (status?.reconnectNeeded) {
      return status.reconnectMessage || this.texts.instant('driveReconnectNeeded');
    }
    return status?.lastBackupStatus === 'FAILED'
      ? status.lastErrorMessage || this.texts.instant('driveLastAttemptFailed')
      : '';
  });

  constructor() {
    this.loadDriveStatus();
    // People agree in another window, and come back.
    fromEvent(window, 'focus')
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.loadDriveStatus());
  }

  /**
   * Focus can come back while an earlier request is still open. Each request takes its own check
   * beforehand, and a reply that a newer request has overtaken is dropped, so it cannot bring back
   * an old status.
   */
  private loadDriveStatus(): void {
    const isNewest = this.reply.next();
    this.drive.status().subscribe({
      next: (status) => {
        if (isNewest()) this.status.set(status);
      },
      // The status known so far stays.
      error: () => undefined,
    });
  }

  protected connectDrive(): void {
    this.saving.save(
      this.drive.connect(),
      'driveConnectOpened',
      this.reason('driveConnectFailed'),
      ({ consentUrl }) => {
        // False leaves the usual success text to be told. When no window opened, the refusal is
        // told here and true goes back instead.
        if (openOutside(consentUrl)) return false;
        this.saving.refuse('driveConnectFailed');
        return true;
      },
    );
  }

  protected disconnectDrive(): void {
    // Looks at busy first, so nobody is asked to confirm something that could not start.
    if (this.saving.busy() || !askYesNo(this.texts.instant('driveDisconnectConfirm'))) return;
    this.saving.save(this.drive.disconnect(), 'driveDisconnected', 'driveDisconnectFailed', () => {
      // Clears the old account at once; if the following read fails, the status stays empty
      // instead of showing an account that is gone.
      this.status.set(null);
      this.loadDriveStatus();
    });
  }

  protected backupToDriveNow(): void {
    this.saving.save(
      this.drive.backupNow(),
      'driveBackupNowDone',
      this.reason('driveBackupNowFailed'),
      ({ success, message }) => {
        // An answered request can still report a failed copy, so the status is read again either
        // way. Only a success of exactly true is told as one.
        this.loadDriveStatus();
        const text = success === true ? 'driveBackupNowDone' : 'driveBackupNowFailed';
        this.saving.tell(message || this.texts.instant(text), success === true);
        return true;
      },
    );
  }

  /**
   * Returns a function, so the fallback text is looked up when the error occurs, in the language
   * chosen by then.
   */
  private reason(otherwise: TextKey) {
    return (error: unknown) => errorText(error, this.texts.instant(otherwise));
  }
}

/** Opens a page in a window of its own that cannot reach back into this one; false when it did not. */
function openOutside(address: string): boolean {
  // An address that cannot be parsed would make the URL constructor throw, so that is checked
  // first. Schemes other than http and https are turned away.
  if (!URL.canParse(address) || !/^https?:$/.test(new URL(address).protocol)) return false;
  // The window is opened empty so that its opener can be cut before the page loads. Asking for
  // "noopener" in the call would return null even on success, and a blocked window could not be
  // told from an opened one.
  const opened = window.open('', '_blank');
  if (!opened) return false;
  opened.opener = null;
  opened.location.href = address;
  return true;
}

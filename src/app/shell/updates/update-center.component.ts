/*
 * Shows in the top bar how far an update has come and whether notes are waiting to be read. The
 * badge and the manual check are signals of `UpdatesService`, the notes of the running version
 * come from `ReleaseNotesService`, and texts, hint and dot are computed from them, so a report
 * needs no handling here. The component itself keeps whether the dialog is open, which hint was
 * closed and which version's notes were seen; only the last outlives it, in the device storage.
 * What the user decides goes back to the service.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { CircleAlert, CircleArrowUp, CircleCheck, Download, Gift, RotateCw, X } from 'lucide';
import { switchMap } from 'rxjs';

import type { TextKey } from '../../core/i18n/dictionary';
import { fillText } from '../../core/i18n/fill-text';
import { TranslationService } from '../../core/i18n/translation.service';
import { askYesNo } from '../../core/run/ask-yes-no';
import { IconDirective } from '../../ui/icon/icon.directive';
import { splitBilingual, toBullets } from './release-notes';
import { deviceStorage } from '../../core/storage/device-storage';
import { ReleaseNotesService } from './release-notes.service';
import { type ManualUpdateCheck, UpdatesService } from './updates.service';
import { WhatsNewComponent } from './whats-new.component';

const SEEN_VERSION_STORAGE_KEY = 'tavro.whatsNewSeenVersion';

/** What the check for updates says; without a label its icon says enough. */
const checkTexts: Record<
  Exclude<ManualUpdateCheck['kind'], 'failed'> | 'offline' | 'failed',
  { tooltip: TextKey; label?: TextKey }
> = {
  idle: { tooltip: 'checkForUpdates' },
  checking: { tooltip: 'checkingForUpdates' },
  upToDate: { tooltip: 'upToDate', label: 'upToDate' },
  offline: { tooltip: 'updateCheckOfflineHint', label: 'updateCheckNoConnection' },
  failed: { tooltip: 'updateCheckFailedHint', label: 'updateCheckFailed' },
};

/** Tells in the top bar of newer versions, and what is new in this one. */
@Component({
  selector: 'app-update-center',
  imports: [IconDirective, WhatsNewComponent],
  templateUrl: './update-center.component.html',
  styleUrl: './update-center.component.css',
  host: { '[class.has-update]': "badge().kind !== 'hidden'" },
})
export class UpdateCenterComponent {
  protected readonly icons = {
    circleAlert: CircleAlert,
    circleArrowUp: CircleArrowUp,
    circleCheck: CircleCheck,
    download: Download,
    gift: Gift,
    rotateCw: RotateCw,
    x: X,
  };

  private readonly updates = inject(UpdatesService);
  private readonly notes = inject(ReleaseNotesService);
  protected readonly texts = inject(TranslationService);

  readonly badge = this.updates.state;
  readonly manualCheck = this.updates.manualState;
  readonly checkSupported = this.updates.supported;

  /**
   * Each change of language asks for the notes again, and `switchMap` drops an answer still under
   * way for the language before. Until the first answer the value is null, which `showWhatsNew`
   * and `whatsNewDot` allow for.
   */
  protected readonly currentNotes = toSignal(
    this.texts.currentLanguage$.pipe(switchMap((language) => this.notes.get(language))),
    { initialValue: null },
  );
  protected readonly whatsNewOpen = signal(false);
  /**
   * Read from the storage once, at creation. With nothing stored, the notes of whatever version is
   * running count as unread.
   */
  private readonly seenVersion = signal(deviceStorage.read(SEEN_VERSION_STORAGE_KEY) ?? '');
  /** The hint that was closed last; the next step of the update brings another. */
  private readonly dismissedHint = signal('');

  /** The version that comes next. */
  private readonly incoming = computed((): { version?: string; releaseNotes?: string } => {
    const badge = this.badge();
    return badge.kind === 'hidden' ? {} : badge;
  });
  protected readonly incomingBullets = computed(() =>
    toBullets(splitBilingual(this.incoming().releaseNotes, this.texts.language())),
  );
  /**
   * A running download asks nothing of the user, so `downloading` brings neither a hint nor a dot.
   */
  private readonly needsAction = computed(() =>
    ['available', 'readyToInstall'].includes(this.badge().kind),
  );

  protected readonly badgeLabel = computed(() =>
    this.texts.instant(
      this.badge().kind === 'readyToInstall' ? 'updateInstallShort' : 'updateAvailableShort',
    ),
  );

  /**
   * Names the step that a hint belongs to. For 3.1 it goes from `available:3.1:` to
   * `available:3.1:opened` when the browser takes over the package, or to `readyToInstall:3.1:`
   * after a download. A repeated report yields the same key, so a closed hint stays closed.
   */
  private readonly hintKey = computed(() => {
    const opened = this.updates.openedInBrowser() ? 'opened' : '';
    return [this.badge().kind, this.incoming().version ?? '', opened].join(':');
  });
  protected readonly hintVisible = computed(
    () => this.needsAction() && !this.whatsNewOpen() && this.dismissedHint() !== this.hintKey(),
  );
  protected readonly hint = computed((): Record<'heading' | 'body' | 'button', TextKey> => {
    if (this.badge().kind === 'readyToInstall') {
      return {
        heading: 'updateHintReadyTitle',
        body: 'updateHintReadyBody',
        button: 'updateInstallNow',
      };
    }
    if (this.updates.openedInBrowser()) {
      return {
        heading: 'updateAndroidOpenedTitle',
        body: 'updateAndroidOpenedBody',
        button: 'updateAndroidDownloadAgain',
      };
    }
    return { heading: 'updateHintTitle', body: 'updateHintBody', button: 'updateDownloadNow' };
  });

  /**
   * One source is enough: without notes for the running version there may still be some for the
   * next.
   */
  readonly showWhatsNew = computed(
    () => this.currentNotes() !== null || this.incomingBullets().length > 0,
  );
  /** Something here has not been looked at, or waits for the user. */
  readonly whatsNewDot = computed(() => {
    // With 3.0.1 running and seen the dot is off; an available 3.1 turns it on, and opening the
    // dialog does not clear that part.
    const version = this.currentNotes()?.version;
    return this.needsAction() || (!!version && version !== this.seenVersion());
  });

  /**
   * A failed check is looked up by its reason, the other kinds by their own name.
   */
  private readonly checkText = computed(() => {
    const check = this.manualCheck();
    return checkTexts[check.kind === 'failed' ? check.reason : check.kind];
  });
  readonly manualTooltip = computed(() => this.texts.instant(this.checkText().tooltip));
  protected readonly manualLabel = computed(() => {
    const { label } = this.checkText();
    return label ? this.texts.instant(label) : '';
  });

  checkNow(): void {
    this.updates.checkNow();
  }

  openWhatsNew(): void {
    this.whatsNewOpen.set(true);
    const version = this.currentNotes()?.version;
    // Notes that have not arrived yet must not count as read; the dot still shows once they come.
    if (!version) return;
    // The signal clears the dot at once, the storage keeps it cleared for the next start.
    this.seenVersion.set(version);
    deviceStorage.write(SEEN_VERSION_STORAGE_KEY, version);
  }

  /** Takes the next step towards the newer version. */
  protected act(): void {
    // The kind is read once, so a call takes one step at most. While hidden or downloading it does
    // nothing.
    const { kind } = this.badge();
    if (kind === 'available') this.updates.download();
    // Installing restarts the application, hence the question first.
    if (kind === 'readyToInstall' && askYesNo(this.withVersion('updateRestartConfirm'))) {
      this.updates.install();
    }
  }

  protected dismissHint(): void {
    this.dismissedHint.set(this.hintKey());
  }

  protected withVersion(key: TextKey): string {
    return fillText(this.texts.instant(key), { version: this.incoming().version ?? '' });
  }
}

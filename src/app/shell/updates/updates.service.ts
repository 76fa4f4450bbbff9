import { inject, Service, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { interval, merge, timer } from 'rxjs';

import { ParkedCartService } from '../../core/drafts/parked-cart.service';
import { parseJson } from '../../core/text/json';
import { platformKind } from '../../core/run/run-settings';
import { androidPlugins, shellBridge, type UpdateStatus } from '../../core/run/shell-bridge';
import {
  CHECK_INTERVAL_MS,
  DOWNLOAD_ORIGIN,
  feedRequestUrl,
  feedStatus,
  FIRST_CHECK_DELAY_MS,
  parseFeed,
} from './android-update';
import { ReleaseNotesService } from './release-notes.service';
import { reduceUpdateBadge, type UpdateBadge } from './update-badge';

/** How a check stands that the user started. */
export type ManualUpdateCheck =
  { kind: 'idle' | 'checking' | 'upToDate' } | { kind: 'failed'; reason: 'offline' | 'failed' };

const PATIENCE_MS = 15_000;
/** For how long an outcome shows. */
const OUTCOME_MS = { upToDate: 4000, failed: 6000 };

/**
 * Newer versions of the installed application. The desktop shell finds and fetches them by itself and
 * reports; an Android till asks the update feed and leaves the package to the device's browser.
 */
@Service()
export class UpdatesService {
  private readonly releaseNotes = inject(ReleaseNotesService);
  private readonly carts = inject(ParkedCartService);

  readonly isAndroid = platformKind() === 'android';

  private readonly badge = signal<UpdateBadge>({ kind: 'hidden' });
  readonly state = this.badge.asReadonly();
  private readonly manualCheck = signal<ManualUpdateCheck>({ kind: 'idle' });
  readonly manualState = this.manualCheck.asReadonly();
  private manualTimer: ReturnType<typeof setTimeout> | undefined;
  private readonly canCheck = signal(this.isAndroid && DOWNLOAD_ORIGIN !== '');
  /** Whether there is anything here that updates can be asked of. */
  readonly supported = this.canCheck.asReadonly();
  private readonly handedOver = signal(false);
  /** An Android package is being fetched by the device's browser, which does not say how far it is. */
  readonly openedInBrowser = this.handedOver.asReadonly();

  /** Address of the newest Android package. */
  private packageUrl: string | null = null;
  private runningCheck: Promise<void> | null = null;

  constructor() {
    if (this.isAndroid) {
      if (!this.supported()) return;
      merge(timer(FIRST_CHECK_DELAY_MS), interval(CHECK_INTERVAL_MS))
        .pipe(takeUntilDestroyed())
        .subscribe(() => void this.checkAndroid());
    } else {
      void this.followShell();
    }
  }

  /** Looks for a newer version because the user wants to know. */
  checkNow(): void {
    if (this.manualCheck().kind === 'checking') return;
    if (this.isAndroid) {
      this.showManualCheck({ kind: 'checking' });
      void this.checkAndroid();
    } else if (shellBridge()?.checkForUpdate) {
      this.showManualCheck({ kind: 'checking' });
      // The outcome comes as a report; a shell that cannot get through sends none.
      this.manualTimer = setTimeout(
        () => this.showManualCheck({ kind: 'failed', reason: 'offline' }),
        PATIENCE_MS,
      );
      void answerOf(() => shellBridge()?.checkForUpdate?.());
    }
  }

  /** Starts getting the version that was found. */
  download(): void {
    if (this.isAndroid) void this.openDownload();
    else void answerOf(() => shellBridge()?.downloadUpdate?.());
  }

  /** Restarts the application with the version that was fetched. */
  install(): void {
    this.carts.parkLiveCartIfAny();
    void answerOf(() => shellBridge()?.installUpdate?.());
  }

  /** Has the device's browser fetch the newest Android package; false when that did not work out. */
  async openLatestAndroidDownload(): Promise<boolean> {
    if (!this.isAndroid || !this.supported()) return false;
    if (!this.packageUrl) await this.checkAndroid();
    return this.openDownload();
  }

  private async followShell(): Promise<void> {
    const bridge = shellBridge();
    bridge?.onUpdateStatus?.((status) => this.take(status));
    this.canCheck.set(!!(await answerOf(() => bridge?.isUpdateSupported?.())));
    const last = await answerOf(() => bridge?.getUpdateStatus?.());
    if (last) this.badge.update((badge) => reduceUpdateBadge(badge, last));
  }

  /** Whoever asks while a check is running waits for its outcome. */
  private checkAndroid(): Promise<void> {
    this.runningCheck ??= this.readFeed().finally(() => (this.runningCheck = null));
    return this.runningCheck;
  }

  private async readFeed(): Promise<void> {
    const { status, body } = await askFeed();
    const appVersion = await this.releaseNotes.appVersion();
    const manual = this.manualCheck().kind === 'checking';
    const report = feedStatus({ status, body, appVersion, manual });
    if (report.state === 'available') this.packageUrl = parseFeed(body)!.url;
    this.take(report);
  }

  private take(status: UpdateStatus): void {
    // The feed cannot take back what it has published: a till that is offline now still knows of it.
    const stands = this.isAndroid && status.state === 'error' && this.badge().kind === 'available';
    if (!stands) this.badge.update((badge) => reduceUpdateBadge(badge, status));

    if (this.manualCheck().kind !== 'checking') return;
    if (status.state === 'up-to-date') {
      this.showManualCheck({ kind: 'upToDate' });
    } else if (status.state === 'error' && status.manual) {
      this.showManualCheck({ kind: 'failed', reason: status.reason ?? 'failed' });
    } else if (status.state === 'available' || status.state === 'downloaded') {
      this.showManualCheck({ kind: 'idle' });
    }
  }

  private showManualCheck(check: ManualUpdateCheck): void {
    clearTimeout(this.manualTimer);
    this.manualCheck.set(check);
    if (check.kind === 'upToDate' || check.kind === 'failed') {
      this.manualTimer = setTimeout(
        () => this.manualCheck.set({ kind: 'idle' }),
        OUTCOME_MS[check.kind],
      );
    }
  }

  private async openDownload(): Promise<boolean> {
    const url = this.packageUrl;
    const plugin = androidPlugins()?.AppUpdate;
    if (!url || !plugin) return false;
    try {
      await plugin.openDownload({ url });
    } catch {
      return false;
    }
    this.handedOver.set(true);
    return true;
  }
}

/** What the shell answers; nothing when it lacks the member or fails. */
async function answerOf<T>(ask: () => Promise<T> | undefined): Promise<T | undefined> {
  try {
    return await ask();
  } catch {
    return undefined;
  }
}

/** Outside the HTTP client, which would tell the feed who the till is. Status 0 is no connection. */
async function askFeed(): Promise<{ status: number; body: unknown }> {
  try {
    const reply = await fetch(feedRequestUrl(Date.now()), {
      cache: 'no-store',
      signal: AbortSignal.timeout(PATIENCE_MS),
    });
    return { status: reply.status, body: parseJson(await reply.text()) };
  } catch {
    return { status: 0, body: null };
  }
}

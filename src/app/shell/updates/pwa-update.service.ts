import { inject, Service, signal } from '@angular/core';
import { SwUpdate } from '@angular/service-worker';
import { filter, interval } from 'rxjs';

import { RefreshService } from '../top-bar/refresh.service';

const CHECK_INTERVAL_MS = 3_600_000;

/** Brings a hosted store's page to its newest version. Where no service worker runs, it rests. */
@Service()
export class PwaUpdateService {
  private readonly worker = inject(SwUpdate);
  private readonly refresh = inject(RefreshService);

  private readonly isReady = signal(false);
  /** A newer version lies on the device and waits for a reload. */
  readonly updateReady = this.isReady.asReadonly();

  /** Starts watching; called once, as the application starts. */
  init(): void {
    if (!this.worker.isEnabled) return;
    this.worker.versionUpdates
      .pipe(filter(({ type }) => type === 'VERSION_READY'))
      .subscribe(() => this.isReady.set(true));
    this.worker.unrecoverable.subscribe(() => this.refresh.refreshApp());
    interval(CHECK_INTERVAL_MS).subscribe(() => void this.checkNow());
  }

  async checkNow(): Promise<void> {
    if (!this.worker.isEnabled) return;
    // Without a connection the next check finds the version.
    await this.worker.checkForUpdate().catch(() => undefined);
  }

  async applyUpdate(): Promise<void> {
    if (!this.worker.isEnabled) return;
    // The reload brings the new version in any case.
    await this.worker.activateUpdate().catch(() => undefined);
    this.refresh.refreshApp();
  }

  /** Until the next version is ready. */
  dismiss(): void {
    this.isReady.set(false);
  }
}

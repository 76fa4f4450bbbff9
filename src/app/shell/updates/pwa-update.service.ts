import { DOCUMENT, inject, Service, signal } from '@angular/core';
import { SwUpdate } from '@angular/service-worker';
import { filter, fromEvent, interval } from 'rxjs';

import { CONFIG_FILE } from '../../core/config/client-config.service';
import { RefreshService } from '../top-bar/refresh.service';

const CHECK_INTERVAL_MS = 3_600_000;

/** Brings a hosted store's page to its newest version. Where no service worker runs, it hardly has work. */
@Service()
export class PwaUpdateService {
  private readonly worker = inject(SwUpdate);
  private readonly refresh = inject(RefreshService);
  private readonly document = inject(DOCUMENT);

  private readonly isReady = signal(false);
  /** A newer version lies on the device and waits for a reload. */
  readonly updateReady = this.isReady.asReadonly();

  /** Starts watching; called once, as the application starts. */
  init(): void {
    if (!this.worker.isEnabled) return;
    this.worker.versionUpdates
      .pipe(filter(({ type }) => type === 'VERSION_READY'))
      .subscribe(() => this.isReady.set(true));
    // A file of this version is gone for good: the page goes on without it, and nobody's entry is lost.
    this.worker.unrecoverable.subscribe(() => this.isReady.set(true));
    // The first visit reads the configuration before there is a worker that could keep it.
    fromEvent(navigator.serviceWorker, 'controllerchange').subscribe(
      () => void fetch(CONFIG_FILE).catch(() => undefined),
    );
    interval(CHECK_INTERVAL_MS).subscribe(() => void this.checkNow());
  }

  async checkNow(): Promise<void> {
    if (!this.worker.isEnabled) return;
    // Without a connection the next check finds the version.
    await this.worker.checkForUpdate().catch(() => undefined);
  }

  /** Whether another version has taken this one's place at the server; it is then offered. */
  async lookForRelease(): Promise<boolean> {
    const script = this.document.querySelector('script[src^="main"]')?.getAttribute('src');
    try {
      const page = await fetch('./?ngsw-bypass', { cache: 'no-store' });
      if (!script || !page.ok || (await page.text()).includes(script)) return false;
    } catch {
      return false;
    }
    this.isReady.set(true);
    return true;
  }

  async applyUpdate(): Promise<void> {
    // The reload brings the new version in any case.
    if (this.worker.isEnabled) await this.worker.activateUpdate().catch(() => undefined);
    this.refresh.refreshApp();
  }

  /** Until the next version is ready. */
  dismiss(): void {
    this.isReady.set(false);
  }
}

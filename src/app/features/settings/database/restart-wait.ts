import { DestroyRef, inject, signal } from '@angular/core';

import type { TextKey } from '../../../core/i18n/dictionary';
import { absoluteApiUrl, reloadApp } from '../../../core/run/run-settings';
import { shellBridge } from '../../../core/run/shell-bridge';
import { isRecord } from '../../../core/text/json';

const PHASES: [afterMs: number, text: TextKey][] = [
  [4000, 'restartPhaseLoading'],
  [9000, 'restartPhaseAlmost'],
  [18_000, 'restartPhasePatience'],
];

/** A page without a shell reloads after this, whatever the server does. */
const BROWSER_WAIT_MS = 5000;
const FIRST_CHECK_MS = 1500;
const BETWEEN_CHECKS_MS = 1000;
/** A server that answers is nearly there. */
const NEARLY_READY_MS = 3000;
const LONGEST_WAIT_MS = 90_000;

/** Watches the store server restart, and then starts the application afresh. Ends with its component. */
export class RestartWait {
  /** What has been done; null while there is nothing to wait for. */
  readonly message = signal<TextKey | null>(null);
  readonly phase = signal<TextKey>('restartPhaseStarting');
  readonly elapsed = signal('0:00');

  private readonly timers: ReturnType<typeof setTimeout>[] = [];
  private startedAt = 0;
  private firstAnswerAt: number | null = null;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.timers.forEach((timer) => clearTimeout(timer)));
  }

  begin(message: TextKey): void {
    this.message.set(message);
    this.startedAt = Date.now();
    for (const [afterMs, text] of PHASES) this.after(afterMs, () => this.phase.set(text));
    this.timers.push(setInterval(() => this.showElapsed(), 1000));
    if (shellBridge()) this.after(FIRST_CHECK_MS, () => void this.check());
    else this.after(BROWSER_WAIT_MS, reloadApp);
  }

  private async check(): Promise<void> {
    const waitedMs = Date.now() - this.startedAt;
    if (waitedMs >= LONGEST_WAIT_MS || (await this.isReady(LONGEST_WAIT_MS - waitedMs)))
      reloadApp();
    else this.after(BETWEEN_CHECKS_MS, () => void this.check());
  }

  /** Sent past the application's own requests: their failures would sign people out. */
  private async isReady(patienceMs: number): Promise<boolean> {
    try {
      const reply = await fetch(absoluteApiUrl('/api/health'), {
        cache: 'no-store',
        signal: AbortSignal.timeout(patienceMs),
      });
      if (reply.ok) return true;
      const body: unknown = await reply.json().catch(() => null);
      if (isRecord(body) && body['schemaReady'] === true) return true;
      this.firstAnswerAt ??= Date.now();
      return Date.now() - this.firstAnswerAt >= NEARLY_READY_MS;
    } catch {
      // It does not listen yet.
      return false;
    }
  }

  private showElapsed(): void {
    const seconds = Math.floor((Date.now() - this.startedAt) / 1000);
    this.elapsed.set(`${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`);
  }

  private after(ms: number, run: () => void): void {
    this.timers.push(setTimeout(run, ms));
  }
}

import { Service } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { BehaviorSubject } from 'rxjs';

import { appMode } from './run-settings';
import { shellBridge } from './shell-bridge';

/** The lock of a till: while it holds, the till sells and does nothing else. */
@Service()
export class TillModeService {
  private readonly lockedSubject = new BehaviorSubject(appMode() === 'pos');
  readonly locked$ = this.lockedSubject.asObservable();
  private readonly isLocked = toSignal(this.locked$, { requireSync: true });

  constructor() {
    // The desktop shell has asked for the PIN by itself before.
    shellBridge()?.onUnlockManagerModeRequest?.(() => this.lockedSubject.next(false));
  }

  /** The present state; a template that reads it is redrawn when it changes. */
  get locked(): boolean {
    return this.isLocked();
  }

  /** Offers the whole application until the next sign-out. Whoever calls it has asked for the PIN. */
  unlockManagerMode(): void {
    if (appMode() === 'pos') this.lockedSubject.next(false);
  }

  backToTillMode(): void {
    if (appMode() === 'pos') this.lockedSubject.next(true);
  }
}

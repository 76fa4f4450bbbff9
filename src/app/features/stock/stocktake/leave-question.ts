import { signal } from '@angular/core';

/** Asks before something is lost. One question at a time: whoever is replaced by the next hears "no". */
export class LeaveQuestion {
  private readonly openSignal = signal(false);
  readonly isOpen = this.openSignal.asReadonly();
  private waiting: ((isLeaving: boolean) => void) | null = null;

  ask(): Promise<boolean> {
    this.waiting?.(false);
    this.openSignal.set(true);
    return new Promise((resolve) => (this.waiting = resolve));
  }

  answer(isLeaving: boolean): void {
    this.openSignal.set(false);
    this.waiting?.(isLeaving);
    this.waiting = null;
  }
}

import { DestroyRef, inject, signal } from '@angular/core';

/** What the import overlay shows: the file and a clock that stops with the import or with the page. */
export class ImportRun {
  private readonly fileNameSignal = signal<string | null>(null);
  /** Null while nothing is imported. */
  readonly fileName = this.fileNameSignal.asReadonly();
  private readonly secondsSignal = signal(0);
  readonly elapsedSeconds = this.secondsSignal.asReadonly();

  private clock?: ReturnType<typeof setInterval>;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.end());
  }

  start(fileName: string): void {
    this.end();
    this.fileNameSignal.set(fileName);
    this.secondsSignal.set(0);
    this.clock = setInterval(() => this.secondsSignal.update((seconds) => seconds + 1), 1000);
  }

  end(): void {
    clearInterval(this.clock);
    this.fileNameSignal.set(null);
  }
}

import { computed, DestroyRef, inject, signal } from '@angular/core';

/**
 * A message that goes by itself. A new one restarts the time; with `overlap` the earlier timer runs
 * on and clears whatever shows. Ends with the component that creates it.
 */
export class TimedText<Tone extends string = string> {
  private readonly shown = signal<{ text: string; tone: Tone } | null>(null);
  readonly text = computed(() => this.shown()?.text ?? null);
  readonly tone = computed(() => this.shown()?.tone);

  private timers: ReturnType<typeof setTimeout>[] = [];

  constructor(private readonly options: { overlap?: boolean } = {}) {
    inject(DestroyRef).onDestroy(() => this.stopTimers());
  }

  show(text: string, tone: Tone, ms: number): void {
    if (!this.options.overlap) this.stopTimers();
    this.shown.set({ text, tone });
    this.timers.push(setTimeout(() => this.shown.set(null), ms));
  }

  clear(): void {
    this.stopTimers();
    this.shown.set(null);
  }

  private stopTimers(): void {
    this.timers.forEach(clearTimeout);
    this.timers = [];
  }
}

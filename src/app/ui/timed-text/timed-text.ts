import { computed, DestroyRef, inject, signal } from '@angular/core';

/** A message that goes by itself; a new one restarts the time. Ends with the component that creates it. */
export class TimedText<Tone extends string = string> {
  private readonly shown = signal<{ text: string; tone: Tone } | null>(null);
  readonly text = computed(() => this.shown()?.text ?? null);
  readonly tone = computed(() => this.shown()?.tone);

  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.timer));
  }

  show(text: string, tone: Tone, ms: number): void {
    clearTimeout(this.timer);
    this.shown.set({ text, tone });
    this.timer = setTimeout(() => this.shown.set(null), ms);
  }

  clear(): void {
    clearTimeout(this.timer);
    this.shown.set(null);
  }
}

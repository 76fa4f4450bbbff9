import { computed, type Signal, signal } from '@angular/core';

/** Printers or ports as the desktop shell lists them; none while it does not answer. */
export function namesFrom(list: () => Promise<string[]> | undefined): Signal<string[]> {
  const names = signal<string[]>([]);
  void (async () => {
    try {
      names.set((await list()) ?? []);
    } catch {
      // What was chosen before can still be kept.
    }
  })();
  return names.asReadonly();
}

/** The names with the one that was chosen earlier, also while it is switched off. */
export const listedWith = (names: Signal<string[]>, chosen: string): Signal<string[]> =>
  computed(() => [...new Set([...names(), chosen])].filter(Boolean));

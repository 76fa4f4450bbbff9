import { computed, signal } from '@angular/core';

/** The products that are ticked, also on pages that are not shown. */
export class ProductSelection {
  /** In the order in which they were ticked. */
  readonly ids = signal<readonly number[]>([]);
  private readonly lookup = computed(() => new Set(this.ids()));

  has(id: number): boolean {
    return this.lookup().has(id);
  }

  set(ids: readonly number[], isOn: boolean): void {
    const changed = new Set(ids);
    this.ids.update((selected) => {
      const others = selected.filter((id) => !changed.has(id));
      if (!isOn) return others;
      return [...selected, ...ids.filter((id) => !this.has(id))];
    });
  }

  clear(): void {
    this.ids.set([]);
  }
}

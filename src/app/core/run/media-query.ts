import { DestroyRef, inject, type Signal, signal } from '@angular/core';

/** Follows a condition of the window, such as "(max-width: 700px)". */
export function mediaQuery(condition: string): Signal<boolean> {
  const list = matchMedia(condition);
  const matches = signal(list.matches);
  const follow = () => matches.set(list.matches);
  list.addEventListener('change', follow);
  inject(DestroyRef).onDestroy(() => list.removeEventListener('change', follow));
  return matches;
}

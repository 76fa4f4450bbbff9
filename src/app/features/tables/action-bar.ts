import {
  afterRenderEffect,
  DestroyRef,
  DOCUMENT,
  type ElementRef,
  inject,
  type Signal,
} from '@angular/core';

/**
 * What floats over the page stays above the bar at its foot. To be called while the page is made; ends
 * with it.
 */
export function makeRoomForBar(bar: Signal<ElementRef<HTMLElement> | undefined>): void {
  const page = inject(DOCUMENT).documentElement;
  // Not at once: the page is being laid out.
  const measure = () =>
    page.style.setProperty('--qs-actionbar-h', `${bar()?.nativeElement.offsetHeight ?? 0}px`);
  const watcher = new ResizeObserver(() => requestAnimationFrame(measure));
  afterRenderEffect(() => {
    const element = bar()?.nativeElement;
    if (element) watcher.observe(element);
  });
  inject(DestroyRef).onDestroy(() => {
    watcher.disconnect();
    page.style.removeProperty('--qs-actionbar-h');
  });
}

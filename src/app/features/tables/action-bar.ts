import {
  afterRenderEffect,
  DestroyRef,
  DOCUMENT,
  type ElementRef,
  inject,
  type Signal,
} from '@angular/core';

type Bar = Signal<ElementRef<HTMLElement> | undefined>;

/**
 * What floats over the page stays above the bars at its foot. To be called while the page is made; ends
 * with it.
 */
export function makeRoomForBar(...bars: Bar[]): void {
  const page = inject(DOCUMENT).documentElement;
  const elements = () => bars.flatMap((bar) => bar()?.nativeElement ?? []);
  // Not at once: the page is being laid out.
  const measure = () => {
    const height = elements().reduce((sum, { offsetHeight }) => sum + offsetHeight, 0);
    page.style.setProperty('--qs-actionbar-h', `${height}px`);
  };
  const watcher = new ResizeObserver(() => requestAnimationFrame(measure));
  afterRenderEffect(() => {
    watcher.disconnect();
    for (const element of elements()) watcher.observe(element);
  });
  inject(DestroyRef).onDestroy(() => {
    watcher.disconnect();
    page.style.removeProperty('--qs-actionbar-h');
  });
}

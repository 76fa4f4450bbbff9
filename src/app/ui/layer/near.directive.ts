import {
  afterNextRender,
  computed,
  Directive,
  ElementRef,
  inject,
  type OnDestroy,
  signal,
} from '@angular/core';

import { whenIdle } from '../../core/logic/when-idle';

/** How far beyond what can be seen a row is still drawn, so that nobody scrolls into blanks. */
const AHEAD = '400px';

/**
 * Row of a long list. While it is out of sight it keeps its height, and its content need not be drawn:
 * `@if (near.isNear()) { … }`.
 */
@Directive({ selector: '[appNear]', host: { '[style.min-block-size.px]': 'keptHeight()' } })
export class NearDirective implements OnDestroy {
  protected readonly keptHeight = signal<number | null>(null);
  readonly isNear = computed(() => this.keptHeight() === null);
  private isInSight = true;

  private readonly row: HTMLElement = inject(ElementRef).nativeElement;
  private observer?: IntersectionObserver;

  constructor() {
    afterNextRender(() => {
      const margins = { rootMargin: AHEAD, scrollMargin: AHEAD };
      this.observer = new IntersectionObserver((entries) => this.look(entries.at(-1)!), margins);
      this.observer.observe(this.row);
    });
  }

  ngOnDestroy(): void {
    this.observer?.disconnect();
  }

  private look({ isIntersecting, boundingClientRect }: IntersectionObserverEntry): void {
    this.isInSight = isIntersecting;
    if (isIntersecting) this.keptHeight.set(null);
    // Whoever scrolls or scans does not wait for what leaves.
    else whenIdle(() => this.leave(boundingClientRect.height));
  }

  private leave(height: number): void {
    // A field that somebody types into stays, wherever the list is scrolled to.
    if (!this.isInSight && !this.row.contains(document.activeElement)) {
      this.keptHeight.set(height);
    }
  }
}

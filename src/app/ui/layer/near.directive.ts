import {
  afterNextRender,
  Directive,
  ElementRef,
  inject,
  type OnDestroy,
  signal,
} from '@angular/core';

/** How far beyond what can be seen a row is still drawn, so that nobody scrolls into blanks. */
const AHEAD = '112px';

/**
 * Row of a long list. While it is out of sight it keeps its height, and its content need not be drawn:
 * `@if (near.isNear()) { … }`.
 */
@Directive({ selector: '[appNear]', host: { '[style.min-block-size.px]': 'keptHeight()' } })
export class NearDirective implements OnDestroy {
  private readonly isInSight = signal(true);
  readonly isNear = this.isInSight.asReadonly();
  protected readonly keptHeight = signal<number | null>(null);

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
    // A field that somebody types into stays, wherever the list is scrolled to; so does a half-typed date,
    // which exists nowhere but in its field.
    const isBeingTyped = () =>
      this.row.contains(document.activeElement) || this.row.querySelector('input:invalid') !== null;
    if (!isIntersecting && isBeingTyped()) return;
    this.keptHeight.set(isIntersecting ? null : boundingClientRect.height);
    this.isInSight.set(isIntersecting);
  }
}

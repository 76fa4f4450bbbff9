import { Directive, ElementRef, inject, type OnDestroy, output } from '@angular/core';

/** Tells whether a part of a long list is in sight or about to be. */
@Directive({ selector: '[appInSight]' })
export class InSightDirective implements OnDestroy {
  readonly appInSight = output<boolean>();

  private readonly observer = new IntersectionObserver(
    (entries) => this.appInSight.emit(entries.at(-1)!.isIntersecting),
    // A page key scrolls by a window's height.
    { rootMargin: '900px 0px' },
  );

  constructor() {
    this.observer.observe(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement);
  }

  ngOnDestroy(): void {
    this.observer.disconnect();
  }
}

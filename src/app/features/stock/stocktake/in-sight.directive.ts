import { Directive, ElementRef, inject, type OnDestroy, output } from '@angular/core';

/** Tells whether a part of a long list is in sight or about to be. */
@Directive({ selector: '[appInSight]' })
export class InSightDirective implements OnDestroy {
  readonly appInSight = output<boolean>();

  private readonly observer = new IntersectionObserver(
    (entries) => this.appInSight.emit(entries.at(-1)!.isIntersecting),
    // Nobody scrolls into blanks, and few rows are checked at every key.
    { rootMargin: '600px 0px' },
  );

  constructor() {
    this.observer.observe(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement);
  }

  ngOnDestroy(): void {
    this.observer.disconnect();
  }
}

import { Directive, ElementRef, inject, type OnDestroy, output } from '@angular/core';

/**
 * Stands at the end of a long list that is drawn in parts, and tells when it comes into sight: time for
 * the next part. It reaches up into the list, so that nobody sees the end.
 */
@Directive({
  selector: '[appSeen]',
  host: {
    'aria-hidden': 'true',
    style:
      'display: block; block-size: 400px; margin-block-start: -400px; visibility: hidden; pointer-events: none',
  },
})
export class SeenDirective implements OnDestroy {
  readonly appSeen = output();

  private readonly observer = new IntersectionObserver((entries) => {
    if (entries.some(({ isIntersecting }) => isIntersecting)) this.appSeen.emit();
  });

  constructor() {
    this.observer.observe(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement);
  }

  ngOnDestroy(): void {
    this.observer.disconnect();
  }
}

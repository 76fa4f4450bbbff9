import {
  afterNextRender,
  Directive,
  ElementRef,
  inject,
  Injector,
  type OnDestroy,
  output,
} from '@angular/core';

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

  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly observer = new IntersectionObserver((entries) => {
    if (!entries.some(({ isIntersecting }) => isIntersecting)) return;
    this.appSeen.emit();
    // Whoever scrolls on meanwhile never loses sight of it, and would hear nothing more.
    afterNextRender(() => this.lookAgain(), { injector: this.injector });
  });

  constructor() {
    this.observer.observe(this.element);
  }

  private lookAgain(): void {
    this.observer.unobserve(this.element);
    this.observer.observe(this.element);
  }

  ngOnDestroy(): void {
    this.observer.disconnect();
  }
}

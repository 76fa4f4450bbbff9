/*
 * Sets an element's height to what is left of the window below its top edge, less the footer.
 * Window resizes and, where the browser can observe them, size changes of the body lead to one
 * scheduled measurement in the next animation frame.
 */
import {
  type AfterViewInit,
  Directive,
  ElementRef,
  inject,
  input,
  type OnDestroy,
} from '@angular/core';

const LEAST_HEIGHT = 360;

/** Lets an element reach down to the foot of the window, so that only its parts scroll. */
@Directive({ selector: '[appFitViewport]' })
export class FitViewportDirective implements AfterViewInit, OnDestroy {
  /** Narrower windows keep the page's natural flow. */
  readonly fitMinWidth = input(901);

  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private frame?: number;
  private resizeObserver?: ResizeObserver;

  ngAfterViewInit(): void {
    window.addEventListener('resize', this.schedule);
    if ('ResizeObserver' in window) {
      this.resizeObserver = new ResizeObserver(this.schedule);
      this.resizeObserver.observe(document.body);
    }
    this.schedule();
  }

  ngOnDestroy(): void {
    window.removeEventListener('resize', this.schedule);
    this.resizeObserver?.disconnect();
    if (this.frame) cancelAnimationFrame(this.frame);
  }

  /**
   * An arrow function in a field keeps one identity, which removeEventListener needs to find it
   * again.
   */
  private readonly schedule = (): void => {
    // A burst of events cancels its own earlier frames and measures once.
    if (this.frame) cancelAnimationFrame(this.frame);
    this.frame = requestAnimationFrame(() => this.apply());
  };

  private apply(): void {
    const { style } = this.element;
    const height = window.innerWidth < this.fitMinWidth() ? '' : `${this.heightLeft()}px`;
    // A new height can resize the body and so call the observer again; writing only a different
    // value lets that come to rest.
    if (style.height !== height) style.height = height;
  }

  private heightLeft(): number {
    // Adding the scroll offset gives the distance from the top of the page, so the result does not
    // depend on how far it is scrolled.
    const top = this.element.getBoundingClientRect().top + window.scrollY;
    const footer = parseFloat(getComputedStyle(this.element).getPropertyValue('--footer-height'));
    // Window 800, top 120 and footer 34 give 646. Without the footer property parseFloat yields
    // NaN, which counts as 0.
    return Math.max(LEAST_HEIGHT, Math.trunc(window.innerHeight - top - (footer || 0)));
  }
}

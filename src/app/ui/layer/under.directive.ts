import {
  type AfterViewInit,
  booleanAttribute,
  Directive,
  ElementRef,
  inject,
  input,
  type OnDestroy,
} from '@angular/core';

import { type Box, opensAbove, placePanel } from './placement';

/** Keeps a panel at the field it belongs to, while the page scrolls and the panel grows. */
@Directive({ selector: '[appUnder]' })
export class UnderDirective implements AfterViewInit, OnDestroy {
  readonly anchor = input.required<HTMLElement>({ alias: 'appUnder' });
  readonly alwaysBelow = input(false, { transform: booleanAttribute });
  /** Pixels, for a field that is narrower than what is found. */
  readonly minWidth = input(0);

  private readonly panel: HTMLElement = inject(ElementRef).nativeElement;
  /** Decided when it opens, and again when a touch keyboard comes or goes. */
  private isAbove = false;
  private readonly sizes = new ResizeObserver(() => requestAnimationFrame(this.place));

  ngAfterViewInit(): void {
    this.panel.style.position = 'fixed';
    this.panel.style.overflowY = 'auto';
    this.chooseSide();
    this.sizes.observe(this.panel);
    this.sizes.observe(this.anchor());
    window.addEventListener('scroll', this.place, { capture: true, passive: true });
    window.visualViewport?.addEventListener('resize', this.chooseSide);
    window.visualViewport?.addEventListener('scroll', this.place);
  }

  ngOnDestroy(): void {
    this.sizes.disconnect();
    window.removeEventListener('scroll', this.place, { capture: true });
    window.visualViewport?.removeEventListener('resize', this.chooseSide);
    window.visualViewport?.removeEventListener('scroll', this.place);
  }

  private readonly chooseSide = (): void => {
    const { panel } = this;
    const anchor = this.anchor().getBoundingClientRect();
    this.isAbove = !this.alwaysBelow() && opensAbove(anchor, visibleArea());
    panel.style.minHeight = '';
    this.place();
    // A field in it stays where it is while the list under it grows shorter.
    const keepsHeight = this.isAbove && panel.querySelector('input') !== null;
    if (keepsHeight) panel.style.minHeight = `${panel.offsetHeight}px`;
  };

  /** Beyond the end of the field, where a line goes on. */
  private widened({ left, right, top, bottom }: Box): Box {
    const missing = Math.max(this.minWidth() - (right - left), 0);
    const isRtl = getComputedStyle(this.panel).direction === 'rtl';
    return isRtl
      ? { left: left - missing, right, top, bottom }
      : { left, right: right + missing, top, bottom };
  }

  private readonly place = (): void => {
    const size = { width: 0, height: this.panel.scrollHeight + 2 };
    const anchor = this.widened(this.anchor().getBoundingClientRect());
    const place = placePanel(anchor, size, visibleArea(), this.isAbove);
    const { style } = this.panel;
    style.left = `${place.left}px`;
    style.top = `${place.top}px`;
    style.width = `${place.width}px`;
    style.maxHeight = `${place.maxHeight}px`;
  };
}

/** What a touch keyboard leaves of the page. */
function visibleArea(): Box {
  const { offsetLeft = 0, offsetTop = 0, width = 0, height = 0 } = window.visualViewport ?? {};
  return {
    left: offsetLeft,
    right: offsetLeft + width,
    top: offsetTop,
    bottom: offsetTop + height,
  };
}

import {
  type AfterViewInit,
  booleanAttribute,
  Directive,
  ElementRef,
  inject,
  input,
  type OnDestroy,
} from '@angular/core';

import { placePanel } from './placement';

/** Keeps a panel at the field it belongs to, while the page scrolls and the panel grows. */
@Directive({ selector: '[appUnder]' })
export class UnderDirective implements AfterViewInit, OnDestroy {
  readonly anchor = input.required<HTMLElement>({ alias: 'appUnder' });
  readonly alwaysBelow = input(false, { transform: booleanAttribute });

  private readonly panel: HTMLElement = inject(ElementRef).nativeElement;
  private readonly sizes = new ResizeObserver(() => this.place());

  ngAfterViewInit(): void {
    this.panel.style.position = 'fixed';
    this.panel.style.overflowY = 'auto';
    this.place();
    this.sizes.observe(this.panel);
    this.sizes.observe(this.anchor());
    window.addEventListener('scroll', this.place, { capture: true, passive: true });
    // Also when a touch keyboard covers half of the page.
    window.visualViewport?.addEventListener('resize', this.place);
    window.visualViewport?.addEventListener('scroll', this.place);
  }

  ngOnDestroy(): void {
    this.sizes.disconnect();
    window.removeEventListener('scroll', this.place, { capture: true });
    window.visualViewport?.removeEventListener('resize', this.place);
    window.visualViewport?.removeEventListener('scroll', this.place);
  }

  private readonly place = (): void => {
    const { offsetLeft = 0, offsetTop = 0, width = 0, height = 0 } = window.visualViewport ?? {};
    const size = { width: 0, height: this.panel.scrollHeight + 2 };
    const view = {
      left: offsetLeft,
      right: offsetLeft + width,
      top: offsetTop,
      bottom: offsetTop + height,
    };
    const anchor = this.anchor().getBoundingClientRect();
    const place = placePanel(anchor, size, view, this.alwaysBelow());
    const { style } = this.panel;
    style.left = `${place.left}px`;
    style.top = `${place.top}px`;
    style.width = `${place.width}px`;
    style.maxHeight = `${place.maxHeight}px`;
  };
}

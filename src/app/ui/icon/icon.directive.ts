import { Directive, ElementRef, inject, input, type OnChanges } from '@angular/core';
import type { IconNode } from 'lucide';

/**
 * Draws an icon of the library: `<svg [appIcon]="icons.plus" class="i">`. The library's own components
 * weigh twenty times as much as what they draw, and all of them would reach the till's first download.
 */
@Directive({
  selector: 'svg[appIcon]',
  host: {
    'aria-hidden': 'true',
    viewBox: '0 0 24 24',
    width: '24',
    height: '24',
    fill: 'none',
    stroke: 'currentColor',
    'stroke-width': '2',
    'stroke-linecap': 'round',
    'stroke-linejoin': 'round',
  },
})
export class IconDirective implements OnChanges {
  readonly appIcon = input.required<IconNode>();

  private readonly drawing = inject<ElementRef<SVGSVGElement>>(ElementRef).nativeElement;

  ngOnChanges(): void {
    const strokes = this.appIcon().map(([tag, attributes]) => {
      const stroke = document.createElementNS('http://www.w3.org/2000/svg', tag);
      for (const [name, value] of Object.entries(attributes)) stroke.setAttribute(name, `${value}`);
      return stroke;
    });
    this.drawing.replaceChildren(...strokes);
  }
}

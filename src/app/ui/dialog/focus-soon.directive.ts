import { afterNextRender, Directive, ElementRef, inject } from '@angular/core';

/**
 * First field of a dialog or panel, or a piece with a field in it: takes the focus, with its text
 * selected, as soon as it is drawn. Later, and the first keys of a quick cashier would go elsewhere.
 */
@Directive({ selector: '[appFocusSoon]' })
export class FocusSoonDirective {
  constructor() {
    const host: HTMLElement = inject(ElementRef).nativeElement;
    afterNextRender(() => {
      if (host.contains(document.activeElement)) return;
      const field = host.querySelector<HTMLElement>('input, select, textarea') ?? host;
      field.focus({ preventScroll: true });
      // It may lie under the foot of a low dialog.
      field.scrollIntoView?.({ block: 'nearest' });
      if ('select' in field) (field as HTMLInputElement).select();
    });
  }
}

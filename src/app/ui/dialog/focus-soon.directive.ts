import {
  type AfterViewInit,
  Directive,
  ElementRef,
  inject,
  input,
  numberAttribute,
  type OnDestroy,
} from '@angular/core';

/**
 * First field of a dialog, or a piece with a field in it: takes the focus, with its text selected, once
 * the dialog has come up. Whoever types into the piece by then is left alone.
 */
@Directive({ selector: '[appFocusSoon]' })
export class FocusSoonDirective implements AfterViewInit, OnDestroy {
  readonly delayMs = input(80, {
    alias: 'appFocusSoon',
    transform: (value: unknown) => numberAttribute(value, 80),
  });

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private timer?: ReturnType<typeof setTimeout>;

  ngAfterViewInit(): void {
    this.timer = setTimeout(() => {
      if (this.host.contains(document.activeElement)) return;
      const field = this.host.querySelector<HTMLElement>('input, select, textarea') ?? this.host;
      field.focus();
      if ('select' in field) (field as HTMLInputElement).select();
    }, this.delayMs());
  }

  ngOnDestroy(): void {
    clearTimeout(this.timer);
  }
}

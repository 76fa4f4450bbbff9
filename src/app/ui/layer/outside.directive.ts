import {
  booleanAttribute,
  Directive,
  DOCUMENT,
  ElementRef,
  inject,
  input,
  type OnDestroy,
  output,
} from '@angular/core';

import { happenedIn } from './on-top.directive';

/** Tells of a click outside an element; with `escape` also of that key. */
@Directive({ selector: '[appOutside]' })
export class OutsideDirective implements OnDestroy {
  readonly escape = input(false, { transform: booleanAttribute });
  readonly appOutside = output();

  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly document = inject(DOCUMENT);
  private readonly since = performance.now();
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    // On the way down: what was clicked may keep the event to itself.
    this.document.addEventListener('click', this.onClick, { capture: true });
    this.document.addEventListener('keydown', this.onKeydown, { capture: true });
  }

  ngOnDestroy(): void {
    clearTimeout(this.timer);
    this.document.removeEventListener('click', this.onClick, { capture: true });
    this.document.removeEventListener('keydown', this.onKeydown, { capture: true });
  }

  private readonly onClick = (event: MouseEvent): void => {
    const isOpening = event.timeStamp < this.since;
    if (isOpening || happenedIn(event, this.element)) return;
    // After the click: the button that opened the element may close it itself.
    this.timer = setTimeout(() => this.appOutside.emit());
  };

  private readonly onKeydown = (event: KeyboardEvent): void => {
    if (!this.escape() || event.key !== 'Escape' || event.defaultPrevented) return;
    // A dialog over the element has the key to itself.
    const dialog = (event.target as Element).closest?.('.modal-overlay');
    if (dialog && !dialog.contains(this.element)) return;
    event.preventDefault();
    this.appOutside.emit();
  };
}

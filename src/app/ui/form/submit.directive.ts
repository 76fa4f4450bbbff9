import { Directive, output } from '@angular/core';

/**
 * Form that is sent with its button or with Enter in a field. The method behind it asks by itself
 * whether the entry is complete: quick hands press Enter before anything is redrawn.
 */
@Directive({
  selector: 'form[appSubmit]',
  host: {
    novalidate: '',
    '(submit)': '$event.preventDefault(); appSubmit.emit()',
    '(keydown.enter)': 'pressEnter($event)',
  },
})
export class SubmitDirective {
  readonly appSubmit = output();

  /** Browsers leave Enter alone until the button has been drawn as enabled. */
  protected pressEnter(event: Event): void {
    if (event.defaultPrevented || (event.target as Element).closest('button, textarea')) return;
    event.preventDefault();
    // The Enter that opened the form may still be held.
    if (!(event as KeyboardEvent).repeat) this.appSubmit.emit();
  }
}

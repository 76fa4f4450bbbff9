import { Directive, ElementRef, inject } from '@angular/core';

const FOCUSABLE = 'input:not([type="hidden"]):enabled, select:enabled, textarea:enabled';

type Field = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement;

/**
 * Enter goes to the next field of the form; only the last one leaves the key to the form. It passes by
 * fields that are seldom filled in (`data-enter-passes`); Tab stops there.
 */
@Directive({
  selector: 'form[appFocusNext]',
  host: { '(keydown.enter)': 'onEnter($event)' },
})
export class FocusNextDirective {
  private readonly form: HTMLFormElement = inject(ElementRef).nativeElement;

  protected onEnter(event: Event): void {
    const target = event.target as Field;
    if (target.tagName === 'TEXTAREA') return;
    const fields = [...this.form.querySelectorAll<Field>(FOCUSABLE)].filter(
      (field) => field.getClientRects().length > 0,
    );
    const at = fields.indexOf(target);
    const rest = at < 0 ? [] : fields.slice(at + 1);
    const next = rest.find((field) => !('enterPasses' in field.dataset));
    if (next) {
      event.preventDefault();
      next.focus();
      if ('select' in next) next.select();
    } else if (target.tagName === 'SELECT') {
      event.preventDefault();
    }
  }
}

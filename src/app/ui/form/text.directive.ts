import { type AfterViewChecked, Directive, ElementRef, inject, model } from '@angular/core';

import { withoutSigns } from '../../core/text/direction';

/** Text field, text area or choice, bound as `[(appText)]`. Numbers have `appNumber`. */
@Directive({
  selector: 'input[appText], textarea[appText], select[appText]',
  host: { '(input)': 'take()' },
})
export class TextDirective implements AfterViewChecked {
  readonly appText = model.required<string>();

  protected readonly field: HTMLInputElement = inject(ElementRef).nativeElement;

  /** People paste names that they copied from a page or a message; those are stored as they were typed. */
  protected take(): void {
    this.appText.set(withoutSigns(this.field.value));
  }

  /** Here and not bound: the options of a choice may come after its value. */
  ngAfterViewChecked(): void {
    // While it has nothing to choose, a choice does not even show its "Choose…".
    const isBlank = 'selectedIndex' in this.field && this.field.selectedIndex === -1;
    // Written anew, the same text would lose the cursor.
    if (isBlank || this.field.value !== this.appText()) this.field.value = this.appText();
  }
}

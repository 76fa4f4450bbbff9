import { Directive } from '@angular/core';

import { latinDigits } from '../../core/numbers/latin-digits';

/** Field for a code. Codes are printed in Latin digits, whatever the keyboard types. */
@Directive({
  selector: 'input[appLatinDigits]',
  host: { '(beforeinput)': 'translate($event)' },
})
export class LatinDigitsDirective {
  protected translate(event: InputEvent): void {
    const typed = event.data ?? '';
    const text = latinDigits(typed);
    if (text === typed || !event.cancelable) return;
    event.preventDefault();
    // Old, but it writes at the cursor and can be undone.
    document.execCommand('insertText', false, text);
  }
}

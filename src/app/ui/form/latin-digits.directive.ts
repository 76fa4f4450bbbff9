import { Directive } from '@angular/core';

import { latinDigits } from '../../core/numbers/latin-digits';
import { typeInstead } from './type-instead';

/** Field for a code: codes are printed in Latin digits, whatever the keyboard types. */
@Directive({
  selector: 'input[appLatinDigits]',
  host: { '(beforeinput)': 'translate($event)' },
})
export class LatinDigitsDirective {
  protected translate(event: InputEvent): void {
    typeInstead(event, latinDigits);
  }
}

import { Component, inject, input, output } from '@angular/core';
import { Delete, X } from 'lucide';

import { TranslationService } from '../../core/i18n/translation.service';
import { IconDirective } from '../../ui/icon/icon.directive';

export const PIN_LENGTH = 4;

/** The four dots of a PIN and its digit pad. The dialog around it holds what is typed. */
@Component({
  selector: 'app-pin-keypad',
  imports: [IconDirective],
  templateUrl: './pin-keypad.component.html',
  styleUrl: './pin-keypad.component.css',
})
export class PinKeypadComponent {
  protected readonly icons = { delete: Delete, x: X };

  /** How many digits have been typed. */
  readonly typed = input.required<number>();
  /** Marks the dots; the text stands under them. */
  readonly error = input('');
  readonly shaking = input(false);

  readonly digit = output<string>();
  readonly backspace = output();
  readonly cancelled = output();

  protected readonly texts = inject(TranslationService);
  protected readonly places = Array.from({ length: PIN_LENGTH }, (_, place) => place);
  protected readonly digits = [...'123456789'];
}

/*
 * Offers preset colours as buttons beside a native colour input, and reports a choice from either
 * through one output. It keeps no choice of its own: the parent has to pass the new colour back
 * in, or the pressed mark stays where it was.
 */
import { Component, input, output } from '@angular/core';

/** A few colours to press, and a picker for all others. */
@Component({
  selector: 'app-colour-choice',
  template: `
    <fieldset [disabled]="disabled()">
      <legend>{{ label() }}</legend>
      @for (preset of presets(); track preset) {
        <button
          type="button"
          [style.background]="preset"
          [title]="preset"
          [attr.aria-pressed]="preset === colour()"
          (click)="chosen.emit(preset)"
        ></button>
      }
      <input
        #picker
        type="color"
        [attr.aria-label]="label()"
        [value]="colour()"
        (input)="chosen.emit(picker.value)"
      />
    </fieldset>
  `,
  styleUrl: './colour-choice.component.css',
})
export class ColourChoiceComponent {
  readonly label = input.required<string>();
  readonly presets = input.required<readonly string[]>();
  /**
   * Compared with the presets as text, so `#B91C1C` would not mark `#b91c1c` as pressed.
   */
  readonly colour = input.required<string>();
  readonly disabled = input(false);
  readonly chosen = output<string>();
}

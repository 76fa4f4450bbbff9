import {
  type AfterContentChecked,
  booleanAttribute,
  Component,
  ElementRef,
  inject,
  input,
  signal,
} from '@angular/core';

import { TranslationService } from '../../core/i18n/translation.service';

let count = 0;

/** Label, hint and error around one control. When an error shows is the host's decision. */
@Component({
  selector: 'app-field',
  template: `
    <span class="label">
      <label [id]="id + '-label'" [attr.for]="controlId()">{{ label() }}</label>
      @if (required()) {
        <b aria-hidden="true">*</b>
      }
      @if (optional()) {
        <span class="hint">({{ texts.instant('optional') }})</span>
      }
    </span>
    <ng-content />
    @if (error()) {
      <span class="note note--bad" [id]="id + '-note'">{{ error() }}</span>
    } @else if (hint()) {
      <span class="note" [id]="id + '-note'">{{ hint() }}</span>
    }
  `,
  styles: `
    .label {
      display: flex;
      gap: var(--s1);
    }
    :host(.is-beside) > .note--bad {
      grid-area: 1 / 1;
      justify-self: end;
    }
    :host(.is-beside) > .label {
      grid-area: 1 / 1;
    }
  `,
  host: { class: 'field', '[class.is-beside]': 'errorBeside()' },
})
export class FieldComponent implements AfterContentChecked {
  readonly label = input.required<string>();
  readonly required = input(false, { transform: booleanAttribute });
  readonly optional = input(false, { transform: booleanAttribute });
  readonly hint = input('');
  readonly error = input('');
  /** The error stands beside the label: when it comes, nothing below it moves. */
  readonly errorBeside = input(false, { transform: booleanAttribute });

  protected readonly texts = inject(TranslationService);
  protected readonly id = `field-${++count}`;
  protected readonly controlId = signal('');
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private wasInvalid = false;

  /** Here and not once: a host may exchange the control. */
  ngAfterContentChecked(): void {
    const control = this.host.querySelector('input, select, textarea, [role="group"]');
    if (!control) return;
    control.id ||= this.id;
    this.controlId.set(control.id);
    toggle(control, 'aria-describedby', (this.error() || this.hint()) && `${this.id}-note`);
    // A control may know by itself that it is invalid.
    if (this.error() || this.wasInvalid) toggle(control, 'aria-invalid', this.error() && 'true');
    this.wasInvalid = !!this.error();
    toggle(control, 'aria-required', this.required() && 'true');
    // A group of buttons is no form control, so the label's "for" does not name it.
    toggle(control, 'aria-labelledby', control.role === 'group' && `${this.id}-label`);
  }
}

function toggle(element: Element, attribute: string, value: string | false): void {
  if (value) element.setAttribute(attribute, value);
  else element.removeAttribute(attribute);
}

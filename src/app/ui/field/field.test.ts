/*
 * Checks that a field ties its label and its note to the control projected into it, and does so
 * again once the page has exchanged that control.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { FieldComponent } from './field.component';

@Component({
  imports: [FieldComponent],
  template: `
    <app-field label="Phone" required hint="7 to 15 digits" [error]="error()">
      @if (isLong()) {
        <textarea></textarea>
      } @else {
        <span class="input"><input /></span>
      }
    </app-field>
  `,
})
class Page {
  readonly error = signal('');
  readonly isLong = signal(false);
}

it('names and describes whichever control stands in the field', async () => {
  const fixture = TestBed.createComponent(Page);
  const host: HTMLElement = fixture.nativeElement;
  // Looks everything up anew on each call, since the exchange removes the old control. The note is
  // found through the control's own aria-describedby, so a wrong id shows as a missing text.
  const described = () => {
    const control = host.querySelector<HTMLInputElement>('input, textarea')!;
    const note = host.querySelector(`#${control.getAttribute('aria-describedby')}`);
    const label = host.querySelector('label')!;
    return [label.control === control, label.textContent, note?.textContent, control.ariaInvalid];
  };
  await fixture.whenStable();
  expect(described()).toEqual([true, 'Phone', '7 to 15 digits', null]);
  fixture.componentInstance.error.set('Too short');
  // Error and control change in one pass: the new textarea must get the id, the note and
  // aria-invalid together.
  fixture.componentInstance.isLong.set(true);
  await fixture.whenStable();
  expect(described()).toEqual([true, 'Phone', 'Too short', 'true']);
});

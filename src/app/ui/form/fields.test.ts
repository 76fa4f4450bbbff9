/*
 * Tries the form directives together in one form, as they share the same fields and the same Enter
 * key. The tests cover a select bound to a value before its options exist, and what Enter does in
 * each kind of field. Input and textarea are bound to one signal, so what is typed in one can be
 * read in another.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { FocusNextDirective } from '../focus-next/focus-next.directive';
import { SubmitDirective } from './submit.directive';
import { TextDirective } from './text.directive';

@Component({
  imports: [FocusNextDirective, SubmitDirective, TextDirective],
  template: `
    <form appFocusNext (appSubmit)="sent.push(name())">
      <select [(appText)]="city">
        <option value="" disabled>Choose…</option>
        @for (each of cities(); track each) {
          <option>{{ each }}</option>
        }
      </select>
      <input [(appText)]="name" />
      <textarea [(appText)]="name"></textarea>
      <input [(appText)]="name" />
      <button disabled>Save</button>
    </form>
  `,
})
class FormComponent {
  /**
   * No option carries this value until a test fills the cities.
   */
  readonly city = signal('Homs');
  readonly cities = signal<string[]>([]);
  readonly name = signal('Tea');
  readonly sent: string[] = [];
}

function open() {
  const fixture = TestBed.createComponent(FormComponent);
  // Only an element that stands in the document can take the focus.
  document.body.append(fixture.nativeElement);
  const field = <T extends HTMLElement>(name: string) =>
    fixture.nativeElement.querySelector(name) as T;
  return { fixture, host: fixture.componentInstance, field };
}

// The spy below sits on the prototype of all elements and would reach into other tests.
afterEach(() => vi.restoreAllMocks());

it('shows a choice whose options come later', async () => {
  const { fixture, host, field } = open();
  await fixture.whenStable();
  host.cities.set(['Aleppo', 'Homs']);
  await fixture.whenStable();
  expect(field<HTMLSelectElement>('select').value).toBe('Homs');
});

it('asks for a choice while there is none to make', async () => {
  const { fixture, host, field } = open();
  host.city.set('');
  await fixture.whenStable();
  // The empty value has an option of its own; being disabled, it can be shown but not picked.
  expect(field<HTMLSelectElement>('select').selectedIndex).toBe(0);
});

it('sends with Enter what was just typed, before the button is drawn anew', async () => {
  // Nothing is laid out in a test, and Enter goes on to the next visible field.
  vi.spyOn(Element.prototype, 'getClientRects').mockReturnValue([{}] as never);
  const { fixture, host, field } = open();
  await fixture.whenStable();
  const last = field<HTMLInputElement>('input:last-of-type');
  // A scripted key event does not make the browser submit the form, so whatever is sent comes from
  // the directives.
  const press = (target: HTMLElement, repeat = false) =>
    target.dispatchEvent(
      new KeyboardEvent('keydown', { key: 'Enter', repeat, bubbles: true, cancelable: true }),
    );
  last.value = 'Coffee';
  last.dispatchEvent(new Event('input'));
  // Three presses that must not send: the first input has a field after it, the textarea keeps
  // Enter for itself, and a held key repeats.
  press(field('input'));
  press(field('textarea'));
  press(last, true);
  expect(host.sent).toEqual([]);
  press(last);
  // Nothing was awaited since the typing, so the button is still drawn as disabled while the
  // signal already holds the new text.
  expect(host.sent).toEqual(['Coffee']);
  await fixture.whenStable();
  expect(field<HTMLInputElement>('input').value).toBe('Coffee');
});

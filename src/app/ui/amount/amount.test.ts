/*
 * Checks that the parts of an amount join up to the given text without added spaces, and that
 * `small` holds the currency code or nothing.
 */
import { TestBed } from '@angular/core/testing';

import { AmountComponent } from './amount.component';

it.each([
  ['SYP 1,260', 'SYP'],
  ['−SYP 1,260.50', 'SYP'],
  ['$1,234.50', ''],
])('%s keeps its text', async (text, code) => {
  const fixture = TestBed.createComponent(AmountComponent);
  fixture.componentRef.setInput('text', text);
  await fixture.whenStable();
  expect(fixture.nativeElement.textContent).toBe(text);
  expect(fixture.nativeElement.querySelector('small')?.textContent ?? '').toBe(code);
});

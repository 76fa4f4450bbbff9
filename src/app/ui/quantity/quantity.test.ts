/*
 * Mounts the component in the page and clicks plus twice around the limit, to see that one step
 * goes out and the focus stays.
 */
import { TestBed } from '@angular/core/testing';

import { QuantityComponent } from './quantity.component';

it('keeps the focus on plus at the limit, and goes no further', async () => {
  const quantity = TestBed.createComponent(QuantityComponent);
  // Only an element that is in the document can take the focus.
  document.body.append(quantity.nativeElement);
  quantity.componentRef.setInput('label', 'Quantity');
  quantity.componentRef.setInput('value', 4);
  quantity.componentRef.setInput('max', 5);
  await quantity.whenStable();
  const stepped = vi.fn();
  quantity.componentInstance.stepped.subscribe(stepped);
  const plus = (quantity.nativeElement as HTMLElement).querySelectorAll('button')[1]!;
  plus.focus();
  // The first click finds 4 under 5 and emits 1. The value then becomes 5, as a host would set it,
  // so the second click emits nothing.
  for (let times = 0; times < 2; times++) {
    plus.click();
    quantity.componentRef.setInput('value', 5);
    await quantity.whenStable();
  }
  expect(stepped.mock.calls).toEqual([[1]]);
  expect(document.activeElement).toBe(plus);
  quantity.nativeElement.remove();
});

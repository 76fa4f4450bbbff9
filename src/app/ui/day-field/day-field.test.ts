/*
 * Checks that an open day field notices the change of date without any new input.
 */
import { TestBed } from '@angular/core/testing';

import { DayFieldComponent } from './day-field.component';

afterEach(() => vi.useRealTimers());

it('marks its day as past once midnight has gone by', async () => {
  // Months count from zero: this is 7 March, and the ten seconds below lead past midnight into the
  // 8th.
  vi.useFakeTimers({ now: new Date(2026, 2, 7, 23, 59, 55) });
  const field = TestBed.createComponent(DayFieldComponent);
  field.componentRef.setInput('label', 'Day');
  field.componentRef.setInput('value', '2026-03-07');
  const isMarked = async () => {
    await vi.advanceTimersByTimeAsync(20);
    return (field.nativeElement as HTMLElement).querySelector('.is-past') !== null;
  };
  expect(await isMarked()).toBe(false);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await isMarked()).toBe(true);
});

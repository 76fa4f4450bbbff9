/*
 * Puts one text over another on a fake clock, to see that the earlier timer does not end the later
 * text.
 */
import { TestBed } from '@angular/core/testing';

import { TimedText } from './timed-text';

afterEach(() => vi.useRealTimers());

it('gives a new text its whole time', () => {
  vi.useFakeTimers();
  const notice = TestBed.runInInjectionContext(() => new TimedText());
  notice.show('first', 'ok', 1000);
  vi.advanceTimersByTime(600);
  notice.show('second', 'bad', 1000);
  // 600 + 999 = 1599: past the 1000 of the first text, one short of the 1600 of the second.
  vi.advanceTimersByTime(999);
  expect(notice.text()).toBe('second');
  vi.advanceTimersByTime(1);
  expect(notice.text()).toBeNull();
});

/*
 * Plays two overlapping messages on fake timers, once for each way of treating the earlier timer.
 */
import { TestBed } from '@angular/core/testing';

import { TimedText } from './timed-text';

describe('timed text', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it.each([
    ['restarts the time for a new text', false, 'second'],
    ['lets an earlier timer clear it where timers overlap', true, null],
  ])('%s', (_, overlap, shown) => {
    const notice = TestBed.runInInjectionContext(() => new TimedText({ overlap }));
    notice.show('first', 'ok', 1000);
    vi.advanceTimersByTime(600);
    notice.show('second', 'bad', 1000);
    // At 1200 ms the first timer, due at 1000, has fired only with overlap; the second is due at
    // 1600.
    vi.advanceTimersByTime(600);
    expect(notice.text()).toBe(shown);
    vi.advanceTimersByTime(400);
    expect(notice.text()).toBeNull();
  });
});

/*
 * Moves a faked clock over midnight: days nobody has set follow it, and a chosen one stays.
 */
import { TestBed } from '@angular/core/testing';

import { dayByClock } from './today';

it('goes with the clock until somebody chooses another day', async () => {
  vi.useFakeTimers({ now: new Date(2026, 0, 31, 23, 59, 55) });
  onTestFinished(() => void vi.useRealTimers());
  const [day, first, chosen] = TestBed.runInInjectionContext(() => [
    dayByClock(),
    dayByClock((today) => `${today.slice(0, 8)}01`),
    dayByClock(),
  ]);
  chosen!.set('2026-01-30');
  const days = () => [day!(), first!(), chosen!()];
  expect(days()).toEqual(['2026-01-31', '2026-01-01', '2026-01-30']);
  // The clock is read every ten seconds, so the one tick comes at 00:00:05 on 1 February.
  await vi.advanceTimersByTimeAsync(10_000);
  expect(days()).toEqual(['2026-02-01', '2026-02-01', '2026-01-30']);
});

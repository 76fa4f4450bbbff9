import { computed, linkedSignal, type Signal, type WritableSignal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { fromEvent, interval, map, merge } from 'rxjs';

import type { Day } from '../records/values';
import { calendarDayKey } from './days';

const CLOCK_MS = 10_000;

/** Follows the clock, on a page that is left open over midnight. */
export function todayByClock(): Signal<Day> {
  const today = () => calendarDayKey(new Date());
  // The clock of a page out of sight hardly goes.
  const ticks = merge(interval(CLOCK_MS), fromEvent(document, 'visibilitychange'));
  return toSignal(ticks.pipe(map(today)), { initialValue: today() });
}

/** A day that somebody may choose. Until then it goes with the clock: `usual` says which one belongs to today. */
export function dayByClock(usual = (today: Day): Day => today): WritableSignal<Day | ''> {
  const today = todayByClock();
  return linkedSignal<Day, Day | ''>({
    source: computed(() => usual(today())),
    computation: (day, before) => (before && before.value !== before.source ? before.value : day),
  });
}

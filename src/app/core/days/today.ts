import type { Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { interval, map } from 'rxjs';

import type { Day } from '../records/values';
import { calendarDayKey } from './days';

const CLOCK_MS = 10_000;

/** Follows the clock, on a page that is left open over midnight. */
export function todayByClock(): Signal<Day> {
  const today = () => calendarDayKey(new Date());
  return toSignal(interval(CLOCK_MS).pipe(map(today)), { initialValue: today() });
}

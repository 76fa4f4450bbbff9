import { addDays } from '../../../core/days/calendar';
import type { TextKey } from '../../../core/i18n/dictionary';
import type { Subscription } from '../../../core/records/gym';
import type { Day } from '../../../core/records/values';

/** What stands in the way of another subscription. */
export function renewBlock(
  current: Subscription | null,
  queued: Subscription | null,
): { key: TextKey; by: Subscription } | null {
  if (queued) return { key: 'gymRenewBlockedQueued', by: queued };
  return current?.status === 'FROZEN' ? { key: 'gymRenewBlockedFrozen', by: current } : null;
}

/** The day on which the server will let the next one begin, left to itself. */
export function autoStartDate(current: Subscription | null, today: Day): Day {
  const isRunning = current?.status === 'ACTIVE' || current?.status === 'GRACE';
  return isRunning && current.endDate >= today ? addDays(current.endDate, 1) : today;
}

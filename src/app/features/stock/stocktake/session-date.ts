import { dateText } from '../../../core/days/days';
import type { DateTime } from '../../../core/records/values';

/** "Jun 5, 2026, 02:30 PM"; empty when there is none. */
export function formatSessionDate(time: DateTime | null | undefined): string {
  return time ? `${dateText(time, 'medium')}, ${dateText(time, 'clock')}` : '';
}

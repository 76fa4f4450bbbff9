import type { CashBookSettings } from '../../../core/records/settings';

const HOURS = Array.from({ length: 24 }, (_, hour) => hour);
/** A business day leaves at least this many hours until the next one opens. */
const LONGEST_DAY = 19;

export const hourOptions: readonly number[] = HOURS;

/** The hours at which a shop can close that opens at this one; any, when days are calendar days. */
export function computeCloseHourOptions(openHour: number | null): number[] {
  if (openHour === null) return HOURS;
  return HOURS.slice(0, LONGEST_DAY).map((after) => (openHour + 1 + after) % 24);
}

/** Hours that belong together, after another opening hour was chosen. */
export function withOpenHour(hours: CashBookSettings, openHour: number | null): CashBookSettings {
  const closing = computeCloseHourOptions(openHour);
  const { businessDayStartHour } = hours;
  return {
    openHour,
    businessDayStartHour: closing.includes(businessDayStartHour)
      ? businessDayStartHour
      : closing[0],
  };
}

/*
 * Checks how the closing hour follows a changed opening hour, and which closing hours are offered.
 */
import { computeCloseHourOptions, withOpenHour } from './business-hours';

it.each([
  ['kept, where it fits', { openHour: 10, businessDayStartHour: 23 }, 9, 23],
  ['moved behind the opening', { openHour: 9, businessDayStartHour: 20 }, 22, 23],
  ['moved past midnight', { openHour: 9, businessDayStartHour: 20 }, 23, 0],
  ['kept, when days are calendar days again', { openHour: 9, businessDayStartHour: 23 }, null, 23],
])('closing hour: %s', (_, hours, openHour, closing) => {
  expect(withOpenHour(hours, openHour)).toEqual({ openHour, businessDayStartHour: closing });
});

it('offers the hours after the opening, past midnight', () => {
  const options = computeCloseHourOptions(22);
  // The first option is 22 + 1 = 23; the nineteenth is (22 + 1 + 18) % 24 = 17.
  expect([options.length, options[0], options.at(-1)]).toEqual([19, 23, 17]);
});

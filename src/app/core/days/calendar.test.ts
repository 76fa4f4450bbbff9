/*
 * Checks the last day of a period and the age on a day, around month ends and birthdays.
 */
import { ageOn, periodEnd } from './calendar';

it.each([
  ['2027-03-01', 1, 'MONTH', '2027-03-31'],
  ['2027-01-31', 1, 'MONTH', '2027-03-02'],
  ['2027-12-15', 3, 'MONTH', '2028-03-14'],
  ['2027-12-31', 1, 'DAY', '2027-12-31'],
  ['2027-03-20', 30, 'DAY', '2027-04-18'],
] as const)('a period from %s of %i %s ends on %s', (from, durationValue, durationUnit, end) => {
  // One month from 31 January 2027 is 31 February, which rolls over to 3 March; the day before
  // that is 2 March.
  expect(periodEnd(from, { durationValue, durationUnit })).toBe(end);
});

it.each([
  ['on the birthday', '1995-03-07', 32],
  ['the day before', '1995-03-08', 31],
  ['born today', '2027-03-07', 0],
  ['not born yet', '2027-03-08', null],
  ['without a date', null, null],
])('age on 7 March 2027: %s', (_, birthDate, age) => {
  expect(ageOn('2027-03-07', birthDate)).toBe(age);
});

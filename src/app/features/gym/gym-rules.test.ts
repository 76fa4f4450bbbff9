/*
 * Checks the pure functions of `gym-rules`, mostly on tables whose cases sit at the edges where a
 * result changes.
 */
import {
  avatarHue,
  daysPercent,
  daysTone,
  initials,
  resultTone,
  statusTone,
  time,
  whatsappLink,
} from './gym-rules';

// Eight days are past `SOON_DAYS`, seven are not. A frozen subscription stays info at 0 days
// because its status is looked at before the days.
it.each([
  ['ACTIVE', 8, 'ok'],
  ['ACTIVE', 7, 'warn'],
  ['ACTIVE', 0, 'bad'],
  ['GRACE', 2, 'warn'],
  ['GRACE', -1, 'bad'],
  ['FROZEN', 0, 'info'],
  ['EXPIRED', 3, 'bad'],
] as const)('%s with %i days left is %s', (status, daysLeft, tone) => {
  expect(daysTone({ status, daysLeft })).toBe(tone);
});

it('paints states that it does not know', () => {
  expect([statusTone('PAUSED' as never), resultTone('DENIED' as never)]).toEqual(['muted', 'bad']);
});

// 2 of 3 is 66.7 and rounds to 67; 40 of 30 would be 133 and is held at 100; a whole of 0 gives 0
// without dividing.
it.each([
  [2, 3, 67],
  [1, 2, 50],
  [40, 30, 100],
  [-2, 30, 0],
  [5, 0, 0],
])('%i of %i days are %i per cent', (daysLeft, totalDays, share) => {
  expect(daysPercent({ daysLeft, totalDays })).toBe(share);
});

it.each([
  ['  Rana  Al Halabi', 'RA'],
  ['رنا الحلبي', 'را'],
  ['Rana', 'Ra'],
  [' ', '?'],
  [null, '?'],
])('initials of "%s" are %s', (name, letters) => {
  expect(initials(name)).toBe(letters);
});

it('gives a name its colour', () => {
  expect([avatarHue(''), avatarHue('ab')]).toEqual([0, (97 * 31 + 98) % 360]);
});

// Ten digits that start with 09 swap the 0 for 963, and a leading 00 is dropped; the last number
// has eleven digits, so it stays as typed.
it.each([
  ['0944 210-318', '963944210318'],
  ['+963 944 210 318', '963944210318'],
  ['00961 70 884213', '96170884213'],
  ['09442103180', '09442103180'],
])('a chat with %s goes to %s', (phone, number) => {
  const link = whatsappLink(phone, 'Hi Rana & all', 'https://chat.example/');
  expect(link).toBe(`https://chat.example/${number}?text=Hi%20Rana%20%26%20all`);
});

it('opens no chat without digits, and tells no time without one', () => {
  expect([whatsappLink('+-', '', ''), whatsappLink(null, '', '')]).toEqual([null, null]);
  expect([time('2027-03-07T07:05:00'), time(null)]).toEqual(['07:05', '']);
});

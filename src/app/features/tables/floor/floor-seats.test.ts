/*
 * Checks how open orders are matched to numbered tables, which state a table gets from its order
 * and booking, and how a booking's time and lateness read against a fixed clock.
 */
import type { TableLayoutEntry, TableOrder } from '../../../core/records/table-orders';
import { buildSeats, reservationLate, reservationTime } from './floor-seats';

/**
 * The lines are undefined entries: only their number matters for the state, and `itemCount` could
 * not read them.
 */
const order = (id: number, tableNumber: string, lines = 1): TableOrder => ({
  id,
  tableNumber,
  openedAt: '2027-03-14T19:00:00',
  totalAmount: 5,
  items: Array.from({ length: lines }) as TableOrder['items'],
});
const guests = { name: 'Rana', phone: null, time: null, note: null };
const entry = (label: string, change: Partial<TableLayoutEntry> = {}): TableLayoutEntry => ({
  label,
  seats: 4,
  shape: 'SQUARE',
  reservation: null,
  ...change,
});

it('seats each order at its table, and what is left over beside the floor', () => {
  // Keys are trimmed, so the first two orders compete for table 3 and the earlier in the list
  // wins. `03` is a different key, and 12 lies beyond the three tables.
  const { seats, extraSeats } = buildSeats({ tableCount: 3, tables: [] }, [
    order(1, '3'),
    order(2, ' 3 '),
    order(3, 'T10'),
    order(4, 't2'),
    order(5, '12'),
    order(6, '03'),
  ]);
  expect(seats.map((seat) => [seat.label, seat.state, seat.order?.id])).toEqual([
    ['1', 'free', undefined],
    ['2', 'free', undefined],
    ['3', 'busy', 1],
  ]);
  // Sorted by numeric value and without regard to case, so `t2` comes before `T10`.
  expect(extraSeats.map(({ label }) => label)).toEqual([' 3 ', '03', '12', 't2', 'T10']);
});

it.each([
  ['guests who have ordered', 1, guests, 'busy'],
  ['a booking, and an order without lines', 0, guests, 'reserved'],
  ['an order without lines', 0, null, 'free'],
])('%s: %s', (_, lines, reservation, state) => {
  const tables = [entry('1', { seats: 40, reservation })];
  const [seat] = buildSeats({ tableCount: 1, tables }, [order(7, '1', lines)]).seats;
  // The 40 seats are cut to 12, and the order stays attached even where the table counts as free.
  expect(seat).toMatchObject({ state, seats: 12, order: { id: 7 } });
});

// Lateness starts at exactly 15 minutes: 14 still give 0. A time ahead or an unreadable one gives
// 0 too.
it.each([
  ['2027-03-14T19:30:00', '19:30', 0],
  ['2027-03-14T19:16:00', '19:16', 0],
  ['2027-03-14T19:15:00', '19:15', 15],
  ['2027-03-15T09:05:00', '15/3 09:05', 0],
  ['soon', '', 0],
  [null, '', 0],
])('guests booked for %s at half past seven: "%s", %i minutes late', (time, text, late) => {
  // Months count from 0, so 2 is March. Only `Date` is faked; timers keep running.
  vi.useFakeTimers({ now: new Date(2027, 2, 14, 19, 30), toFake: ['Date'] });
  expect(reservationTime({ ...guests, time })).toBe(text);
  expect(reservationLate({ ...guests, time })).toBe(late);
  vi.useRealTimers();
});

import { dateText, isOtherDay, calendarDayKey, readTime } from '../../../core/days/days';
import { roundTo } from '../../../core/numbers/numbers';
import type {
  Reservation,
  TableLayout,
  TableLayoutEntry,
  TableOrder,
  TableShape,
} from '../../../core/records/table-orders';
import { clampSeatCount, DEFAULT_SEATS } from '../table-plan/table-drawing';

export type SeatState = 'free' | 'busy' | 'reserved';

/** A table on the floor, or an open order that belongs to none. */
export interface FloorSeat {
  label: string;
  /** May be without lines: then nobody has ordered yet, and the table counts as free. */
  order: TableOrder | null;
  state: SeatState;
  seats: number;
  shape: TableShape;
  reservation: Reservation | null;
}

export interface Floor {
  /** The tables by number. */
  seats: FloorSeat[];
  /** Open orders under another name, beyond the last table, or a second one of a table. */
  extraSeats: FloorSeat[];
}

/** Guests who are later than this may not come at all. */
const RESERVATION_LATE_MINUTES = 15;

const byTableName = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' });

const tableKey = ({ tableNumber }: TableOrder): string => (tableNumber ?? '').trim().toLowerCase();

export function buildSeats({ tableCount, tables }: TableLayout, orders: TableOrder[]): Floor {
  const entries = new Map(tables.map((entry) => [entry.label, entry]));
  // The oldest order of a table is the table's own.
  const byTable = new Map([...orders].reverse().map((order) => [tableKey(order), order]));
  const seats = Array.from({ length: tableCount }, (_, index) => {
    const label = String(index + 1);
    return seatFor(label, byTable.get(label) ?? null, entries.get(label) ?? null);
  });
  const seated = new Set(seats.map(({ order }) => order));
  const extraSeats = orders
    .filter((order) => !seated.has(order))
    .map((order) => seatFor(order.tableNumber ?? '', order, null))
    .sort((a, b) => byTableName.compare(a.label, b.label));
  return { seats, extraSeats };
}

export function seatFor(
  label: string,
  order: TableOrder | null,
  entry: TableLayoutEntry | null,
): FloorSeat {
  const reservation = entry?.reservation ?? null;
  return {
    label,
    order,
    state: order?.items.length ? 'busy' : reservation ? 'reserved' : 'free',
    seats: clampSeatCount(entry?.seats ?? DEFAULT_SEATS),
    shape: entry?.shape === 'ROUND' ? 'ROUND' : 'SQUARE',
    reservation,
  };
}

export const amountOf = ({ totalAmount }: TableOrder): number => Number(totalAmount) || 0;

/** What the guests have ordered, in pieces. */
export const itemCount = ({ items }: TableOrder): number =>
  roundTo(
    items.reduce((sum, { quantity }) => sum + (Number(quantity) || 0), 0),
    3,
  );

const minutesSince = (time: string | null): number => {
  const date = readTime(time);
  return date ? Math.floor((Date.now() - date.getTime()) / 60_000) : 0;
};

export const minutesOpen = ({ openedAt }: TableOrder): number =>
  Math.max(minutesSince(openedAt), 0);

/** "19:30", with the day in front when it is another one: "14/3 19:30". */
export function reservationTime({ time }: Reservation): string {
  const date = readTime(time);
  if (!date) return '';
  const clock = dateText(date, 'clock24');
  return isOtherDay(calendarDayKey(date))
    ? `${date.getDate()}/${date.getMonth() + 1} ${clock}`
    : clock;
}

/** Minutes that the guests are overdue; 0 while that is nothing to speak of. */
export function reservationLate({ time }: Reservation): number {
  const late = minutesSince(time);
  return late >= RESERVATION_LATE_MINUTES ? late : 0;
}

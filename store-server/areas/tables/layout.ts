/*
 * Keeps the floor plan of numbered tables and serves it. `data.floor.tables` is sparse: a table
 * has an entry there only once it was set up or reserved, and `entry` fills the gap with defaults
 * for whoever reads. Setting up and reserving go through `entryOf`, which stores the entry first
 * so that the change lasts. `setTables` and `seatGuests` raise a table's revision themselves,
 * while the reservation routes name `tables` as what they edit.
 */
import type {
  Reservation,
  TableLayout,
  TableLayoutEntry,
  TableSetupRow,
} from '../../../src/app/core/records/table-orders';
import {
  filledText,
  intFrom,
  list,
  oneOf,
  optional,
  record,
  text,
  textUpTo,
  time,
  type Reader,
} from '../../fields.ts';
import { localTime } from '../../money.ts';
import { badRequest } from '../../refusals.ts';
import { Edited } from '../../revisions.ts';
import { route } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import type { StoreData } from '../../state.ts';

export interface FloorData {
  /** Tables beyond the count are kept: they come back with a higher one. */
  floor: TableLayout;
}

export const noFloor = (): FloorData => ({ floor: { tableCount: 0, tables: [] } });

const largestFloor = 200;

/** Guests who come this long before their time have come for their table. */
const EARLY_GUESTS_MS = 2 * 60 * 60_000;

/**
 * Takes only the plain spelling of a number, so that one table cannot get two entries: with 12
 * tables "12" is on the floor, but "13", "0" and "07" are not.
 */
const isOnFloor = ({ floor }: StoreData, label: string): boolean =>
  /^[1-9]\d*$/.test(label) && Number(label) <= floor.tableCount;

/**
 * The default is a new object that is not stored: a change to it is lost unless `entryOf` has
 * pushed it.
 */
const entry = (data: StoreData, label: string): TableLayoutEntry =>
  data.floor.tables.find((each) => each.label === label) ?? {
    label,
    seats: 4,
    shape: 'SQUARE',
    reservation: null,
  };

const tables = new Edited('table', {
  read: ({ data }, call) => entry(data, call.param('label')),
  param: 'label',
});

/** Tables that nobody has touched are in it too: whoever reserves one sends its revision. */
function layout(data: StoreData): TableLayout {
  const { tableCount } = data.floor;
  const labels = Array.from({ length: tableCount }, (_, index) => String(index + 1));
  const entries = labels.map((label) => entry(data, label));
  return { tableCount, tables: tables.giveAll(data, entries) };
}

/** The table's entry, made when it is missing. */
function entryOf(data: StoreData, label: string): TableLayoutEntry {
  if (!isOnFloor(data, label))
    throw badRequest({ en: `There is no table ${label}.`, ar: `لا توجد طاولة ${label}.` });
  const known = data.floor.tables.find((each) => each.label === label);
  if (known) return known;
  data.floor.tables.push(entry(data, label));
  return data.floor.tables.at(-1)!;
}

export function setTables(shop: Shop, rows: TableSetupRow[]): void {
  for (const { label, seats, shape } of rows) {
    // Only these two fields are overwritten, so a reservation outlives a change of the setup.
    Object.assign(entryOf(shop.data, label), { seats, shape });
    tables.raise(shop, label);
  }
}

export function reserve(data: StoreData, label: string, reservation: Reservation) {
  const entry = entryOf(data, label);
  entry.reservation = reservation;
  return entry;
}

/** Guests sit down: the booking that was theirs is done with, a later one stays. */
export function seatGuests(shop: Shop, label: string): void {
  // An order's table name is free text and may match no label. Then there is no booking to end,
  // and no entry is made for it.
  const known = shop.data.floor.tables.find((each) => each.label === label);
  if (!known?.reservation) return;
  const { time } = known.reservation;
  // Guests seated at 18:00 local time have a limit of 20:00: a booking for 19:30 is taken as
  // theirs and cleared, one for 20:30 stays. A booking without a time is cleared by whoever sits
  // down first.
  if (time && time > localTime(new Date(Date.parse(shop.now) + EARLY_GUESTS_MS))) return;
  known.reservation = null;
  tables.raise(shop, label);
}

/** A time that is given back as it came. */
const timeAsSent: Reader<string> = (value, name) => {
  time(value, name);
  return value as string;
};

const seats = intFrom(1, 12);
const needs = ['PAGE_TABLE_ORDERS' as const];

export const layoutRoutes = [
  // The quick sale is a tab of the same page.
  route('GET', '/table-orders/layout', { needs: [...needs, 'PAGE_QUICK_SALE'] }, ({ data }) =>
    layout(data),
  ),
  route(
    'PUT',
    '/table-orders/layout',
    { needs, body: record({ tableCount: intFrom(1, largestFloor) }) },
    ({ data }, { body }) => {
      data.floor.tableCount = body.tableCount;
      return layout(data);
    },
  ),
  route(
    'PUT',
    '/table-orders/layout/tables',
    {
      needs,
      body: record({
        tables: list(
          record<TableSetupRow>({ label: text, seats, shape: oneOf('ROUND', 'SQUARE') }),
        ),
      }),
    },
    (shop, { body }) => {
      setTables(shop, body.tables);
      return layout(shop.data);
    },
  ),
  route(
    'POST',
    '/table-orders/layout/tables/:label/reservation',
    {
      needs,
      body: record<Reservation>({
        name: textUpTo(100, filledText),
        phone: optional(textUpTo(30)),
        time: optional(timeAsSent),
        note: optional(textUpTo(200)),
      }),
      gives: tables,
      edits: tables,
    },
    ({ data }, call) => reserve(data, call.param('label'), call.body),
  ),
  route(
    'DELETE',
    '/table-orders/layout/tables/:label/reservation',
    { needs, edits: tables },
    ({ data }, call) => {
      // A table without an entry has no reservation either, so none is made here as `entryOf`
      // would do.
      const known = data.floor.tables.find(({ label }) => label === call.param('label'));
      if (known) known.reservation = null;
    },
  ),
];

import { today, type Shop } from '../../shop.ts';

export interface CashData {
  shifts: StoredShift[];
}

export const noCash = (): CashData => ({ shifts: [] });

/** Amounts in base. */
export interface StoredShift {
  id: number;
  username: string;
  openedAt: string;
  startingCash: number;
  notes: string | null;
  /** Fixed from then on, whatever is entered for its time later. */
  closed: { at: string; expectedCash: number; actualCash: number } | null;
}

export const openShiftOf = ({ data, user }: Shop): StoredShift | undefined =>
  data.shifts.find((shift) => !shift.closed && shift.username === user.username);

/**
 * The shift whose drawer a new document's cash moves through: the one it names, else the one of who
 * enters it. What is entered for a day gone by never touched this drawer.
 */
export function shiftFor(shop: Shop, date: string, named?: number | null): number | null {
  if (date.slice(0, 10) < today(shop)) return null;
  const shift = shop.data.shifts.find(({ id }) => id === named) ?? openShiftOf(shop);
  return shift?.id ?? null;
}

/** The shift of a document that may have been moved to another day. */
export const shiftAfterEdit = (
  shop: Shop,
  before: { date: string; shiftId: number | null },
  date: string,
): number | null =>
  date.slice(0, 10) === before.date.slice(0, 10)
    ? before.shiftId
    : shiftFor(shop, date, before.shiftId);

import type { Shop } from '../shop.ts';
import type { State } from '../state.ts';

/** Something that happened in the sample shop: an ordinary operation, run as if it were that time. */
export interface Happening {
  /** "2026-03-07T14:05:00". */
  at: string;
  /** Who did it; the administrator unless named. */
  by?: string;
  run(shop: Shop): void;
}

/** Before anything else happens: the diaries reach back little more than a year. */
export const openingDay = (today: string): string => `${Number(today.slice(0, 4)) - 2}-10-01`;

/** Lives through the happenings of all areas in their order of time. */
export function live(state: State, diary: Happening[]): void {
  for (const { at, by, run } of diary.toSorted((a, b) =>
    a.at < b.at ? -1 : a.at > b.at ? 1 : 0,
  )) {
    state.change((data) => {
      const user = data.users.find((each) => each.username === by) ?? data.users[0]!;
      run({ data, user, now: at });
    });
  }
}

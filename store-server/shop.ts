import type { User } from './areas/access.ts';
import { localTime } from './money.ts';
import type { StoreData } from './state.ts';

/** What every operation works with: the books, who asks, and what time it is. */
export interface Shop {
  data: StoreData;
  user: User;
  /** Local time without a zone. The sample shop runs the same operations with times gone by. */
  now: string;
}

export const today = (shop: Shop): string => shop.now.slice(0, 10);

/** Asks where nobody has signed in. */
export const nobody: User = { id: 0, username: '', passwordHash: '', role: '', permissions: [] };

export const shopNow = (data: StoreData, user: User): Shop => ({
  data,
  user,
  now: localTime(new Date()),
});

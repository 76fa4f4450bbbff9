/*
 * Filters accounts by a search text and sorts the matches by name, creation date or balance.
 */
import type { Account } from '../../../core/records/accounts';
import { byName } from '../../../core/text/by-name';
import { SearchText, wordsOf } from '../../../core/text/search-text';

export type AccountOrder = 'name' | 'createdAt' | 'balance';
export type SortOrder = 'asc' | 'desc';

const comparisons: Record<AccountOrder, (a: Account, b: Account) => number> = {
  name: byName,
  createdAt: (a, b) => {
    // A missing date counts as equal to any other, which avoids comparing with NaN.
    if (!a.createdAt || !b.createdAt) return 0;
    return Date.parse(a.createdAt) - Date.parse(b.createdAt);
  },
  // A missing balance sorts as 0, between debts and credits.
  balance: (a, b) => (a.balance ?? 0) - (b.balance ?? 0),
};

/** Accounts whose name, phone number or address holds the text, in the chosen order; equals stay as they came. */
export function searchAccounts<T extends Account>(
  accounts: readonly T[],
  query: string,
  sortBy: AccountOrder,
  sortOrder: SortOrder,
): T[] {
  const wanted = new SearchText(query);
  const direction = sortOrder === 'asc' ? 1 : -1;
  // filter returns a new array, so sorting in place leaves the caller's list as it was.
  return accounts
    .filter(({ name, phoneNumber, address }) => wanted.isIn(wordsOf(name, phoneNumber, address)))
    .sort((a, b) => direction * comparisons[sortBy](a, b));
}

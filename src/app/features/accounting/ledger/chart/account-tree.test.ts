/*
 * Runs a small chart through grouping, tree building and folding in one go, and compares the drawn
 * rows as short strings.
 */
import type { AccountType, LedgerAccount } from '../../../../core/records/accounting';
import { buildCoaTree, coaGroups, shownRows } from './account-tree';

/**
 * Fills only the three fields that the tree code reads; the cast covers the rest.
 */
const account = (code: string, parentCode: string | null, type: AccountType = 'EQUITY') =>
  ({ code, parentCode, type }) as LedgerAccount;

// Each `>` is one level of depth. Folding 3150 hides 3150-1, and 4100 stands at the top because
// its parent 4000 is not in the list. 9999 belongs to no known class and is left out.
it('puts accounts under their parents, and each class under its name', () => {
  const accounts = [
    account('1000', null, 'ASSET'),
    account('3000', null),
    account('3150', '3000'),
    account('3150-1', '3150'),
    account('3300', '3000'),
    account('4100', '4000', 'REVENUE'),
    account('4150', '1000', 'CONTRA_REVENUE'),
    account('5000', '5000', 'EXPENSE'),
    account('5100', '5200', 'EXPENSE'),
    account('5200', '5100', 'EXPENSE'),
    account('9999', null, 'OTHER' as AccountType),
  ];
  const drawn = coaGroups(accounts).map(({ type, rows }) => [
    type,
    shownRows(buildCoaTree(rows), new Set(['3150'])).map(
      ({ account: { code }, depth, isOpen }) =>
        `${'>'.repeat(depth)}${code}${isOpen === null ? '' : isOpen ? ' open' : ' folded'}`,
    ),
  ]);
  expect(drawn).toEqual([
    ['ASSET', ['1000']],
    ['EQUITY', ['3000 open', '>3150 folded', '>3300']],
    // A parent of another class does not count.
    ['REVENUE', ['4100', '4150']],
    // Accounts that are each other's parents hang on nothing.
    ['EXPENSE', ['5000']],
  ]);
});

import { defer, EMPTY } from 'rxjs';

import { EntryKeys, presentEntryKey } from './entry-keys';

const expense = { amount: 50, notes: 'tea', expenseDate: '2026-03-07T14:05:09' };

it.each([
  ['the same entry a little later', { ...expense, expenseDate: '2026-03-07T14:05:31' }, true],
  ['another amount', { ...expense, amount: 60 }, false],
  ['another day', { ...expense, expenseDate: '2026-03-06T14:05:09' }, false],
])('%s: known again %s', (_, entry, isKnown) => {
  const keys = new EntryKeys();
  const key = keys.keyOf('/expenses', expense);
  expect(keys.keyOf('/expenses', entry) === key).toBe(isKnown);
});

it('has another key for the same entry once it begins anew', () => {
  const keys = new EntryKeys();
  const key = keys.keyOf(expense);
  keys.renew();
  expect(keys.keyOf(expense)).not.toBe(key);
});

it('gives its key to the request that is sent, and to no other', () => {
  const keys = new EntryKeys();
  const sent: (string | undefined)[] = [];
  const request = defer(() => {
    sent.push(presentEntryKey('/expenses', expense));
    return EMPTY;
  });
  keys.once(request).subscribe();
  request.subscribe();
  expect(sent).toEqual([keys.keyOf('/expenses', expense), undefined]);
});

/*
 * Checks what an account owes or is owed in a wanted currency, with dollars as base and a rate
 * that has moved from 150 to 140.
 */
import type { CurrencyCode } from '../records/values';
import { balanceIn, creditIn } from './account-balance';

const owes = (balance: number, ...parts: [number, CurrencyCode][]) => ({
  balance,
  balanceByCurrency: parts.map(([amount, currencyMode]) => ({ amount, currencyMode })),
});
/** A deposit of 14,000 pounds, made at 150. */
const deposit = owes(-93.333333, [-14_000, 'SYP']);

// The 14,000 pounds stay whole and −10 dollars add −1,400, which makes −15,400. An empty list of
// parts gives 0, a missing one 10 × 140.
it.each([
  ['a credit in its currency', deposit, 'SYP', -14_000],
  ['one in the other', deposit, 'USD', -93.333333],
  ['dollars and pounds', owes(-103.333333, [-14_000, 'SYP'], [-10, 'USD']), 'SYP', -15_400],
  ['what only the rates have left', owes(3.45), 'SYP', 0],
  ['an account from a server without parts', { balance: 10 }, 'SYP', 1400],
] as const)('counts %s', (_, account, currency, balance) => {
  expect(balanceIn(account, { currency, base: 'USD', rate: 140 })).toBe(balance);
});

it('counts a credit that has changed meanwhile at its worth', () => {
  const inPounds = { currency: 'SYP', base: 'USD', rate: 140 } as const;
  expect(creditIn(93.333333, deposit, inPounds)).toBe(14_000);
  expect(creditIn(50, deposit, inPounds)).toBe(7000);
  expect(creditIn(50, null, inPounds)).toBe(7000);
});

/*
 * Checks the sums behind an owner's account, and when a live share of the profit can be told at
 * all.
 */
import type { Shareholder, ShareholderStatementRow } from '../../../core/records/equity';
import { liveProfitShare, ownerAccount } from './owner-account';

const row = (type: ShareholderStatementRow['type'], credit: number, debit = 0) =>
  ({ type, credit, debit }) as ShareholderStatementRow;
/**
 * These add up to 1000 paid in, 200 − 50 = 150 of profit and 400 − 30 = 370 drawn, so the ledger
 * nets 780.
 */
const rows = [
  row('SHAREHOLDER_CONTRIBUTION', 1000),
  row('SHAREHOLDER_PROFIT_SHARE', 200),
  row('SHAREHOLDER_LOSS_SHARE', 0, 50),
  row('SHAREHOLDER_WITHDRAWAL', 0, 400),
  row('SHAREHOLDER_WITHDRAWAL', 30),
];

// Live profit replaces the allocated 150: 1000 + 500 − 370 = 1130. A capital of 900 does not match
// 780, so it is shown as it stands.
it.each([
  ['closed profit only', 780, null, { isReconciled: true, balance: 780 }],
  ['with the profit so far', 780, 500, { isReconciled: true, balance: 1130 }],
  ['off by less than a cent', 780.009, null, { isReconciled: true, balance: 780 }],
  ['movements missing', 900, 500, { isReconciled: false, balance: 900 }],
])('what an owner has: %s', (_, capital, profitShare, expected) => {
  expect(ownerAccount(capital, rows, profitShare)).toMatchObject({
    capitalIn: 1000,
    profitAllocated: 150,
    drawings: 370,
    ...expected,
  });
});

// Owning 60% gives null even with one partner left, since only a full share counts as sole
// ownership.
it.each([
  ['a sole owner', 100, 0, 500],
  ['one of several partners', 60, 2, null],
  ['the only one left of them', 60, 1, null],
])('knows the profit of %s', (_, ownershipPercentage, partners, expected) => {
  const owner = { ownershipPercentage } as Shareholder;
  const breakdown = {
    netProfit: 500,
    shareholderWithdrawals: 0,
    legacyPersonalWithdrawals: 0,
    goodsWithdrawals: 0,
    available: 500,
  };
  expect(liveProfitShare(owner, partners, breakdown)).toBe(expected);
  expect(liveProfitShare(owner, partners, null)).toBeNull();
});

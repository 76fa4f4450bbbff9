/*
 * Checks which drawer columns come up for a set of rows, and what a single column makes of one
 * row. The first table passes a plain row together with a changed one and compares the labels; the
 * second picks a column by its label and runs its figure on the changed row. Amounts a case leaves
 * alone come from aRow, so 100 collected less 120 refunded gives -20.
 */
import type { CashDrawerRow } from '../records/cash';
import { drawerColumns } from './drawer-columns';

/** A day with sales only, unless changed. */
const aRow = (change: Partial<CashDrawerRow> = {}): CashDrawerRow => ({
  currencyMode: 'SYP',
  collected: 100,
  refunded: 0,
  paymentsIn: 0,
  paymentsOut: 0,
  deposits: 0,
  withdrawals: 0,
  exchangeIn: 0,
  exchangeOut: 0,
  clientCashRefunds: 0,
  supplierCashRefunds: 0,
  cashOut: 0,
  purchases: 0,
  net: 100,
  salesCount: 1,
  ...change,
});

/**
 * Labels of the columns without onlyWith. A new column of that kind belongs here too, or it counts
 * as rare in every case below.
 */
const always = ['collected', 'refunded', 'cashBookCashFromSales', 'cashOut', 'purchases', 'net'];

it.each<[string, Partial<CashDrawerRow>, boolean, string[]]>([
  ['sales only', {}, false, []],
  ['sales where money is exchanged', {}, true, ['drawerExchange']],
  ['an exchange before that was switched off', { exchangeOut: 5 }, false, ['drawerExchange']],
  ['a debt paid', { paymentsIn: 5 }, false, ['paymentsIn', 'paymentsOut']],
  ['a credit paid out', { clientCashRefunds: 5 }, false, ['drawerBalanceRefunds']],
  ['a fridge', { cashOut: 5, assetsBought: 5 }, false, ['fixedAssetsTitle']],
  ['an owner', { withdrawals: 5 }, false, ['drawerDeposits', 'drawerWithdrawals']],
])('columns for %s', (_, change, exchangesCurrency, rare) => {
  // Also when only one of the currencies had such a movement.
  const shown = drawerColumns([aRow(), aRow(change)], exchangesCurrency).map(({ label }) => label);
  expect(shown.filter((label) => !always.includes(label))).toEqual(rare);
  // The filter above drops the constant labels, so only this count notices one that is missing: a
  // debt paid needs 6 + 2 = 8.
  expect(shown).toHaveLength(always.length + rare.length);
});

// 0.00005 is under the 0.0001 limit: no tone for sales, no figure for an exchange. An undefined
// field counts as 0.
it.each<[string, Partial<CashDrawerRow>, unknown]>([
  ['cashBookCashFromSales', { refunded: 120 }, { amount: -20, tone: 'down' }],
  ['cashBookCashFromSales', { collected: 0, refunded: 0.00005 }, { amount: -0.00005 }],
  ['drawerExchange', { exchangeOut: 3 }, { amount: 3, sign: '−', tone: 'care' }],
  ['drawerExchange', { exchangeIn: 3 }, { amount: 3, sign: '+', tone: 'up' }],
  ['drawerExchange', { exchangeIn: 0.00005 }, null],
  ['purchases', { purchases: 12 }, { amount: 12, sign: '−' }],
  ['purchases', { purchases: -12 }, { amount: 12, sign: '+' }],
  ['cashOut', {}, null],
  ['cashOut', { cashOut: 7, assetsBought: 5 }, { amount: 2, sign: '−' }],
  ['cashBookCashFromSales', { refunded: undefined }, { amount: 100 }],
  [
    'drawerExchange',
    { exchangeIn: 3, exchangeOut: undefined },
    { amount: 3, sign: '+', tone: 'up' },
  ],
  ['net', { net: undefined }, { amount: 0 }],
  ['net', { cashOut: 1 }, { amount: 100, tone: 'care' }],
  ['net', {}, { amount: 100 }],
])('%s of %j', (label, change, expected) => {
  // Passing true brings in drawerExchange although the plain row has none; the other labels used
  // here need no movement.
  const column = drawerColumns([aRow()], true).find((each) => each.label === label);
  expect(column!.figure(aRow(change))).toEqual(expected);
});

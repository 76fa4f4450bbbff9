/*
 * Compares eight figures worked out from the documents with the same figures in the ledger. Sales,
 * expenses, stock, partners' cash and open accounts give one side, and the balances of ledger
 * accounts give the other. Neither side is limited to certain days here. Nothing is corrected: the
 * report shows both sides, their difference and whether it counts as even.
 */
import type {
  ReconciliationItem,
  ReconciliationReport,
} from '../../../src/app/core/records/accounting';
import { isPersonalExpenseCategory } from '../../../src/app/core/data/expense-categories.ts';
import { cents, exact, sum } from '../../money.ts';
import type { Shop } from '../../shop.ts';
import type { StoreData } from '../../state.ts';
import type { Side } from '../accounts/data.ts';
import { activeAccounts } from '../accounts/accounts.ts';
import { chargedAnew, takenByOwners } from '../stock/movements.ts';
import { stockValue } from '../stock/uncounted.ts';
import { onOwnSide, resultIn } from './chart.ts';
import { isEven } from './statements.ts';

/** Of all sales less what came back. */
function sold(data: StoreData, column: 'baseAmount' | 'totalCost'): number {
  // Returns are stored as positive amounts, so they are subtracted. A type without any rows counts
  // as 0.
  const totals = data.sales.totals('type', column);
  return exact((totals.get('SALE') ?? 0) - (totals.get('RETURN') ?? 0));
}

function expenses(data: StoreData, isWanted: (category: string) => boolean): number {
  const totals = [...data.expenses.totals('category', 'baseAmount', { cancelled: false })];
  return sum(totals, ([category, total]) => (isWanted(category) ? total : 0));
}

/** What the partners put in and were given, less what they took in cash and goods. */
function partnersCapital(data: StoreData): number {
  // Whatever is not a contribution counts as taken out: 100 in and 30 out leave 70, and a
  // cancelled movement counts 0.
  const cash = sum(data.ownersCash, ({ type, cancelled, baseAmount }) =>
    cancelled ? 0 : type === 'CONTRIBUTION' ? baseAmount : -baseAmount,
  );
  // Goods that owners took have a value below 0 in the stock, so adding it lowers the capital.
  const goods = data.stock.total('value', { reason: takenByOwners });
  return exact(cash + goods + sum(data.allocations, ({ amount }) => amount));
}

const balances = (data: StoreData, side: Side): number =>
  sum(activeAccounts(data, side), ({ standing }) => standing.balance);

/** Whether the ledger says what the documents say. */
export function reconciliation({ data, now }: Shop): ReconciliationReport {
  const result = resultIn(data);
  // The cost of goods is more than what the sales carry: the payable amounts of settled lots are
  // added to it, and the value of movements charged anew is taken off. A lot not yet settled
  // counts 0.
  const consigned = sum(data.lots, ({ settlement }) => settlement?.netPayableAmount ?? 0);
  const uncharged = data.stock.total('value', chargedAnew);
  // Private categories are held against account 3100 and the others against 5200, from which
  // PurchaseCost is kept out.
  const isOperating = (category: string) =>
    !isPersonalExpenseCategory(category) && category !== 'PurchaseCost';
  // Revenue, equity and liability pass through onOwnSide to get the sign the documents use; cost,
  // expense and asset accounts are compared as they come. Dropping that call would make matching
  // figures look twice as far apart as they are large.
  const figures: [check: string, operational: number, accounting: number][] = [
    [
      'reconNetRevenue',
      sold(data, 'baseAmount'),
      onOwnSide('REVENUE', result.of('4100', '4150', '4200')),
    ],
    ['reconCogs', exact(sold(data, 'totalCost') + consigned - uncharged), result.of('5100')],
    ['reconExpenses', expenses(data, isOperating), result.of('5200')],
    ['reconWithdrawals', expenses(data, isPersonalExpenseCategory), result.of('3100')],
    ['reconShareholder', partnersCapital(data), onOwnSide('EQUITY', result.of('3150'))],
    ['reconAr', balances(data, 'client'), result.of('1200')],
    ['reconInventory', stockValue(data), result.of('1300')],
    ['reconAp', balances(data, 'supplier'), onOwnSide('LIABILITY', result.of('2100'))],
  ];
  const items = figures.map(([check, operational, accounting]): ReconciliationItem => {
    // Above 0 when the documents say more than the ledger. Evenness is judged before rounding, so
    // the difference shown in cents does not decide it.
    const difference = operational - accounting;
    return {
      check,
      operationalSource: `${check}Src`,
      operational,
      accounting,
      difference: cents(difference),
      ok: isEven(difference),
    };
  });
  // The time is cut to minutes: 2026-02-01T18:00:00 becomes 2026-02-01 18:00.
  return {
    items,
    allOk: items.every(({ ok }) => ok),
    checkedAt: now.slice(0, 16).replace('T', ' '),
  };
}

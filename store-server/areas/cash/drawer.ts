/*
 * Answers what cash moved on a business day, what the safe should hold now, and which balances
 * were refunded in cash. The day's figures are summed from the cash journal when asked for, one
 * row per currency, while the safe's balances are kept ready in the store's data. Amounts in the
 * journal carry a sign, in above zero and out below, so a net is a plain sum. Nothing here changes
 * the data.
 */
import type { CashDrawerRow, CashRefund } from '../../../src/app/core/records/cash';
import type { DashboardStats } from '../../../src/app/core/records/dashboard';
import type { CurrencyCode } from '../../../src/app/core/records/values';
import type { CashKind, CashRow } from '../../journals.ts';
import { addDays, baseCurrency, convert, currencies, oldestFirst, sum } from '../../money.ts';
import { route, signedIn, type Query, type Right } from '../../routes.ts';
import { today, type Shop } from '../../shop.ts';
import { days, Span } from '../../table.ts';
import { accountOf } from '../accounts/data.ts';
import { mayDo } from '../permissions.ts';

/**
 * Several kinds may share a column: assets sold count with the owners' deposits, assets bought
 * with the expenses. A kind that is missing here does not compile, and so cannot drop out of the
 * report unnoticed.
 */
const columns: Record<CashKind, Exclude<keyof CashDrawerRow, 'currencyMode' | 'salesCount'>> = {
  SALE: 'collected',
  SALE_REFUND: 'refunded',
  PAYMENT_IN: 'paymentsIn',
  PAYMENT_OUT: 'paymentsOut',
  OWNER_IN: 'deposits',
  ASSET_IN: 'deposits',
  OWNER_OUT: 'withdrawals',
  EXCHANGE_IN: 'exchangeIn',
  EXCHANGE_OUT: 'exchangeOut',
  CLIENT_REFUND: 'clientCashRefunds',
  SUPPLIER_REFUND: 'supplierCashRefunds',
  EXPENSE: 'cashOut',
  ASSET_OUT: 'cashOut',
  PURCHASE: 'purchases',
};

/** Only these are entered with the hour they happened at; the others count on their calendar day. */
const atTheirHour: CashKind[] = [
  'SALE',
  'SALE_REFUND',
  'PURCHASE',
  'EXPENSE',
  'PAYMENT_IN',
  'PAYMENT_OUT',
];
/**
 * Taken from the keys above, so that a kind is in exactly one of the two lists and its rows are
 * neither lost nor counted twice.
 */
const onTheirDay = (Object.keys(columns) as CashKind[]).filter(
  (kind) => !atTheirHour.includes(kind),
);

/** From the opening hour up to the closing one, which may lie after midnight. */
function businessDay(day: string, query: Query): Span {
  const closes = query.count('businessDayStartHour', 0);
  const opens = query.count('openHour', closes);
  // Equal hours, which is also what a query without hours gives, stand for the calendar day and
  // not for 24 hours from that hour on.
  if (opens === closes) return days(day, day);
  // Dates are compared as text, so the hour needs two digits. Opening at 8 and closing at 2 gives
  // 2026-03-07T08 up to 2026-03-08T02, and a sale at 02:00:00 comes after that end.
  const at = (onDay: string, hour: number) => `${onDay}T${String(hour).padStart(2, '0')}`;
  // Without minutes it comes before everything in that hour.
  return new Span(at(day, opens), at(opens > closes ? addDays(day, 1) : day, closes));
}

function cashDrawer(shop: Shop, query: Query): CashDrawerRow[] {
  const { data, user } = shop;
  // Who lacks the right gets an empty list, the same as on a day without cash, and no refusal.
  if (!mayDo(user, ['DASHBOARD_CASH_DRAWER', 'PAGE_CASH_BOOK'])) return [];
  const day = query.day('date') ?? today(shop);
  const date = businessDay(day, query);
  const rows = [
    ...data.cash.where({ date, kind: atTheirHour }),
    ...data.cash.where({ date: days(day, day), kind: onTheirDay }),
  ];
  return currencies(data)
    .map((currency) => ({ currency, moved: rows.filter((row) => row.currency === currency) }))
    .filter(({ moved }) => moved.length > 0)
    .map(({ currency: currencyMode, moved }) => {
      // Cancelled sales are not counted, though their cash stays in the rows: one of 700 that was
      // paid back shows 700 collected, 700 refunded and a count of 0.
      const sold = { type: 'SALE', cancelled: false, currencyMode, date } as const;
      return drawerRow(currencyMode, moved, data.sales.count(sold));
    });
}

function drawerRow(currencyMode: CurrencyCode, rows: CashRow[], salesCount: number): CashDrawerRow {
  // Keeps the sign of the journal. The columns show sizes instead, since their names already tell
  // the direction.
  const total = (column: keyof CashDrawerRow) =>
    sum(
      rows.filter(({ kind }) => columns[kind] === column),
      ({ amount }) => amount,
    );
  const size = (column: keyof CashDrawerRow) => Math.abs(total(column));
  return {
    currencyMode,
    collected: size('collected'),
    refunded: size('refunded'),
    paymentsIn: size('paymentsIn'),
    paymentsOut: size('paymentsOut'),
    deposits: size('deposits'),
    withdrawals: size('withdrawals'),
    exchangeIn: size('exchangeIn'),
    exchangeOut: size('exchangeOut'),
    clientCashRefunds: size('clientCashRefunds'),
    supplierCashRefunds: size('supplierCashRefunds'),
    cashOut: size('cashOut'),
    assetsBought: sum(rows, ({ kind, amount }) => (kind === 'ASSET_OUT' ? -amount : 0)),
    // Below zero on a day when goods only went back.
    purchases: -total('purchases'),
    net: sum(rows, ({ amount }) => amount),
    salesCount,
  };
}

const mayReadSafe: Right[] = [
  'DASHBOARD_SAFE_BALANCE',
  'PAGE_CURRENCY_EXCHANGE',
  'PAGE_ACCOUNTING',
  'PAGE_REPORTS',
];

/** All the cash there should be, at today's rate. */
function safe({ data, user }: Shop, query: Query): DashboardStats {
  // A total of null tells a screen that the balance is withheld, which 0 would not.
  if (!mayDo(user, mayReadSafe)) return { totalSafeBalance: null, safeBalanceByCurrency: [] };
  const balances = currencies(data).flatMap((currency) => {
    // A currency without an entry is left out; one whose balance has come down to 0 is still
    // listed.
    const amount = data.safe[currency];
    return amount === undefined ? [] : { currency, amount };
  });
  // The currency and rate asked for affect the total alone; the balances stay in their own
  // currencies. 5 USD and 700 SYP, shown in pounds at 100, make 1200.
  const { currencyMode, currencyRate } = query.display(data);
  return {
    totalSafeBalance: sum(balances, ({ currency, amount }) =>
      convert(amount, currency, currencyMode, currencyRate),
    ),
    safeBalanceByCurrency: balances,
  };
}

function cashRefunds({ data }: Shop, query: Query): CashRefund[] {
  // An adjustment without a display amount or currency of its own is shown by its plain amount, in
  // the base currency.
  return data.adjustments
    .where({ cashRefund: true, date: query.span('from', 'to') })
    .sort(oldestFirst)
    .map(({ side, partyId, date, displayAmount, amount, currencyMode, note }) => ({
      effectiveDate: date.slice(0, 10),
      party: side === 'client' ? 'CLIENT' : 'SUPPLIER',
      partyName: accountOf(data, { side, id: partyId }).name,
      displayAmount: displayAmount ?? amount,
      currencyMode: currencyMode ?? baseCurrency(data),
      note,
    }));
}

export const drawerRoutes = [
  route('GET', '/dashboard/stats', signedIn, (shop, { query }) => safe(shop, query)),
  route('GET', '/dashboard/cash-drawer', signedIn, (shop, { query }) => cashDrawer(shop, query)),
  route('GET', '/balance-adjustments/cash-refunds', signedIn, (shop, { query }) =>
    cashRefunds(shop, query),
  ),
];

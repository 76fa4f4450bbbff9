import type { CashDrawerRow, CashRefund } from '../../../src/app/core/records/cash';
import type { DashboardStats } from '../../../src/app/core/records/dashboard';
import type { CurrencyCode } from '../../../src/app/core/records/values';
import type { CashKind, CashRow } from '../../journals.ts';
import { addDays, baseCurrency, convert, currencies, oldestFirst, sum } from '../../money.ts';
import { route, signedIn, type Query } from '../../routes.ts';
import { today, type Shop } from '../../shop.ts';
import type { StoreData } from '../../state.ts';
import { accountOf } from '../accounts/data.ts';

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

type Span = (date: string) => boolean;

/** From the opening hour up to the closing one, which may lie after midnight. */
function businessDay(day: string, query: Query): Span {
  const closes = query.count('businessDayStartHour', 0);
  const opens = query.count('openHour', closes);
  if (opens === closes) return (date) => date.startsWith(day);
  const at = (onDay: string, hour: number) => `${onDay}T${String(hour).padStart(2, '0')}:00:00`;
  const from = at(day, opens);
  const to = at(opens > closes ? addDays(day, 1) : day, closes);
  return (date) => date >= from && date < to;
}

function cashDrawer(shop: Shop, query: Query): CashDrawerRow[] {
  const { data } = shop;
  const day = query.day('date') ?? today(shop);
  const inHours = businessDay(day, query);
  const rows = data.cash.filter(({ kind, date }) =>
    atTheirHour.includes(kind) ? inHours(date) : date.startsWith(day),
  );
  return byCurrency(data, rows).map(({ currency, rows }) => {
    const salesCount = data.sales.filter(
      ({ type, cancelled, date, currencyMode }) =>
        type === 'SALE' && !cancelled && currencyMode === currency && inHours(date),
    ).length;
    return drawerRow(currency, rows, salesCount);
  });
}

function drawerRow(currencyMode: CurrencyCode, rows: CashRow[], salesCount: number): CashDrawerRow {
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
    // Below zero on a day when goods only went back.
    purchases: -total('purchases'),
    net: sum(rows, ({ amount }) => amount),
    salesCount,
  };
}

/** The currencies that moved, the base currency first. */
function byCurrency(
  data: StoreData,
  rows: CashRow[],
): { currency: CurrencyCode; rows: CashRow[] }[] {
  return currencies(data)
    .map((currency) => ({ currency, rows: rows.filter((row) => row.currency === currency) }))
    .filter(({ rows }) => rows.length > 0);
}

/** All the cash there should be, at today's rate. */
function safe({ data }: Shop, query: Query): DashboardStats {
  const balances = byCurrency(data, data.cash).map(({ currency, rows }) => ({
    currency,
    amount: sum(rows, (row) => row.amount),
  }));
  const { currencyMode, currencyRate } = query.display(data);
  return {
    totalSafeBalance: sum(balances, ({ currency, amount }) =>
      convert(amount, currency, currencyMode, currencyRate),
    ),
    safeBalanceByCurrency: balances,
  };
}

function cashRefunds({ data }: Shop, query: Query): CashRefund[] {
  const isWanted = query.days('from', 'to');
  return data.adjustments
    .filter(({ cashRefund, date }) => cashRefund && isWanted(date))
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

/*
 * Ties the addresses of the accounting page to the functions that work on the ledger. A handler
 * takes the days or the year out of the query and passes them on with the store's data, or with
 * the whole shop where the called function needs more than the data. The GET routes answer with a
 * report or a preview, while the POST routes write off debts, revalue or close a year. Preview and
 * closing get their year through the same check, so both refuse alike.
 */
import { badRequest } from '../../refusals.ts';
import { route, type Query, type RouteOptions } from '../../routes.ts';
import { today } from '../../shop.ts';
import { badDebts, writeOffBadDebts } from './bad-debts.ts';
import { closeYear, previewClosing } from './closing.ts';
import { unallocatedEarnings } from './earnings.ts';
import { journal } from './journal.ts';
import { reconciliation } from './reconciliation.ts';
import { revalue } from './revaluation.ts';
import { balanceSheet, chartOfAccounts, profitAndLoss, trialBalance } from './statements.ts';

/**
 * Shared by reading and booking routes alike, so a change here also decides who may write off
 * debts, revalue and close a year.
 */
const readers: RouteOptions<undefined> = { needs: ['PAGE_ACCOUNTING'] };

/**
 * The balance sheet falls back to today, but a year has no default: without one the request is
 * refused before previewClosing or closeYear runs.
 */
function yearOf(query: Query): number {
  const year = query.num('year');
  if (year === null) throw badRequest({ en: '"year" is missing.', ar: 'السنة مطلوبة.' });
  return year;
}

/** What the accounting page reads and books; everything it sends stands in the address. */
export const ledgerReportRoutes = [
  route('GET', '/accounting/reports/chart-of-accounts', readers, chartOfAccounts),
  route('GET', '/accounting/reports/trial-balance', readers, ({ data }, { query }) =>
    trialBalance(data, query.span('from', 'to')),
  ),
  route('GET', '/accounting/reports/profit-and-loss', readers, ({ data }, { query }) =>
    profitAndLoss(data, query.span('from', 'to')),
  ),
  route('GET', '/accounting/reports/balance-sheet', readers, (shop, { query }) =>
    balanceSheet(shop.data, query.day('asOf') ?? today(shop)),
  ),
  route('GET', '/accounting/reports/journal-entries', readers, ({ data }, { query }) =>
    journal(data, query),
  ),
  route('GET', '/accounting/reports/reconciliation', readers, reconciliation),
  route('GET', '/accounting/reports/bad-debt-preview', readers, ({ data }) => badDebts(data)),
  route('POST', '/accounting/reports/write-off-bad-debt', readers, writeOffBadDebts),
  route('GET', '/accounting/reports/last-revaluation', readers, ({ data }) => data.lastRevaluation),
  route('POST', '/accounting/reports/revalue', readers, (shop, { query }) => revalue(shop, query)),
  route('GET', '/accounting/reports/period-close/preview', readers, (shop, { query }) =>
    previewClosing(shop, yearOf(query)),
  ),
  route('POST', '/accounting/reports/period-close', readers, (shop, { query }) =>
    closeYear(shop, yearOf(query)),
  ),
  route('GET', '/accounting/reports/unallocated-retained-earnings', readers, ({ data }) => ({
    amount: unallocatedEarnings(data),
  })),
];

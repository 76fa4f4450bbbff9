/*
 * Shows how each partner's capital changed over a period, as data, as a spreadsheet and as a PDF
 * page. Everything is added up from capitalMovements: rowOf makes the row of one partner and
 * equityStatement adds the totals. The two files share table, which settles columns and titles, so
 * they differ only in language, currency and formatting. Amounts stay in base until page converts
 * them for display.
 */
import { accountingTexts } from '../../../src/app/core/i18n/accounting-texts.ts';
import { coreTexts } from '../../../src/app/core/i18n/core-texts.ts';
import type { Language } from '../../../src/app/core/i18n/dictionary';
import type {
  EquityAmounts,
  EquityStatement,
  EquityStatementRow,
  ShareholderDashboardSummary,
} from '../../../src/app/core/records/equity';
import { writeSheet } from '../../files/spreadsheet.ts';
import { baseCurrency, denomination, exact, fromBase, sum } from '../../money.ts';
import { Download, route, type Query } from '../../routes.ts';
import type { StoreData } from '../../state.ts';
import {
  capitalMovements,
  wholeDays,
  type CapitalMovement,
  type StoredPartner,
} from './partners.ts';

/**
 * Also the order of the columns in both files.
 */
const amounts = [
  'openingBalance',
  'contributions',
  'profitShare',
  'withdrawals',
  'retainedEarningsAllocation',
  'closingBalance',
] as const satisfies (keyof EquityAmounts)[];

function rowOf(
  data: StoreData,
  { id, name }: StoredPartner,
  from: string,
  to: string,
): EquityStatementRow {
  const movements = capitalMovements(data, id);
  // Adds up the base amounts of those movements that the given test accepts.
  const total = (counts: (movement: CapitalMovement) => boolean) =>
    sum(movements.filter(counts), ({ base }) => base);
  // Both days belong to the period. The dates are compared as text, which works because they start
  // with the year.
  const within = (type: string) =>
    total(
      ({ entry }) =>
        entry.referenceType === type && entry.entryDate >= from && entry.entryDate <= to,
    );
  // Withdrawals lower the capital, so their sum of −70 is shown as 70. The closing balance is
  // counted from the movements and not from the other columns. Its test also takes in all that
  // came before the period, so if the period ends before it starts, the closing balance equals the
  // opening one.
  return {
    shareholderName: name,
    openingBalance: total(({ entry }) => entry.entryDate < from),
    contributions: within('SHAREHOLDER_CONTRIBUTION'),
    profitShare: within('PERIOD_CLOSE'),
    retainedEarningsAllocation: within('SHAREHOLDER_RETAINED_EARNINGS_ALLOCATION'),
    withdrawals: exact(-within('SHAREHOLDER_WITHDRAWAL')),
    closingBalance: total(({ entry }) => entry.entryDate < from || entry.entryDate <= to),
  };
}

export function equityStatement(data: StoreData, from: string, to: string): EquityStatement {
  const rows = data.partners.map((partner) => rowOf(data, partner, from, to));
  // Adds up the finished rows, so the last line agrees with the lines above it.
  const total = (name: keyof EquityAmounts) => sum(rows, (row) => row[name]);
  return {
    rows,
    total: {
      openingBalance: total('openingBalance'),
      contributions: total('contributions'),
      profitShare: total('profitShare'),
      retainedEarningsAllocation: total('retainedEarningsAllocation'),
      withdrawals: total('withdrawals'),
      closingBalance: total('closingBalance'),
    },
  };
}

const statementFor = (data: StoreData, query: Query): EquityStatement =>
  equityStatement(data, ...wholeDays(query));

/** Both files hold the same table; where nothing was allocated, it does without that column. */
function table(data: StoreData, query: Query, language: Language) {
  const { rows, total } = statementFor(data, query);
  // Judged by the total over all partners, so the column is there for every row or for none.
  const columns = amounts.filter(
    (name) => name !== 'retainedEarningsAllocation' || total[name] !== 0,
  );
  // Made from the filtered columns, so each title stands above its own amounts.
  const titles = columns.map((name) => coreTexts[name][language]);
  return {
    titles: [coreTexts.shareholderName[language], ...titles],
    columns,
    rows: [...rows, { shareholderName: coreTexts.total[language], ...total }],
  };
}

function spreadsheet(data: StoreData, query: Query): Download {
  const { titles, columns, rows } = table(data, query, 'en');
  // The name goes first, as in the titles. The amounts remain plain numbers in base, without
  // formatting, so a spreadsheet can calculate with them.
  const cells = rows.map((row) => [row.shareholderName, ...columns.map((name) => row[name])]);
  return writeSheet('partner-equity-statement.xlsx', titles, cells);
}

async function page(data: StoreData, query: Query): Promise<Download> {
  const language = query.choice('lang', ['en'], 'ar');
  const { titles, columns, rows } = table(data, query, language);
  // Without a currency in the query the page shows the base currency.
  const currency = query.currency('currency') ?? baseCurrency(data);
  const money = denomination(data, currency, query.num('rate'));
  // Digits and separators are English in both languages: 1234.5 becomes 1,234.50.
  const amount = (base: number) =>
    fromBase(data, base, money).toLocaleString('en', {
      minimumFractionDigits: 2,
      maximumFractionDigits: 2,
    });
  // The fonts take a moment to load, and most stores never draw a page.
  const { writePdf } = await import('../../files/pdf.ts');
  // The line with the shop's name is dropped when it is empty, and a day missing from the query
  // leaves its side of the dash blank.
  const file = writePdf({
    title: accountingTexts.statementOfPartnersEquity[language],
    lines: [
      data.setup.appName ?? '',
      `${query.day('from') ?? ''} – ${query.day('to') ?? ''} · ${currency}`,
    ].filter((line) => line),
    columns: titles,
    rows: rows.map((row) => [row.shareholderName, ...columns.map((name) => amount(row[name]))]),
    isRightToLeft: language === 'ar',
  });
  return new Download('partner-equity-statement.pdf', 'application/pdf', file);
}

/**
 * Balances here cover all movements up to now, without a period. Partners who are no longer active
 * are listed too, marked by their flag.
 */
const summary = (data: StoreData): ShareholderDashboardSummary => ({
  partners: data.partners.map((partner) => ({
    shareholderId: partner.id,
    shareholderName: partner.name,
    ownershipPercentage: partner.ownershipPercentage,
    capitalAccountBalance: sum(capitalMovements(data, partner.id), ({ base }) => base),
    active: partner.active,
  })),
});

/**
 * Shared by all routes below. The const keeps the type at exactly 'ADMIN', where it would
 * otherwise widen to string.
 */
const needs = { needs: ['ADMIN' as const] };

export const equityRoutes = [
  route('GET', '/accounting/shareholders/dashboard-summary', needs, ({ data }) => summary(data)),
  route('GET', '/accounting/shareholders/equity-statement', needs, ({ data }, { query }) =>
    statementFor(data, query),
  ),
  route(
    'GET',
    '/accounting/shareholders/equity-statement/export-excel',
    needs,
    ({ data }, { query }) => spreadsheet(data, query),
  ),
  route(
    'GET',
    '/accounting/shareholders/equity-statement/export-pdf',
    needs,
    ({ data }, { query }) => page(data, query),
  ),
];

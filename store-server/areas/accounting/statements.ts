/*
 * Derives the chart of accounts, trial balance, profit and loss, and balance sheet from the
 * turnover in the ledger; nothing is stored here. In the ledger debits are above 0 and credits
 * below, and onOwnSide turns a sum to the side on which its type of account is read. The chart and
 * the balance sheet add up everything to a day, while the trial balance and the profit and loss
 * cover the span they are given. isEven decides whether totals agree, here and in the revaluation.
 */
import type {
  BalanceSheet,
  BalanceSheetLine,
  ChartOfAccounts,
  LedgerAccount,
  ProfitAndLoss,
  ProfitAndLossLine,
  TrialBalance,
} from '../../../src/app/core/records/accounting';
import { exact, sum } from '../../money.ts';
import { today, type Shop } from '../../shop.ts';
import type { StoreData } from '../../state.ts';
import { days, Span } from '../../table.ts';
import {
  accounts,
  accountWith,
  isOfResult,
  onOwnSide,
  openResult,
  parentOf,
  resultIn,
  turnoverIn,
  type Account,
} from './chart.ts';

/** Many small roundings may add up; a cent is a mistake. */
export const isEven = (difference: number): boolean => Math.abs(difference) < 0.01;

export function chartOfAccounts(shop: Shop): ChartOfAccounts {
  const { data } = shop;
  const asOf = today(shop);
  const turnover = turnoverIn(data, days(null, asOf));
  const balanceOf = ({ code, type }: Account): number => {
    // An account shows its own turnover together with that of the accounts directly below it.
    const below = accounts.filter((each) => parentOf(each.code) === code).map((each) => each.code);
    return onOwnSide(type, turnover.of(code, ...below));
  };
  return {
    asOf,
    accounts: accounts.flatMap((account) => [
      {
        ...account,
        parentCode: parentOf(account.code),
        balance: balanceOf(account),
        synthetic: false,
        system: true,
      },
      ...partsOf(data, account, asOf),
    ]),
  };
}

/** The partners' capital and their shares in earlier earnings, each as an account of its own. */
function partsOf(data: StoreData, { code, type }: Account, asOf: string): LedgerAccount[] {
  // These two accounts alone are split by partner. The parts repeat what their account already
  // holds, so they are marked synthetic and must not be added to it.
  if (code !== '3150' && code !== '3200') return [];
  const wanted = { accountCode: code, entryDate: days(null, asOf) };
  const shares = data.ledger.totals('shareholderId', 'turnover', wanted);
  // Partner 7 gets the code 3150-7 under the capital account. A missing share counts as 0.
  const part = (id: number, nameEn: string, nameAr: string, turnover = 0): LedgerAccount => ({
    code: `${code}-${id}`,
    nameEn,
    nameAr,
    type,
    parentCode: code,
    balance: onOwnSide(type, turnover),
    synthetic: true,
    system: false,
  });
  // Under 3150 every partner is listed, even without capital; under 3200 just those with an entry
  // there.
  const partners = data.partners
    .filter(({ id }) => code === '3150' || shares.has(id))
    .map(({ id, name }) => part(id, name, name, shares.get(id)));
  if (code === '3150') return partners;
  // What belongs to no partner stands under null.
  const unallocated = shares.get(null!);
  // The part numbered 0 is listed even when it is empty.
  return [part(0, 'Unallocated', 'غير موزعة', unallocated), ...partners];
}

export function trialBalance(data: StoreData, entryDate: Span): TrialBalance {
  // Adds up one side per account. Taking both sides in one sum would leave the net and lose the
  // two totals.
  const side = (turnover: Span) =>
    data.ledger.totals('accountCode', 'turnover', { entryDate, turnover });
  // Each line of an entry has one side alone.
  const [debits, credits] = [side(new Span(0, null)), side(new Span(null, 0))];
  // Accounts without an entry in the span are left out; those whose sides cancel out remain.
  const lines = accounts
    .filter(({ code }) => debits.has(code) || credits.has(code))
    .map(({ type: accountType, ...account }) => {
      const totalDebit = debits.get(account.code) ?? 0;
      // Credits come out of the ledger below 0 and are shown as positive amounts. Debits of 100
      // and credits of 30 give a net balance of 70, and a net credit stays negative.
      const totalCredit = Math.abs(credits.get(account.code) ?? 0);
      const netBalance = exact(totalDebit - totalCredit);
      return { ...account, accountType, totalDebit, totalCredit, netBalance };
    });
  const totalDebit = sum(lines, (line) => line.totalDebit);
  const totalCredit = sum(lines, (line) => line.totalCredit);
  return { lines, totalDebit, totalCredit, balanced: isEven(totalDebit - totalCredit) };
}

/**
 * The totals and the net income add up the codes of these two lists. A new expense account must be
 * entered in one of them, or the profit and loss would leave it out while the balance sheet counts
 * it by its type.
 */
const operatingExpenses = ['5200', '5250', '5400', '5450', '5500'];
const otherExpenses = ['5300', '5350', '5600'];

export function profitAndLoss(data: StoreData, entryDate: Span): ProfitAndLoss {
  const result = resultIn(data, entryDate);
  // Dropping lines of 0 shortens the list without touching the totals, which are summed from the
  // codes themselves.
  const linesOf = (codes: string[]): ProfitAndLossLine[] =>
    codes
      .map((code) => {
        const { nameEn, nameAr } = accountWith(code);
        return { code, nameEn, nameAr, amount: result.of(code) };
      })
      .filter(({ amount }) => amount !== 0);
  const grossRevenue = onOwnSide('REVENUE', result.of('4100'));
  // Discounts and returns are debits against the sales. With -1000, 50 and 100 the sum is -850,
  // shown as a net revenue of 850.
  const netRevenue = onOwnSide('REVENUE', result.of('4100', '4150', '4200'));
  const cogs = result.of('5100');
  // Continuing with 850: goods for 500 leave 350, operating expenses of 200 leave 150, and other
  // expenses of 30 leave a net income of 120.
  const grossProfit = exact(netRevenue - cogs);
  const totalOperatingExpenses = result.of(...operatingExpenses);
  const operatingIncome = exact(grossProfit - totalOperatingExpenses);
  const totalOtherExpenses = result.of(...otherExpenses);
  // The margin is null without net revenue, as there is nothing to divide by; 350 of 850 is about
  // 41.18 percent.
  return {
    grossRevenue,
    salesDiscounts: result.of('4150'),
    salesReturns: result.of('4200'),
    netRevenue,
    cogs,
    grossProfit,
    grossMarginPct: netRevenue === 0 ? null : exact((grossProfit / netRevenue) * 100),
    operatingExpenseLines: linesOf(operatingExpenses),
    totalOperatingExpenses,
    operatingIncome,
    otherLines: linesOf(otherExpenses),
    totalOtherExpenses,
    netIncome: exact(operatingIncome - totalOtherExpenses),
  };
}

export function balanceSheet(data: StoreData, asOf: string): BalanceSheet {
  // Balances carry over from year to year, so the span has no beginning.
  const turnover = turnoverIn(data, days(null, asOf));
  const linesOf = (type: Account['type']): BalanceSheetLine[] =>
    accounts
      .filter((account) => account.type === type && turnover.has(account.code))
      .map(({ code, nameEn, nameAr }) => {
        const balance = onOwnSide(type, turnover.of(code));
        return { code, nameEn, nameAr, balance, computed: false };
      });
  // What the closed years earned stands in 3200 by now; this is the rest.
  const open = turnover.of(...accounts.filter(isOfResult).map(({ code }) => code));
  // Revenue of -1000 and expenses of 700 leave -300, a credit shown as 300 of equity. Without this
  // line the sheet would be out of balance by the result that is still open.
  const result: BalanceSheetLine = {
    code: openResult,
    nameEn: 'Result not closed yet',
    nameAr: 'النتيجة غير المغلقة',
    balance: onOwnSide('EQUITY', open),
    computed: true,
  };
  const assets = linesOf('ASSET');
  const liabilities = linesOf('LIABILITY');
  // The computed line is sorted in by its code, so it stands among the booked equity accounts.
  const equity = [...linesOf('EQUITY'), result].sort((a, b) => (a.code < b.code ? -1 : 1));
  const total = (lines: BalanceSheetLine[]) => sum(lines, ({ balance }) => balance);
  const [totalAssets, totalLiabilities, totalEquity] = [assets, liabilities, equity].map(total);
  // Assets of 500 balance with liabilities of 200 and equity of 300; a difference below a cent is
  // accepted as rounding.
  return {
    assets,
    liabilities,
    equity,
    totalAssets: totalAssets!,
    totalLiabilities: totalLiabilities!,
    totalEquity: totalEquity!,
    balanced: isEven(totalAssets! - totalLiabilities! - totalEquity!),
  };
}

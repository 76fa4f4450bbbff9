import type { TextKey } from '../../../core/i18n/dictionary';
import { roundTo } from '../../../core/numbers/numbers';
import type { MonthRevenue, ReportSummary } from '../../../core/records/reports';
import type { CurrencyCode, Day } from '../../../core/records/values';

/** What a report was asked for: days, both included, and how amounts are shown. */
export interface ReportAsked {
  from: Day;
  to: Day;
  currency: CurrencyCode;
  /** Pounds per dollar. */
  rate: number;
}

export interface ShownReport extends ReportAsked {
  figures: ReportSummary;
}

/** Place of a bar on the way from revenue to profit, in percent of the revenue. */
export interface Step {
  from: number;
  size: number;
}

/** One figure of the report, with what it means. */
export interface Figure {
  /** Its class. */
  kind: string;
  label: TextKey;
  hint: TextKey;
  amount: number;
  note?: TextKey;
  tone?: 'up' | 'down' | 'care' | '';
  /** How it enters the profit. */
  sign?: '−' | '=' | '±';
  step?: Step | null;
}

/** A missing figure counts as 0. */
type Amount = number | null | undefined;
const isThere = (amount: Amount): boolean => (amount ?? 0) > 0;

/** Stock found less stock lost; below 0 a loss. */
export const inventoryAdjustmentsNet = (report: ReportSummary): number =>
  roundTo((report.totalInventoryGain ?? 0) - (report.totalWastageCost ?? 0), 6);

/** The way from revenue to what was earned. */
export function earnedFigures(report: ReportSummary): Figure[] {
  const { totalRevenue, totalCost, grossProfit, operatingExpenses } = report;
  const adjustments = inventoryAdjustmentsNet(report);
  const afterExpenses = grossProfit - Math.max(operatingExpenses, 0);
  const step = (from: number, to: number) => stepBetween(totalRevenue, from, to);
  const figures: (Figure | false)[] = [
    {
      kind: 'kpi-revenue',
      label: 'totalRevenue',
      hint: 'totalRevenueTooltip',
      note: 'totalRevenueNote',
      amount: totalRevenue,
      step: step(0, totalRevenue),
    },
    {
      kind: 'kpi-cost',
      sign: '−',
      label: 'totalCost',
      hint: 'totalCostTooltip',
      note: 'totalCostNote',
      amount: totalCost,
      step: step(grossProfit, totalRevenue),
    },
    {
      kind: 'kpi-profit',
      sign: '=',
      label: 'grossProfit',
      hint: 'grossProfitTooltip',
      note: 'grossProfitNote',
      amount: grossProfit,
      step: step(0, grossProfit),
    },
    {
      kind: 'kpi-margin',
      label: 'profitMargin',
      hint: 'profitMarginTooltip',
      note: 'profitMarginNote',
      amount: report.profitMargin,
    },
    isThere(operatingExpenses) && {
      kind: 'kpi-expenses',
      sign: '−',
      label: 'operatingExpenses',
      hint: 'operatingExpensesTooltip',
      note: 'operatingExpensesNote',
      amount: operatingExpenses,
      tone: 'down',
      step: step(afterExpenses, grossProfit),
    },
    {
      kind: 'kpi-wastage',
      sign: '±',
      label: 'wastageCost',
      hint: 'wastageCostTooltip',
      amount: adjustments,
      tone: adjustments < 0 ? 'care' : adjustments > 0 ? 'up' : '',
      step: adjustments === 0 ? null : step(afterExpenses, afterExpenses + adjustments),
    },
  ];
  return figures.filter((figure) => figure !== false);
}

/** What does not fit between nothing and the whole revenue is cut off; without revenue there is no scale. */
function stepBetween(revenue: number, start: number, end: number): Step | null {
  if (!(revenue > 0)) return null;
  const share = (amount: number) => Math.min(Math.max((100 * amount) / revenue, 0), 100);
  const [from, to] = [share(Math.min(start, end)), share(Math.max(start, end))];
  return { from, size: to - from };
}

/** What else moved the cash. */
export function movedFigures(report: ReportSummary): Figure[] {
  const figures: (Figure & { isShown: boolean })[] = [
    {
      kind: 'kpi-withdrawals',
      label: 'personalWithdrawals',
      hint: 'personalWithdrawalsTooltip',
      note: 'personalWithdrawalsNote',
      amount: report.personalWithdrawals,
      tone: 'care',
      isShown: isThere(report.personalWithdrawals),
    },
    {
      kind: 'kpi-purchases',
      label: 'totalPurchases',
      hint: 'totalPurchasesTooltip',
      amount: report.totalPurchasesAmount,
      isShown: isThere(report.totalPurchasesAmount),
    },
    {
      kind: 'kpi-cash-collected',
      label: 'cashCollected',
      hint: 'cashCollectedTooltip',
      note: 'cashCollectedNote',
      amount: report.cashCollected ?? 0,
      tone: (report.cashCollected ?? 0) < 0 ? 'down' : 'up',
      isShown: report.cashCollected !== null,
    },
    {
      kind: 'kpi-cash-deposits',
      label: 'cashDeposits',
      hint: 'cashDepositsTooltip',
      note: 'cashDepositsNote',
      amount: report.totalGeneralDeposits ?? 0,
      isShown: isThere(report.totalGeneralDeposits),
    },
    {
      kind: 'kpi-settlement-discount',
      label: 'settlementDiscountsKpi',
      hint: 'settlementDiscountsTooltip',
      note: 'settlementDiscountsNote',
      amount: report.totalSettlementDiscounts ?? 0,
      isShown: isThere(report.totalSettlementDiscounts),
    },
  ];
  return figures.filter(({ isShown }) => isShown);
}

/** Who owes whom today, in the base currency. */
export function owedFigures(report: ReportSummary): Figure[] {
  const figures: Figure[] = [
    {
      kind: 'kpi-receivables',
      label: 'accountsReceivable',
      hint: 'accountsReceivableTooltip',
      note: 'accountsReceivableSub',
      amount: report.outstandingClientDebt ?? 0,
      tone: 'up',
    },
    {
      kind: 'kpi-payables',
      label: 'accountsPayable',
      hint: 'accountsPayableTooltip',
      note: 'accountsPayableSub',
      amount: report.outstandingSupplierDebt ?? 0,
      tone: 'down',
    },
    {
      kind: 'kpi-supplier-advances',
      label: 'supplierAdvances',
      hint: 'supplierAdvancesTooltip',
      note: 'supplierAdvancesSub',
      amount: report.supplierAdvances ?? 0,
      tone: 'up',
    },
    {
      kind: 'kpi-client-credit',
      label: 'clientCreditBalances',
      hint: 'clientCreditBalancesTooltip',
      note: 'clientCreditBalancesSub',
      amount: report.clientCreditBalances ?? 0,
      tone: 'down',
    },
  ];
  return figures.filter(({ amount }) => amount > 0);
}

/** "Gross Profit − Operating Expenses": what the net income of this period is made of. */
export function netIncomeFormula(report: ReportSummary, say: (key: TextKey) => string): string {
  const terms: [isPart: boolean, sign: string, key: TextKey][] = [
    [isThere(report.operatingExpenses), '−', 'operatingExpenses'],
    [isThere(report.totalWastageCost), '−', 'wastageCost'],
    [isThere(report.totalInventoryGain), '+', 'inventoryGainCost'],
    [!!report.fxGainLoss, '±', 'fxGainLossShort'],
  ];
  const parts = terms.filter(([isPart]) => isPart).map(([, sign, key]) => `${sign} ${say(key)}`);
  return [say('grossProfit'), ...parts].join(' ');
}

/** All that the business is worth, in the base currency; null while the safe's balance is unknown. */
export function totalBusinessValue(report: ReportSummary, safe: number | null): number | null {
  if (safe === null) return null;
  return (
    safe +
    (report.outstandingClientDebt ?? 0) -
    (report.outstandingSupplierDebt ?? 0) +
    (report.supplierAdvances ?? 0) -
    (report.clientCreditBalances ?? 0) +
    (report.inventoryCostValue ?? 0) +
    (report.fixedAssetsNetBookValue ?? 0)
  );
}

/** Percent of the track: the largest amount fills it, unless all lie below 1. */
export function barWidth(amount: number, all: readonly number[], least = 2): number {
  const scale = all.reduce((largest, each) => Math.max(largest, each), 1);
  return Math.max((100 * amount) / scale, least);
}

const MONTH_NAMES = 'Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec'.split(' ');

export const formatMonthLabel = ({ month, year }: MonthRevenue): string =>
  `${MONTH_NAMES[month - 1] ?? month} ${year}`;

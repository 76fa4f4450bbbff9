import type { AccountType } from '../../../src/app/core/records/accounting';
import { exact } from '../../money.ts';
import type { StoreData } from '../../state.ts';
import { days, type Span } from '../../table.ts';

export interface Account {
  code: string;
  nameEn: string;
  nameAr: string;
  type: AccountType;
}

const account = (code: string, type: AccountType, nameEn: string, nameAr: string): Account => ({
  code,
  nameEn,
  nameAr,
  type,
});

/** The same for every shop. The thousands only sum up the accounts below them. */
export const accounts: readonly Account[] = [
  account('1000', 'ASSET', 'Assets', 'الأصول'),
  account('1100', 'ASSET', 'Cash', 'النقد'),
  account('1200', 'ASSET', 'Accounts Receivable', 'ذمم العملاء'),
  account('1300', 'ASSET', 'Inventory', 'المخزون'),
  account('1500', 'ASSET', 'Fixed Assets', 'الأصول الثابتة'),
  account('1550', 'ASSET', 'Accumulated Depreciation', 'مجمع الاهتلاك'),
  account('2000', 'LIABILITY', 'Liabilities', 'الالتزامات'),
  account('2100', 'LIABILITY', 'Accounts Payable', 'ذمم الموردين'),
  account('3000', 'EQUITY', 'Equity', 'حقوق الملكية'),
  account('3100', 'EQUITY', 'Owner Withdrawals', 'المسحوبات الشخصية'),
  account('3150', 'EQUITY', 'Shareholder Capital', 'رأس مال الشركاء'),
  account('3200', 'EQUITY', 'Retained Earnings', 'الأرباح المحتجزة'),
  account('3300', 'EQUITY', 'Opening Balances', 'الأرصدة الافتتاحية'),
  account('4000', 'REVENUE', 'Revenue', 'الإيرادات'),
  account('4100', 'REVENUE', 'Gross Sales', 'إجمالي المبيعات'),
  account('4150', 'CONTRA_REVENUE', 'Sales Discounts', 'حسومات المبيعات'),
  account('4200', 'CONTRA_REVENUE', 'Sales Returns', 'مرتجعات المبيعات'),
  account('5000', 'EXPENSE', 'Expenses', 'المصاريف'),
  account('5100', 'EXPENSE', 'Cost of Goods Sold', 'تكلفة البضاعة المباعة'),
  account('5200', 'EXPENSE', 'Operating Expenses', 'المصاريف التشغيلية'),
  account('5250', 'EXPENSE', 'Stock Losses and Gains', 'فروقات المخزون'),
  account('5300', 'EXPENSE', 'FX Revaluation', 'إعادة تقييم العملات'),
  account('5350', 'EXPENSE', 'Realised FX Gain/Loss', 'فروقات الصرف المحققة'),
  account('5400', 'EXPENSE', 'Bad Debt Expense', 'الديون المعدومة'),
  account('5450', 'EXPENSE', 'Account Adjustments', 'تسويات الحسابات'),
  account('5500', 'EXPENSE', 'Depreciation', 'الاهتلاك'),
  account('5600', 'EXPENSE', 'Result of Disposals', 'نتيجة بيع الأصول'),
];

const byCode = new Map(accounts.map((each) => [each.code, each]));

export const accountWith = (code: string): Account => byCode.get(code)!;

/** Null for the thousands themselves. */
export const parentOf = (code: string): string | null =>
  code.endsWith('000') ? null : `${code[0]}000`;

/** Stands in the balance sheet for what the accounts of the result come to. */
export const openResult = '3299';

/** Accounts that count what was earned and spent; closing a year brings them back to 0. */
export const isOfResult = ({ type }: Account): boolean =>
  type === 'REVENUE' || type === 'CONTRA_REVENUE' || type === 'EXPENSE';

/** An amount of debits less credits, above 0 on the side where accounts of this type usually stand. */
export function onOwnSide(type: AccountType, turnover: number): number {
  const isDebit = type === 'ASSET' || type === 'EXPENSE' || type === 'CONTRA_REVENUE';
  // There is no −0.
  return isDebit || turnover === 0 ? turnover : -turnover;
}

/** Debits less credits by account; 0 where nothing moved. */
export class Turnover {
  private readonly sums: Map<string, number>;

  constructor(sums: Map<string, number>) {
    this.sums = sums;
  }

  /** Of one account, or of several together. */
  of(...codes: string[]): number {
    return exact(codes.reduce((total, code) => total + (this.sums.get(code) ?? 0), 0));
  }

  has(code: string): boolean {
    return this.sums.has(code);
  }
}

export const turnoverIn = (data: StoreData, entryDate: Span): Turnover =>
  new Turnover(data.ledger.totals('accountCode', 'turnover', { entryDate }));

/** What was earned and spent, also in a year that has been closed: that moved the result, but made none. */
export function resultIn(data: StoreData, entryDate = days()): Turnover {
  const all = data.ledger.totals('accountCode', 'turnover', { entryDate });
  const closing = { entryDate, referenceType: 'PERIOD_CLOSE' };
  for (const [code, moved] of data.ledger.totals('accountCode', 'turnover', closing)) {
    all.set(code, exact(all.get(code)! - moved));
  }
  return new Turnover(all);
}

/*
 * Turns a finished report summary into a PDF to download, in Arabic or English. The figures are
 * taken as they are, apart from one subtraction for stock lost and found; the work here is
 * wording, number format and layout. Labels come from the merged texts of the app, and small
 * helpers build rows of up to three cells, which writePdf receives as one long table. Sections for
 * products, categories and expenses follow the fixed figures and vanish when they have no lines.
 */
import { accountingTexts } from '../../../src/app/core/i18n/accounting-texts.ts';
import { cashBookTexts } from '../../../src/app/core/i18n/cash-book-texts.ts';
import { catalogueTexts } from '../../../src/app/core/i18n/catalogue-texts.ts';
import { coreTexts } from '../../../src/app/core/i18n/core-texts.ts';
import { posTexts } from '../../../src/app/core/i18n/pos-texts.ts';
import { purchasingTexts } from '../../../src/app/core/i18n/purchasing-texts.ts';
import type { ReportSummary } from '../../../src/app/core/records/reports';
import type { CurrencyCode } from '../../../src/app/core/records/values';
import { writePdf } from '../../files/pdf.ts';
import { inLanguage } from '../../general-sale.ts';
import { Download } from '../../routes.ts';

/**
 * One table for all labels. Where two sources share a key, the one spread later wins.
 */
const texts = {
  ...accountingTexts,
  ...cashBookTexts,
  ...catalogueTexts,
  ...coreTexts,
  ...posTexts,
  ...purchasingTexts,
};
type Text = keyof typeof texts;

/**
 * The currency is printed in the line under the title and converts nothing, so the amounts in the
 * report must already be in it.
 */
interface Paper {
  from: string;
  to: string;
  currency: CurrencyCode;
  language: 'ar' | 'en';
  storeName: string | null;
}

/** The summary as a plain document for the accountant's folder. */
export function writeReport(report: ReportSummary, paper: Paper): Download {
  const { from, to, currency, language, storeName } = paper;
  const say = (key: Text) => texts[key][language];
  // For keys built from data, which the type cannot check. An expense category without a text of
  // its own is printed under its raw name.
  const inWords = (key: string, missing: string) =>
    Object.hasOwn(texts, key) ? say(key as Text) : missing;
  // A missing figure prints as 0.00, not as a gap, and 1234.5 prints as 1,234.50. The digits are
  // formatted the English way in both languages.
  const money = (value: number | null) =>
    (value ?? 0).toLocaleString('en', {
      minimumFractionDigits: 2,
      maximumFractionDigits: 2,
      // No −0.00.
      signDisplay: 'negative',
    });
  // For counts and quantities: 2.5 stays 2.5 and 1.23456 becomes 1.235, without padding zeros.
  const plain = (value: number) => value.toLocaleString('en', { maximumFractionDigits: 3 });
  // The middle cell stays empty because the sections below use it for quantities, and the amounts
  // have to line up in the third.
  const figure = (key: Text, value: number | null) => [say(key), '', money(value)];
  /** A heading with its lines; nothing without any. */
  const section = (heading: string[], lines: string[][]) =>
    lines.length > 0 ? [[''], heading, ...lines] : [];

  // Rows with one empty cell are gaps between groups. Stock found less stock lost makes one
  // figure: 3 found and 10 lost print as -7.00, so a loss is negative like a loss on exchange
  // rates. Missing lists are read as empty, and the heading of the expenses carries their total.
  const file = writePdf({
    title: storeName ?? say('financialReports'),
    lines: [`${say('financialReports')} · ${from} – ${to} · ${currency}`],
    columns: [''],
    rows: [
      figure('totalRevenue', report.totalRevenue),
      figure('totalCost', report.totalCost),
      figure('grossProfit', report.grossProfit),
      [say('profitMargin'), '', `${report.profitMargin}%`],
      figure('operatingExpenses', report.operatingExpenses),
      figure('wastageCost', (report.totalInventoryGain ?? 0) - (report.totalWastageCost ?? 0)),
      figure('fxGainLoss', report.fxGainLoss),
      figure('netProfit', report.netProfit),
      [''],
      figure('personalWithdrawals', report.personalWithdrawals),
      figure('totalPurchases', report.totalPurchasesAmount),
      figure('cashCollected', report.cashCollected),
      figure('vaultBalance', report.vaultBalance),
      [''],
      [say('salesCount'), '', plain(report.salesCount)],
      [say('returnsCount'), '', plain(report.returnsCount)],
      [say('cancelledCount'), '', plain(report.cancelledCount)],
      [say('itemsSold'), '', plain(report.itemsSold)],
      figure('avgOrderValue', report.averageOrderValue),
      ...section(
        [say('topSellingProducts'), say('qtySold'), say('revenue')],
        (report.topProducts ?? []).map(({ productName, quantitySold, revenue }) => [
          inLanguage(productName, language),
          plain(quantitySold),
          money(revenue),
        ]),
      ),
      ...section(
        [say('revenueByCategory'), say('qtySold'), say('revenue')],
        (report.categoryBreakdown ?? []).map(({ categoryId, ...category }) => [
          categoryId === null ? say('uncategorized') : category.categoryName,
          plain(category.quantitySold),
          money(category.revenue),
        ]),
      ),
      ...section(
        [say('expensesBreakdown'), '', money(report.totalExpenses)],
        (report.expensesBreakdown ?? []).map(({ category, totalAmount, count }) => [
          inWords(`expenseCat${category}`, category),
          plain(count),
          money(totalAmount),
        ]),
      ),
    ],
    isRightToLeft: language === 'ar',
  });
  // The days go into the name as given: 2026-01-01 and 2026-01-31 make
  // report_2026-01-01_to_2026-01-31.pdf.
  return new Download(`report_${from}_to_${to}.pdf`, 'application/pdf', file);
}

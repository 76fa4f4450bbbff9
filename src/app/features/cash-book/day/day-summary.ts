/*
 * Turns the day into the data for its printed summary. `simple` gives the date, the lines of money
 * in and out and the net of the drawer; `detailed` takes all of that and adds expenses, balance
 * refunds and sales by product. Figures come partly from the drawer's rows and partly from the
 * filtered lists. Nothing is kept or waited for: each call reads what the day holds at that
 * moment.
 */
import type { TextKey } from '../../../core/i18n/dictionary';
import type { TranslationService } from '../../../core/i18n/translation.service';
import type { CurrencyService } from '../../../core/money/currency.service';
import type { CashDrawerRow } from '../../../core/records/cash';
import type { CurrencyCode } from '../../../core/records/values';
import type {
  CashBookDetailedSummary,
  CashBookSummary,
  CashFlowLine,
  CurrencyTotal,
} from '../../../printing/cash-book-summary';
import type { CashBookDay } from './cash-book-day';
import {
  cashRefundSignedAmount,
  cashRefundTotals,
  documentTotals,
  expensesTotals,
  paymentsTotals,
} from './day-totals';
import { salesByProductGrouped } from './sales-by-product';

/** The day on paper, as the page shows it at this moment. */
export class DaySummary {
  constructor(
    private readonly day: CashBookDay,
    private readonly money: CurrencyService,
    private readonly texts: TranslationService,
  ) {}

  /**
   * Read on each use, so a changed base currency counts from the next call on.
   */
  private get base(): CurrencyCode {
    return this.money.getBaseCurrency();
  }

  /**
   * The net is the drawer's own figure, not the sum of the lines printed above it.
   */
  simple(): CashBookSummary {
    const { day } = this;
    return {
      date: day.selectedDate(),
      ...this.cashInOut(),
      netByCurrency: day.cashDrawer
        .rows()
        .map(({ currencyMode, net }) => ({ currency: currencyMode, total: net })),
    };
  }

  detailed(): CashBookDetailedSummary {
    const { day, base } = this;
    // The printed list needs this filter itself, as `expensesTotals` leaves cancelled expenses out
    // of the sums only.
    const expenses = day.filteredExpenses().filter(({ status }) => status !== 'CANCELLED');
    return {
      ...this.simple(),
      expenses: expenses.map(({ category, notes, amount, currencyMode }) => ({
        category,
        notes,
        amount,
        currencyMode: currencyMode ?? base,
      })),
      expensesTotals: expensesTotals(expenses, base),
      balanceRefunds: day.cashRefunds.rows().map((refund) => ({
        party: this.texts.instant(refund.party === 'CLIENT' ? 'client' : 'supplier'),
        partyName: refund.partyName || '—',
        notes: refund.note || undefined,
        amount: cashRefundSignedAmount(refund),
        currencyMode: refund.currencyMode ?? base,
      })),
      balanceRefundsTotals: cashRefundTotals(day.cashRefunds.rows(), base),
      salesByProduct: salesByProductGrouped(this.money, day.filteredSales(), day.sales.rows()),
    };
  }

  /** What came in and went out, by kind: from the drawer, or from the lists that know who it was. */
  private cashInOut(): { cashIn: CashFlowLine[]; cashOut: CashFlowLine[] } {
    const { day, base } = this;
    const payments = day.filteredPayments();
    const say = (key: TextKey) => this.texts.instant(key);
    const refundsOf = (party: TextKey) => `${say('drawerBalanceRefunds')} (${say(party)})`;
    // Sales are netted for each currency, so they appear on one side only. With 20 collected and
    // 50 refunded the result is -30: `cashIn` drops it, and `cashOut` turns the sign and shows 30.
    const fromSales = ({ collected = 0, refunded = 0 }: Partial<CashDrawerRow>) =>
      collected - refunded;
    return {
      cashIn: [
        ...this.drawer(say('cashBookCashFromSales'), fromSales),
        ...typed(say('paymentsIn'), paymentsTotals(payments, 'IN', base)),
        ...this.drawer(say('drawerDeposits'), (row) => row.deposits),
        ...this.drawer(say('drawerExchange'), (row) => row.exchangeIn),
        ...this.drawer(refundsOf('supplier'), (row) => row.supplierCashRefunds),
      ],
      cashOut: [
        ...this.drawer(say('refunded'), (row) => -fromSales(row)),
        ...typed(say('paymentsOut'), paymentsTotals(payments, 'OUT', base)),
        ...this.drawer(say('drawerWithdrawals'), (row) => row.withdrawals),
        ...typed(say('purchases'), this.paidForPurchases()),
        ...typed(say('cashBookExpensesSection'), expensesTotals(day.filteredExpenses(), base)),
        ...this.drawer(say('fixedAssetsTitle'), (row) => row.assetsBought),
        ...this.drawer(say('drawerExchange'), (row) => row.exchangeOut),
        ...this.drawer(refundsOf('client'), (row) => row.clientCashRefunds),
      ],
    };
  }

  /**
   * Below 0 when goods only went back. What is still owed for goods has not left the drawer; of a
   * chosen user only the invoices are known.
   */
  private paidForPurchases(): CurrencyTotal[] {
    const { day, base } = this;
    // For a chosen user the invoices count in full, paid or not, because the drawer's figure is
    // not used here.
    if (day.selectedUsername()) {
      const all = day.purchases.rows();
      return documentTotals(day.filteredPurchases(), all, 'originalPurchaseId', base);
    }
    // Only a missing or zero figure is dropped. Going through `drawer` instead would lose the
    // figures below 0.
    return day.cashDrawer
      .rows()
      .filter(({ purchases }) => purchases)
      .map(({ currencyMode, purchases }) => ({ currency: currencyMode, total: purchases }));
  }

  /**
   * One line for each currency whose figure is above 0; a missing figure counts as 0 and gives no
   * line.
   */
  private drawer(
    label: string,
    figure: (row: CashDrawerRow) => number | undefined,
  ): CashFlowLine[] {
    const rows = this.day.cashDrawer.rows();
    const totals = rows.map((row) => ({ currency: row.currencyMode, total: figure(row) ?? 0 }));
    return typed(
      label,
      totals.filter(({ total }) => total > 0),
    );
  }
}

/**
 * Puts the same label on each total, so a kind with two currencies becomes two lines and one
 * without totals none.
 */
const typed = (type: string, totals: CurrencyTotal[]): CashFlowLine[] =>
  totals.map((total) => ({ type, ...total }));

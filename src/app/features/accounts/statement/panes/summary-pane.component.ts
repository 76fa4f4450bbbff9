/*
 * Turns the summary, position and header of a statement into the lines, notes and flags of the
 * summary tab. Each value is a computed over the statement input, so they need no order of calls
 * and follow a new statement by themselves. Whether the open invoices differ from the balance is
 * judged through amountSign of the base pane, so a difference too small to be shown is treated as
 * none.
 */
import { Component, computed } from '@angular/core';

import type { TextKey } from '../../../../core/i18n/dictionary';
import { fillText } from '../../../../core/i18n/fill-text';
import { roundTo } from '../../../../core/numbers/numbers';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { StatementPane } from './statement-pane';
import { whyTerms } from './why-terms';

/** Two sums: what the period did to the balance, and what today's balance is made of. */
@Component({
  selector: 'app-statement-summary',
  imports: [AmountComponent, BannerComponent],
  templateUrl: './summary-pane.component.html',
  styleUrl: './summary-pane.component.css',
})
export class SummaryPaneComponent extends StatementPane {
  protected readonly prior = computed<TextKey>(() =>
    this.isSupplier() ? 'stmtPriorBalance' : 'stmtPriorDebt',
  );
  /**
   * The sign is only text beside the amount: returns and payments come as they are in the summary,
   * 60 for 60 paid, and are not negated here.
   */
  protected readonly changes = computed<{ sign: string; label: TextKey; amount: number }[]>(() => {
    const { summary } = this.statement();
    const isSupplier = this.isSupplier();
    return [
      {
        sign: '+',
        label: isSupplier ? 'stmtPeriodPurchases' : 'stmtPeriodInvoices',
        amount: summary.periodCharges,
      },
      { sign: '−', label: 'stmtPeriodReturns', amount: summary.periodReturns },
      {
        sign: '−',
        label: isSupplier ? 'stmtPeriodPaymentsSupplier' : 'stmtPeriodPayments',
        amount: summary.periodPayments,
      },
      { sign: '±', label: 'stmtPeriodAdjustments', amount: summary.periodAdjustments },
    ];
  });

  /**
   * Without open invoices Math.max gives -Infinity, nothing matches and the result is null; of
   * several equally old ones the first wins.
   */
  protected readonly oldest = computed(() => {
    const invoices = this.statement().openInvoices;
    const age = Math.max(...invoices.map(({ ageDays }) => ageDays));
    return invoices.find(({ ageDays }) => ageDays === age) ?? null;
  });
  protected readonly averageDays = computed(() => {
    const days = this.statement().summary.avgDaysToPay;
    return days == null ? null : roundTo(days, 1);
  });

  protected readonly asOf = computed(() =>
    fillText(this.texts.instant('stmtPositionAsOf'), {
      date: this.stmtPrint.formatDay(this.statement().position.asOfDate),
    }),
  );
  /**
   * With 95 open and a balance of 70 the difference is 25, so there is something to explain.
   */
  protected readonly whyHasDifference = computed(() => {
    const { openInvoicesRemaining, balance } = this.statement().position;
    return this.amountSign(openInvoicesRemaining - balance) !== 0;
  });
  protected readonly whyTerms = computed(() =>
    whyTerms(this.statement().position, (amount) => this.amountSign(amount)),
  );

  /**
   * Only a missing difference gives no note. The difference loses its sign before it is formatted,
   * the ledger balance does not.
   */
  protected readonly ledgerNote = computed(() => {
    const { ledgerDifference, ledgerBalance } = this.statement().header;
    if (ledgerDifference == null) return null;
    return fillText(this.texts.instant('stmtLedgerDiffNote'), {
      diff: this.currency.format(Math.abs(ledgerDifference), true),
      ledger: this.currency.format(ledgerBalance, true),
    });
  });
}

/*
 * Adds up the open invoices of a statement and explains any part of an invoice that its figures
 * leave unaccounted for. Both follow the statement held by the base class.
 */
import { Component, computed } from '@angular/core';

import { fillText } from '../../../../core/i18n/fill-text';
import type { StatementOpenInvoice } from '../../../../core/records/accounts';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { StatementPane } from './statement-pane';

const figures = ['total', 'paid', 'returned', 'remaining'] as const;

/** The invoices that are open today. */
@Component({
  selector: 'app-statement-invoices',
  imports: [AmountComponent],
  templateUrl: './invoices-pane.component.html',
  styleUrls: ['./statement-table.css', './invoices-pane.component.css'],
})
export class InvoicesPaneComponent extends StatementPane {
  protected readonly totals = computed(() => {
    const sums = { total: 0, paid: 0, returned: 0, remaining: 0 };
    for (const invoice of this.statement().openInvoices) {
      // A figure that is missing counts as zero, so it cannot turn the sum into NaN. With no
      // invoices all four sums are 0.
      for (const figure of figures) sums[figure] += invoice[figure] ?? 0;
    }
    return sums;
  });

  /** What was forgiven is neither paid nor returned. */
  protected unaccounted(invoice: StatementOpenInvoice): string | null {
    const { total, paid, returned, remaining } = invoice;
    // With a total of 100, 60 paid, 10 returned and 25 remaining, the gap is 5 and gets a note.
    // Subtraction can leave tiny traces, so amountSign decides what counts as zero.
    const gap = total - paid - returned - remaining;
    if (this.amountSign(gap) === 0) return null;
    return fillText(this.texts.instant('stmtUnaccounted'), { x: this.money(gap) });
  }
}

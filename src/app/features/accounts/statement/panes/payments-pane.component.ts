/*
 * Supplies the template of the payments table with each receipt's amount pair, the documents it
 * settled and a flag for balance-neutral ones, with wording and currency choice left to the
 * StmtPrint of the base pane.
 */
import { Component, computed } from '@angular/core';

import type { StatementPayment } from '../../../../core/records/accounts';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import type { AmountPair } from '../stmt-print';
import { StatementPane } from './statement-pane';

/** The receipts of the period. */
@Component({
  selector: 'app-statement-payments',
  imports: [AmountComponent],
  templateUrl: './payments-pane.component.html',
  styleUrls: ['./statement-table.css', './payments-pane.component.css'],
})
export class PaymentsPaneComponent extends StatementPane {
  protected readonly hasNeutral = computed(() =>
    this.statement().payments.some(({ balanceNeutral }) => balanceNeutral),
  );

  protected amount(payment: StatementPayment): AmountPair {
    return this.stmtPrint.paymentAmount(this.statement(), payment);
  }

  /**
   * A payment without labels gives an empty text; the separator is the Arabic comma whatever the
   * language.
   */
  protected against({ settledDocumentLabels }: StatementPayment): string {
    const documents = settledDocumentLabels ?? [];
    return documents.map((label) => this.stmtPrint.docRef(label, this.isSupplier())).join('، ');
  }
}

/*
 * Shows the settlement panel and below it the unpaid invoices, all read from shared services. Rows
 * take precedence over the loading and empty states, so a list on screen is not replaced by a
 * loading sign. An error is shown in addition to the rows, and its retry calls loadUnpaidInvoices.
 */
import { Component, inject } from '@angular/core';
import { CircleCheck } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { StateComponent } from '../../../../ui/state/state.component';
import { LedgerInvoices } from '../ledger-invoices';
import { FxPanelComponent } from '../parts/fx-panel.component';
import { OpenInvoicesComponent } from '../parts/open-invoices.component';

/** What is open on the account. */
@Component({
  selector: 'app-ledger-menu',
  imports: [FxPanelComponent, OpenInvoicesComponent, StateComponent],
  template: `
    <app-fx-panel />
    @let count = invoices.unpaidInvoices().length;
    <h3 class="section">
      {{ texts.instant('unpaidInvoices') }}
      @if (count > 0) {
        <span class="count count--soft">{{ count }}</span>
      }
    </h3>
    @if (invoices.invoicesError(); as error) {
      <app-state
        kind="failed"
        [heading]="error"
        [retryText]="texts.instant('tryAgain')"
        (retry)="invoices.loadUnpaidInvoices()"
      />
    }
    @if (count > 0) {
      <app-open-invoices />
    } @else if (invoices.loadingInvoices()) {
      <app-state kind="loading" [heading]="texts.instant('loading') + '...'" />
    } @else if (!invoices.invoicesError()) {
      <app-state kind="empty" [icon]="check" [heading]="texts.instant('noUnpaidInvoices')" />
    }
    @if (invoices.unpaidInvoicesTruncated()) {
      <p class="hint">{{ texts.instant('unpaidInvoicesTruncatedNote') }}</p>
    }
  `,
  styleUrl: '../ledger.css',
})
export class LedgerMenuComponent {
  protected readonly texts = inject(TranslationService);
  /**
   * With 3 rows and an error the template shows the error with its retry, then the 3 rows. With no
   * rows it shows loading, or, if neither loading nor failed, that there are none: a failed
   * request must not read as an account without debts.
   */
  protected readonly invoices = inject(LedgerInvoices);
  /**
   * The template reaches class members only, not imports.
   */
  protected readonly check = CircleCheck;
}

/*
 * Fetches a ticket's receipt and the receipt settings side by side, builds one page from both and
 * prints it in a window. Opening and printing are separate steps, so that a caller can open within
 * the click and print after a reply. Its fields inject services, so it has to be created in an
 * injection context.
 */
import { inject } from '@angular/core';
import { catchError, forkJoin, map, type Observable, of } from 'rxjs';

import { RepairTicketService } from '../../../core/data/repair-ticket.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { ReceiptSettings } from '../../../core/records/settings';
import { withPatience } from '../../../core/server/patience';
import { ReceiptSettingsService } from '../../../core/settings/receipt-settings.service';
import { openDocumentPaper, type Paper } from '../../../printing/print-window';
import { ReceiptPrintService } from '../../../printing/receipt-print.service';
import { buildReceiptHtml } from '../../../printing/repair-receipt';

/**
 * Fills in for a width that is undefined, as it is after the settings failed to load.
 */
const DEFAULT_WIDTH_MM = 80;

/** Prints what the customer takes home, from a window that was opened within the click. */
export class RepairReceipts {
  private readonly tickets = inject(RepairTicketService);
  private readonly settings = inject(ReceiptSettingsService);
  private readonly frame = inject(ReceiptPrintService);
  private readonly notifications = inject(NotificationService);
  private readonly texts = inject(TranslationService);

  /** Android tills do not print. */
  get available(): boolean {
    return this.frame.available;
  }

  /** Null on Android, and where the browser refuses a window: then nothing is printed. */
  open(): Paper | null {
    return this.available ? openDocumentPaper() : null;
  }

  printReceipt(id: number, paper = this.open()): void {
    if (!paper) return;
    // An error here would end the whole forkJoin. An empty object lets the receipt come out all
    // the same, 80 mm wide and without a logo.
    const settings: Observable<Partial<ReceiptSettings>> = withPatience(this.settings.get()).pipe(
      catchError(() => of({})),
    );
    forkJoin([withPatience(this.tickets.receipt(id)), settings])
      .pipe(
        map(
          ([ticket, { widthMm = DEFAULT_WIDTH_MM, logo }]) =>
            ticket && buildReceiptHtml(this.frame, ticket, widthMm, logo),
        ),
      )
      .subscribe({
        next: (page) => {
          // A reply without a ticket closes the window with no message; a failed request or a
          // print that returns false gives the warning.
          if (!page) paper.close();
          else if (!paper.print(page)) this.fail();
        },
        error: () => {
          paper.close();
          this.fail();
        },
      });
  }

  private fail(): void {
    this.notifications.showToast(this.texts.instant('repairPrintFailed'), 'warning');
  }
}

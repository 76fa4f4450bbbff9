/*
 * Shows a spinner toast for as long as ReceiptPrintService reports that it is busy. The pill has
 * no button and lets clicks through to what lies behind it.
 */
import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';

import { TranslationService } from '../../core/i18n/translation.service';
import { ReceiptPrintService } from '../../printing/receipt-print.service';

/** Shows that paper is on its way: documents with a logo and balances take a moment. */
@Component({
  selector: 'app-printing-pill',
  template: `
    @if (busy()) {
      <div class="toast-place">
        <div class="toast" role="status">
          <span class="spin" aria-hidden="true"></span> {{ texts.instant('preparingPrint') }}
        </div>
      </div>
    }
  `,
  styles: `
    .toast-place {
      z-index: var(--z-sheet);
    }
    .toast {
      padding-inline-end: 16px;
      pointer-events: none;
    }
  `,
})
export class PrintingPillComponent {
  /**
   * The initial value keeps this a plain boolean, false until busy$ has emitted.
   */
  protected readonly busy = toSignal(inject(ReceiptPrintService).busy$, { initialValue: false });
  protected readonly texts = inject(TranslationService);
}

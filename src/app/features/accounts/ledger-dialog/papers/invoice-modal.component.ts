import { Component, inject, input, output } from '@angular/core';
import { LucideDownload, LucidePrinter } from '@lucide/angular';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { PdfViewComponent } from '../../../../ui/pdf-view/pdf-view.component';

/** The invoice of a sale, to look at, print and keep. What is written inside stands beside it. */
@Component({
  selector: 'app-invoice-modal',
  imports: [DialogComponent, LucideDownload, LucidePrinter, PdfViewComponent],
  template: `
    <app-dialog [width]="960" [heading]="texts.instant('viewInvoice')" (closed)="closed.emit()">
      <ng-container dialogHead>
        <button type="button" class="btn btn--sm" (click)="view.print()">
          <svg lucidePrinter class="i i--s"></svg>{{ texts.instant('print') }}
        </button>
        <button type="button" class="btn btn--sm" (click)="view.save('invoice.pdf')">
          <svg lucideDownload class="i i--s"></svg>{{ texts.instant('download') }}
        </button>
      </ng-container>
      <div class="parts"><app-pdf-view #view [pdf]="pdf()" /><ng-content /></div>
    </app-dialog>
  `,
  styles: `
    .parts {
      display: flex;
      gap: var(--s4);
      block-size: 78dvh;
    }
    app-pdf-view {
      flex: 1 1 0;
    }
    @media (max-width: 700px) {
      .parts {
        flex-direction: column;
      }
    }
  `,
})
export class InvoiceModalComponent {
  readonly pdf = input.required<Blob>();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
}

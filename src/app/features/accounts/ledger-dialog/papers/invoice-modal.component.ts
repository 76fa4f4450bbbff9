/*
 * Shows a PDF in a dialog, with buttons to print and save it and room beside it for content the
 * parent projects. The buttons call the PDF view directly through the template reference #view. On
 * screens up to 700px wide the two parts stand one below the other.
 */
import { Component, inject, input, output } from '@angular/core';
import { Download, Printer } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { PdfViewComponent } from '../../../../ui/pdf-view/pdf-view.component';

/** The invoice of a sale, to look at, print and keep. What is written inside stands beside it. */
@Component({
  selector: 'app-invoice-modal',
  imports: [DialogComponent, IconDirective, PdfViewComponent],
  template: `
    <app-dialog
      [width]="960"
      [closeOnEscape]="false"
      [heading]="texts.instant('invoice')"
      (closed)="closed.emit()"
    >
      <ng-container dialogHead>
        <button type="button" class="btn btn--sm" (click)="view.print()">
          <svg [appIcon]="icons.printer" class="i i--s"></svg>{{ texts.instant('print') }}
        </button>
        <button type="button" class="btn btn--sm" (click)="view.save('invoice.pdf')">
          <svg [appIcon]="icons.download" class="i i--s"></svg>{{ texts.instant('download') }}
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
  protected readonly icons = { download: Download, printer: Printer };

  /**
   * Required, so the parent has to have the PDF ready before it renders this dialog.
   */
  readonly pdf = input.required<Blob>();
  /**
   * Passes on the closing of the inner dialog. No open state is kept here: the parent has to take
   * the component away when this fires.
   */
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
}

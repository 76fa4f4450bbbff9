/*
 * Shows a dialog that prints the currently visible stocktake rows as a sheet, with a caption
 * naming the filters behind them. Rows and caption are computed from the same count object, so the
 * sheet follows the category, search and changed-only choices on screen. Expected quantities stay
 * off until an admin ticks the box, which may first need a PIN. Printing hands the rows, caption
 * and that choice to the print service, then emits the closing event; the parent has to remove the
 * dialog.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { Printer } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { PinService } from '../../../../core/pin/pin.service';
import type { Category } from '../../../../core/records/catalogue';
import type { StocktakeSession } from '../../../../core/records/stocktake';
import { PermissionsService } from '../../../../core/session/permissions.service';
import { ReceiptPrintService } from '../../../../printing/receipt-print.service';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { buildSheetRows, sheetFilterCaption, systemQtyToggleDecision } from '../count-sheet';
import type { StocktakeCount } from '../stocktake-count';

/** Prints the products that are looked at, with room for what is counted. */
@Component({
  selector: 'app-print-sheet',
  imports: [DialogComponent],
  template: `
    <app-dialog
      [width]="460"
      [icon]="icon"
      [heading]="texts.instant('stocktakePrintSheet')"
      (closed)="closed.emit()"
    >
      <p>
        <b class="n">{{ rows().length }}</b> {{ texts.instant('stocktakeSheetProductCount') }}
      </p>
      <p class="hint">
        <bdi>{{ caption() }}</bdi>
      </p>
      @if (isAdmin) {
        <label class="check">
          <input
            #box
            type="checkbox"
            [checked]="includeSystemQty()"
            (change)="togglePrintSheetSystemQty(box)"
          />
          <span>{{ texts.instant('stocktakeSheetPrintSystemQty') }}</span>
        </label>
        <p class="hint">{{ texts.instant('stocktakeSheetPrintSystemQtyHint') }}</p>
      }
      <button dialogFoot type="button" class="btn" (click)="closed.emit()">
        {{ texts.instant('cancel') }}
      </button>
      <button dialogFoot type="button" class="btn btn--primary btn--lg" (click)="print()">
        {{ texts.instant('print') }}
      </button>
    </app-dialog>
  `,
  styles: `
    .check {
      margin-block-start: 14px;
    }
  `,
})
export class PrintSheetComponent {
  readonly count = input.required<StocktakeCount>();
  /**
   * Null is allowed: the sheet then prints without a session id or opening time.
   */
  readonly session = input.required<StocktakeSession | null>();
  readonly categories = input.required<readonly Category[]>();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  private readonly pin = inject(PinService);
  private readonly printer = inject(ReceiptPrintService);
  /**
   * Read once at creation, so a later change of role doesn't reach a dialog that is already open.
   */
  protected readonly isAdmin = inject(PermissionsService).isAdmin();
  protected readonly icon = Printer;

  protected readonly includeSystemQty = signal(false);
  protected readonly rows = computed(() => this.count().visibleRows());
  /**
   * With no matching category, `category` is undefined and so is `categoryName`; the search term
   * and changed-only flag are still passed on.
   */
  protected readonly caption = computed(() => {
    const selected = this.count().selectedCategoryId();
    const category = this.categories().find(({ id }) => id === selected);
    return sheetFilterCaption(
      {
        categoryName: category && this.texts.categoryLabel(category.name),
        searchTerm: this.count().searchTerm(),
        changedOnly: this.count().showChangedOnly(),
      },
      {
        allProducts: this.texts.instant('stocktakeSheetFilterAll'),
        category: this.texts.instant('stocktakeSheetFilterCategory'),
        search: this.texts.instant('stocktakeSheetFilterSearch'),
        changedOnly: this.texts.instant('stocktakeSheetFilterChanged'),
      },
    );
  });

  /**
   * The tick is a request, and the signal changes after the decision. An admin who ticks the box
   * may be sent to the PIN first; until that is settled, `print()` still sees the old value.
   */
  protected async togglePrintSheetSystemQty(box: HTMLInputElement): Promise<void> {
    const { checked } = box;
    const decision = systemQtyToggleDecision(checked, this.isAdmin, this.count().showExpected());
    // Both outcomes of the PIN promise become a boolean, so a rejection counts as "no" and doesn't
    // escape from the event handler. A decision other than 'ask-pin' or 'on' also gives false.
    const isIncluded =
      decision === 'ask-pin'
        ? await this.pin.requirePin('pinRequiredRevealExpected').then(
            () => true,
            () => false,
          )
        : decision === 'on';
    this.includeSystemQty.set(isIncluded);
    // By hand: a refusal changes no value that the box is bound to.
    box.checked = isIncluded;
  }

  protected print(): void {
    const session = this.session();
    // Read once, so the flag given to the printer and the rows built for it can't disagree.
    const includeSystemQty = this.includeSystemQty();
    void this.printer.printStocktakeSheet({
      sessionId: session?.id ?? null,
      openedAt: session?.openedAt ?? null,
      filterCaption: this.caption(),
      includeSystemQty,
      rows: buildSheetRows(this.rows(), { includeSystemQty }),
    });
    // Emitted without waiting for the print promise, so the dialog doesn't stay open while the
    // printer works.
    this.closed.emit();
  }
}

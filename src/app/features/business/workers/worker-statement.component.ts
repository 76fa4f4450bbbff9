/*
 * Shows the statement the desk holds and moves single sale lines to another worker or to nobody.
 * The statement and its figures are computed from the desk's signal, so the reload that follows a
 * move appears here without further work. This component itself looks after the open list of
 * workers, the busy flag and the focus.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { ArrowLeftRight } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import { formatQty } from '../../../core/numbers/numbers';
import type { WorkerStatementLine } from '../../../core/records/workers';
import { asName } from '../../../core/text/direction';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { DialogStack } from '../../../ui/dialog/dialog-stack';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import type { WorkerDesk } from './worker-desk';
import { lineDate } from './worker-figures';

/** One worker's month, line by line; a line that was somebody else's work is moved from here. */
@Component({
  selector: 'app-worker-statement',
  imports: [AmountComponent, DialogComponent, FocusSoonDirective, IconDirective],
  templateUrl: './worker-statement.component.html',
  styleUrl: './worker-statement.component.css',
})
export class WorkerStatementComponent {
  protected readonly icon = ArrowLeftRight;

  readonly desk = input.required<WorkerDesk>();
  readonly pay = output();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  private readonly dialogs = inject(DialogStack);
  /**
   * A template reaches only members of its class, so the imported functions are held as fields.
   */
  protected readonly formatQty = formatQty;
  protected readonly asName = asName;
  /**
   * Must be read only while the desk has a statement open; with null it throws.
   */
  protected readonly statement = computed(() => this.desk().statement()!.of);
  /**
   * The signs make the four amounts read as one sum, such as 0 + 20 − 0 = 20.
   */
  protected readonly figures = computed(() => {
    const { openingBalance, earned, paid, closingBalance } = this.statement();
    return [
      { label: 'wkOpening', sign: '', amount: openingBalance },
      { label: 'wkColEarned', sign: '+', amount: earned },
      { label: 'wkColPaid', sign: '−', amount: paid },
      { label: 'wkClosing', sign: '=', amount: closingBalance },
    ] as const;
  });

  /** The line whose list of workers is open. */
  protected readonly moving = signal<number | null>(null);
  /**
   * While one move is under way, moveLine ignores further choices.
   */
  protected readonly isMoving = signal(false);

  protected lineDate(date: string): string {
    return lineDate(date, this.texts.getCurrentLanguageValue());
  }

  /** An empty value stands for nobody. */
  protected moveLine({ saleItemId }: WorkerStatementLine, value: string): void {
    if (this.isMoving()) return;
    this.isMoving.set(true);
    // The subscription is not tied to this component, so closing the dialog does not cancel the
    // move.
    this.desk()
      .move(saleItemId, value ? Number(value) : null)
      .subscribe({
        next: () => {
          this.isMoving.set(false);
          this.moving.set(null);
          // The list of workers goes, and the focus would go with it.
          this.dialogs.top()?.box()?.focus({ preventScroll: true });
        },
        // The list of workers stays open after a failure, so another choice can be made at once.
        error: () => {
          this.isMoving.set(false);
          this.desk().tell('wkErrSave', 'critical');
        },
      });
  }
}

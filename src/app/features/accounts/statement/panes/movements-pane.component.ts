/*
 * Prepares the movements of a statement for the table: amounts on either side, their totals,
 * colours and the lines of an unfolded row. The amounts and texts come from the print service, so
 * screen and paper share the same rules. Which rows are unfolded is the only state kept here, and
 * it lasts as long as the statement.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, input, linkedSignal, output } from '@angular/core';
import { ChevronDown } from 'lucide';

import type { StatementMovement, StatementMovementKind } from '../../../../core/records/accounts';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import type { Tone } from '../../../../ui/banner/banner.component';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { StatementPane } from './statement-pane';

/**
 * Kinds that are not listed stay without a colour.
 */
const tones: Partial<Record<StatementMovementKind, Tone>> = {
  SALE: 'info',
  PAYMENT: 'ok',
  COUNTER_CASH: 'ok',
  RETURN: 'warn',
  REFUND: 'warn',
};

/** Every movement of the period with the balance after it. */
@Component({
  selector: 'app-statement-movements',
  imports: [AmountComponent, IconDirective, NgTemplateOutlet],
  templateUrl: './movements-pane.component.html',
  styleUrls: ['./statement-table.css', './movements-pane.component.css'],
})
export class MovementsPaneComponent extends StatementPane {
  protected readonly icons = { chevronDown: ChevronDown };

  readonly includeCancelled = input(false);
  /**
   * The pane only reports the click; the parent changes the flag and passes it back in.
   */
  readonly includeCancelledToggled = output();

  /** Rows that show their goods or shares, by their place; another statement has them folded. */
  protected readonly expandedRows = linkedSignal({
    source: this.statement,
    // Places mean nothing in another statement, where the same number may be a different row, so a
    // new one starts with an empty set.
    computation: (): ReadonlySet<number> => new Set(),
  });
  /**
   * Worked out again only when the statement or another signal it reads changes.
   */
  protected readonly totalOnHim = computed(() => this.total((row) => this.onHimAmount(row)));
  protected readonly totalForHim = computed(() => this.total((row) => this.forHimAmount(row)));

  private total(amount: (row: StatementMovement) => number): number {
    // The sum starts at 0, which is also the total when there are no movements.
    return this.statement().movements.reduce((sum, row) => sum + amount(row), 0);
  }

  protected toggleItems(row: number): void {
    this.expandedRows.update((rows) => {
      // A copy is changed, because a signal handed the same set again would not notify anyone.
      // With row 2 unfolded, toggling 2 leaves none, and toggling 5 gives 2 and 5.
      const others = new Set(rows);
      if (!others.delete(row)) others.add(row);
      return others;
    });
  }

  protected tone({ kind }: StatementMovement): string {
    const tone = tones[kind];
    // A sale gives "tone-info"; a kind without a tone gives no class.
    return tone ? `tone-${tone}` : '';
  }

  protected onHimAmount(row: StatementMovement): number {
    return this.stmtPrint.onHimAmount(row, this.isSupplier());
  }

  protected forHimAmount(row: StatementMovement): number {
    return this.stmtPrint.forHimAmount(row, this.isSupplier());
  }

  protected rowMain(row: StatementMovement, amount: number): string {
    return this.stmtPrint.rowAmount(this.statement(), row, amount);
  }

  protected rowSub(row: StatementMovement, amount: number): string | null {
    return this.stmtPrint.rowAmountSub(this.statement(), row, amount);
  }

  /** What a row shows when it is unfolded. */
  protected lines(row: StatementMovement): string[] {
    const statement = this.statement();
    // A split receipt shows a line for each of its pieces, which are taken to be present once
    // isSplitReceipt agrees. Other rows show the lines of their document.
    return this.stmtPrint.isSplitReceipt(row)
      ? row.pieces!.map((piece) => this.stmtPrint.pieceLine(statement, piece, row))
      : this.stmtPrint.documentLines(statement, row);
  }
}

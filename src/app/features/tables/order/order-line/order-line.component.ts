/*
 * Shows one line of a table's order and passes taps, typed quantities and the wish for a note on.
 * The quantities are kept by the `GuestTable` it injects; the component itself holds just what was
 * typed, for as long as the commit takes. The host is marked as waiting while that value is set or
 * the quantity shown differs from the one in the line.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { MessageSquarePlus, MessageSquareText } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import type { TableOrderItem } from '../../../../core/records/table-orders';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { QuantityComponent } from '../../../../ui/quantity/quantity.component';
import { LinePriceComponent } from '../../line-price.component';
import { GuestTable } from '../guest-table';
import { lineName, lineTotal } from '../order-figures';

/** One line of a table's order. */
@Component({
  selector: 'li[appOrderLine]',
  imports: [AmountComponent, IconDirective, LinePriceComponent, QuantityComponent],
  templateUrl: './order-line.component.html',
  // As in the cart of the quick sale.
  styleUrls: [
    '../../quick-sale/quick-sale-line/quick-sale-line.component.css',
    './order-line.component.css',
  ],
  host: {
    '[class.is-new]': 'isJustAdded()',
    '[class.is-waiting]': 'pendingQuantity() !== null || quantity() !== line().quantity',
  },
})
export class OrderLineComponent {
  protected readonly icons = {
    addNote: MessageSquarePlus,
    note: MessageSquareText,
  };

  readonly line = input.required<TableOrderItem>();
  readonly noteAsked = output();

  protected readonly table = inject(GuestTable);
  protected readonly texts = inject(TranslationService);
  protected readonly currency = inject(CurrencyService);

  /**
   * Compared by id, as each answer of the server brings new line objects. With nothing just added
   * the left side is undefined and matches no line.
   */
  protected readonly isJustAdded = computed(() => this.table.justAdded()?.id === this.line().id);
  /**
   * May run ahead of `line().quantity`: with 2 on the line and 3 counted here, the host gets
   * `is-waiting` until both agree.
   */
  protected readonly quantity = computed(() => this.table.quantityOf(this.line()));
  protected readonly lineName = lineName;
  protected readonly lineTotal = lineTotal;

  /** What was typed, until the server has it. */
  protected readonly pendingQuantity = signal<number | null>(null);

  protected async commitQuantity(typed: number | null): Promise<void> {
    // Set before the commit starts, so that the line is marked as waiting at once and not after
    // the first answer. A null leaves the mark to the comparison of quantities.
    this.pendingQuantity.set(typed);
    await this.table.commitQuantity(this.line(), typed);
    this.pendingQuantity.set(null);
  }

  protected step(by: -1 | 1): void {
    if (by > 0) this.table.increment(this.line());
    else this.table.decrement(this.line());
  }

  /** The field then shows what the line holds, whether or not it took what was typed. */
  protected leaveField({ target }: Event): void {
    (target as HTMLElement).blur();
  }
}

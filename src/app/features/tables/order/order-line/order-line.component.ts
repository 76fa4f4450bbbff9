import { Component, computed, inject, input, output, signal } from '@angular/core';
import { MessageSquarePlus, MessageSquareText, Pencil } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import type { TableOrderItem } from '../../../../core/records/table-orders';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { QuantityComponent } from '../../../../ui/quantity/quantity.component';
import { GuestTable } from '../guest-table';
import { lineName, lineTotal } from '../order-figures';

/** One line of a table's order. */
@Component({
  selector: 'li[appOrderLine]',
  imports: [AmountComponent, FocusSoonDirective, IconDirective, NumberDirective, QuantityComponent],
  templateUrl: './order-line.component.html',
  // As in the cart of the quick sale.
  styleUrls: [
    '../../quick-sale/quick-sale-line/quick-sale-line.component.css',
    './order-line.component.css',
  ],
  host: { '[class.is-new]': 'isJustAdded()' },
})
export class OrderLineComponent {
  protected readonly icons = {
    addNote: MessageSquarePlus,
    note: MessageSquareText,
    pencil: Pencil,
  };

  readonly line = input.required<TableOrderItem>();
  readonly noteAsked = output();

  protected readonly table = inject(GuestTable);
  protected readonly texts = inject(TranslationService);
  protected readonly currency = inject(CurrencyService);

  protected readonly isJustAdded = computed(() => this.table.justAdded()?.id === this.line().id);
  protected readonly isEditingPrice = signal(false);
  protected readonly lineName = lineName;
  protected readonly lineTotal = lineTotal;

  /** What was typed, until the server has it. */
  protected readonly pendingQuantity = signal<number | null>(null);

  protected async commitQuantity(typed: number | null): Promise<void> {
    this.pendingQuantity.set(typed);
    await this.table.commitQuantity(this.line(), typed);
    this.pendingQuantity.set(null);
  }

  protected step(by: -1 | 1): void {
    if (by > 0) this.table.increment(this.line());
    else this.table.decrement(this.line());
  }

  protected commitPrice(typed: number | null): void {
    if (!this.isEditingPrice()) return;
    this.isEditingPrice.set(false);
    this.table.commitPrice(this.line(), typed);
  }

  /** The field then shows what the line holds, whether or not it took what was typed. */
  protected leaveField({ target }: Event): void {
    (target as HTMLElement).blur();
  }
}

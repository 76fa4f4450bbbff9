/*
 * Lets the user choose how much of each line comes back, and totals it in the document's currency.
 * What is entered is kept in one map from line id to quantity, from which `chosen` and `subtotal`
 * are computed together with the `lines` input. Typing and stepping both go through `type`, which
 * limits the number before it is stored. `confirm` only emits the choice; the parent has it sent.
 */
import {
  booleanAttribute,
  Component,
  computed,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { Undo2 } from 'lucide';

import { addTexts } from '../../../core/i18n/dictionary';
import { salesHistoryTexts } from '../../../core/i18n/sales-history-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { roundTo } from '../../../core/numbers/numbers';
import type { Denomination } from '../../../core/records/values';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { MoneyInPipe } from '../../../ui/pipes/money.pipes';
import { UnitLabelPipe } from '../../../ui/pipes/unit-label.pipe';
import { QuantityComponent } from '../../../ui/quantity/quantity.component';
import { StateComponent } from '../../../ui/state/state.component';
import type { GoodsReturn, ReturnableLine } from './goods-returning';

// Runs as the module loads, so the texts are registered before a component of this class can look
// them up.
addTexts(salesHistoryTexts);

/**
 * What of a sale or purchase comes back, line by line. Errors have no place in it: the page shows them
 * in a banner above. `GoodsReturning` sends the requests.
 */
@Component({
  selector: 'app-return-goods-dialog',
  imports: [
    AmountComponent,
    BusyComponent,
    DialogComponent,
    FieldComponent,
    MoneyInPipe,
    QuantityComponent,
    StateComponent,
    TextDirective,
    UnitLabelPipe,
  ],
  templateUrl: './return-goods-dialog.component.html',
  styleUrl: './return-goods-dialog.component.css',
})
export class ReturnGoodsDialogComponent {
  /** Names the document: "Transaction: #4790". */
  readonly subtitle = input.required<string>();
  /** The subtotal is in the document's currency, at its rate. */
  readonly document = input.required<Denomination & { discountAmount?: number | null }>();
  /** Null while they are being fetched. */
  readonly lines = input.required<readonly ReturnableLine[] | null>();
  readonly busy = input(false, { transform: booleanAttribute });

  readonly confirmed = output<GoodsReturn>();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);
  protected readonly icon = Undo2;
  protected readonly reason = signal('');

  /** By line; null is an emptied field and counts as 0. */
  private readonly quantities = signal<ReadonlyMap<number, number | null>>(new Map());
  protected readonly returnable = computed(() =>
    (this.lines() ?? []).filter(({ available }) => available > 0),
  );
  protected readonly chosen = computed(() =>
    this.returnable().filter((line) => (this.quantityOf(line) ?? 0) > 0),
  );
  /** In the document's currency. Kept in dollars, half a pound comes back as a little less. */
  protected readonly subtotal = computed(() => {
    // Two of a line at 3.5 and one at 4 make 11 in the base currency. An emptied field adds
    // nothing.
    const base = this.chosen().reduce(
      (sum, line) => sum + (this.quantityOf(line) ?? 0) * line.price,
      0,
    );
    // Converted and rounded once, on the sum: rounded line by line, the fractions of a cent could
    // add up to a different total.
    return roundTo(this.money.toDocument(base, this.document()), 2);
  });

  protected quantityOf({ id }: ReturnableLine): number | null {
    // `get` gives undefined for an untouched line and null for an emptied field, and `??` treats
    // both alike. `has` tells them apart: untouched is 0, emptied stays null.
    return this.quantities().get(id) ?? (this.quantities().has(id) ? null : 0);
  }

  protected isFull(line: ReturnableLine): boolean {
    return (this.quantityOf(line) ?? 0) >= line.available;
  }

  protected type(line: ReturnableLine, quantity: number | null): void {
    // With 5 available, 7 becomes 5 and -1 becomes 0. Null is let through first, as
    // `Math.max(null, 0)` would turn an emptied field into 0.
    const limited = quantity === null ? null : Math.min(Math.max(quantity, 0), line.available);
    // A signal compares by reference, so the map is copied: changed in place, it would not update
    // the computed values.
    this.quantities.update((quantities) => new Map(quantities).set(line.id, limited));
  }

  protected step(line: ReturnableLine, by: number): void {
    // Rounding removes the residue of binary fractions: 0.1 + 0.2 is stored as 0.3, not
    // 0.30000000000000004. An emptied field steps from 0.
    this.type(line, roundTo((this.quantityOf(line) ?? 0) + by, 6));
  }

  protected fillAll(): void {
    this.quantities.set(new Map(this.returnable().map(({ id, available }) => [id, available])));
  }

  protected clearAll(): void {
    this.quantities.set(new Map());
  }

  protected confirm(): void {
    // `GoodsReturn` wants rising ids and no zeros: `chosen` has dropped the zeros, and `map` makes
    // a new array, so sorting in place leaves the computed one alone.
    const items = this.chosen()
      .map((line) => ({ id: line.id, quantity: this.quantityOf(line) ?? 0 }))
      .sort((a, b) => a.id - b.id);
    if (items.length > 0) this.confirmed.emit({ items, reason: this.reason() });
  }
}

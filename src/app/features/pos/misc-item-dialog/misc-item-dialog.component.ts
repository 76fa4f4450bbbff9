import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { Check } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { PermissionsService } from '../../../core/session/permissions.service';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../ui/field/field.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { NumberDirective } from '../../../ui/number/number.directive';

/** Something sold that is in no catalogue; amounts are in the display currency. */
export interface MiscItemResult {
  price: number;
  quantity: number;
  /** Takes the place of the product's name on the receipt; may be empty. */
  note: string;
  /** Left out where there was none: all of the price is profit then. */
  cost?: number;
}

/** Asks for an item or service that is in no catalogue. */
@Component({
  selector: 'app-misc-item-dialog',
  imports: [
    DialogComponent,
    FieldComponent,
    FocusSoonDirective,
    IconDirective,
    NumberDirective,
    TextDirective,
  ],
  templateUrl: './misc-item-dialog.component.html',
  styleUrl: './misc-item-dialog.component.css',
})
export class MiscItemDialogComponent {
  protected readonly icons = { check: Check };

  readonly initialPrice = input<number | null>(null);
  /** Null when the cashier changed their mind. */
  readonly result = output<MiscItemResult | null>();

  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);
  protected readonly currency = computed(() => this.money.getModeValue());
  protected readonly showsCost = inject(PermissionsService).hasPermission('SHOW_COSTS');

  protected readonly price = linkedSignal(() => {
    const price = this.initialPrice() ?? 0;
    return price > 0 ? price : null;
  });
  protected readonly quantity = signal<number | null>(1);
  protected readonly note = signal('');
  protected readonly cost = signal<number | null>(null);
  protected readonly isValid = computed(
    () => (this.price() ?? 0) > 0 && (this.quantity() ?? 0) > 0,
  );

  protected onPriceKeydown(event: Event, note: HTMLElement): void {
    event.preventDefault();
    note.focus();
  }

  protected onNoteKeydown(event: Event): void {
    event.preventDefault();
    // The Enter that led here from the price may still be held.
    if (!(event as KeyboardEvent).repeat) this.confirm();
  }

  protected confirm(): void {
    const [price, quantity, cost] = [this.price(), this.quantity(), this.cost() ?? 0];
    if (!this.isValid() || price === null || quantity === null) return;
    const note = this.note().trim();
    this.result.emit({ price, quantity, note, ...(cost > 0 && { cost }) });
  }

  protected cancel(): void {
    this.result.emit(null);
  }
}

/*
 * Holds the state of one product that is being typed, in signals that the row's cells read and
 * write. The computed values tell whether there is anything to save, key and hasNegative serve the
 * checks before sending, and toRequest turns the whole into what the server takes. Selling prices
 * are not part of that request: they stand in a map by price list and are sent separately once the
 * product exists.
 */
import { computed, signal, type WritableSignal } from '@angular/core';

import type { BarcodeType, ProductUpsertRequest } from '../../../core/records/catalogue';
import type { CurrencyCode } from '../../../core/records/values';
import { onlyIn, PIECE_UNIT } from '../base-units';
import { NewProduct } from '../new-product';

/** One row of the sheet: a product to be. Each has its own state, so that typing redraws only its row. */
export class BatchRow extends NewProduct {
  readonly name = signal('');
  readonly categoryId = signal('');
  /** Empty for the base currency. */
  readonly pricingCurrency = signal('');
  /**
   * Null is an emptied field. It counts as 0 in the checks and in the request, and the 0 it starts
   * with does not make a row begun.
   */
  readonly costPrice = signal<number | null>(0);
  readonly openingQuantity = signal<number | null>(0);
  readonly openingStockExpiryDate = signal('');
  readonly baseUnit = signal(PIECE_UNIT);
  readonly canBeIngredient = signal(false);
  readonly barcode = signal('');
  /**
   * No signal is needed, as nothing drawn or computed here depends on it; toRequest reads it when
   * the row is sent.
   */
  private barcodeType: BarcodeType = 'INTERNAL';
  private readonly prices = new Map<number, WritableSignal<number | null>>();

  readonly generatingSku = signal(false);

  readonly isFilled = computed(() => this.name().trim() !== '');
  /** Also a product that was scanned and has no name yet. */
  readonly isBegun = computed(
    () =>
      this.isFilled() ||
      this.barcode().trim() !== '' ||
      !!this.costPrice() ||
      !!this.openingQuantity(),
  );
  readonly hasOpeningStock = computed(() => (this.openingQuantity() ?? 0) > 0);

  /**
   * Without a default category the id is an empty string, not the text "undefined", so the check
   * before saving can see that none is chosen.
   */
  constructor(categoryId: number | undefined) {
    super();
    this.categoryId.set(String(categoryId ?? ''));
  }

  /**
   * Creates the signal at the first call for a list and returns the same one afterwards, so the
   * cell that edits a price and the code that sends it share one value.
   */
  priceOn(priceListId: number): WritableSignal<number | null> {
    let price = this.prices.get(priceListId);
    if (!price) this.prices.set(priceListId, (price = signal<number | null>(null)));
    return price;
  }

  setOpeningQuantity(quantity: number | null): void {
    this.openingQuantity.set(quantity);
    // An expiry date belongs to opening stock. Going from 5 to 0 or to null clears it, so no date
    // is sent for stock that does not exist. The quantity has to be set first, because
    // hasOpeningStock is computed from it.
    if (!this.hasOpeningStock()) this.openingStockExpiryDate.set('');
  }

  setBarcode(code: string, type: BarcodeType): void {
    this.barcode.set(code);
    this.barcodeType = type;
  }

  /** A name means the same in every spelling with small or capital letters. */
  key(): string {
    // For example, " Tea " in category 3 gives "tea|3", the same as "TEA", while the same name in
    // category 4 is another product.
    return `${this.name().trim().toLowerCase()}|${this.categoryId()}`;
  }

  hasNegative(): boolean {
    const prices = [...this.prices.values()].map((price) => price());
    return [this.costPrice(), this.openingQuantity(), ...prices].some((value) => (value ?? 0) < 0);
  }

  /**
   * Expects a row that has passed the checks of the batch: an empty category id would become 0
   * here. Empty texts turn into null or undefined, and a row without a barcode is sent as INTERNAL
   * even if a scanned code had set another type before.
   */
  toRequest(hasRecipes: boolean): ProductUpsertRequest {
    const barcode = this.barcode().trim();
    return {
      name: this.name().trim(),
      categoryId: Number(this.categoryId()),
      description: '',
      costPrice: this.costPrice() ?? 0,
      pricingCurrency: (this.pricingCurrency() as CurrencyCode) || null,
      openingQuantity: this.openingQuantity() ?? 0,
      openingPackagingIndex: 0,
      openingStockExpiryDate: this.openingStockExpiryDate() || undefined,
      baseUnit: this.baseUnit(),
      packagings: onlyIn(this.baseUnit()),
      barcode: barcode || undefined,
      barcodeType: barcode ? this.barcodeType : 'INTERNAL',
      canBeIngredient: hasRecipes && this.canBeIngredient(),
    };
  }
}

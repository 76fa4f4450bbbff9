import { computed, signal } from '@angular/core';

import type { Client } from '../../../core/records/accounts';
import type { PackagingPrice } from '../../../core/records/catalogue';
import type { CurrencyCode, Day, DiscountType } from '../../../core/records/values';

/** One product in one of its packagings; an empty line waits for its product. */
export interface CartLine {
  /** The line's own, whatever its place and whichever cart it is in. */
  readonly id: number;
  readonly productId: number | null;
  /** Of the packaging; null is an emptied field. */
  readonly quantity: number | null;
  readonly packagingId: number | null;
  /** Typed or picked, per packaging, in the display currency. Nothing above 0: the catalogue price. */
  readonly sellingPriceOverride: number | null;
  /** The same, typed in the confirmation. Goes before the other until the confirmation is cancelled. */
  readonly confirmedPrice: number | null;
  /** What a free line is called. */
  readonly customName: string | null;
  /** Of a free line, per packaging, in the display currency. */
  readonly costOverride: number | null;
  /** None: the sale's worker. */
  readonly workerId: number | null;
}

/**
 * All that belongs to one customer's cart. A value: whoever keeps it has the cart as it was, whatever
 * happens on the screen. Where nothing else is said, amounts are in its own currency, which is the
 * display currency while it is on the screen.
 */
export interface CartState {
  /** Tells a late reply whether its cart is still the one on the screen. */
  readonly id: string;
  /** 1 to 5: the cart's tab and its digit on the keyboard. */
  readonly slot: number;
  readonly currencyMode: CurrencyCode;
  /** Pounds per dollar. */
  readonly currencyRate: number;
  readonly lines: readonly CartLine[];
  readonly selectedClient: Client | null;
  /** In the base currency. */
  readonly availableClientCredit: number;
  readonly activePriceListId: number | null;
  /** The prices of that list by packaging. */
  readonly priceListPriceMap: ReadonlyMap<number, Pick<PackagingPrice, 'price' | 'currency'>>;
  readonly discountType: DiscountType;
  /** Percent or an amount. */
  readonly discountValue: number | null;
  /** What the cashier makes of the total; null charges the total. */
  readonly amountToCharge: number | null;
  /** Null pays all that is due. */
  readonly paidAmountInput: number | null;
  readonly saleNote: string;
  /** Empty while the field is. Null is today, also in a cart that is paid after midnight. */
  readonly saleDateInput: Day | '' | null;
  readonly saleWorkerId: number | null;
}

let lastLineId = 0;

const emptyLine: Omit<CartLine, 'id'> = {
  productId: null,
  quantity: 1,
  packagingId: null,
  sellingPriceOverride: null,
  confirmedPrice: null,
  customName: null,
  costOverride: null,
  workerId: null,
};

export function newLine(fields: Partial<Omit<CartLine, 'id'>> = {}): CartLine {
  return { ...emptyLine, ...fields, id: ++lastLineId };
}

/** The cart on the screen: the state that all areas of the sale share. It always has a line. */
export class SaleCart {
  /** Who sells, unless another worker is picked. */
  defaultWorkerId: number | null = null;

  private readonly state = signal<CartState>(this.fresh('', 1));

  readonly id = computed(() => this.state().id);
  readonly slot = computed(() => this.state().slot);
  readonly lines = computed(() => this.state().lines);
  readonly selectedClient = computed(() => this.state().selectedClient);
  readonly availableClientCredit = computed(() => this.state().availableClientCredit);
  readonly activePriceListId = computed(() => this.state().activePriceListId);
  readonly priceListPriceMap = computed(() => this.state().priceListPriceMap);
  readonly discountType = computed(() => this.state().discountType);
  readonly discountValue = computed(() => this.state().discountValue);
  readonly amountToCharge = computed(() => this.state().amountToCharge);
  readonly paidAmountInput = computed(() => this.state().paidAmountInput);
  readonly saleNote = computed(() => this.state().saleNote);
  readonly saleDateInput = computed(() => this.state().saleDateInput);
  readonly saleWorkerId = computed(() => this.state().saleWorkerId);

  /** Lines with a product. */
  readonly cartItemCount = computed(
    () => this.lines().filter(({ productId }) => productId !== null).length,
  );
  readonly hasCartLines = computed(() => this.cartItemCount() > 0);
  /** Worth keeping when another customer comes first. */
  readonly cartHasContent = computed(
    () => this.hasCartLines() || !!this.selectedClient() || this.saleNote().trim() !== '',
  );

  /** Changes what is no line. */
  set(changes: Partial<Omit<CartState, 'lines'>>): void {
    this.state.update((state) => ({ ...state, ...changes }));
  }

  // Lines

  line(id: number): CartLine | undefined {
    return this.lines().find((line) => line.id === id);
  }

  firstEmptyLine(): CartLine | undefined {
    return this.lines().find(({ productId }) => productId === null);
  }

  addLine(line = newLine()): CartLine {
    this.setLines([...this.lines(), line]);
    return line;
  }

  changeLine(id: number, changes: Partial<Omit<CartLine, 'id'>>): void {
    this.changeLines((line) => (line.id === id ? { ...line, ...changes } : line));
  }

  /** A line that the function returns as it was is not drawn again. */
  changeLines(change: (line: CartLine) => CartLine): void {
    this.setLines(this.lines().map(change));
  }

  /** The last line stays. */
  removeLine(id: number): void {
    const others = this.lines().filter((line) => line.id !== id);
    if (others.length > 0) this.setLines(others);
  }

  purgeEmptyRows(): void {
    const filled = this.lines().filter(({ productId }) => productId !== null);
    this.setLines(filled.length > 0 ? filled : this.lines().slice(0, 1));
  }

  /** A total rounded by hand belongs to the lines that it was rounded for. */
  private setLines(lines: readonly CartLine[]): void {
    this.state.update((state) => ({ ...state, lines, amountToCharge: null }));
  }

  // The whole cart

  snapshot(): CartState {
    return this.state();
  }

  restore(state: CartState): void {
    this.state.set(state);
  }

  /** An empty cart for the next customer. */
  startNew(id: string, slot: number): void {
    this.state.update(({ currencyMode, currencyRate }) => ({
      ...this.fresh(id, slot),
      currencyMode,
      currencyRate,
    }));
  }

  private fresh(id: string, slot: number): CartState {
    return {
      id,
      slot,
      currencyMode: 'USD',
      currencyRate: 1,
      lines: [newLine()],
      selectedClient: null,
      availableClientCredit: 0,
      activePriceListId: null,
      priceListPriceMap: new Map(),
      discountType: 'NONE',
      discountValue: null,
      amountToCharge: null,
      paidAmountInput: null,
      saleNote: '',
      saleDateInput: null,
      saleWorkerId: this.defaultWorkerId,
    };
  }
}

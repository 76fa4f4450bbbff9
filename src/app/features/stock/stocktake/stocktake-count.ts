import { computed, signal } from '@angular/core';

import type { CurrencyService } from '../../../core/money/currency.service';
import { serverNow } from '../../../core/server/server-time';
import { roundTo } from '../../../core/numbers/numbers';
import type { StocktakeSessionItem, StocktakeSubmitRequest } from '../../../core/records/stocktake';
import { countRow, normalizeSearchKey, type StocktakeCountRow } from './count-rows';

/** The field for loose base units; the others go by the id of their packaging. */
export const BASE = 'base';
/** Beside the fields of a product: when the last of them was typed, by the store's clock. */
const TYPED_AT = 'at';

/** Of one product, by field. */
type ProductCounts = ReadonlyMap<string, number>;

/** All that was typed, by product and field, in a form that can be stored. */
export type TypedCounts = [productId: number, counts: [field: string, value: number][]][];

/** What was counted so far, and which of the products are looked at. */
export class StocktakeCount {
  private readonly rowsSignal = signal<readonly StocktakeCountRow[]>([]);
  /** All that the session counts, in its order. */
  readonly rows = this.rowsSignal.asReadonly();
  private readonly rowsById = computed(
    () => new Map(this.rows().map((row) => [row.productId, row])),
  );
  private readonly packagingInputs = signal<ReadonlyMap<number, ProductCounts>>(new Map());

  readonly searchTerm = signal('');
  readonly selectedCategoryId = signal<number | null>(null);
  readonly showChangedOnly = signal(false);
  /** The system quantities are on view. */
  readonly showExpected = signal(false);
  /** The product whose fields have the focus. */
  readonly inHand = signal<number | null>(null);

  readonly visibleRows = computed(() => {
    const category = this.selectedCategoryId();
    const key = normalizeSearchKey(this.searchTerm());
    const isChangedOnly = this.showChangedOnly();
    return this.rows().filter(
      (row) =>
        (category === null || row.categoryId === category) &&
        row.searchKey.includes(key) &&
        // Retyping a count empties it first: its row must not go from under the hand.
        (!isChangedOnly || this.difference(row) !== 0 || row.productId === this.inHand()),
    );
  });
  readonly hasActiveFilter = computed(
    () =>
      this.searchTerm().trim() !== '' ||
      this.selectedCategoryId() !== null ||
      this.showChangedOnly(),
  );

  readonly countedRows = computed(() => {
    const typed = this.packagingInputs();
    return this.rows().filter(({ productId }) => typed.has(productId));
  });
  private readonly changedRows = computed(() =>
    this.countedRows().filter((row) => this.difference(row) !== 0),
  );
  /** Of the whole session, whatever is looked at. */
  readonly changedRowCount = computed(() => this.changedRows().length);
  /** Of the rows looked at, in the base currency. */
  readonly totalImpact = computed(() => {
    const typed = this.packagingInputs();
    return this.visibleRows()
      .filter(({ productId }) => typed.has(productId))
      .reduce((sum, row) => sum + this.impactInBase(row), 0);
  });

  constructor(private readonly money: Pick<CurrencyService, 'pricingToBase'>) {}

  /** The filters stay as they are, all else begins anew. */
  begin(items: readonly StocktakeSessionItem[]): void {
    this.rowsSignal.set(items.map(countRow));
    this.searchTerm.set('');
    this.showExpected.set(false);
    this.resetActuals();
  }

  resetActuals(): void {
    this.packagingInputs.set(new Map());
  }

  typed(): TypedCounts {
    return [...this.packagingInputs()].map(([productId, counts]) => [productId, [...counts]]);
  }

  takeUp(typed: TypedCounts): void {
    this.packagingInputs.set(new Map(typed.map(([id, counts]) => [id, new Map(counts)])));
  }

  row(productId: number): StocktakeCountRow | undefined {
    return this.rowsById().get(productId);
  }

  getInput(productId: number, key: string): number | null {
    return this.packagingInputs().get(productId)?.get(key) ?? null;
  }

  /** Null is an emptied field. There are no fewer than no goods: a negative count is not taken. */
  setInput(productId: number, key: string, value: number | null): void {
    if (value !== null && value < 0) return;
    const counts = new Map(this.packagingInputs().get(productId));
    counts.delete(TYPED_AT);
    if (value === null) counts.delete(key);
    else counts.set(key, value);
    if (counts.size > 0) counts.set(TYPED_AT, serverNow());
    const inputs = new Map(this.packagingInputs());
    if (counts.size > 0) inputs.set(productId, counts);
    else inputs.delete(productId);
    this.packagingInputs.set(inputs);
  }

  /** In base units; null while nothing is typed. */
  computeActualQty(productId: number): number | null {
    const counts = this.packagingInputs().get(productId);
    const row = this.row(productId);
    if (!counts || !row) return null;
    const packed = row.packagingOptions.reduce(
      (sum, { packagingId, conversionFactor }) =>
        sum + (counts.get(String(packagingId)) ?? 0) * Number(conversionFactor),
      0,
    );
    // Three packs of 0.1 kg are 0.3 kg.
    return roundTo(packed + (counts.get(BASE) ?? 0), 6);
  }

  difference(row: StocktakeCountRow): number {
    const actual = this.computeActualQty(row.productId);
    return actual === null ? 0 : roundTo(actual - row.systemQty, 6);
  }

  /** What the difference is worth, in the currency that the product is priced in. */
  impact(row: StocktakeCountRow): number {
    return this.difference(row) * row.costPrice;
  }

  impactInBase(row: StocktakeCountRow): number {
    return this.money.pricingToBase(this.impact(row), row.pricingCurrency);
  }

  /**
   * All that was counted, also where it is as expected: the stock may have moved meanwhile. Each count holds
   * for its own moment, and the store works that out from how long ago it was.
   */
  buildSubmitItems(): StocktakeSubmitRequest['items'] {
    return this.countedRows().map(({ productId }) => {
      const typedAt = this.packagingInputs().get(productId)!.get(TYPED_AT)!;
      return {
        productId,
        actualQuantity: this.computeActualQty(productId)!,
        countedAgo: Math.max((serverNow() - typedAt) / 1000, 0),
      };
    });
  }

  /** Drops the filters that hide a product. */
  bringIntoView(row: StocktakeCountRow): void {
    this.inHand.set(row.productId);
    if (this.visibleRows().includes(row)) return;
    this.searchTerm.set('');
    if (this.visibleRows().includes(row)) return;
    this.selectedCategoryId.set(null);
  }
}

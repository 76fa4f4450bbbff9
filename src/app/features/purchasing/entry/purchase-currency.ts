import { computed, type Signal, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { pairwise } from 'rxjs';

import type { CurrencyService } from '../../../core/money/currency.service';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import type { Purchase } from '../../../core/records/purchases';
import type { CurrencyCode } from '../../../core/records/values';
import type { PurchaseMoney } from './purchase-money';

/**
 * In which currency a purchase is entered, and at which rate. A new one follows the display currency,
 * which goes back afterwards; a posted one keeps its own, and only its rate can be corrected.
 */
export class PurchaseCurrency {
  /** As typed; without one the recorded rate counts. */
  readonly editRateInput = signal<number | null>(null);

  readonly money = computed<PurchaseMoney>(() => {
    const source = this.editSource();
    if (!source) {
      const [base, currency] = [this.currency.getBaseCurrency(), this.currency.getModeValue()];
      return { base, currency, rate: this.currency.getRateValue() };
    }
    const recorded = this.recordedMoney(source);
    const typed = this.editRateInput() ?? 0;
    const isCorrected = typed > 0 && recorded.currency !== recorded.base;
    return isCorrected ? { ...recorded, rate: typed } : recorded;
  });
  readonly code = computed(() => this.money().currency);
  readonly decimals = computed(() => this.currency.decimalPlaces(this.code()));
  /** What the request says: 1 in the base currency. */
  readonly sentRate = computed(() => {
    const { base, currency, rate } = this.money();
    return currency === base ? 1 : rate;
  });

  readonly isEditRateEditable = computed(
    () => this.editSource() !== null && this.code() !== this.money().base,
  );
  readonly editRateChanged = computed(() => {
    const recorded = this.editSource()?.currencyRate;
    const typed = this.editRateInput();
    return !!recorded && typed !== null && Math.abs(typed - recorded) > 1e-9;
  });

  /** What the amounts of a posted purchase were entered in. */
  recordedMoney({ currencyMode, currencyRate }: Purchase): PurchaseMoney {
    const base = this.currency.getBaseCurrency();
    const today = this.currency.getRateValue();
    const currency = currencyMode ?? this.currency.getModeValue();
    // The rate of a purchase in the base currency says nothing: it is 1.
    return { base, currency, rate: currency === base ? today : currencyRate || today };
  }

  private readonly priorDisplayMode: CurrencyCode;

  constructor(
    private readonly editSource: Signal<Purchase | null>,
    private readonly currency: CurrencyService,
    switched: (from: CurrencyCode) => void,
  ) {
    this.priorDisplayMode = currency.getModeValue();
    currency.mode$.pipe(pairwise(), takeUntilDestroyed()).subscribe(([from, to]) => {
      if (from !== to && !this.editSource()) switched(from);
    });
  }

  /** For as long as the purchase is on the screen. */
  setTransactionCurrency(code: CurrencyCode | null | undefined): void {
    const isOther = code && code !== this.currency.getModeValue();
    if (isOther && this.currency.isUsable(code)) this.currency.setMode(code, { lasting: false });
  }

  leave(): void {
    if (this.currency.getModeValue() === this.priorDisplayMode) return;
    this.currency.setMode(this.priorDisplayMode, { lasting: false });
  }

  /** What a product is priced in, where that is not the base currency: its lines are typed in it. */
  lockedTo(product: ProductLookupItem | null): CurrencyCode | null {
    const own = product?.pricingCurrency;
    return own && own !== this.money().base ? own : null;
  }

  /** The currency that the cost and price of a line are typed in. */
  typedIn(product: ProductLookupItem | null): CurrencyCode {
    return this.lockedTo(product) ?? this.code();
  }
}

import { computed, signal } from '@angular/core';

import { roundTo } from '../../../core/numbers/numbers';
import type { Purchase, PurchaseExtraCost } from '../../../core/records/purchases';
import type { DiscountType } from '../../../core/records/values';
import type { PurchaseCurrency } from './purchase-currency';
import type { PurchaseFilling } from './purchase-filling';
import type { PurchaseLines } from './purchase-lines';
import { landedRatio, netOf, subtotalOf } from './purchase-money';

/** Such as transport, as it is typed. */
export interface ExtraCost {
  /** On this screen only. */
  key: number;
  /** One that the posted purchase had. */
  id?: number;
  label: string;
  amount: number | null;
}

let lastKey = 0;

export const extraCost = (fields: Partial<ExtraCost> = {}): ExtraCost => ({
  label: '',
  amount: null,
  ...fields,
  key: ++lastKey,
});

/** What the goods come to, with discount and extra costs; all in the purchase's currency. */
export class PurchaseTotals {
  readonly discountType = signal<DiscountType>('NONE');
  readonly discountValue = signal<number | null>(null);
  readonly extraCosts = signal<readonly ExtraCost[]>([]);

  readonly subtotal = computed(() =>
    subtotalOf(
      this.lines.lines().map((line) => ({
        ...line,
        currency: this.currency.typedIn(this.filling.productOf(line)),
      })),
      this.currency.money(),
    ),
  );
  readonly discount = computed(() => ({
    discountType: this.discountType(),
    discountValue: this.discountValue(),
  }));
  readonly net = computed(() => netOf(this.subtotal(), this.discount()));
  readonly discountAmount = computed(() => roundTo(this.subtotal() - this.net(), 6));

  /** The difference between what the lines came to and the total that was agreed on. */
  private readonly keptRounding = signal(0);
  /** In coins. */
  readonly roundedGrandTotal = computed(() =>
    Math.max(this.inCoins(this.inCoins(this.net()) + this.keptRounding()), 0),
  );

  /** Those with an amount; the others were only begun. */
  readonly validExtraCosts = computed(() =>
    this.extraCosts().filter(({ amount }) => amount !== null && amount > 0),
  );
  readonly extraCostsTotal = computed(() =>
    roundTo(
      this.validExtraCosts().reduce((sum, { amount }) => sum + amount!, 0),
      6,
    ),
  );
  readonly landedRatio = computed(() =>
    landedRatio(this.subtotal(), this.net(), this.extraCostsTotal()),
  );

  constructor(
    private readonly lines: PurchaseLines,
    private readonly filling: PurchaseFilling,
    private readonly currency: Pick<PurchaseCurrency, 'money' | 'typedIn' | 'decimals'>,
  ) {}

  inCoins(amount: number): number {
    return roundTo(amount, this.currency.decimals());
  }

  setDiscountType(type: DiscountType): void {
    this.discountType.set(type);
    if (type === 'NONE') this.discountValue.set(null);
  }

  addExtraCost(label = ''): void {
    this.extraCosts.update((costs) => [...costs, extraCost({ label })]);
  }

  changeExtraCost(key: number, changes: Partial<ExtraCost>): void {
    this.extraCosts.update((costs) =>
      costs.map((cost) => (cost.key === key ? { ...cost, ...changes } : cost)),
    );
  }

  removeExtraCost(key: number): void {
    this.extraCosts.update((costs) => costs.filter((cost) => cost.key !== key));
  }

  /** As the request has them. */
  sentExtraCosts(defaultLabel: string): PurchaseExtraCost[] {
    return this.validExtraCosts().map(({ id, label, amount }) => ({
      ...(id && { id }),
      label: label.trim() || defaultLabel,
      amount: amount!,
    }));
  }

  /** Whether the goods would cost something else; a new label changes nothing. */
  extraCostsChangedIn(purchase: Purchase): boolean {
    const [costs, recorded] = [this.validExtraCosts(), purchase.extraCosts ?? []];
    return (
      costs.length !== recorded.length ||
      costs.some(({ id, amount }, index) => {
        const before = recorded[index]!;
        return id !== before.id || Math.abs(amount! - before.amount) > 1e-9;
      })
    );
  }

  /** Takes over a posted purchase, whose lines are on the screen. */
  take(purchase: Purchase): void {
    this.discountType.set(purchase.discountType ?? 'NONE');
    this.discountValue.set(purchase.discountValue ?? null);
    this.extraCosts.set(
      (purchase.extraCosts ?? []).map(({ id, label, amount }) =>
        extraCost({ id: id ?? undefined, label, amount: Number(amount) }),
      ),
    );
    this.keptRounding.set(roundTo(purchase.totalAmount - this.inCoins(this.net()), 6));
  }
}

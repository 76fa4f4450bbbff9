import { convert } from '../../../core/money/conversion';
import { enteredAmount } from '../../../core/money/entered-amount';
import { roundTo } from '../../../core/numbers/numbers';
import type { CurrencyCode, DiscountType } from '../../../core/records/values';
import { discountAmount } from '../../../core/sales/sale-totals';

/** What a purchase is reckoned in. */
export interface PurchaseMoney {
  base: CurrencyCode;
  /** The purchase's own. */
  currency: CurrencyCode;
  /** Pounds per dollar; goods priced in the other currency need it in every purchase. */
  rate: number;
}

/** A line with the currency that its cost is typed in. Quantity and cost count packagings. */
export interface CostedLine {
  quantity: number | null;
  costPerItem: number | null;
  currency: CurrencyCode;
}

export interface Discount {
  discountType: DiscountType;
  /** Percent, or an amount in the purchase's currency. */
  discountValue: number | null;
}

/** Decimals that the books keep of a cost. */
const KEPT_DECIMALS = 6;

// Lines

/** In the line's own currency. */
export function lineTotal({ quantity, costPerItem }: Omit<CostedLine, 'currency'>): number {
  return roundTo((quantity ?? 0) * (costPerItem ?? 0), 4);
}

/** The cost of one, when the total of a line was typed; null while that says nothing. */
export function costForTotal(total: number | null, quantity: number | null): number | null {
  if (total === null || total < 0 || !quantity || quantity <= 0) return null;
  return roundTo(total / quantity, KEPT_DECIMALS);
}

/**
 * A cost or price that the screen proposes: nobody reads pounds with decimals. What is worth less than
 * the smallest coin keeps them, since it would be proposed as nothing.
 */
export function proposedAmount(
  amount: number,
  from: CurrencyCode,
  to: CurrencyCode,
  rate: number,
): number {
  const converted = convert(amount, from, to, rate);
  const rounded = roundTo(converted, to === 'SYP' && Math.abs(converted) >= 100 ? 0 : 2);
  return rounded || roundTo(converted, KEPT_DECIMALS);
}

/** What was typed, after a switch of the currency: in coins, as long as it is worth one. */
export function switchedAmount(
  amount: number,
  from: CurrencyCode,
  { currency, rate }: PurchaseMoney,
  decimals: number,
): number {
  const converted = convert(amount, from, currency, rate);
  return roundTo(converted, decimals) || roundTo(converted, KEPT_DECIMALS);
}

/** The cost of one packaging as the books keep it, in the base currency. */
export function costInBase(
  cost: number,
  typedIn: CurrencyCode,
  { base, currency, rate }: PurchaseMoney,
): number {
  const converted = convert(cost, typedIn, base, rate);
  return typedIn === currency ? roundTo(converted, KEPT_DECIMALS) : converted;
}

/** The cost that was typed for a recorded line. */
export function recordedCost(
  costBase: number,
  typedIn: CurrencyCode,
  { base, rate }: PurchaseMoney,
): number {
  return enteredAmount(
    costBase,
    (kept) => convert(kept, base, typedIn, rate),
    (entered) => convert(entered, typedIn, base, rate),
  );
}

// The whole; all in the purchase's currency

/** What stands in the lines, multiplied out: through the base currency, pounds would come back as others. */
export function subtotalOf(
  lines: readonly CostedLine[],
  { currency, rate }: Pick<PurchaseMoney, 'currency' | 'rate'>,
): number {
  const total = lines.reduce(
    (sum, { quantity, costPerItem, currency: own }) =>
      sum + convert((quantity ?? 0) * (costPerItem ?? 0), own, currency, rate),
    0,
  );
  return roundTo(total, KEPT_DECIMALS);
}

export function netOf(subtotal: number, { discountType, discountValue }: Discount): number {
  return roundTo(subtotal - discountAmount(subtotal, discountType, discountValue), KEPT_DECIMALS);
}

/**
 * The total that the store works out from the costs it keeps. Where it is another than the one on the
 * screen, that one has to be sent.
 */
export function bookedTotal(
  items: readonly { quantity: number; costPerItem: number }[],
  { discountType, discountValue }: Discount,
  { base, currency, rate }: PurchaseMoney,
): number {
  const kept = (amount: number) => roundTo(amount, KEPT_DECIMALS);
  const subtotal = kept(items.reduce((sum, item) => sum + item.quantity * item.costPerItem, 0));
  const value =
    discountType === 'FIXED'
      ? kept(convert(discountValue ?? 0, currency, base, rate))
      : discountValue;
  const net = kept(subtotal - kept(discountAmount(subtotal, discountType, value)));
  return roundTo(convert(net, base, currency, rate), 2);
}

/** What each line's cost grows or shrinks by, once discount and extra costs are spread over the goods. */
export function landedRatio(subtotal: number, net: number, extraCosts: number): number {
  return subtotal > 0 ? (net + extraCosts) / subtotal : 1;
}

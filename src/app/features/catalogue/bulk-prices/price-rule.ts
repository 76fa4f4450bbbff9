import type { BulkPriceUpdateRequest } from '../../../core/records/catalogue';
import type { CurrencyCode } from '../../../core/records/values';
import { isCurrencyCode } from '../../../core/money/conversion';

export type PriceBasis = BulkPriceUpdateRequest['basis'];
export type PriceMode = BulkPriceUpdateRequest['mode'];

/** Products by the currency that holds their prices; "BASE" is the shop's own. */
export type CurrencyKey = 'BASE' | CurrencyCode;
export type Adjustments = Partial<Record<CurrencyKey, number | null>>;

export function currencyKeyOf(code: string | null | undefined, baseCode: string): CurrencyKey {
  return isCurrencyCode(code) && code !== baseCode ? code : 'BASE';
}

export function sortCurrencyKeys(keys: Iterable<CurrencyKey>): CurrencyKey[] {
  const rank = (key: CurrencyKey) => (key === 'BASE' ? '' : key);
  return [...keys].sort((a, b) => rank(a).localeCompare(rank(b)));
}

/** Which amounts a rule needs for goods in these currencies. */
export interface BulkPriceInputPlan {
  /** One amount serves all. */
  singleInput: boolean;
  /** Each currency has an amount of its own. */
  perCurrencyInputs: boolean;
  /** Costs in several currencies cannot all rise by one fixed amount. */
  fixedBlocked: boolean;
  /** The currency of the single amount; null for a percentage. */
  fixedCurrencyKey: CurrencyKey | null;
  directPrice: boolean;
}

export function inputPlan(
  basis: PriceBasis,
  mode: PriceMode,
  currencyKeys: readonly CurrencyKey[],
): BulkPriceInputPlan {
  const hasSeveral = currencyKeys.length > 1;
  const directPrice = mode === 'SET_TO';
  const fixedBlocked = basis === 'COST' && mode === 'FIXED' && hasSeveral;
  const perCurrencyInputs =
    hasSeveral && (directPrice || (basis === 'CURRENT_PRICE' && mode === 'FIXED'));
  return {
    singleInput: !fixedBlocked && !perCurrencyInputs && currencyKeys.length > 0,
    perCurrencyInputs,
    fixedBlocked,
    fixedCurrencyKey: mode !== 'PERCENTAGE' && !hasSeveral ? (currencyKeys[0] ?? null) : null,
    directPrice,
  };
}

/** A change of the cost is one number, whatever the currency. */
export const usesScalarAmount = (basis: PriceBasis, mode: PriceMode): boolean =>
  basis === 'COST' && mode !== 'SET_TO';

/** A price can be 0, and so can a change of the cost; to change a price by nothing is no change. */
export const isEntered = (value: number | null | undefined, zeroCounts: boolean): value is number =>
  value != null && Number.isFinite(value) && (value !== 0 || zeroCounts);

export function buildAdjustments(
  plan: BulkPriceInputPlan,
  currencyKeys: readonly CurrencyKey[],
  amount: number | null,
  adjustmentValues: Adjustments,
): Partial<Record<CurrencyKey, number>> {
  const entries = currencyKeys.flatMap((key) => {
    const value = plan.perCurrencyInputs ? adjustmentValues[key] : amount;
    return isEntered(value, plan.directPrice) ? [[key, value] as const] : [];
  });
  return Object.fromEntries(entries);
}

/** What is entered as a rule, for the products of a category or for chosen ones. */
export interface PriceRule {
  categoryId: number | null;
  productIds: readonly number[];
  basis: PriceBasis;
  mode: PriceMode;
  currencyKeys: readonly CurrencyKey[];
  amount: number | null;
  adjustmentValues: Adjustments;
}

/** Null as long as something is missing. */
export function buildRequest(rule: PriceRule): BulkPriceUpdateRequest | null {
  const { categoryId, productIds, basis, mode, currencyKeys, amount } = rule;
  const plan = inputPlan(basis, mode, currencyKeys);
  const hasTarget = currencyKeys.length > 0 && (productIds.length > 0 || !!categoryId);
  if (!hasTarget || plan.fixedBlocked) return null;
  const request = {
    categoryId: productIds.length ? null : categoryId,
    productIds: productIds.length ? [...productIds] : null,
    basis,
    mode,
    isPercentage: mode === 'PERCENTAGE',
  };
  if (usesScalarAmount(basis, mode)) {
    return isEntered(amount, true) ? { ...request, amount } : null;
  }
  const adjustments = buildAdjustments(plan, currencyKeys, amount, rule.adjustmentValues);
  return Object.keys(adjustments).length ? { ...request, adjustments } : null;
}

import { availableBaseUnits, stockUseOf } from '../../../core/goods/stock-limits';
import { roundTo } from '../../../core/numbers/numbers';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import type { QuickPickCard } from './quick-pick-cards';

/** How much the host's cart holds, in units of that packaging. */
export type QuantityInCart = (productId: number, packagingId: number | null) => number;

/** What a card says of its stock, and whether a tap can still add one. */
export interface CardStock {
  state: 'out' | 'short' | 'full' | 'left' | 'unlimited';
  /** Units that are left; for "short" base units, since they make no whole packaging. */
  quantity: number;
}

const nothingTaken = stockUseOf([]);

/** All there is, whatever the cart holds; Infinity where nothing limits it. Base units. */
export function totalBaseAvailable(product: ProductLookupItem): number {
  return availableBaseUnits(product, nothingTaken);
}

function baseUnitsInCart(product: ProductLookupItem, quantityInCart: QuantityInCart): number {
  if (product.packagings.length === 0) return quantityInCart(product.id, null);
  return product.packagings.reduce(
    (sum, { id, conversionFactor }) =>
      sum + quantityInCart(product.id, id) * (conversionFactor || 1),
    0,
  );
}

export function cardStock(
  { product, packaging, mode }: QuickPickCard,
  quantityInCart: QuantityInCart,
  weighingEnabled: boolean,
): CardStock {
  const total = totalBaseAvailable(product);
  if (total === Infinity) return { state: 'unlimited', quantity: Infinity };
  if (total <= 0) return { state: 'out', quantity: 0 };

  const factor = packaging?.conversionFactor || 1;
  const left = total - baseUnitsInCart(product, quantityInCart);
  const quantity = roundTo(left / factor, 6);
  const sellsFractions = mode === 'amount' || (product.weighed && weighingEnabled);
  if (!sellsFractions && factor > 1 && roundTo(total / factor, 6) < 1) {
    return { state: 'short', quantity: Math.max(left, 0) };
  }
  const isFull = sellsFractions ? quantity <= 0 : quantity < 1;
  return { state: isFull ? 'full' : 'left', quantity };
}

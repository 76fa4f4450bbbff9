import type {
  Purchase,
  PurchaseRequest,
  PurchaseRequestItem,
} from '../../../core/records/purchases';
import type { PurchaseCurrency } from './purchase-currency';
import type { PurchaseFilling } from './purchase-filling';
import type { PurchaseLine } from './purchase-lines';
import { costInBase } from './purchase-money';

/** Less is no change that anybody made. */
const SAME = 1e-6;

const isSame = (a: number | null, b: number) => Math.abs((a ?? 0) - b) <= SAME;

/** A line as the request has it. */
export function requestItem(
  line: PurchaseLine,
  filling: PurchaseFilling,
  currency: PurchaseCurrency,
): PurchaseRequestItem {
  const { recorded, packagingId, expiryDate } = line;
  const product = filling.productOf(line);
  const cost = line.costPerItem ?? 0;
  const typedIn = currency.typedIn(product);
  const isCostKept = recorded !== null && isSame(cost, recorded.displayCost);
  // With a corrected rate, another number of pounds can be worth the same dollars as before.
  const sendsTyped =
    currency.lockedTo(product) || (recorded && !isCostKept && currency.editRateChanged());
  return {
    ...(recorded && { id: recorded.id }),
    productId: line.productId!,
    quantity:
      recorded && isSame(line.quantity, recorded.quantity) ? recorded.quantity : line.quantity!,
    costPerItem: isCostKept ? recorded.costPerItem : costInBase(cost, typedIn, currency.money()),
    ...(sendsTyped && { costPerItemNative: cost }),
    ...(packagingId !== null && { packagingId }),
    ...(expiryDate && { expiryDate }),
  };
}

/** What the goods are to be sold at; one that nobody typed goes back as it is. */
export function sellingPrice(
  line: PurchaseLine,
  filling: PurchaseFilling,
  currency: PurchaseCurrency,
): number | null {
  const typed = line.sellingPriceOverride;
  if (!typed) return filling.presentPriceBase(line);
  return costInBase(typed, currency.typedIn(filling.productOf(line)), currency.money());
}

/** Whether correcting a purchase moves stock, or what the goods cost. */
export function isLineChanged({
  recorded,
  quantity,
  costPerItem,
  expiryDate,
}: PurchaseLine): boolean {
  return (
    !recorded ||
    !isSame(quantity, recorded.quantity) ||
    !isSame(costPerItem, recorded.displayCost) ||
    (expiryDate || null) !== recorded.expiryDate
  );
}

/** Whether the store has recorded these goods. Another window may have sent the same entry with others. */
export function isRecordOf({ items }: Purchase, request: PurchaseRequest): boolean {
  if (items.length === 0) return true;
  return (
    items.length === request.items.length &&
    items.every(({ productId, quantity, costPerItem }, at) => {
      const sent = request.items[at]!;
      return (
        productId === sent.productId &&
        isSame(quantity, sent.quantity) &&
        isSame(costPerItem, sent.costPerItem)
      );
    })
  );
}

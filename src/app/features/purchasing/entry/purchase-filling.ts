import { resolvePackaging } from '../../../core/goods/packagings';
import { convert } from '../../../core/money/conversion';
import type { ProductLookupItem, ProductPackaging } from '../../../core/records/catalogue';
import type { PurchaseGoods } from '../purchase-goods.service';
import type { PurchaseCurrency } from './purchase-currency';
import { isBlank, type PurchaseLine, type PurchaseLines } from './purchase-lines';
import { proposedAmount } from './purchase-money';

/** The line that has the goods now; merged when it had them before. */
export interface Placed {
  line: PurchaseLine;
  isMerged: boolean;
}

/** Puts goods on the lines, with the cost and price that they have now. */
export class PurchaseFilling {
  constructor(
    private readonly lines: PurchaseLines,
    private readonly goods: Pick<PurchaseGoods, 'product'>,
    private readonly currency: PurchaseCurrency,
  ) {}

  productOf({ productId }: PurchaseLine): ProductLookupItem | null {
    return this.goods.product(productId);
  }

  packagingOf(line: PurchaseLine): ProductPackaging | null {
    return this.productOf(line)?.packagings.find(({ id }) => id === line.packagingId) ?? null;
  }

  nameOf(line: PurchaseLine): string {
    return this.productOf(line)?.name ?? line.recorded?.productName ?? '';
  }

  /** One more where a line has them already, else the last line if it is free, else one more line. */
  addOrMerge(
    product: ProductLookupItem,
    packaging: ProductPackaging | null = resolvePackaging(product),
  ): Placed {
    const raised = this.lines.raise(product.id, packaging?.id ?? null);
    if (raised) return { line: raised, isMerged: true };
    const last = this.lines.lines().at(-1)!;
    const { id } = isBlank(last) ? last : this.lines.add();
    this.put(id, product, packaging);
    return { line: this.lines.line(id)!, isMerged: false };
  }

  /** Goods picked for a line; it goes when another one has them already. */
  pick(
    lineId: number,
    product: ProductLookupItem,
    packaging: ProductPackaging | null = resolvePackaging(product),
  ): Placed {
    const raised = this.lines.raise(product.id, packaging?.id ?? null, lineId);
    if (raised) this.lines.remove(lineId);
    else this.put(lineId, product, packaging);
    return { line: raised ?? this.lines.line(lineId)!, isMerged: raised !== null };
  }

  private put(
    lineId: number,
    product: ProductLookupItem,
    packaging: ProductPackaging | null,
  ): void {
    this.lines.change(lineId, {
      productId: product.id,
      packagingId: packaging?.id ?? null,
      ...this.proposal(product, packaging),
    });
  }

  onPackagingChange(line: PurchaseLine, packagingId: number): void {
    const product = this.productOf(line);
    const packaging = product?.packagings.find(({ id }) => id === packagingId);
    if (!product || !packaging) return;
    this.lines.change(line.id, { packagingId, ...this.proposal(product, packaging) });
  }

  /** What was typed for other goods, or for another packaging of them, goes. */
  private proposal(product: ProductLookupItem, packaging: ProductPackaging | null) {
    const { base, rate } = this.currency.money();
    const cost = (product.costPrice ?? 0) * (packaging?.conversionFactor ?? 1);
    const from = product.pricingCurrency ?? base;
    return {
      costPerItem: proposedAmount(cost, from, this.currency.typedIn(product), rate),
      sellingPriceOverride: null,
    };
  }

  /** What the product sells at now, in the line's currency; null without a price. */
  presentPrice(line: PurchaseLine): number | null {
    const packaging = this.packagingOf(line);
    if (!packaging?.retailPrice) return null;
    const { base, rate } = this.currency.money();
    const from = packaging.priceCurrency ?? base;
    const to = this.currency.typedIn(this.productOf(line));
    return from === to
      ? packaging.retailPrice
      : proposedAmount(packaging.retailPrice, from, to, rate);
  }

  /** The same as the store keeps it, to be sent back unchanged; in the base currency. */
  presentPriceBase(line: PurchaseLine): number | null {
    const packaging = this.packagingOf(line);
    if (!packaging?.retailPrice) return null;
    const { base, currency, rate } = this.currency.money();
    const from = packaging.priceCurrency ?? base;
    // The store would take it back at its own rate, and a newer one would change the price.
    if (from !== base && currency === base) return null;
    return convert(packaging.retailPrice, from, base, rate);
  }
}

import { exact, sum } from '../../money.ts';
import { byId, type StoreData } from '../../state.ts';
import { productOf } from '../../stock-levels.ts';
import type { StoredCategory, StoredProduct } from '../catalogue/data.ts';
import type { StoredSale } from '../sales/data.ts';
import { itemCost } from '../sales/goods.ts';
import { itemsSoldIn } from './trade.ts';

/** What a product brought in, in base. What came back counts against it. */
export interface SoldProduct {
  name: string;
  /** Null for products without one. */
  category: StoredCategory | null;
  /** In packagings. */
  quantity: number;
  revenue: number;
  cost: number;
}

/** What a day or a month brought in, in base, and the sales behind it that stand. */
export interface TimeRevenue {
  /** "2026-03-07" or "2026-03". */
  time: string;
  revenue: number;
  transactionCount: number;
}

/**
 * Adds up sales and returns, some at a time: those of an old shop are too many to be held at once. A
 * cancelled sale counts, and so does its reversal, so that the parts come to the revenue in the ledger.
 */
export class SalesFigures {
  salesCount = 0;
  /** Without the reversals of cancelled sales. */
  returnsCount = 0;
  cancelledCount = 0;
  itemsSold = 0;
  /** Given up at the till, in base. */
  settlementDiscounts = 0;
  private readonly data: StoreData;
  private readonly days = new Map<string, TimeRevenue>();
  private readonly products = new Map<number | string, SoldProduct>();

  constructor(data: StoreData) {
    this.data = data;
  }

  add(sales: StoredSale[]): void {
    this.itemsSold = exact(this.itemsSold + itemsSoldIn(sales));
    for (const sale of sales) {
      const { type, cancelled, date, baseAmount } = sale;
      const stands = type === 'SALE' && !cancelled;
      if (stands) {
        this.salesCount++;
        this.settlementDiscounts += sale.settlementDiscountAmount;
      } else if (type === 'SALE') this.cancelledCount++;
      else if (!sale.reversal) this.returnsCount++;

      const day = entryOf(this.days, date.slice(0, 10), (time) => ({
        time,
        revenue: 0,
        transactionCount: 0,
      }));
      day.revenue += type === 'SALE' ? baseAmount : -baseAmount;
      day.transactionCount += stands ? 1 : 0;
      this.addProducts(sale);
    }
  }

  private addProducts({ type, items, baseAmount, subtotalBase }: StoredSale): void {
    const sign = type === 'SALE' ? 1 : -1;
    // The document's discount is spread over its lines.
    const charged = subtotalBase && baseAmount / subtotalBase;
    for (const item of items) {
      const sold = this.soldOf(item.productId, item.customName);
      sold.quantity += sign * item.quantity;
      sold.revenue += sign * item.quantity * item.unitPrice * charged;
      sold.cost += sign * itemCost(item);
    }
  }

  private soldOf(productId: number, customName: string | null = null): SoldProduct {
    const product = productOf(this.data, productId);
    // Free-priced lines are all sold on one product; what was typed tells them apart.
    const typed = product.system ? customName : null;
    return entryOf(this.products, typed ?? product.id, () => ({
      name: typed ?? product.name,
      category: categoryOf(this.data, product),
      quantity: 0,
      revenue: 0,
      cost: 0,
    }));
  }

  /** What was charged for goods after they had been sold, or below 0 given back. */
  addCosts(costs: [productId: number, cost: number][]): void {
    for (const [productId, cost] of costs) this.soldOf(productId).cost += cost;
  }

  /** Largest first, those without movement left out. */
  soldProducts(): SoldProduct[] {
    return [...this.products.values()]
      .map((sold) => ({
        ...sold,
        quantity: exact(sold.quantity),
        revenue: exact(sold.revenue),
        cost: exact(sold.cost),
      }))
      .filter(({ quantity, revenue, cost }) => quantity !== 0 || revenue !== 0 || cost !== 0)
      .sort((a, b) => b.revenue - a.revenue);
  }

  /** By day or month, those without any left out. */
  revenueBy(form: 'YYYY-MM-DD' | 'YYYY-MM'): TimeRevenue[] {
    return [...Map.groupBy(this.days.values(), ({ time }) => time.slice(0, form.length))]
      .map(([time, some]) => ({
        time,
        revenue: sum(some, (day) => day.revenue),
        transactionCount: sum(some, (day) => day.transactionCount),
      }))
      .filter(({ revenue, transactionCount }) => revenue !== 0 || transactionCount > 0)
      .sort((a, b) => (a.time < b.time ? -1 : 1));
  }
}

function entryOf<Key, Value>(
  entries: Map<Key, Value>,
  key: Key,
  begin: (key: Key) => Value,
): Value {
  const known = entries.get(key);
  if (known) return known;
  const begun = begin(key);
  entries.set(key, begun);
  return begun;
}

/** The categories that every shop begins with stand for none. */
function categoryOf(data: StoreData, { categoryId }: StoredProduct): StoredCategory | null {
  const category = byId(data.categories, categoryId);
  return category && !category.system ? category : null;
}

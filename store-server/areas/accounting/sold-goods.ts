import { exact } from '../../money.ts';
import { byId, type StoreData } from '../../state.ts';
import { productOf } from '../../stock-levels.ts';
import type { StoredCategory, StoredProduct } from '../catalogue/data.ts';
import type { StoredSale } from '../sales/data.ts';
import { itemCost } from '../sales/goods.ts';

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

/** The categories that every shop begins with stand for none. */
function categoryOf(data: StoreData, { categoryId }: StoredProduct): StoredCategory | null {
  const category = byId(data.categories, categoryId);
  return category && !category.system ? category : null;
}

/** A cancelled sale counts, and so does its reversal: the parts add up to the revenue in the ledger. */
export function soldProducts(data: StoreData, sales: StoredSale[]): SoldProduct[] {
  const sold = new Map<number | string, SoldProduct>();
  for (const { type, items, baseAmount, subtotalBase } of sales) {
    const sign = type === 'SALE' ? 1 : -1;
    // The document's discount is spread over its lines.
    const charged = subtotalBase && baseAmount / subtotalBase;
    for (const item of items) {
      const product = productOf(data, item.productId);
      // Free-priced lines are all sold on one product; what was typed tells them apart.
      const typed = product.system ? item.customName : null;
      let row = sold.get(typed ?? product.id);
      if (!row) {
        const category = categoryOf(data, product);
        row = { name: typed ?? product.name, category, quantity: 0, revenue: 0, cost: 0 };
        sold.set(typed ?? product.id, row);
      }
      row.quantity += sign * item.quantity;
      row.revenue += sign * item.quantity * item.unitPrice * charged;
      row.cost += sign * itemCost(item);
    }
  }
  return [...sold.values()]
    .map((row) => ({
      ...row,
      quantity: exact(row.quantity),
      revenue: exact(row.revenue),
      cost: exact(row.cost),
    }))
    .filter(({ quantity, revenue, cost }) => quantity !== 0 || revenue !== 0 || cost !== 0)
    .sort((a, b) => b.revenue - a.revenue);
}

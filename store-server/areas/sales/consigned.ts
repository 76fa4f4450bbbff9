/*
 * Moves sales already made from the shop's own goods over to a supplier's lot. It walks the sale
 * rows since a given time, rewrites the goods on their lines, and corrects stock and ledger under
 * each sale's document until the quantity is used up.
 */
import { addEntry, addStock } from '../../journals.ts';
import { credit, debit } from '../../ledger-lines.ts';
import { exact } from '../../money.ts';
import type { Shop } from '../../shop.ts';
import { documentOf } from './selling.ts';

interface SoldBefore {
  lotId: number;
  productId: number;
  quantity: number;
  /** Since then they can have been sold. */
  since: string;
}

/** Goods on commission were found and sold as the shop's own before anybody entered their lot: they are of that lot. */
export function sellFromLot(shop: Shop, { lotId, productId, quantity, since }: SoldBefore): void {
  const { data } = shop;
  // For 5 units and sales of 3 and 4, the first gives 3 and the second 2, keeping 2 as the shop's
  // own. If too few are found, the remainder is dropped silently.
  let left = quantity;
  const rows = data.stock.where({ productId, lotId: null, reason: 'SALE' });
  for (const { referenceId, date } of rows.filter((row) => row.date >= since)) {
    const sale = data.sales.get(referenceId!)!;
    // Sales with a return against them are passed over as well.
    if (sale.cancelled || data.sales.has({ originalId: sale.id })) continue;
    const move = { productId, reason: 'SALE', referenceId, date } as const;
    for (const item of sale.items) {
      const own = item.goods.find((each) => each.productId === productId && each.lotId === null);
      const part = Math.min(own?.quantity ?? 0, left);
      if (!own || part <= 0) continue;
      const { unitCostBase } = own;
      left = exact(left - part);
      own.quantity = exact(own.quantity - part);
      item.goods = item.goods.filter((each) => each.quantity > 0);
      item.goods.push({ productId, quantity: part, unitCostBase: 0, lotId });
      item.locked ??= 'CONSIGNMENT_LINE_LOCKED';
      const document = documentOf(sale);
      // The shop's goods come back at the cost recorded in the sale, and the same number leaves
      // the lot at 0. The value that came back is then taken off the cost of sales.
      const { value } = addStock(shop, document, { ...move, quantity: part, unitCostBase });
      addStock(shop, document, { ...move, quantity: -part, unitCostBase: 0, lotId });
      addEntry(shop, document, {
        entryDate: date,
        referenceType: 'SALE',
        referenceId,
        lines: [debit('1300', value, 'InventoryReduced'), credit('5100', value, 'Cogs')],
      });
    }
  }
}

import type { StockMovementReason } from '../../../src/app/core/records/stock';
import { addStock, changeValue, type StockRow } from '../../journals.ts';
import { exact, sum } from '../../money.ts';
import type { Shop } from '../../shop.ts';
import { byId, type StoreData } from '../../state.ts';
import { productOf } from '../../stock-levels.ts';
import { lineTotal } from '../accounts/invoices.ts';
import { sellingPrice } from '../catalogue/data.ts';
import type { Goods, StoredSale } from '../sales/data.ts';
import type { StoredLot } from './data.ts';

/** What one product of a lot brought, in base units and in base; less what came back. */
export interface Sold {
  quantity: number;
  amount: number;
}

/** The supplier is owed for them as for goods that were sold. */
const used: StockMovementReason[] = [
  'MANUFACTURING_CONSUMPTION',
  'OWNER_WITHDRAWAL',
  'OWNER_WITHDRAWAL_UNDO',
];

/** What the shop used or its owners took counts at the present selling price. */
export function soldOf(data: StoreData, { id: lotId }: StoredLot, productId: number): Sold {
  const price = sellingPrice(data, productOf(data, productId));
  let quantity = -data.stock.total('quantity', { lotId, productId, reason: used });
  let amount = quantity * price;
  for (const sale of salesOf(data, lotId, productId)) {
    const sign = sale.type === 'SALE' ? 1 : -1;
    // The invoice's discount is spread over its lines.
    const charged = sale.subtotalBase && sale.baseAmount / sale.subtotalBase;
    for (const item of sale.items) {
      const isOfLot = (each: Goods) => each.productId === productId && each.lotId === lotId;
      const ofLot = sum(item.goods.filter(isOfLot), (goods) => goods.quantity);
      if (ofLot === 0) continue;
      const whole = sum(item.goods, (goods) => goods.quantity);
      const each = item.productId === productId ? (lineTotal(item) * charged) / whole : price;
      quantity += sign * ofLot;
      amount += sign * ofLot * each;
    }
  }
  return { quantity: exact(quantity), amount: exact(amount) };
}

/** The sales and returns that goods of a lot went through. */
function salesOf(data: StoreData, lotId: number, productId: number): StoredSale[] {
  const moved = data.stock.where({ lotId, productId }).map(({ document }) => document);
  const sales = [...new Set(moved)].filter((document) => document.startsWith('sale:'));
  return sales.map((document) => data.sales.get(Number(document.slice('sale:'.length)))!);
}

/** Those that some of a product came with, the oldest first. */
export const openLotsOf = (data: StoreData, productId: number): StoredLot[] =>
  data.lots.filter(
    ({ status, items }) => status === 'OPEN' && items.some((each) => each.productId === productId),
  );

export const productsOf = (lot: StoredLot): number[] => [
  ...new Set(lot.items.map(({ productId }) => productId)),
];

/** What a settlement pays for one base unit of each product, in base. */
export function paidEach(
  data: StoreData,
  lot: StoredLot,
  { grossSalesAmount, netPayableAmount }: NonNullable<StoredLot['settlement']>,
): Record<number, number> {
  const share = grossSalesAmount > 0 ? Math.max(netPayableAmount, 0) / grossSalesAmount : 0;
  return Object.fromEntries(
    productsOf(lot).map((productId) => {
      const { quantity, amount } = soldOf(data, lot, productId);
      return [productId, quantity > 0 ? exact((amount * share) / quantity) : 0];
    }),
  );
}

/**
 * Goods of a lot that come back: to the lot while it is open. Once it is settled they belong to the shop, at
 * what the settlement paid for them.
 */
export function ownedBy(data: StoreData, goods: Goods): Goods {
  if (!isSettled(data, goods)) return goods;
  const lot = byId(data.lots, goods.lotId!)!;
  const { settlement } = lot;
  // Lots that were settled by earlier versions do not remember it.
  const paid = lot.paidEach ?? (settlement ? paidEach(data, lot, settlement) : {});
  return { ...goods, lotId: null, unitCostBase: paid[goods.productId] ?? 0 };
}

export const isSettled = (data: StoreData, { lotId }: Pick<Goods, 'lotId'>): boolean =>
  lotId !== null && byId(data.lots, lotId)?.status !== 'OPEN';

/** Goods of a settled lot come back to the shop without a return of their own. Gives what they are kept at. */
export function keepGoods(
  shop: Shop,
  document: string,
  goods: Goods,
  row: Partial<StockRow> & Pick<StockRow, 'reason'>,
): number {
  const { productId, quantity, unitCostBase } = ownedBy(shop.data, goods);
  addStock(shop, document, { ...row, productId, quantity, unitCostBase: 0 });
  // The settlement charged them as sold.
  const value = quantity * unitCostBase;
  changeValue(shop, document, { productId, unitCostBase, value, referenceId: goods.lotId });
  return value;
}

/** The same for goods that a correction takes out of a sale, whose rows are dropped by then. */
export function keepUnsold(shop: Shop, goods: Goods): number {
  const { productId, quantity, lotId } = goods;
  const document = `lot:${lotId}`;
  const back = { productId, lotId, unitCostBase: 0 };
  addStock(shop, document, { ...back, reason: 'PURCHASE_RETURN', quantity: -quantity });
  return keepGoods(shop, document, goods, { reason: 'PURCHASE' });
}

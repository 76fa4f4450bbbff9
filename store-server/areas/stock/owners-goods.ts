import type { OwnerGoodsWithdrawalRequest } from '../../../src/app/core/records/stock';
import { filledList, id, num, optional, record, text } from '../../fields.ts';
import { addEntry, addStock, mirror, type StockRow } from '../../journals.ts';
import { credit, debit } from '../../ledger-lines.ts';
import { known } from '../../money.ts';
import { badRequest, conflict } from '../../refusals.ts';
import { find, route } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import { newId } from '../../state.ts';
import type { StoredPartner } from '../accounting/partners.ts';
import { unitCostBase } from '../catalogue/data.ts';
import { correctedCosts, takeBackCorrection } from '../purchases/correcting.ts';
import { isSettled, keepGoods } from '../purchases/lots.ts';
import type { Goods } from '../sales/data.ts';
import { usedGoods } from '../sales/goods.ts';
import { findCounted, refuseMoreThanThere } from './corrections.ts';

/** A partner takes goods at cost, off his capital; the profit stays as it was. */
export function takeGoods(shop: Shop, request: OwnerGoodsWithdrawalRequest): void {
  const { data } = shop;
  const partner = find(data.partners, request.shareholderId, 'Partner');
  for (const { productId, quantityChange } of request.items) {
    const product = findCounted(data, productId);
    if (quantityChange >= 0)
      throw badRequest({
        en: `How much of "${product.name}" is taken?`,
        ar: `أدخل الكمية المأخوذة من «${product.name}».`,
      });
    refuseMoreThanThere(data, product, -quantityChange);
    const cost = known(unitCostBase(data, product, request.currencyRate));
    if (cost === 0)
      throw conflict({
        en: `"${product.name}" has no cost.`,
        ar: `لا توجد تكلفة لـ«${product.name}».`,
      });

    const wanted = { product, quantity: -quantityChange };
    for (const goods of usedGoods(data, wanted, cost)) {
      take(shop, goods, partner, request.note?.trim() || null);
    }
  }
}

/** Each has a name of its own, since each can be put back by itself. */
function take(shop: Shop, goods: Goods, { id: shareholderId }: StoredPartner, note: string | null) {
  const document = `ownersGoods:${newId(shop.data, 'ownersGoods')}`;
  const { value } = addStock(shop, document, {
    ...goods,
    reason: 'OWNER_WITHDRAWAL',
    quantity: -goods.quantity,
    note,
    shareholderId,
  });
  addEntry(shop, document, {
    referenceType: 'SHAREHOLDER_WITHDRAWAL',
    lines: [
      debit('3150', -value, 'OwnerGoodsWithdrawal', { shareholderId }),
      credit('1300', -value, 'InventoryReduced'),
    ],
  });
}

export function putBack(shop: Shop, taken: StockRow): void {
  if (taken.reason !== 'OWNER_WITHDRAWAL')
    throw conflict({ en: 'No owner has taken these goods.', ar: 'لم يأخذ أي مالك هذه البضاعة.' });
  const { data } = shop;
  const { document, shareholderId } = taken;
  const isBack = data.stock
    .where({ document })
    .some((row) => row.reason === 'OWNER_WITHDRAWAL_UNDO');
  if (isBack)
    throw conflict({
      en: 'These goods have already been put back.',
      ar: 'أُعيدت هذه البضاعة من قبل.',
    });
  const costs = correctedCosts(data, document);
  mirror(shop, document, shop.now);
  const { productId, unitCostBase, lotId } = taken;
  const goods: Goods = { productId, quantity: -taken.quantity, unitCostBase, lotId };
  const row = { reason: 'OWNER_WITHDRAWAL_UNDO', referenceId: taken.id, shareholderId } as const;
  if (isSettled(data, goods)) keepGoods(shop, document, goods, row);
  else addStock(shop, document, { ...goods, ...row });
  takeBackCorrection(shop, costs, [goods], { date: shop.now, referenceId: taken.id });
}

export const ownersGoodsRoutes = [
  route(
    'POST',
    '/stock-adjustments/owner-withdrawal',
    {
      needs: ['ADMIN'],
      body: record<OwnerGoodsWithdrawalRequest>({
        shareholderId: id,
        note: optional(text),
        currencyRate: num,
        items: filledList(record({ productId: id, quantityChange: num })),
      }),
    },
    (shop, { body }) => takeGoods(shop, body),
  ),
  route(
    'POST',
    '/stock-adjustments/:id/undo-owner-withdrawal',
    { needs: ['ADMIN'] },
    (shop, call) => putBack(shop, find(shop.data.stock, call.id, 'Movement')),
  ),
];

import type { OwnerGoodsWithdrawalRequest } from '../../../src/app/core/records/stock';
import { filledList, id, num, optional, record, text } from '../../fields.ts';
import { addEntry, addStock, mirror, type StockRow } from '../../journals.ts';
import { credit, debit } from '../../ledger-lines.ts';
import { known } from '../../money.ts';
import { badRequest, conflict } from '../../refusals.ts';
import { find, route } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import { newId } from '../../state.ts';
import { unitCostBase } from '../catalogue/data.ts';
import { findCounted, refuseMoreThanThere } from './corrections.ts';

/** A partner takes goods at cost, off his capital; the profit stays as it was. */
export function takeGoods(shop: Shop, request: OwnerGoodsWithdrawalRequest): void {
  const { data } = shop;
  const partner = find(data.partners, request.shareholderId, 'Partner');
  for (const { productId, quantityChange } of request.items) {
    const product = findCounted(data, productId);
    if (quantityChange >= 0) throw badRequest(`How much of "${product.name}" is taken?`);
    refuseMoreThanThere(data, product, -quantityChange);
    const cost = known(unitCostBase(data, product, request.currencyRate));
    if (cost === 0) throw conflict(`"${product.name}" has no cost.`);

    // Each line has a name of its own, since each can be put back by itself.
    const document = `ownersGoods:${newId(data, 'ownersGoods')}`;
    const { value } = addStock(shop, document, {
      productId,
      reason: 'OWNER_WITHDRAWAL',
      quantity: quantityChange,
      unitCostBase: cost,
      note: request.note?.trim() || null,
      shareholderId: partner.id,
    });
    addEntry(shop, document, {
      referenceType: 'SHAREHOLDER_WITHDRAWAL',
      lines: [
        debit('3150', -value, 'OwnerGoodsWithdrawal', { shareholderId: partner.id }),
        credit('1300', -value, 'InventoryReduced'),
      ],
    });
  }
}

export function putBack(shop: Shop, taken: StockRow): void {
  if (taken.reason !== 'OWNER_WITHDRAWAL') throw conflict('No owner has taken these goods.');
  const isBack = shop.data.stock
    .where({ document: taken.document })
    .some((row) => row.reason === 'OWNER_WITHDRAWAL_UNDO');
  if (isBack) throw conflict('These goods have already been put back.');
  const { productId, quantity, unitCostBase, shareholderId, document } = taken;
  mirror(shop, document, shop.now);
  addStock(shop, document, {
    productId,
    reason: 'OWNER_WITHDRAWAL_UNDO',
    quantity: -quantity,
    unitCostBase,
    shareholderId,
    referenceId: taken.id,
  });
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

/*
 * Books goods that a partner takes for himself, charges him for those of a supplier once their lot
 * is settled, and puts them back. One document per product ties this together: its stock rows and
 * ledger entries share a name, by which later steps find them. A taking writes rows with a
 * negative quantity, a settlement may add a row of quantity 0 that carries only value, and putting
 * back reverses the entries and adds a row for each one that moved goods.
 */
import type { OwnerGoodsWithdrawalRequest } from '../../../src/app/core/records/stock';
import { filledList, id, num, optional, record, text } from '../../fields.ts';
import {
  addEntry,
  addStock,
  changeValue,
  costDocument,
  mirror,
  type StockRow,
} from '../../journals.ts';
import { credit, debit } from '../../ledger-lines.ts';
import { exact, isNothing, known, sum } from '../../money.ts';
import { badRequest, conflict } from '../../refusals.ts';
import { find, route } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import { newId } from '../../state.ts';
import type { StoredPartner } from '../accounting/partners.ts';
import { unitCostBase } from '../catalogue/data.ts';
import { chargedAnewSince, CostCorrection } from '../purchases/correcting.ts';
import type { StoredLot } from '../purchases/data.ts';
import { isSettled, keepGoods, ownedBy } from '../purchases/lots.ts';
import type { Goods } from '../sales/data.ts';
import { usedGoods } from '../sales/goods.ts';
import { findCounted, refuseMoreThanThere } from './corrections.ts';
import { isCharge } from './movements.ts';
import { giveUpRemoved } from './uncounted.ts';

/** A partner takes goods at cost, off his capital; the profit stays as it was. */
export function takeGoods(shop: Shop, request: OwnerGoodsWithdrawalRequest): void {
  // Each product is booked before the next one is checked. A refusal further down therefore comes
  // after earlier bookings, and all or none holds only if a refused request leaves no trace in the
  // data.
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
    // May come from several sources, the shop's own goods and lots of suppliers, with a null
    // `lotId` for the shop's own.
    const taken = usedGoods(data, { product, quantity: -quantityChange }, cost);
    // What a supplier left costs nothing until his lot is settled.
    if (cost === 0 && taken.some(({ lotId }) => lotId === null))
      throw conflict({
        en: `"${product.name}" has no cost.`,
        ar: `لا توجد تكلفة لـ«${product.name}».`,
      });
    // A note of nothing but spaces is kept as null.
    take(shop, taken, partner, request.note?.trim() || null);
  }
}

/**
 * Each product has a name of its own, since each can be put back by itself: both the shop's goods and those
 * that a supplier left.
 */
function take(
  shop: Shop,
  taken: Goods[],
  { id: shareholderId }: StoredPartner,
  note: string | null,
): void {
  const document = `ownersGoods:${newId(shop.data, 'ownersGoods')}`;
  // Below 0, as the quantities are: four at 2 give -8.
  const value = sum(taken, (goods) => {
    const quantity = -goods.quantity;
    const row = { ...goods, quantity, reason: 'OWNER_WITHDRAWAL', note, shareholderId } as const;
    return addStock(shop, document, row).value;
  });
  charge(shop, document, shareholderId, value);
}

/**
 * Expects a value of 0 or less and turns its sign, so -8 debits the partner with 8 and takes 8 off
 * the stock.
 */
function charge(shop: Shop, document: string, shareholderId: number, value: number): void {
  addEntry(shop, document, {
    referenceType: 'SHAREHOLDER_WITHDRAWAL',
    lines: [
      debit('3150', -value, 'OwnerGoodsWithdrawal', { shareholderId }),
      credit('1300', -value, 'InventoryReduced'),
    ],
  });
}

/**
 * A supplier's lot is settled. What a partner took of it has cost nothing until now: he owes the shop what the
 * settlement pays for it, and the profit stays as it was.
 */
export function chargeTaken(shop: Shop, { id: lotId, paidEach = {} }: StoredLot): void {
  const { data } = shop;
  for (const { document, productId, quantity, shareholderId } of data.stock.where({
    lotId,
    reason: 'OWNER_WITHDRAWAL',
  })) {
    // A product the settlement paid nothing for counts as 0 and is skipped below, as are rows of
    // quantity 0 from an earlier charge.
    const unitCostBase = paidEach[productId] ?? 0;
    const value = exact(quantity * unitCostBase);
    if (isNothing(value) || isBack(data.stock.where({ document }))) continue;
    const ofLot = { productId, unitCostBase, lotId };
    // Two taken at 3 each give a value of -6. The goods are first raised by 6, then the row below
    // takes the same 6 out again, so the stock keeps its worth and the partner is left owing it.
    changeValue(shop, costDocument(data), { ...ofLot, value: -value, referenceId: lotId });
    // Quantity 0 together with a partner is what `isCharge` looks for. Without this row, putting
    // back would not know what he was charged.
    const row = {
      ...ofLot,
      reason: 'OWNER_WITHDRAWAL',
      quantity: 0,
      value,
      shareholderId,
    } as const;
    addStock(shop, document, row);
    charge(shop, document, shareholderId!, value);
  }
}

/**
 * One such row is enough, since the rows of a document are put back together.
 */
const isBack = (rows: StockRow[]): boolean =>
  rows.some(({ reason }) => reason === 'OWNER_WITHDRAWAL_UNDO');

/**
 * Any row of the document will do as `taken`: the whole document is put back, not just that row.
 */
export function putBack(shop: Shop, taken: StockRow): void {
  if (taken.reason !== 'OWNER_WITHDRAWAL')
    throw conflict({ en: 'No owner has taken these goods.', ar: 'لم يأخذ أي مالك هذه البضاعة.' });
  const { data } = shop;
  const { document } = taken;
  const rows = data.stock.where({ document });
  if (isBack(rows))
    throw conflict({
      en: 'These goods have already been put back.',
      ar: 'أُعيدت هذه البضاعة من قبل.',
    });
  // Read before anything is added, while the document still holds only what was taken and charged.
  const correction = new CostCorrection(shop, chargedAnewSince(data, { document }));
  // Reverses the taking and a later charge alike, as both were entered under this document. The
  // stock rows are added one by one below.
  mirror(shop, document, shop.now);
  const [charged, moved] = [rows.filter(isCharge), rows.filter((row) => !isCharge(row))];
  for (const {
    id: referenceId,
    productId,
    quantity,
    unitCostBase,
    lotId,
    shareholderId,
  } of moved) {
    const goods: Goods = { productId, quantity: -quantity, unitCostBase, lotId };
    const row = { reason: 'OWNER_WITHDRAWAL_UNDO', referenceId, shareholderId } as const;
    // A document holds one product, so the lot alone finds its charge. The shop's own goods have
    // no lot and never match.
    const paid = charged.find((each) => each.lotId === lotId);
    // The supplier has been paid for these, so they come back as the shop's own, at what the
    // partner was charged: a charge of -6 returns 6.
    if (paid) addStock(shop, document, { ...ownedBy(data, goods), ...row, value: -paid.value });
    else if (isSettled(data, goods)) keepGoods(shop, document, goods, row);
    else addStock(shop, document, { ...goods, ...row });
  }
  correction.book({ referenceId: taken.id });
  giveUpRemoved(shop, moved);
}

/**
 * The body lets any number through as `quantityChange`; its sign is checked in `takeGoods`.
 * Likewise the undo finds any stock movement by its id, and `putBack` refuses those that are no
 * taking.
 */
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

/*
 * Takes in goods that still belong to a supplier, works out what their sales come to, and settles
 * with the supplier. The routes check the requests and hand them to functions that change the
 * shop's data directly. A lot enters stock at no cost, and the stock rows booked here for its
 * goods carry its id. While it is open, its figures are worked out anew from its sales on each
 * read. Settling books the net amount, hands back what is left and stores the figures, after which
 * the lot can be neither edited nor settled again.
 */
import type {
  ConsignmentExpense,
  ConsignmentItem,
  ConsignmentLot,
  ConsignmentLotRequest,
  ConsignmentLotRequestItem,
  ConsignmentSettlement,
  ConsignmentSettlementRequest,
  ConsignmentTerms,
} from '../../../src/app/core/records/consignment';
import { filledList, id, list, num, numFrom, oneOf, optional, record, text } from '../../fields.ts';
import { addEntry, addStock } from '../../journals.ts';
import { debit } from '../../ledger-lines.ts';
import { baseCurrency, exact, sum } from '../../money.ts';
import { conflict } from '../../refusals.ts';
import { Edited, refuseUnlessShown } from '../../revisions.ts';
import { find, route, type Right } from '../../routes.ts';
import { today, type Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { ownStock, productOf } from '../../stock-levels.ts';
import { onAccount } from '../accounts/on-account.ts';
import { accountOf, findAccount, type Party } from '../accounts/data.ts';
import { sellFromLot } from '../sales/consigned.ts';
import { findCounted } from '../stock/corrections.ts';
import { trustCounts } from '../stock/counts.ts';
import { seenEntry } from '../stock/mistakes.ts';
import { chargeTaken } from '../stock/owners-goods.ts';
import type { StoredLot } from './data.ts';
import { paidEach, productsOf, soldOf } from './lots.ts';

/**
 * Receipt, settlement and return of a lot are all booked under this one key, such as `lot:7`.
 */
const documentOf = ({ id }: StoredLot): string => `lot:${id}`;

/** Goods come in that still belong to the supplier: they are no value in stock and owed to nobody. */
export function receiveLot(shop: Shop, request: ConsignmentLotRequest): StoredLot {
  const { data } = shop;
  findAccount(data, { side: 'supplier', id: request.supplierId });
  // Taken first because the lot number is made from it: 7 becomes `C-0007`, while an id of more
  // than four digits is kept whole.
  const lotId = newId(data, 'lot');
  const lot: StoredLot = {
    id: lotId,
    lotNumber: `C-${String(lotId).padStart(4, '0')}`,
    supplierId: request.supplierId,
    receivedDate: today(shop),
    status: 'OPEN',
    commissionType: request.commissionType,
    commissionValue: request.commissionValue,
    notes: request.notes?.trim() || null,
    items: request.items.map(({ productId, packagingId, quantityReceived, referencePrice }) => {
      // Without a packaging the factor is 1, so the quantity counts base units. The factor is
      // copied into the line, and later sums use that copy.
      const { packagings } = findCounted(data, productId);
      const packaging = packagingId ? find(packagings, packagingId, 'Packaging') : null;
      return {
        productId,
        conversionFactor: packaging?.conversionFactor ?? 1,
        quantityReceived,
        referencePrice: referencePrice ?? null,
      };
    }),
    settlement: null,
  };
  data.lots.push(lot);
  const now = { date: shop.now, createdAt: shop.now };
  // Stock is kept in base units: 3 packagings of 12 come in as 36.
  const goods = lot.items.map(({ productId, quantityReceived, conversionFactor }) => ({
    productId,
    quantity: quantityReceived * conversionFactor,
  }));
  // Asked for before the lot's goods are added below.
  const seen = seenEntry(shop, { invoice: { type: 'LOT', id: lotId, ...now }, goods });
  for (const each of goods)
    addStock(shop, documentOf(lot), { ...each, reason: 'PURCHASE', unitCostBase: 0, lotId });
  for (const { item, quantity } of seen) {
    const { productId, countedAt } = item;
    // Only what own stock doesn't cover is taken from the lot: with a quantity of -10 and an own
    // stock of 4, 6 are sold from it; with 10 or more, none.
    const sold = exact(-quantity - ownStock(productOf(data, productId)));
    if (sold > 0) sellFromLot(shop, { lotId, productId, quantity: sold, since: countedAt! });
  }
  trustCounts(shop, seen);
  return lot;
}

/** A product that occurs twice sells from its first line on. */
function lotItems(data: StoreData, lot: StoredLot): (ConsignmentItem & { sold: number })[] {
  // By product, the base units sold that earlier lines have already taken. `soldOf` answers for
  // the product in the whole lot, so without this each line would claim all of its sales.
  const soldBefore = new Map<number, number>();
  return lot.items.map(({ productId, conversionFactor, quantityReceived, referencePrice }) => {
    const { quantity, amount } = soldOf(data, lot, productId);
    const before = soldBefore.get(productId) ?? 0;
    // With two lines of 10 and 14 sold, the first takes 10 and the second the other 4, which
    // leaves 0 and 6.
    const fromHere = Math.min(quantity - before, quantityReceived * conversionFactor);
    soldBefore.set(productId, before + fromHere);
    // Back from base units to the line's packaging: 6 sold at a factor of 12 are 0.5.
    const sold = exact(fromHere / conversionFactor);
    // The average price is that of the product in the whole lot, per packaging of this line: 240
    // for 48 pieces is 5 each, or 60 for 12. It is null for a line that sold nothing, which also
    // avoids dividing by zero.
    return {
      productName: find(data.products, productId, 'Product').name,
      quantityReceived,
      quantityRemaining: exact(quantityReceived - sold),
      referencePrice,
      averageSoldPrice: sold > 0 ? exact((amount / quantity) * conversionFactor) : null,
      sold,
    };
  });
}

function lotReply(data: StoreData, lot: StoredLot): ConsignmentLot {
  // The underscored names exist only to keep these fields out of the reply.
  const { supplierId, settlement: _, paidEach: __, charged: ___, ...fields } = lot;
  return {
    ...fields,
    supplierName: accountOf(data, { side: 'supplier', id: supplierId }).name,
    items: lotItems(data, lot).map(({ sold: _, ...item }) => item),
  };
}

/** What the lot comes to by now, or came to when it was settled. */
function settlementOf(
  data: StoreData,
  lot: StoredLot,
  expenses: ConsignmentExpense[] = [],
): ConsignmentSettlement {
  // Once settled, the stored figures are returned as they are, and `expenses` is ignored.
  if (lot.settlement) return lot.settlement;
  const grossSalesAmount = sum(productsOf(lot), (productId) => soldOf(data, lot, productId).amount);
  // Counted in the packagings of the lines, not in base units: 24 pieces from a packaging of 12
  // are 2 units of commission.
  const units = sum(lotItems(data, lot), (item) => item.sold);
  const { commissionType, commissionValue } = lot;
  // All three are worked out and the lot's type picks one. With sales of 1000, 3 units and a value
  // of 10 they are 100, 30 and 10. A fixed total is due only once something was sold.
  const commissions = {
    PERCENTAGE: (grossSalesAmount * commissionValue) / 100,
    FIXED_PER_UNIT: units * commissionValue,
    FIXED_TOTAL: units > 0 ? commissionValue : 0,
  };
  const commissionAmount = exact(commissions[commissionType]);
  const totalExpensesAmount = sum(expenses, (expense) => expense.amount);
  // The net can fall below zero, as when sales of 100 bear a commission of 10 and expenses of 120:
  // -30.
  return {
    status: 'OPEN',
    grossSalesAmount,
    commissionAmount,
    totalExpensesAmount,
    netPayableAmount: exact(grossSalesAmount - commissionAmount - totalExpensesAmount),
    expenses,
  };
}

/** Credits the supplier with what his goods brought, and hands back those that are left. */
export function settleLot(
  shop: Shop,
  lot: StoredLot,
  { expenses, shown }: ConsignmentSettlementRequest,
): void {
  const { data } = shop;
  // Comes before any booking, since a second settlement would credit the supplier again.
  refuseClosed(lot);
  const settlement = settlementOf(data, lot, expenses);
  const net = settlement.netPayableAmount;
  // Compared before anything is booked. The callback leaves the expenses out, just as the preview
  // does.
  refuseUnlessShown(shown, net, () => settlementOf(data, lot));
  const supplier: Party = { side: 'supplier', id: lot.supplierId };
  // Both sides carry the net in base currency, so commission and expenses get no lines of their
  // own here.
  addEntry(shop, documentOf(lot), {
    referenceType: 'SUPPLIER_BALANCE_ADJUSTMENT',
    referenceId: lot.id,
    lines: [
      debit('5100', net, 'ConsignmentSalePayable'),
      ...onAccount(data, supplier, 'ConsignmentPayableSettled', [
        { currency: baseCurrency(data), native: net, worth: net },
      ]),
    ],
  });
  // The settlement is passed along because the lot doesn't hold it yet.
  lot.paidEach = paidEach(data, lot, settlement);
  lot.charged = { date: shop.now, costs: costsByProduct(data, lot, settlement) };
  chargeTaken(shop, lot);
  for (const productId of productsOf(lot)) handBack(shop, lot, productId);
  // From here on `settlementOf` returns this copy, and the status below makes `refuseClosed`
  // throw.
  lot.settlement = { ...settlement, status: 'FINALIZED' };
  lot.status = 'SETTLED';
}

/** What the settlement adds to the cost of goods sold, as far as any were. */
const costsByProduct = (
  data: StoreData,
  lot: StoredLot,
  { grossSalesAmount, netPayableAmount }: ConsignmentSettlement,
): [number, number][] =>
  grossSalesAmount > 0
    ? productsOf(lot).map((id) => {
        // The net is shared out by sales: of a net of 800 on sales of 1000, a product that sold
        // for 250 bears 200.
        const { amount } = soldOf(data, lot, id);
        return [id, exact((netPayableAmount * amount) / grossSalesAmount)];
      })
    : [];

function handBack(shop: Shop, lot: StoredLot, productId: number): void {
  const { data } = shop;
  const left = data.stock.total('quantity', { lotId: lot.id, productId });
  if (left <= 0) return;
  const move = { productId, unitCostBase: 0 };
  // Earlier versions took goods that were used or lost off the shop's own stock, though none were there.
  const short = Math.min(left, -ownStock(productOf(data, productId)));
  addStock(shop, documentOf(lot), {
    ...move,
    reason: 'PURCHASE_RETURN',
    quantity: -left,
    lotId: lot.id,
  });
  // If 10 are left and own stock is at -4, 10 leave the lot and 4 come in as own goods, which
  // brings own stock to 0. At zero or above, nothing is added.
  if (short > 0) addStock(shop, documentOf(lot), { ...move, reason: 'PURCHASE', quantity: short });
}

function refuseClosed({ status }: StoredLot): void {
  if (status !== 'OPEN')
    throw conflict({ en: 'This lot is no longer open.', ar: 'هذه الإرسالية لم تعد مفتوحة.' });
}

/**
 * Shared by creating and editing; supplier and items are asked for only on creation.
 */
const terms = {
  commissionType: oneOf('PERCENTAGE', 'FIXED_PER_UNIT', 'FIXED_TOTAL'),
  commissionValue: numFrom(0),
  notes: optional(text),
};

const findLot = (data: StoreData, lotId: number) => find(data.lots, lotId, 'Lot');

const lots = new Edited('lot', {
  read: ({ data }, call) => lotReply(data, findLot(data, call.id)),
});

const needs: Right[] = ['PAGE_CONSIGNMENT'];

export const consignmentRoutes = [
  route('GET', '/consignment/lots', { needs, gives: lots }, ({ data }, { query }) => {
    const supplierId = query.num('supplierId');
    // `filter` makes a new array, so reversing it to put the latest lots first leaves the stored
    // order alone.
    return data.lots
      .filter((lot) => supplierId === null || lot.supplierId === supplierId)
      .reverse()
      .map((lot) => lotReply(data, lot));
  }),
  route('GET', '/consignment/lots/:id', { needs, gives: lots }, ({ data }, call) =>
    lotReply(data, findLot(data, call.id)),
  ),
  route(
    'POST',
    '/consignment/lots',
    {
      needs,
      body: record<ConsignmentLotRequest>({
        ...terms,
        supplierId: id,
        items: filledList(
          record<ConsignmentLotRequestItem>({
            productId: id,
            packagingId: optional(id),
            quantityReceived: numFrom(0.001),
            referencePrice: optional(numFrom(0)),
          }),
        ),
      }),
    },
    (shop, { body }) => void receiveLot(shop, body),
  ),
  route(
    'PUT',
    '/consignment/lots/:id',
    { needs, body: record<ConsignmentTerms>(terms), edits: lots },
    ({ data }, { id: lotId, body }) => {
      const lot = findLot(data, lotId);
      refuseClosed(lot);
      // Notes that are blank or left out become null, so an edit doesn't keep the old ones. New
      // commission terms also apply to what the open lot has already sold.
      Object.assign(lot, { ...body, notes: body.notes?.trim() || null });
    },
  ),
  route('GET', '/consignment/lots/:id/settlement/preview', { needs }, ({ data }, call) =>
    settlementOf(data, findLot(data, call.id)),
  ),
  route(
    'POST',
    '/consignment/lots/:id/settlement/finalize',
    {
      needs,
      body: record<ConsignmentSettlementRequest>({
        expenses: list(
          record<ConsignmentExpense>({
            expenseType: oneOf('LOADING', 'TRANSPORT', 'STORAGE', 'OTHER'),
            amount: numFrom(0.01),
            notes: optional(text),
          }),
        ),
        shown: optional(num),
      }),
    },
    (shop, call) => settleLot(shop, findLot(shop.data, call.id), call.body),
  ),
];

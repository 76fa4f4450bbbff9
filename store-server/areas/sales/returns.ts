/*
 * Takes sold goods back, either in chosen quantities or, for a cancellation, all that is left.
 * Both ways meet in takeBack, which stores a return document copied from the sale and then books
 * its stock, cash and ledger entry. The original keeps its lines and amounts, and what has come
 * back is found through the documents that point at it. Refusals therefore come first, and a
 * cancellation marks the original only after its return is stored.
 */
import type {
  ReturnableSaleItem,
  SaleCancelRequest,
  SaleReturnRequest,
} from '../../../src/app/core/records/sales';
import type { StockMovementReason } from '../../../src/app/core/records/stock';
import { addCash, addEntry, addStock, refuseClosedYear } from '../../journals.ts';
import { credit, debit } from '../../ledger-lines.ts';
import { exact, sum } from '../../money.ts';
import { conflict } from '../../refusals.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { productOf } from '../../stock-levels.ts';
import { noteSettled, Settlements } from '../accounts/invoices.ts';
import { balanceFor } from '../accounts/on-account.ts';
import {
  availableToReturn,
  chosenLines,
  isAllThatIsLeft,
  linesLeft,
  returnOnAccount,
  returnsOf,
  valueOfReturn,
  type ReturnLine,
} from '../accounts/returning.ts';
import { takeBackValueChange, valueAnew } from '../accounts/revaluing.ts';
import { auditSale } from '../audit.ts';
import { shiftFor } from '../cash/data.ts';
import { chargedAnewSince, CostCorrection } from '../purchases/correcting.ts';
import { trustCounts } from '../stock/counts.ts';
import { seenCancellation, stockChanges } from '../stock/mistakes.ts';
import { catchUpWith, countedByNow, giveUpRemoved } from '../stock/uncounted.ts';
import { soldUncounted, type StoredSale, type StoredSaleItem } from './data.ts';
import { bringBack, itemCost } from './goods.ts';
import { clientOf, documentOf, soldGoods } from './selling.ts';

/**
 * Finds partial returns and cancellations alike, as both carry the id of the sale.
 */
const returnsAgainst = (data: StoreData, sale: StoredSale): StoredSale[] =>
  data.sales.where({ originalId: sale.id });

/**
 * The price shown is that of the line before any discount on the whole sale, so the money handed
 * back can be lower.
 */
export const returnableItems = (data: StoreData, sale: StoredSale): ReturnableSaleItem[] =>
  sale.items.map((item) => {
    const available = availableToReturn(returnsAgainst(data, sale), item);
    return {
      saleItemId: item.id,
      productName: item.customName ?? item.productName,
      packaging: item.packaging && { name: item.packaging.name },
      originalQuantity: item.quantity,
      alreadyReturned: exact(item.quantity - available),
      availableToReturn: available,
      pricePerItem: item.unitPrice,
    };
  });

/** Goods come back: their price lowers what is still open on the sale, the rest is handed back. */
export function returnItems(shop: Shop, sale: StoredSale, request: SaleReturnRequest): void {
  const { data } = shop;
  refuseReturned(sale);
  const wanted = request.items.map(({ saleItemId: itemId, quantity }) => ({ itemId, quantity }));
  // The quantities are judged against what earlier returns left, not against what was sold.
  const lines = chosenLines(returnsAgainst(data, sale), sale, wanted);
  const taken = takeBack(shop, sale, lines, { date: shop.now, notes: request.reason });
  auditSale(shop, sale.id, 'SALE_RETURNED', {
    reason: taken.notes,
    items: taken.items.map(({ productName, quantity }) => ({ productName, quantity })),
  });
}

/**
 * Shared by both ways in, so neither a return nor a cancelled sale can be undone again.
 */
function refuseReturned(sale: StoredSale): void {
  if (sale.type === 'RETURN')
    throw conflict({ en: 'This is a return, not a sale.', ar: 'هذا مرتجع وليس فاتورة بيع.' });
  if (sale.cancelled)
    throw conflict({
      en: 'This sale has already been cancelled.',
      ar: 'فاتورة البيع ملغاة من قبل.',
    });
}

/** Undoes all that was not returned yet, by a document of its own. */
export function cancelSale(shop: Shop, sale: StoredSale, request: SaleCancelRequest): void {
  const { data, now } = shop;
  refuseReturned(sale);
  // Backdating puts the goods, the cash and the entry on the day of the sale.
  const date = request.backdateToOriginal ? sale.date : now;
  // Nobody should free payments for a cancellation that is not possible anyway.
  refuseClosedYear(data, date);
  const { tiedPayments: amount } = new Settlements(data, 'client').of(sale);
  if (amount > 0) {
    const words = {
      en: 'Payments are tied to this sale. Free them first.',
      ar: 'توجد دفعات مربوطة بهذه الفاتورة. فك ربطها أولاً.',
    };
    throw conflict(words, { code: 'LINKED_PAYMENT_BLOCK', amount });
  }
  const lines = linesLeft(returnsAgainst(data, sale), sale);
  const taken = takeBack(shop, sale, lines, { date, notes: request.reason, reversal: true });
  // Set after takeBack, which copies the fields of the sale: set any earlier, the return would be
  // marked cancelled too.
  sale.cancelled = true;
  // takeBack has noted this sale already, but before it was marked as cancelled.
  noteSettled(data, 'client', sale.id);
  // Marks the entries of the original. The return has a document of its own, so its entry keeps
  // its status.
  for (const entry of data.ledger.where({ document: documentOf(sale) })) entry.status = 'REVERSED';
  valueAnew(shop, clientOf(sale));
  // Holds the goods that this cancellation brought back, without those of earlier returns.
  const back = stockChanges([], soldGoods(taken.items));
  trustCounts(shop, seenCancellation(data, sale, back, date));
  auditSale(shop, sale.id, 'SALE_CANCELLED', { reason: request.reason?.trim() || null });
}

interface Returned {
  date: string;
  notes?: string | null;
  /** Of a cancelled sale. */
  reversal?: boolean;
}

/**
 * Expects the caller to have refused what cannot be returned. Reads the state of the sale first,
 * then stores the document, posts it and settles costs.
 */
function takeBack(
  shop: Shop,
  sale: StoredSale,
  lines: ReturnLine<StoredSaleItem>[],
  { date, notes, reversal = false }: Returned,
): StoredSale {
  const { data, now, user } = shop;
  // Comes before the settlement is read, so whatever it changes is already in the figures that
  // value the return.
  takeBackValueChange(shop, 'client', sale.id, date);
  const settled = new Settlements(data, 'client').of(sale);
  // Read before the new document is stored, or the return would count itself among the earlier
  // ones.
  const earlier = returnsAgainst(data, sale);
  // Tells the valuation that nothing is left afterwards, so that the last return can take up
  // rounding differences.
  const isRest = isAllThatIsLeft(earlier, sale, lines);
  // Each line copies the sold one under a new id; what bringBack gives comes last and replaces the
  // copied fields.
  const items = lines.map(({ item, quantity }) => ({
    ...item,
    id: newId(data, 'saleItem'),
    originalItemId: item.id,
    quantity,
    ...bringBack(data, item, quantity, returnsOf(earlier, item)),
  }));
  const value = valueOfReturn(data, sale, settled, lines, { isRest, reversal });
  // The gap between the two goes on the document as discount or rounding, never both: 5 against
  // 4.5 is a discount of 0.5, and 4.5 against 5 a rounding of 0.5.
  const { subtotalBase, baseAmount } = value;

  const client = clientOf(sale);
  // Read before anything is posted, as it is the balance before the return. Without a client it is
  // null, and so is the balance after.
  const balance = client && balanceFor(data, client, sale);
  // Fields not named below, such as the client, currency and rate, carry over from the sale.
  const taken: StoredSale = {
    ...sale,
    id: newId(data, 'sale'),
    type: 'RETURN',
    date,
    createdAt: now,
    username: user.username,
    originalId: sale.id,
    reversal,
    ...value,
    discountType: 'NONE',
    discountValue: null,
    discountAmount: Math.max(exact(subtotalBase - baseAmount), 0),
    settlementDiscountAmount: 0,
    roundingAmount: Math.max(exact(baseAmount - subtotalBase), 0),
    chargedAmount: null,
    creditApplied: 0,
    clientBalanceBefore: balance,
    clientBalanceAfter: balance === null ? null : exact(balance - value.debtReduction),
    notes: notes?.trim() || null,
    // What is undone on its own day moves no money today.
    shiftId: reversal && date === sale.date ? sale.shiftId : shiftFor(shop, date),
    revisionCount: 0,
    lastRevisedAt: null,
    terminalName: null,
    terminalKind: null,
    items,
  };
  const goods = items.flatMap((item) => item.goods);
  // Created before the goods move and booked once they have, so the order around the next steps
  // matters.
  const correction = new CostCorrection(shop, [
    ...chargedAnewSince(data, { document: documentOf(sale) }),
    ...countedByNow(data, soldUncounted(taken)),
    ...goods
      .map(({ productId }) => productId)
      .filter((productId) => productOf(data, productId).costOnShelf),
  ]);
  data.sales.add(taken);
  postReturn(shop, taken, reversal ? 'SALE_CANCEL' : 'SALE_RETURN');
  catchUpWith(shop, soldUncounted(taken), !reversal);
  correction.book({ referenceId: taken.id });
  giveUpRemoved(shop, goods);
  // Both documents are noted, since the return also changes what is open on the sale.
  noteSettled(data, 'client', taken.id);
  noteSettled(data, 'client', sale.id);
  return taken;
}

function postReturn(shop: Shop, taken: StoredSale, reason: StockMovementReason): void {
  const { id, date, currencyMode, currencyRate, originalId, cashBase } = taken;
  const document = documentOf(taken);
  for (const { goods } of taken.items) {
    // Stock movements refer to the original sale, while the ledger entry below refers to the
    // return.
    for (const each of goods) {
      addStock(shop, document, { ...each, reason, referenceId: originalId, date });
    }
  }
  // Negative, because the money leaves the drawer.
  addCash(shop, document, {
    kind: 'SALE_REFUND',
    date,
    shiftId: taken.shiftId,
    currency: currencyMode,
    amount: -taken.cash,
    baseAmount: -cashBase,
  });
  const cost = sum(taken.items, itemCost);
  const client = clientOf(taken);
  // The price returned is matched by what comes off the account, what is paid out and what is no
  // longer written off: 18 can be 6 in cash and 12 of write-off undone. The cost moves back from
  // 5100 to 1300 in equal amounts.
  addEntry(shop, document, {
    entryDate: date,
    referenceType: 'RETURN',
    referenceId: id,
    currencyMode,
    currencyRate,
    lines: [
      debit('4200', taken.baseAmount, 'ReturnAmount'),
      ...(client ? returnOnAccount(shop.data, client, taken) : []),
      credit('1100', cashBase, 'CashRefunded'),
      credit('5400', taken.writeOffUndone, 'BadDebtWriteOff'),
      debit('1300', cost, 'InventoryReturned'),
      credit('5100', cost, 'CogsReversed'),
    ],
  });
}

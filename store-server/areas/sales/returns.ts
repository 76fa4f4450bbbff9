import type {
  ReturnableSaleItem,
  SaleCancelRequest,
  SaleReturnRequest,
} from '../../../src/app/core/records/sales';
import { addCash, addEntry, addStock, credit, debit, type StockReason } from '../../journals.ts';
import { cents, exact, fromBase, sum } from '../../money.ts';
import { badRequest, conflict } from '../../refusals.ts';
import { find } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { balanceOf, onAccount } from '../accounts/balances.ts';
import { lineTotal, Settlements } from '../accounts/invoices.ts';
import { auditSale } from '../audit.ts';
import { shiftFor } from '../cash/data.ts';
import type { StoredSale, StoredSaleItem } from './data.ts';
import { bringBack, itemCost } from './goods.ts';
import { clientOf, documentOf } from './selling.ts';

/** The same line on the returns made so far. */
const returnsOf = (data: StoreData, item: StoredSaleItem): StoredSaleItem[] =>
  data.sales.flatMap((sale) => sale.items).filter((each) => each.originalItemId === item.id);

const availableToReturn = (data: StoreData, item: StoredSaleItem): number =>
  exact(item.quantity - sum(returnsOf(data, item), (each) => each.quantity));

export const returnableItems = (data: StoreData, sale: StoredSale): ReturnableSaleItem[] =>
  sale.items.map((item) => {
    const available = availableToReturn(data, item);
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
  for (const { saleItemId } of request.items) find(sale.items, saleItemId, 'Line of this sale');
  const lines = sale.items.flatMap((item) => {
    const wanted = request.items.filter((each) => each.saleItemId === item.id);
    const quantity = sum(wanted, (each) => each.quantity);
    const available = availableToReturn(data, item);
    if (quantity > available) {
      throw conflict(`Only ${available} of "${item.productName}" can still be returned.`);
    }
    return quantity > 0 ? { item, quantity } : [];
  });
  if (lines.length === 0) throw badRequest('Nothing was chosen to be returned.');
  const taken = takeBack(shop, sale, lines, { date: shop.now, notes: request.reason });
  auditSale(shop, sale.id, 'SALE_RETURNED', {
    reason: taken.notes,
    items: taken.items.map(({ productName, quantity }) => ({ productName, quantity })),
  });
}

function refuseReturned(sale: StoredSale): void {
  if (sale.type === 'RETURN') throw conflict('This is a return, not a sale.');
  if (sale.cancelled) throw conflict('This sale has already been cancelled.');
}

/** Undoes all that was not returned yet, by a document of its own. */
export function cancelSale(shop: Shop, sale: StoredSale, request: SaleCancelRequest): void {
  const { data, now } = shop;
  refuseReturned(sale);
  const { tiedPayments: amount } = new Settlements(data, 'client').of(sale);
  if (amount > 0) {
    const message = 'Payments are tied to this sale. Free them first.';
    throw conflict(message, { code: 'LINKED_PAYMENT_BLOCK', amount });
  }
  const lines = sale.items
    .map((item) => ({ item, quantity: availableToReturn(data, item) }))
    .filter(({ quantity }) => quantity > 0);
  const date = request.backdateToOriginal ? sale.date : now;
  takeBack(shop, sale, lines, { date, notes: request.reason, reversal: true });
  sale.cancelled = true;
  for (const entry of data.ledger) {
    if (entry.document === documentOf(sale)) entry.status = 'REVERSED';
  }
  auditSale(shop, sale.id, 'SALE_CANCELLED', { reason: request.reason?.trim() || null });
}

interface Returned {
  date: string;
  notes?: string | null;
  /** Of a cancelled sale. */
  reversal?: boolean;
}

function takeBack(
  shop: Shop,
  sale: StoredSale,
  lines: { item: StoredSaleItem; quantity: number }[],
  { date, notes, reversal = false }: Returned,
): StoredSale {
  const { data, now, user } = shop;
  const settled = new Settlements(data, 'client').of(sale);
  const isRest = sale.items.every((item) => {
    const quantity = lines.find((line) => line.item === item)?.quantity ?? 0;
    return availableToReturn(data, item) === quantity;
  });
  const items = lines.map(({ item, quantity }) => ({
    ...item,
    id: newId(data, 'saleItem'),
    originalItemId: item.id,
    quantity,
    ...bringBack(data, item, quantity, returnsOf(data, item)),
  }));
  const subtotalBase = sum(items, lineTotal);
  const share = sale.subtotalBase && (subtotalBase * sale.baseAmount) / sale.subtotalBase;
  const baseAmount = exact(isRest ? sale.baseAmount - settled.returned : share);

  const handedBack = sum(settled.returns, (each) => each.cashBase);
  const offDebt = Math.min(baseAmount, settled.remainder);
  const paidBack = Math.max(Math.min(baseAmount - offDebt, settled.paid - handedBack), 0);
  // What was written off has never been paid, so it is neither handed back nor credited.
  const writeOffUndone = exact(baseAmount - offDebt - paidBack);
  // Cancelling undoes the sale itself: what was paid by other ways goes back to the account.
  const cashBase = exact(reversal ? Math.max(sale.cashBase - handedBack, 0) : paidBack);
  const offAccount = exact(baseAmount - writeOffUndone - cashBase);
  const inItsCurrency = (amount: number) => cents(fromBase(data, amount, sale));

  const client = clientOf(sale);
  const balance = client && balanceOf(data, client);
  const taken: StoredSale = {
    ...sale,
    id: newId(data, 'sale'),
    type: 'RETURN',
    date,
    createdAt: now,
    username: user.username,
    originalId: sale.id,
    reversal,
    totalAmount: inItsCurrency(baseAmount),
    baseAmount,
    subtotalBase,
    discountType: 'NONE',
    discountValue: null,
    discountAmount: Math.max(exact(subtotalBase - baseAmount), 0),
    settlementDiscountAmount: 0,
    roundingAmount: Math.max(exact(baseAmount - subtotalBase), 0),
    chargedAmount: null,
    cash: inItsCurrency(cashBase),
    cashBase,
    creditApplied: 0,
    debtReduction: offAccount,
    writeOffUndone,
    clientBalanceBefore: balance,
    clientBalanceAfter: balance === null ? null : exact(balance - offAccount),
    notes: notes?.trim() || null,
    shiftId: shiftFor(shop, date),
    revisionCount: 0,
    lastRevisedAt: null,
    idempotencyKey: null,
    terminalName: null,
    terminalKind: null,
    items,
  };
  data.sales.push(taken);
  postReturn(shop, taken, reversal ? 'SALE_CANCEL' : 'SALE_RETURN');
  return taken;
}

function postReturn(shop: Shop, taken: StoredSale, reason: StockReason): void {
  const { id, date, currencyMode, currencyRate, originalId, cashBase, debtReduction } = taken;
  const document = documentOf(taken);
  for (const { goods } of taken.items) {
    for (const each of goods) {
      addStock(shop, document, { ...each, reason, referenceId: originalId, date });
    }
  }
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
  const native = cents(fromBase(shop.data, -debtReduction, taken));
  addEntry(shop, document, {
    entryDate: date,
    referenceType: 'RETURN',
    referenceId: id,
    currencyMode,
    currencyRate,
    lines: [
      debit('4200', taken.baseAmount, 'ReturnAmount'),
      ...(client
        ? [onAccount(client, -debtReduction, 'ArCreditReduction', currencyMode, native)]
        : []),
      credit('1100', cashBase, 'CashRefunded'),
      credit('5400', taken.writeOffUndone, 'BadDebtWriteOff'),
      debit('1300', cost, 'InventoryReturned'),
      credit('5100', cost, 'CogsReversed'),
    ],
  });
}

/*
 * Turns a request into a stored sale and writes that sale into the stock, cash and ledger
 * journals. recordSale builds the lines, checks them for shortages, works out the totals, stores
 * the sale and then calls postSale, which also fills in the client's balances on the sale. The
 * order matters: lines are built against the stock of that moment, and totals need finished lines.
 * postSale takes optional details of an earlier posting, so that a corrected sale can go through
 * it too.
 */
import type { SaleItemRequest, SaleRequest } from '../../../src/app/core/records/sales';
import { addCash, addEntry, addStock } from '../../journals.ts';
import { credit, debit } from '../../ledger-lines.ts';
import { businessDate, denomination, exact, isNothing, sum } from '../../money.ts';
import { badRequest } from '../../refusals.ts';
import { find } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { findAccount, type Party } from '../accounts/data.ts';
import { clearedOn, lineTotal, noteSettled } from '../accounts/invoices.ts';
import { balanceFor, creditFor, invoiceOnAccount, notPosted } from '../accounts/on-account.ts';
import { auditedSum, auditSale } from '../audit.ts';
import { shiftFor, shiftOfSale } from '../cash/data.ts';
import { trustCounts } from '../stock/counts.ts';
import { type Change, seenEntry, stockChanges } from '../stock/mistakes.ts';
import { soldUncounted, type StoredSale, type StoredSaleItem } from './data.ts';
import { findShortages, itemCost, refuseShortage, serve } from './goods.ts';
import { workOutTotals } from './totals.ts';

/** What a till tells beside the sale itself. */
export type TillDetails = Pick<StoredSale, 'terminalName' | 'terminalKind' | 'madeAt'>;

/**
 * Stands in when the caller is not a till, so the sale still gets both terminal fields, as null.
 */
const noTill: TillDetails = { terminalName: null, terminalKind: null };

export const unpaidWithoutClient = {
  en: 'What is not paid now needs a client who owes it.',
  ar: 'اختر العميل الذي يُسجَّل الباقي عليه.',
};

/**
 * Sells over the counter. Whatever else sells, such as a table's checkout, does it through here. A till
 * also tells the sale's key.
 */
export function recordSale(
  shop: Shop,
  request: SaleRequest,
  till = noTill,
  key?: string | null,
): StoredSale {
  const { data, now, user } = shop;
  // The currency and rate of the sale. They are used for the totals and later spread into the
  // stored record.
  const money = denomination(data, request.currencyMode, request.currencyRate);
  const partyId = request.clientId ?? null;
  // The account itself is not used here. The lookup comes before an id is taken or a line is
  // built.
  if (partyId !== null) findAccount(data, { side: 'client', id: partyId });

  const date = businessDate(shop, request.saleDate);
  let items = newItems(data, request);
  const goods = soldGoods(items);
  const id = newId(data, 'sale');
  const made = { type: 'SALE', id, date, createdAt: now, madeAt: till.madeAt } as const;
  // What was missing when it was counted is there to be sold.
  const seen = seenEntry(shop, { invoice: made, goods });
  // When the counts have been changed, the lines built above were served from outdated stock, so
  // they are thrown away and built again. The shortage check must come after this.
  if (trustCounts(shop, seen, { isOwnFirst: false })) items = newItems(data, request);
  // Only the first shortage is reported. This happens before the sale is added to the store.
  const [shortage] = findShortages(data, items);
  if (shortage) refuseShortage(shortage);

  const subtotalBase = sum(items, lineTotal);
  // With NONE a value sent along is dropped, so the record never shows a discount value that was
  // not applied.
  const discountValue = request.discountType === 'NONE' ? null : (request.discountValue ?? null);
  // For example, in a dollar sale with dollars as base, lines of 100 less 10 percent make 90. If
  // 89.6 is paid without a client, the gap of 0.4 is within 0.5, so the total becomes 89.6 and the
  // rounding -0.4. With a client the tolerance is 0.01, so the total stays 90 and 0.4 is owed.
  const totals = workOutTotals(
    data,
    {
      subtotalBase,
      discountType: request.discountType,
      discountValue,
      amountToCharge: request.amountToCharge ?? null,
      paidAmount: request.paidAmount,
      // Tills round to decimals of their own, which the store does not know. A client can owe the
      // difference; without one nobody can.
      tolerance: request.currencyMode === 'SYP' ? 1 : partyId === null ? 0.5 : 0.01,
      settleRemainderAsDiscount: false,
    },
    money,
  );
  // The shift may belong to somebody other than the signed-in user, and its username is then the
  // one stored on the sale.
  const { shift, madeAt } = shiftOfSale(shop, request.shiftId, key);
  // Cash is capped at the total: 100 handed over for 90 is stored as 90, so change never reaches
  // the cash journal. The zero credit and null balances are starting values.
  const sale: StoredSale = {
    ...made,
    cancelled: false,
    username: shift?.username ?? user.username,
    partyId,
    originalId: null,
    reversal: false,
    ...money,
    subtotalBase,
    discountType: request.discountType,
    discountValue,
    ...totals,
    // The till has handed back the change.
    cash: Math.min(totals.cash, totals.totalAmount),
    cashBase: Math.min(totals.cashBase, totals.baseAmount),
    creditApplied: 0,
    remainder: 0,
    paymentStatus: 'PAID',
    debtReduction: 0,
    writeOffUndone: 0,
    clientBalanceBefore: null,
    clientBalanceAfter: null,
    notes: request.notes?.trim() || null,
    shiftId: shiftFor(shop, date, shift, madeAt),
    revisionCount: 0,
    lastRevisedAt: null,
    ...till,
    items,
  };
  data.sales.add(sale);
  // Sets creditApplied and the client's balances on this same object, so the returned sale has
  // them.
  postSale(shop, sale);
  // Runs after the cap on cash, so the audit shows what was kept and not what was handed over.
  auditSale(shop, sale.id, 'SALE_CREATED', {
    totalAmount: auditedSum(sale.totalAmount, sale.currencyMode),
    paidAmountDisplay: auditedSum(sale.cash, sale.currencyMode),
    items: items.map(({ productName, customName, quantity }) => ({
      productName: customName ?? productName,
      quantity,
    })),
  });
  return sale;
}

/** What the lines take of each product, whether or not anybody counts it. */
export const soldGoods = (items: StoredSaleItem[]): Change[] =>
  stockChanges(
    soldUncounted({ type: 'SALE', items }),
    items.flatMap(({ goods }) => goods),
  );

/**
 * A line without a worker takes the worker of the whole sale.
 */
function newItems(data: StoreData, { items, workerId }: SaleRequest): StoredSaleItem[] {
  const added: StoredSaleItem[] = [];
  for (const item of items) {
    // The growing list is passed along, so a second line of the same product is served with the
    // first one taken into account.
    added.push(newItem(data, { ...item, workerId: item.workerId ?? workerId }, added));
  }
  return added;
}

/** `before` are the lines of the same sale that are served first. */
export function newItem(
  data: StoreData,
  item: SaleItemRequest,
  before: StoredSaleItem[],
): StoredSaleItem {
  // A product deleted meanwhile has really been sold by a till that was out of reach.
  const product = find(data.products, item.productId, 'Product');
  // Without a packaging the line is sold in the product's base unit, with a factor of 1.
  const packaging = item.packagingId
    ? find(product.packagings, item.packagingId, 'Packaging', product.name)
    : null;
  const worker = item.workerId ? find(data.workers, item.workerId, 'Worker') : null;
  // Goods are served in base units: 2 boxes of 12 take 24. The line itself keeps the 2.
  const quantity = exact(item.quantity * (packaging?.conversionFactor ?? 1));
  // The override is a cost per unit as sold, so 5 for each of 2 boxes makes 10 for the line.
  // Testing the type lets an override of 0 count, where a test for truth would lose it.
  const cost = typeof item.costOverride === 'number' ? item.costOverride * item.quantity : null;
  // Names, barcode and factor are copied, so a later change to the product does not alter what was
  // sold. The commission rate is the worker's goods rate for stock-tracked products and the
  // service rate for others, or 0 without a worker.
  return {
    id: newId(data, 'saleItem'),
    originalItemId: null,
    productId: product.id,
    productName: product.name,
    customName: item.customName?.trim() || null,
    packaging: packaging && {
      id: packaging.id,
      name: packaging.name,
      barcode: packaging.barcode,
      conversionFactor: packaging.conversionFactor,
    },
    baseUnit: product.baseUnit,
    quantity: item.quantity,
    unitPrice: exact(item.unitPrice),
    workerId: worker?.id ?? null,
    commissionRate: (product.trackStock ? worker?.goodsRate : worker?.serviceRate) ?? 0,
    ...serve(data, { product, quantity }, before, cost),
  };
}

/**
 * The key under which the journals keep what belongs to a sale, such as "sale:7". Changing its
 * form would cut stored rows off from their sale.
 */
export const documentOf = (sale: StoredSale): string => `sale:${sale.id}`;

export const clientOf = ({ partyId }: StoredSale): Party | null =>
  partyId === null ? null : { side: 'client', id: partyId };

/**
 * Writes a sale into the journals, and what it leaves open onto the client's account. `placed` are the
 * lines that had a place among the movements before it was corrected, `before` is how it stood on the
 * account.
 */
export function postSale(
  shop: Shop,
  sale: StoredSale,
  placed: { items: StoredSaleItem[]; place?: number } = { items: [] },
  before = notPosted,
): void {
  const { data } = shop;
  const { id, date, currencyMode, currencyRate } = sale;
  const client = clientOf(sale);
  // What stays unpaid, in base: a total of 90 with 60 in cash leaves 30.
  const open = exact(sale.baseAmount - sale.cashBase);
  if (!client && !isNothing(open)) {
    throw badRequest(unpaidWithoutClient);
  }
  if (client) {
    // This must be worked out before the entry below is written, as it is the balance from before
    // this sale. With 20 owed and 30 open, the sale records 20 before and 50 after.
    const balance = exact(balanceFor(data, client, sale) + clearedOn(data, 'client', sale));
    sale.creditApplied = creditFor(open, balance, before);
    sale.clientBalanceBefore = balance;
    sale.clientBalanceAfter = exact(balance + open);
  }

  const document = documentOf(sale);
  for (const item of sale.items) {
    // Lines are matched as objects and not by id, so a copied line counts as new and gets no
    // place.
    const place = placed.items.includes(item) ? placed.place : undefined;
    for (const each of item.goods) {
      // Goods leaving the stock are written as negative quantities.
      const quantity = -each.quantity;
      const row = { ...each, quantity, reason: 'SALE', referenceId: id, date, place } as const;
      addStock(shop, document, row);
    }
  }
  addCash(shop, document, {
    kind: 'SALE',
    date,
    shiftId: sale.shiftId,
    currency: currencyMode,
    amount: sale.cash,
    baseAmount: sale.cashBase,
  });
  const cost = sum(sale.items, itemCost);
  // Both sides must agree. With lines of 100, a discount of 10, 60 in cash and 30 on account, the
  // debits 60 + 30 + 10 equal the revenue of 100. Rounding is added to the revenue, so a total
  // rounded down by 0.4 lowers both sides by 0.4. The cost is debited and credited with the same
  // sum.
  addEntry(shop, document, {
    entryDate: date,
    referenceType: 'SALE',
    referenceId: id,
    currencyMode,
    currencyRate,
    lines: [
      debit('1100', sale.cashBase, 'CashCollected'),
      ...(client ? invoiceOnAccount(data, client, 'AmountOnAccount', sale, before) : []),
      debit('4150', sale.discountAmount + sale.settlementDiscountAmount, 'SalesDiscount'),
      credit('4100', sale.subtotalBase + sale.roundingAmount, 'SalesRevenue'),
      debit('5100', cost, 'Cogs'),
      credit('1300', cost, 'InventoryReduced'),
    ],
  });
  noteSettled(data, 'client', id);
}

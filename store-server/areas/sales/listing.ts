/*
 * Turns stored sales and returns into the records that the screens show, singly or as a page of a
 * filtered list. The list translates the query into conditions on the table, and the rows it finds
 * go through the same reply as a single sale. What was paid, returned or written off is not read
 * from the sale itself but worked out by Settlements, which a whole page shares.
 */
import type { Sale } from '../../../src/app/core/records/sales';
import type { PagedResult } from '../../../src/app/core/records/server';
import { exact, sum } from '../../money.ts';
import { meant, pagedTable, searched, type Query } from '../../routes.ts';
import { byId, type StoreData } from '../../state.ts';
import type { Condition, Wanted } from '../../table.ts';
import { accountTexts } from '../accounts/data.ts';
import { lineTotal, Settlements } from '../accounts/invoices.ts';
import { isSettled, ownedBy } from '../purchases/lots.ts';
import type { SalePiece, StoredSale } from './data.ts';
import { editBlock } from './editing.ts';
import { itemCost } from './goods.ts';

/** Sales as the screens see them. */
export function saleReply(
  data: StoreData,
  sale: StoredSale,
  settlements = new Settlements(data, 'client'),
): Sale {
  const client = sale.partyId === null ? undefined : byId(data.clients, sale.partyId);
  const settled = settlements.of(sale);
  // Cost that was booked for this sale after the sale itself, kept in records of its own.
  const since = data.saleCosts.total('value', { saleId: sale.id });
  const booked = sum(sale.items, itemCost) + settledCost(data, sale);
  // Later cost counts with opposite signs: with 16 booked and 2 since, a sale costs 14 and a
  // return 18.
  const totalCost = exact(booked + (sale.type === 'RETURN' ? since : -since));
  // Null means that the sale may be edited; otherwise this is the reason that the screen gets.
  const block = editBlock(sale, settled);
  // originalSaleStatus comes from the return's own reversal flag, without looking up the original
  // sale.
  return {
    id: sale.id,
    type: sale.type,
    status: sale.cancelled ? 'CANCELLED' : 'ACTIVE',
    saleDate: sale.date,
    createdAt: sale.createdAt,
    username: sale.username,
    clientId: sale.partyId,
    clientName: client?.name ?? null,
    clientPhone: client?.phoneNumber ?? null,
    originalSaleId: sale.originalId,
    originalSaleStatus: sale.originalId === null ? null : sale.reversal ? 'CANCELLED' : 'ACTIVE',
    returnIds: settled.returns.map(({ id }) => id),
    currencyMode: sale.currencyMode,
    currencyRate: sale.currencyRate,
    totalAmount: sale.totalAmount,
    paidAmountDisplay: sale.cash,
    paidAmountDisplayTotal: settled.paidNative,
    baseAmount: sale.baseAmount,
    subtotalBase: sale.subtotalBase,
    discountType: sale.discountType,
    discountValue: sale.discountValue,
    discountAmount: sale.discountAmount,
    settlementDiscountAmount: sale.settlementDiscountAmount,
    roundingAmount: sale.roundingAmount,
    totalCost,
    totalProfit: exact(sale.baseAmount - totalCost),
    paidAmount: settled.paid,
    creditApplied: sale.creditApplied,
    writtenOffAmount: settled.writtenOff,
    returnedAmount: settled.returned,
    returnedDebtReduction: settled.debtReduction,
    revaluedBy: sale.revalued?.amount ?? null,
    paymentStatus: settled.status,
    clientBalanceBefore: sale.clientBalanceBefore,
    clientBalanceAfter: sale.clientBalanceAfter,
    notes: sale.notes,
    editable: block === null,
    editableBlockedReason: block,
    revisionCount: sale.revisionCount,
    lastRevisedAt: sale.lastRevisedAt,
    items: sale.items.map((item) => ({
      id: item.id,
      productId: item.productId,
      productName: item.productName,
      customName: item.customName,
      packaging: item.packaging,
      baseUnit: item.baseUnit,
      quantity: item.quantity,
      priceAtSale: item.unitPrice,
      totalPrice: lineTotal(item),
      editLocked: item.locked !== null,
    })),
    terminalName: sale.terminalName,
    terminalKind: sale.terminalKind,
  };
}

/** What suppliers were paid for goods on commission, once their lots were settled. */
const settledCost = (data: StoreData, { items }: StoredSale): number =>
  sum(
    items.flatMap(({ goods }) => goods).filter((goods) => isSettled(data, goods)),
    (goods) => goods.quantity * ownedBy(data, goods).unitCostBase,
  );

/** A page of the sales and returns that a list asks for. */
export function listSales(data: StoreData, query: Query): PagedResult<Sale> {
  const search = query.text('search');
  const status = query.choice('paymentStatus', ['PAID', 'PARTIAL', 'UNPAID'], 'any');
  // The flag picks the column that both filters and sorts by day. Under 'listed' the returns made
  // by a cancellation stay out of the list; under 'date' they appear.
  const date = query.flag('includeCancelReversals') ? 'date' : 'listed';
  // Asking for a payment status also narrows the list to sales, so returns drop out of it.
  const wanted: Wanted<SalePiece> = {
    [date]: query.span('startDate', 'endDate'),
    partyId: query.num('clientId') ?? undefined,
    ...(status !== 'any' && { type: 'SALE', paymentStatus: status }),
  };
  const by = query.choice('sortBy', ['amount'], 'date') === 'amount' ? 'baseAmount' : date;
  const direction = query.choice('sortOrder', ['asc'], 'desc');
  // Made once and handed to each reply, instead of the new one that saleReply would make per sale
  // by default.
  const settlements = new Settlements(data, 'client');
  const reply = (sale: StoredSale) => saleReply(data, sale, settlements);
  const more = search ? isMeant(data, search) : undefined;
  return pagedTable(data.sales, wanted, { by, direction }, query, 10, reply, more);
}

/** By number, client, notes or goods. */
function isMeant(data: StoreData, search: string): Condition {
  // Clients are matched first and passed as one JSON list, so the SQL keeps a single placeholder
  // however many there are.
  const clients = searched(data.clients, search, accountTexts);
  const byWords = meant(search);
  // The values must stay in the order of the placeholders. "#2" and "2" both look for sale 2;
  // other text gives null, and "id = NULL" matches no row in SQL. Fifteen digits still fit a
  // JavaScript number exactly.
  return {
    sql: `id = ? OR partyId IN (SELECT value FROM json_each(?)) OR ${byWords.sql}`,
    values: [
      /^#?\d{1,15}$/.test(search) ? Number(search.replace('#', '')) : null,
      JSON.stringify(clients.map(({ id }) => id)),
      ...byWords.values,
    ],
  };
}

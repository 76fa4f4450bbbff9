import type { Sale } from '../../../src/app/core/records/sales';
import { exact, sum } from '../../money.ts';
import { holds, type Query } from '../../routes.ts';
import type { StoreData } from '../../state.ts';
import { lineTotal, Settlements } from '../accounts/invoices.ts';
import type { StoredSale } from './data.ts';
import { editBlock } from './editing.ts';
import { itemCost } from './goods.ts';

/** Sales as the screens see them. */
export function saleReply(
  data: StoreData,
  sale: StoredSale,
  settlements = new Settlements(data, 'client'),
): Sale {
  const client = data.clients.find(({ id }) => id === sale.partyId);
  const settled = settlements.of(sale);
  const totalCost = sum(sale.items, itemCost);
  const block = editBlock(sale, settled);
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

/** The sales and returns that a list asks for, in its order. */
export function findSales(data: StoreData, query: Query, settlements: Settlements): StoredSale[] {
  const search = query.text('search');
  const isInRange = query.days('startDate', 'endDate');
  const clientId = query.num('clientId');
  const status = query.choice('paymentStatus', ['PAID', 'PARTIAL', 'UNPAID'], 'any');
  const withReversals = query.flag('includeCancelReversals');
  const found = data.sales.filter((sale) => {
    if (sale.reversal && !withReversals) return false;
    if (!isInRange(sale.date)) return false;
    if (clientId !== null && sale.partyId !== clientId) return false;
    if (status !== 'any') {
      if (sale.type === 'RETURN' || settlements.of(sale).status !== status) return false;
    }
    return !search || isMeant(data, sale, search);
  });

  const key = query.choice('sortBy', ['amount'], 'date') === 'amount' ? 'baseAmount' : 'date';
  const direction = query.choice('sortOrder', ['asc'], 'desc') === 'asc' ? 1 : -1;
  return found.sort((a, b) => {
    const order = a[key] === b[key] ? a.id - b.id : a[key] < b[key] ? -1 : 1;
    return direction * order;
  });
}

function isMeant(data: StoreData, sale: StoredSale, search: string): boolean {
  if (search.replace(/^#/, '') === String(sale.id)) return true;
  const client = data.clients.find(({ id }) => id === sale.partyId);
  const names = sale.items.flatMap(({ productName, customName }) => [productName, customName]);
  return holds(search, client?.name, client?.phoneNumber, sale.notes, ...names);
}

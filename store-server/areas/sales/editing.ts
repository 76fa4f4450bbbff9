/*
 * Corrects a posted sale by taking it out of the journals, rebuilding its lines and totals, and
 * posting it again. editSale leads: editBlock and a few checks refuse early, editedItems settles
 * which goods each line takes, and the stored sale is then overwritten in place. Several helpers
 * work in pairs around the new posting, one call before it and one after, so the order of the
 * steps matters. Some refusals are thrown when data has already been changed, so the caller has to
 * discard everything if editSale throws. What the edit changed ends up in the audit history.
 */
import type {
  SaleEditBlock,
  SaleEditIssue,
  SaleEditItem,
  SaleEditRequest,
} from '../../../src/app/core/records/sales';
import { clearValue, refuseClosedYear, unpost } from '../../journals.ts';
import { businessDate, cents, denomination, exact, fromBase, sum } from '../../money.ts';
import { conflict, type SaidTwice, type Words } from '../../refusals.ts';
import { find } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import type { StoreData } from '../../state.ts';
import { productOf } from '../../stock-levels.ts';
import { liftWriteOffs } from '../accounts/adjustments.ts';
import { findAccount } from '../accounts/data.ts';
import { lineTotal, Settlements, type Settled } from '../accounts/invoices.ts';
import { beforeEdit } from '../accounts/on-account.ts';
import { takeBackValueChange, valueAnew } from '../accounts/revaluing.ts';
import { auditedSum, auditSale } from '../audit.ts';
import { shiftAfterEdit } from '../cash/data.ts';
import { keepsStock } from '../catalogue/data.ts';
import { chargedAnewSince, CostCorrection } from '../purchases/correcting.ts';
import { type CountedGoods, trustCounts } from '../stock/counts.ts';
import { seenEntry } from '../stock/mistakes.ts';
import { catchUpWith, giveUpRemoved } from '../stock/uncounted.ts';
import { soldUncounted, type Goods, type StoredSale, type StoredSaleItem } from './data.ts';
import { findShortages, resize, shortageText, takeOut, type Served } from './goods.ts';
import { clientOf, documentOf, newItem, postSale, soldGoods } from './selling.ts';
import { workOutTotals } from './totals.ts';

const blocks: Record<SaleEditBlock, Words> = {
  SALE_ALREADY_CANCELLED: {
    en: 'A cancelled sale cannot be changed.',
    ar: 'لا يمكن تعديل فاتورة ملغاة.',
  },
  CANNOT_EDIT_RETURN: { en: 'A return cannot be changed.', ar: 'لا يمكن تعديل مرتجع.' },
  HAS_LINKED_RETURN: {
    en: 'Goods of this sale have been returned; it cannot be changed any more.',
    ar: 'لا يمكن تعديل هذه الفاتورة — أُرجع جزء من بضاعتها.',
  },
  LINKED_PAYMENT_BLOCK: {
    en: 'Payments are tied to this sale. Free them first.',
    ar: 'توجد دفعات مربوطة بهذه الفاتورة. فك ربطها أولاً.',
  },
};

/** Why a sale can no longer be corrected. */
export function editBlock(sale: StoredSale, settled: Settled): SaleEditBlock | null {
  if (sale.cancelled) return 'SALE_ALREADY_CANCELLED';
  if (sale.type === 'RETURN') return 'CANNOT_EDIT_RETURN';
  if (settled.returns.length > 0) return 'HAS_LINKED_RETURN';
  // Tied payments come last because they are the one obstacle the user can clear. Named earlier,
  // they would be freed in vain for a sale that was cancelled or has returns.
  return settled.tiedPayments > 0 ? 'LINKED_PAYMENT_BLOCK' : null;
}

/** Corrects a sale: it is taken out of the journals and posted anew under its date. */
export function editSale(shop: Shop, sale: StoredSale, request: SaleEditRequest): void {
  const { data, now } = shop;
  // Read while the sale still stands as posted; writtenOff is needed again further down, when the
  // sale has been overwritten.
  const settled = new Settlements(data, 'client').of(sale);
  const code = editBlock(sale, settled);
  // Nobody should free payments for a correction that is not possible anyway.
  if (code === 'LINKED_PAYMENT_BLOCK') refuseClosedYear(data, sale.date);
  if (code) throw conflict(blocks[code], { code, amount: settled.tiedPayments });
  if (request.items.length === 0) {
    const words = {
      en: 'A sale cannot lose all its lines. Cancel it instead.',
      ar: 'لا يمكن حذف كل أصناف الفاتورة. ألغِها بدلاً من ذلك.',
    };
    throw conflict(words, { code: 'CANNOT_REMOVE_ALL_ITEMS' });
  }
  const partyId = request.clientId ?? null;
  if (partyId !== sale.partyId) {
    if (partyId !== null) findAccount(data, { side: 'client', id: partyId });
    if (settled.writtenOff > 0) {
      throw conflict({
        en: 'Part of this sale was written off for its client, who has to stay.',
        ar: 'لا يمكن تغيير العميل — شُطب جزء من هذه الفاتورة على حسابه.',
      });
    }
  }

  // A shallow copy is enough, since the fields are replaced below and the list of lines is
  // exchanged for a new one. The audit, the credit and both clients' values depend on this old
  // state.
  const before = { ...sale };
  const date = request.saleDate ? businessDate(shop, request.saleDate) : sale.date;
  // Has its counterpart in valueAnew, after the sale is posted again.
  takeBackValueChange(shop, 'client', sale.id);
  // Set up before any goods move and booked after the new posting. Moving a sale from 5 to 4
  // January adds nothing here, as both dates start with 2026-01; moving it into February does.
  const correction = new CostCorrection(shop, [
    ...changedProducts(data, sale, request),
    // What their purchase was corrected by since stands in the month of the sale, and moves with it.
    ...(date.slice(0, 7) === sale.date.slice(0, 7)
      ? []
      : chargedAnewSince(data, { document: documentOf(sale) })),
  ]);
  // Gathered before unpost takes them out; beforeEdit needs them to see how the sale stood.
  const entries = data.ledger.where({ document: documentOf(sale) });
  const place = unpost(shop, documentOf(sale));
  // Has to follow unpost: the sale's own goods then count as stock again, so a line can keep what
  // it already has even when the shelf is empty.
  const { items, kept, found } = editedItems(shop, sale, request.items, date);
  // Without a discount the value is null whatever was sent, so it compares equal to what is
  // stored.
  const discountValue = request.discountType === 'NONE' ? null : (request.discountValue ?? null);
  const subtotalBase = sum(items, lineTotal);
  // The sale keeps its currency; of the request just the rate is used. That is why the comparison
  // below looks at the rate alone.
  const money = denomination(data, sale.currencyMode, request.currencyRate);
  // Lines of 18 charged as 17 stay at 17 when a note is edited. A third packet at 5 makes them 23,
  // and the old rounding no longer applies.
  const isSameTotal =
    subtotalBase === sale.subtotalBase &&
    request.discountType === sale.discountType &&
    discountValue === sale.discountValue &&
    money.currencyRate === sale.currencyRate;
  const totals = workOutTotals(
    data,
    {
      subtotalBase,
      discountType: request.discountType,
      discountValue,
      // A total rounded at the till stands as long as nothing changes that it was made from.
      amountToCharge: request.amountToCharge ?? (isSameTotal ? sale.chargedAmount : null),
      paidAmount: request.paidAmount ?? null,
      tolerance: 0,
      settleRemainderAsDiscount: request.settleRemainderAsDiscount,
    },
    money,
  );
  // Without a client there is no account to hold the surplus, so 18 paid for 17 is refused. The
  // sale is already unposted at this point.
  if (partyId === null && totals.cash > totals.totalAmount) {
    const words = {
      en: 'More was paid than the new total. Choose the client who is owed the rest.',
      ar: 'المدفوع أكثر من الإجمالي الجديد. اختر العميل الذي يُسجَّل له الباقي.',
    };
    throw conflict(words, { code: 'OVERPAID_REDUCTION_NO_CLIENT' });
  }
  // Called while the sale still holds its old figures. The function it returns runs after postSale
  // and writes off what is still open: of 100 written off, a sale corrected to 80 gets 80 back.
  const writeOffAgain = liftWriteOffs(shop, 'client', sale, totals);
  // The sale is changed in place, so other references to it see the correction. Credit and client
  // balances are cleared because they belong to the old posting and are worked out again with the
  // new one. shiftAfterEdit still sees the old sale, as its result is needed before anything is
  // assigned.
  Object.assign(sale, {
    ...money,
    ...totals,
    partyId,
    date,
    shiftId: shiftAfterEdit(shop, sale, date),
    subtotalBase,
    discountType: request.discountType,
    discountValue,
    creditApplied: 0,
    clientBalanceBefore: null,
    clientBalanceAfter: null,
    notes: request.notes?.trim() || null,
    revisionCount: sale.revisionCount + 1,
    lastRevisedAt: now,
    items,
  } satisfies Partial<StoredSale>);
  // Carries over the credit that had paid the sale, up to the new total. Otherwise another debt of
  // the same client could claim it in the meantime.
  const asBefore = beforeEdit(data, before, sale, entries, settled.writtenOff);
  postSale(shop, sale, { items: kept, place }, asBefore);
  writeOffAgain();
  // Both clients are needed: when the sale changes hands, the balance of each is affected.
  valueAnew(shop, clientOf(before), clientOf(sale));
  catchUpWith(shop, [before, sale].flatMap(soldUncounted));
  correction.book({ referenceId: sale.id, isSold: true });
  giveUpRemoved(shop, goodsOf(before.items));
  trustCounts(shop, found);
  // Covers the old and the new goods, so a product that the edit removed is included as well.
  for (const { productId } of goodsOf([...before.items, ...items]))
    clearValue(shop, { productId, date, referenceId: sale.id });
  auditSale(shop, sale.id, 'SALE_EDITED', changes(data, before, sale));
}

/** Of which more or less is sold than before. */
function changedProducts(
  data: StoreData,
  { items }: StoredSale,
  request: SaleEditRequest,
): Set<number> {
  // A line whose quantity goes from 2 to 3 is found twice, as the old line and as the wanted one,
  // and the set below merges them. A change of price alone moves no goods and does not count.
  const isSame = (item: StoredSaleItem) =>
    request.items.some((each) => each.id === item.id && each.quantity === item.quantity);
  const isNew = ({ id, quantity }: SaleEditItem) =>
    !items.some((item) => item.id === id && item.quantity === quantity);
  const changed = items.filter((item) => !isSame(item));
  // The goods of the changed lines add what lies behind them, such as the counted ingredients of a
  // product made at the sale.
  const goods = [...changed, ...request.items.filter(isNew), ...goodsOf(changed)];
  const products = goods.map(({ productId }) => productOf(data, productId));
  return new Set(
    products.filter((each) => keepsStock(each) || each.costOnShelf).map(({ id }) => id),
  );
}

const goodsOf = (items: Served[]): Goods[] => items.flatMap(({ goods }) => goods);

/**
 * Prices can come back with a rounding difference: 1.4285714 against 1.428571 is the same price,
 * not a change to a locked line.
 */
const isChanged = (a: number, b: number): boolean => Math.abs(a - b) > 1e-6;

/**
 * Lines that stay keep their name and the cost that was recorded for them. `found` is what stocktakes give up once all
 * is posted.
 */
function editedItems(
  shop: Shop,
  sale: StoredSale,
  wanted: SaleEditItem[],
  date: string,
): { items: StoredSaleItem[]; kept: StoredSaleItem[]; found: CountedGoods[] } {
  const { data } = shop;
  const items: StoredSaleItem[] = [];
  const added: SaleEditItem[] = [];
  const issues: SaidTwice<SaleEditIssue>[] = [];
  const refuse = (item: StoredSaleItem, code: SaleEditIssue['code'], message: Words) =>
    issues.push({ saleItemId: item.id, productName: item.productName, code, message });

  for (const each of wanted) {
    const old = each.id ? find(sale.items, each.id, 'Line') : null;
    // A line without packaging may say null or leave it out; both have to count as equal.
    const isSameProduct =
      old?.productId === each.productId &&
      (old.packaging?.id ?? null) === (each.packagingId ?? null);
    if (old?.locked) {
      const isSame =
        isSameProduct &&
        !isChanged(old.quantity, each.quantity) &&
        !isChanged(old.unitPrice, each.unitPrice);
      // Collected rather than thrown, so the user learns of all obstacles at once. The old line is
      // kept in either case, because its goods must still count when shortages are looked for.
      if (!isSame) {
        refuse(old, old.locked, {
          en: 'This line cannot be changed. Remove it and add it anew.',
          ar: 'لا يمكن تعديل هذا الصنف. أزله وأضفه من جديد.',
        });
      }
      items.push(old);
    } else if (old && isSameProduct) {
      // `items` holds the lines served so far, so that two lines do not claim the same goods. The
      // result of resize comes last and replaces the goods, cost and lock copied from the old
      // line.
      items.push({
        ...old,
        quantity: each.quantity,
        unitPrice: exact(each.unitPrice),
        customName: each.customName?.trim() || null,
        ...resize(data, old, each.quantity, items),
      });
    } else {
      added.push(each);
    }
  }
  // A copy, because new lines are pushed to `items` below while takeOut and postSale need just
  // those that stay.
  const kept = [...items];
  // What a count has missed since then is there to be sold.
  const all = [...kept, ...added.map((each) => newItem(data, each, kept))];
  // New lines are only drafted up to here, to learn which goods the counts must provide. They are
  // made again after takeOut, when stock and costs have changed.
  const goods = soldGoods(all);
  const stood = { invoice: sale, goods: soldGoods(sale.items) };
  const seen = seenEntry(shop, { invoice: { ...sale, date }, goods }, stood);
  // Splits by sign: 4 goes to `missed`, -2 to `found`, and 0 to neither. What was missed is needed
  // now, for serving the lines; what was found waits until the sale is posted.
  const [missed, found] = [1, -1].map((sign) => seen.filter((each) => each.quantity * sign > 0));
  trustCounts(shop, missed!);
  takeOut(shop, sale.items, kept);
  // What stays keeps its goods, so it is served before new lines, wherever it stands among them.
  for (const each of added) {
    // Finds a line whose product or packaging was exchanged. It keeps its id and worker, and so
    // its place in the sale, though its goods and cost are new.
    const old = sale.items.find(({ id }) => id === each.id);
    const item = { ...each, workerId: old ? old.workerId : onlyWorker(sale) };
    items.push({ ...newItem(data, item, items), ...(old && { id: old.id }) });
  }
  // Follows the order of serving, so it has to run before the sort. With 8 in stock, 2 for a first
  // line leave 6, and a second line wanting 9 is the one reported.
  for (const shortage of findShortages(data, items)) {
    refuse(shortage.item, 'INSUFFICIENT_STOCK', shortageText(shortage));
  }
  if (issues.length > 0) {
    throw conflict(
      { en: 'This correction is not possible.', ar: 'هذا التصحيح غير ممكن.' },
      { code: 'SALE_EDIT_REJECTED', issues },
    );
  }
  return { items: items.sort((a, b) => a.id - b.id), kept, found: found! };
}

/** Whoever did all the work did what was forgotten, too. */
function onlyWorker({ items }: StoredSale): number | null {
  // Lines by workers 3 and 3 give 3; 3 and 4, or 3 and nobody, give null, as does a sale without
  // lines.
  const [workerId = null, ...others] = new Set(items.map((item) => item.workerId));
  return others.length === 0 ? workerId : null;
}

function discountText({ discountType, discountValue, currencyMode }: StoredSale): string | null {
  if (discountType === 'NONE' || !discountValue) return null;
  return discountType === 'PERCENTAGE'
    ? `${discountValue}%`
    : auditedSum(discountValue, currencyMode);
}

/** What an edit changed, for the sale's history. */
function changes(data: StoreData, before: StoredSale, after: StoredSale) {
  const fields = (sale: StoredSale) => ({
    saleDate: sale.date.slice(0, 16).replace('T', ' '),
    client: data.clients.find((client) => client.id === sale.partyId)?.name ?? null,
    totalAmount: auditedSum(sale.totalAmount, sale.currencyMode),
    paidAmountDisplay: auditedSum(sale.cash, sale.currencyMode),
    currencyRate: sale.currencyRate.toLocaleString('en'),
    discountValue: discountText(sale),
    notes: sale.notes,
  });
  // Lines of the old sale come first, added ones after them, each id once.
  const lineIds = new Set([...before.items, ...after.items].map(({ id }) => id));
  const items = [...lineIds].map((id) => {
    // A line missing on one side was added or removed; it gets quantity 0 and no price there. One
    // of the two exists, since the id came from them.
    const [old, now] = [before, after].map(({ items }) => items.find((each) => each.id === id));
    const { customName, productName } = (now ?? old)!;
    // Like the totals beside them.
    const price = (sale: StoredSale, item?: StoredSaleItem) =>
      item ? auditedSum(cents(fromBase(data, item.unitPrice, sale)), sale.currencyMode) : null;
    return {
      productName: customName ?? productName,
      quantityBefore: old?.quantity ?? 0,
      quantityAfter: now?.quantity ?? 0,
      unitPriceBefore: price(before, old),
      unitPriceAfter: price(after, now),
    };
  });
  return { before: fields(before), after: fields(after), items };
}

/*
 * Records the cash that partners put into the business or take out, and works out how much profit
 * they may still take. A move is stored in data.ownersCash and then posted twice under one
 * document key, as a cash movement and as a journal entry. An edit takes both postings back,
 * changes the stored record and posts it again, while a cancellation keeps the record and mirrors
 * its postings. The stored record and its postings must therefore change together. The routes at
 * the end set the rights and the shape of the requests for all of this.
 */
import type {
  ShareholderTransaction,
  ShareholderTransactionEdit,
  ShareholderTransactionRequest,
  WithdrawableBreakdown,
} from '../../../src/app/core/records/equity';
import {
  currency,
  day,
  filledText,
  id,
  num,
  numFrom,
  optional,
  record,
  text,
} from '../../fields.ts';
import { addCash, addEntry, mirror, unpost } from '../../journals.ts';
import { credit, debit } from '../../ledger-lines.ts';
import { businessDay, denomination, exact, inCash, oldestFirst, sum, toBase } from '../../money.ts';
import { conflict } from '../../refusals.ts';
import { Edited } from '../../revisions.ts';
import { find, route, type Call, type Query } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { profitOf } from '../accounting/profit.ts';
import type { StoredPartner } from '../accounting/partners.ts';
import { takenByOwners } from '../stock/movements.ts';
import { mayReadOwners, shiftAfterEdit, shiftFor, type StoredOwnersCash } from './data.ts';
import { isPersonal } from './expenses.ts';

type Type = StoredOwnersCash['type'];

/** Whoever has left puts nothing in any more; what is left to him can still be paid out. */
function partnerFor(data: StoreData, type: Type, partnerId: number): StoredPartner {
  const partner = find(data.partners, partnerId, 'Partner');
  if (type === 'CONTRIBUTION' && !partner.active) {
    throw conflict({
      en: `${partner.name} is no longer a partner.`,
      ar: `لم يعد «${partner.name}» شريكاً.`,
    });
  }
  return partner;
}

/** Neither an empty drawer nor an overdrawn capital account stands in an owner's way. */
export function moveOwnersCash(
  shop: Shop,
  type: Type,
  partnerId: number,
  request: ShareholderTransactionRequest,
): void {
  const { data, now } = shop;
  // Called for its refusal alone, before a number is given out or anything is stored.
  partnerFor(data, type, partnerId);
  const money = denomination(data, request.currencyMode, request.currencyRate);
  const date = businessDay(shop, request.transactionDate);
  // The base amount is fixed here at the rate of the move: 14000 pounds at 140 are stored as 100
  // dollars. Blank notes become null.
  const moved: StoredOwnersCash = {
    id: newId(data, 'ownersCash'),
    partnerId,
    type,
    totalAmount: request.amount,
    ...money,
    baseAmount: toBase(data, request.amount, money),
    notes: request.notes?.trim() || null,
    date,
    createdAt: now,
    shiftId: shiftFor(shop, date),
    cancelled: null,
  };
  data.ownersCash.push(moved);
  post(shop, moved);
}

/** Every active partner takes his share; the last one takes what rounding leaves. */
export function withdrawByShares(shop: Shop, request: ShareholderTransactionRequest): void {
  // A partner without a percentage is left out beforehand, because the last one in this list
  // receives the remainder and must be entitled to it.
  const partners = shop.data.partners.filter(
    ({ active, ownershipPercentage }) => active && ownershipPercentage > 0,
  );
  // The percentages are weighed against their own sum, not against 100. If only partners with 60
  // and 20 percent are active, a withdrawal of 100 is split into 75 and 25.
  const shares = sum(partners, (partner) => partner.ownershipPercentage);
  if (partners.length === 0)
    throw conflict({ en: 'No partner has a share in the business.', ar: 'لا توجد حصة لأي شريك.' });
  // What is still to be handed out. It ends at zero, so the parts add up to exactly the requested
  // amount.
  let left = request.amount;
  partners.forEach((partner, index) => {
    const isLast = index === partners.length - 1;
    const part = (request.amount * partner.ownershipPercentage) / shares;
    const share = inCash(part, request.currencyMode);
    // Shares that round up could together exceed the amount. If 0.03 is split among five equal
    // partners and each 0.006 becomes 0.01, the first three use it up; min gives the fourth 0 and
    // the last one finds nothing left.
    const amount = isLast ? left : Math.min(share, left);
    // Plain subtraction makes 33.33 - 20 into 13.329999999999998, which would then be booked for
    // the last partner.
    left = exact(left - amount);
    // A part of zero gets no entry. The others become separate withdrawals with the same date,
    // notes and currency, so each can be edited or cancelled alone.
    if (amount > 0) moveOwnersCash(shop, 'WITHDRAWAL', partner.id, { ...request, amount });
  });
}

/**
 * The key that ties the postings to their record. It depends on the id alone, which an edit never
 * changes, so unpost and mirror are given the same key that post used.
 */
const documentOf = (moved: StoredOwnersCash): string => `ownersCash:${moved.id}`;

/**
 * Reads everything from the stored record, so the record must be complete before this is called.
 */
function post(shop: Shop, moved: StoredOwnersCash): void {
  const { id, partnerId, type, date, shiftId, totalAmount, baseAmount } = moved;
  const { currencyMode, currencyRate } = moved;
  const document = documentOf(moved);
  const comesIn = type === 'CONTRIBUTION';
  // A withdrawal uses the same accounts on the same sides as a contribution, with negative
  // amounts, instead of swapping debit and credit.
  const sign = comesIn ? 1 : -1;
  // Carries both the notes that moved and their value in base: 14000 pounds at 140 go in as 14000
  // and 100. The drawer is counted by the first figure, the books by the second.
  addCash(shop, document, {
    kind: comesIn ? 'OWNER_IN' : 'OWNER_OUT',
    date,
    shiftId,
    currency: currencyMode,
    amount: sign * totalAmount,
    baseAmount: sign * baseAmount,
  });
  // Both lines hold the same signed base amount, so the entry balances. The shareholderId on the
  // credit line says whose capital has changed.
  addEntry(shop, document, {
    entryDate: date,
    referenceType: `SHAREHOLDER_${type}`,
    referenceId: id,
    currencyMode,
    currencyRate,
    lines: [
      debit('1100', sign * baseAmount, comesIn ? 'ShareholderCashIn' : 'ShareholderCashOut'),
      credit('3150', sign * baseAmount, `Shareholder${comesIn ? 'Contribution' : 'Withdrawal'}`, {
        shareholderId: partnerId,
      }),
    ],
  });
}

function editOwnersCash(
  shop: Shop,
  moved: StoredOwnersCash,
  request: ShareholderTransactionEdit,
): void {
  const { data } = shop;
  const { amount, currencyMode, shareholderId, transactionDate } = request;
  // The refusals come first, so that a rejected edit leaves the old postings in place.
  if (moved.cancelled)
    throw conflict({ en: 'A cancelled entry cannot be changed.', ar: 'لا يمكن تعديل حركة ملغاة.' });
  // The partner is checked only when he changes. The notes on a contribution can thus still be
  // corrected after its partner has left, but a contribution cannot be moved to somebody who has
  // left.
  if (shareholderId !== moved.partnerId) partnerFor(data, moved.type, shareholderId);
  // No day in the request means the day stays. startsWith also matches a stored date that goes on
  // with a time, and that full date is then kept.
  const isSameDay = !transactionDate || moved.date.startsWith(transactionDate);
  // Decides whether the old rate holds. With 1400 pounds stored at 140, an edit that sends rate
  // 100 keeps 140 and a base of 10; if the amount becomes 2000, the new rate counts and the base
  // is 20. A different day also takes the rate that was sent.
  const isSameMoney = amount === moved.totalAmount && currencyMode === moved.currencyMode;
  const date = isSameDay ? moved.date : businessDay(shop, transactionDate);
  // The screens send today's rate with every edit; what was exchanged that day stays what it was.
  const money =
    isSameDay && isSameMoney ? moved : denomination(data, currencyMode, request.currencyRate);
  const { currencyRate } = money;
  // Must come before the new posting under the same key, or the move would count twice.
  unpost(shop, documentOf(moved));
  // The values are all worked out before the first one is written, so shiftAfterEdit still sees
  // the old date and shift. The type is not among them: an edit cannot turn a contribution into a
  // withdrawal.
  Object.assign(moved, {
    partnerId: shareholderId,
    totalAmount: amount,
    currencyMode,
    currencyRate,
    baseAmount: toBase(data, amount, { currencyMode, currencyRate }),
    notes: request.notes?.trim() || null,
    shiftId: shiftAfterEdit(shop, moved, date),
    date,
  } satisfies Partial<StoredOwnersCash>);
  post(shop, moved);
}

export function cancelOwnersCash(shop: Shop, moved: StoredOwnersCash, reason: string): void {
  // A second cancellation would mirror the postings again and push cash and capital off in the
  // other direction.
  if (moved.cancelled)
    throw conflict({
      en: 'This entry has already been cancelled.',
      ar: 'هذه الحركة ملغاة من قبل.',
    });
  moved.cancelled = { reason, at: shop.now };
  // Passes the entry's own date, not today's, as the day of the mirrored postings.
  mirror(shop, documentOf(moved), moved.date);
}

/**
 * The partner's name is looked up at each reading, so old entries show the name he has now.
 */
function ownersCashReply(data: StoreData, moved: StoredOwnersCash): ShareholderTransaction {
  const { id, partnerId, type, cancelled, date } = moved;
  return {
    id,
    shareholderId: partnerId,
    shareholderName: find(data.partners, partnerId, 'Partner').name,
    type,
    status: cancelled ? 'CANCELLED' : 'ACTIVE',
    totalAmount: moved.totalAmount,
    baseAmount: moved.baseAmount,
    currencyMode: moved.currencyMode,
    currencyRate: moved.currencyRate,
    notes: moved.notes,
    transactionDate: date,
    createdAt: moved.createdAt,
    cancelReason: cancelled?.reason ?? null,
    cancelledAt: cancelled?.at ?? null,
  };
}

function movedIn({ data }: Shop, query: Query): ShareholderTransaction[] {
  const isWanted = query.days('from', 'to');
  const withCancelled = query.flag('includeCancelled');
  // filter makes a new array, so sorting and reversing in place leave the stored order alone. The
  // result runs from newest to oldest.
  return data.ownersCash
    .filter(({ date, cancelled }) => isWanted(date) && (!cancelled || withCancelled))
    .sort(oldestFirst)
    .reverse()
    .map((moved) => ownersCashReply(data, moved));
}

/** The profit of all time, less what the owners took of it in money and in goods. */
function withdrawable({ data }: Shop): WithdrawableBreakdown {
  // Contributions are not added, as they are capital and not profit. The result has no floor at
  // zero: it turns negative when the owners have taken more than was earned.
  const netProfit = profitOf(data).netProfit;
  const shareholderWithdrawals = sum(
    data.ownersCash.filter(({ type, cancelled }) => type === 'WITHDRAWAL' && !cancelled),
    (moved) => moved.baseAmount,
  );
  // Personal expenses are subtracted here because net profit does not contain them; counting them
  // in both places would charge the owners twice.
  const legacyPersonalWithdrawals = sum(
    data.expenses.where({ cancelled: false }).filter(isPersonal),
    (expense) => expense.baseAmount,
  );
  // Goods that leave the stock lower its value, so the sign is turned to get a positive amount
  // taken.
  const goodsWithdrawals = -data.stock.total('value', { reason: takenByOwners });
  const taken = shareholderWithdrawals + legacyPersonalWithdrawals + goodsWithdrawals;
  return {
    netProfit,
    shareholderWithdrawals,
    legacyPersonalWithdrawals,
    goodsWithdrawals,
    available: exact(netProfit - taken),
  };
}

/** By its number alone: an edit whose answer was lost may have moved it to another partner. */
const findMoved = ({ data }: Shop, call: Call): StoredOwnersCash =>
  find(data.ownersCash, Number(call.param('txId')), 'Entry');

/**
 * Reads one entry in the same form as the list shows it. The list route gives it out, and the edit
 * and cancel routes refer to it.
 */
const entries = new Edited('ownersCash', {
  read: (shop, call) => ownersCashReply(shop.data, findMoved(shop, call)),
  param: 'txId',
  key: 'id',
});

/**
 * Shared by new moves and edits. The smallest amount is 0.01: the direction comes from the type,
 * never from a minus sign.
 */
const entry = {
  amount: numFrom(0.01),
  currencyMode: currency,
  currencyRate: num,
  notes: optional(text),
  transactionDate: optional(day),
};
const body = record<ShareholderTransactionRequest>(entry);

/**
 * Taking money in needs the accounting right only, while paying out, editing, cancelling and
 * seeing the withdrawable profit are left to administrators.
 */
export const ownersCashRoutes = [
  route(
    'GET',
    '/accounting/shareholders/transactions',
    { needs: mayReadOwners, gives: entries },
    (shop, { query }) => movedIn(shop, query),
  ),
  route(
    'GET',
    '/accounting/shareholders/available-to-withdraw',
    { needs: ['ADMIN'] },
    (shop) => withdrawable(shop).available,
  ),
  route(
    'GET',
    '/accounting/shareholders/available-to-withdraw/breakdown',
    { needs: ['ADMIN'] },
    withdrawable,
  ),
  route(
    'POST',
    '/accounting/shareholders/:id/contributions',
    { needs: ['PAGE_ACCOUNTING'], body },
    (shop, call) => moveOwnersCash(shop, 'CONTRIBUTION', call.id, call.body),
  ),
  route(
    'POST',
    '/accounting/shareholders/:id/withdrawals',
    { needs: ['ADMIN'], body },
    (shop, call) => moveOwnersCash(shop, 'WITHDRAWAL', call.id, call.body),
  ),
  route(
    'POST',
    '/accounting/shareholders/withdrawals/split',
    { needs: ['ADMIN'], body },
    (shop, call) => withdrawByShares(shop, call.body),
  ),
  route(
    'PUT',
    '/accounting/shareholders/:id/transactions/:txId',
    {
      needs: ['ADMIN'],
      body: record<ShareholderTransactionEdit>({ ...entry, shareholderId: id }),
      edits: entries,
    },
    (shop, call) => editOwnersCash(shop, findMoved(shop, call), call.body),
  ),
  route(
    'POST',
    '/accounting/shareholders/:id/transactions/:txId/cancel',
    { needs: ['ADMIN'], body: record({ reason: filledText }), expects: entries },
    (shop, call) => cancelOwnersCash(shop, findMoved(shop, call), call.body.reason),
  ),
];

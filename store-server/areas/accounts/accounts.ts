/*
 * Keeps clients and suppliers through one set of routes built for either side: it checks and
 * stores their details, books opening balances and adjustments, and turns stored accounts into
 * replies. New and edited accounts both go through `fieldsOf`, which refuses a bad request before
 * anything is stored. Balances are not written here; they change through `adjustBalance` and
 * `clearInvoice`, and are read back for the reply. Deleting only sets a flag, so the active lists
 * leave such accounts out while a lookup by id still finds them.
 */
import { isPhoneInvalid } from '../../../src/app/core/text/phone.ts';
import type {
  Account,
  AccountBalanceTotals,
  AmountAdjustmentRequest,
  BalanceAdjustment,
  BalanceAdjustmentRequest,
  Client,
  ClientRequest,
  InvoiceAdjustmentRequest,
  Supplier,
  SupplierRequest,
} from '../../../src/app/core/records/accounts';
import {
  bool,
  currency,
  day,
  filledText,
  id,
  num,
  oneOf,
  optional,
  positive,
  record,
  text,
  type Reader,
} from '../../fields.ts';
import { baseCurrency, cents, exact, oldestFirst, sum } from '../../money.ts';
import { badRequest, conflict, forbidden, forScreens } from '../../refusals.ts';
import { Edited, refuseUnlessShown } from '../../revisions.ts';
import {
  find,
  searched,
  route,
  signedIn,
  type Right,
  type Route,
  type RouteOptions,
} from '../../routes.ts';
import { today, type Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { byText } from '../catalogue/shelves.ts';
import { membershipOf } from '../gym/data.ts';
import type { StoredLot } from '../purchases/data.ts';
import { adjustBalance, adjustmentReply, clearInvoice } from './adjustments.ts';
import { balanceByCurrency, balanceOf, beginsWith, noEntries } from './balances.ts';
import {
  accountsOf,
  accountTexts,
  findAccount,
  lowering,
  type Party,
  raising,
  type Side,
  type StoredAccount,
  type StoredAdjustment,
} from './data.ts';
import { mayDo } from '../permissions.ts';
import { invoicesOf } from './invoices.ts';

/** What either kind of account is saved with; each ignores the other's own fields. */
export type AccountRequest = ClientRequest & SupplierRequest;

/** Left out, it stays; null takes it away. */
const priceList: Reader<number | null | undefined> = (value, name) =>
  value === undefined ? undefined : optional(id)(value, name);

const accountRequest = record<AccountRequest>({
  name: filledText,
  phoneNumber: optional(text),
  address: optional(text),
  preferredCurrency: optional(currency),
  priceListId: priceList,
  notes: optional(text),
  openingBalance: optional(num),
  openingBalanceCurrency: optional(currency),
  openingBalanceRate: optional(num),
});

export const activeAccounts = (data: StoreData, side: Side): StoredAccount[] =>
  accountsOf(data, side).filter((account) => !account.deleted);

/**
 * Missing or empty texts never match, so any number of accounts can go without a phone number.
 */
const sameText = (a: string | null, b: string | null): boolean =>
  !!a && !!b && a.toLowerCase() === b.toLowerCase();

/** Tells whether another account has a name or phone number. */
export type IsTaken = (field: 'name' | 'phoneNumber', text: string) => boolean;

/**
 * The edited account is left out of the comparison, or saving it under its own name would be
 * refused. Deleted accounts don't hold on to their names or numbers.
 */
const takenAmong =
  (accounts: StoredAccount[], edited?: StoredAccount): IsTaken =>
  (field, text) =>
    accounts.some((each) => !each.deleted && each !== edited && sameText(each[field], text));

/**
 * Throws on the first rule broken and otherwise returns nothing. The caller supplies `isTaken`, so
 * an import can look names up in its sets instead of going through the accounts for each row.
 */
export function checkAccount(side: Side, request: AccountRequest, isTaken: IsTaken): void {
  // A phone number of blanks only counts as none, and is then not looked up among the taken ones.
  const phoneNumber = request.phoneNumber?.trim() || null;
  if (isPhoneInvalid(phoneNumber ?? '')) {
    throw badRequest({
      en: 'A phone number has 7 to 15 digits in one piece, with or without a "+" in front.',
      ar: 'رقم الهاتف من 7 إلى 15 رقماً متصلة، مع + في أوله أو دونها.',
    });
  }
  // The forms look for these words.
  if (isTaken('name', request.name)) {
    throw conflict(forScreens(`A ${side} with this name already exists`));
  }
  if (phoneNumber && isTaken('phoneNumber', phoneNumber)) {
    throw conflict(forScreens(`A ${side} with this phone number already exists`));
  }
}

/** What a request says about an account, whether it is new or not. */
function fieldsOf(
  data: StoreData,
  side: Side,
  request: AccountRequest,
  edited?: StoredAccount,
  isTaken = takenAmong(accountsOf(data, side), edited),
) {
  // Comes first, so a request with a bad or taken phone number gets no further. The caller may
  // pass `isTaken` as undefined; the default above then searches the stored accounts.
  checkAccount(side, request, isTaken);
  // Undefined keeps the list of the edited account, or gives null for a new one, while null itself
  // clears it.
  const priceListId =
    request.priceListId === undefined ? (edited?.priceListId ?? null) : request.priceListId;
  // The list has to exist for a client; for a supplier the id is neither looked up nor kept.
  if (priceListId !== null && side === 'client') find(data.priceLists, priceListId, 'Price list');
  return {
    name: request.name,
    phoneNumber: request.phoneNumber?.trim() || null,
    address: request.address?.trim() || null,
    preferredCurrency: request.preferredCurrency ?? null,
    priceListId: side === 'client' ? priceListId : null,
    notes: side === 'supplier' ? request.notes?.trim() || null : null,
  };
}

/**
 * Stores a new account and books its opening balance, if there is one, as its first adjustment.
 * The balance thus comes from an entry, and is never set on the account directly.
 */
export function createAccount(
  shop: Shop,
  side: Side,
  request: AccountRequest,
  isTaken?: IsTaken,
): StoredAccount {
  const { data, now } = shop;
  const fields = fieldsOf(data, side, request, undefined, isTaken);
  const account = {
    id: newId(data, side),
    ...fields,
    createdAt: now,
    deleted: false,
    standing: noEntries(),
  };
  // `adjustBalance` below is told only the side and id, so the account has to be in the table
  // before it is called.
  accountsOf(data, side).push(account);
  const opening = request.openingBalance ?? 0;
  if (opening !== 0) {
    const credit = side === 'client' ? 'credit' : 'advance';
    // The sign becomes a direction and the amount stays positive. A client opened with -20 gets an
    // amount of 20 in the lowering direction, noted as "Opening balance (credit)"; 50 would raise
    // the balance by 50.
    adjustBalance(
      shop,
      { side, id: account.id },
      {
        type: 'OPENING_BALANCE',
        amount: Math.abs(opening),
        direction: (opening > 0 ? raising : lowering)[side],
        currencyMode: request.openingBalanceCurrency ?? baseCurrency(data),
        currencyRate: request.openingBalanceRate ?? 0,
        // Statements translate exactly these notes.
        note: opening > 0 ? 'Opening balance' : `Opening balance (${credit})`,
      },
    );
  }
  return account;
}

/** Changes how somebody is called and reached; the rest of the account stays. */
export function callAccount(
  data: StoreData,
  party: Party,
  contact: Pick<AccountRequest, 'name' | 'phoneNumber' | 'address'>,
): void {
  const account = findAccount(data, party);
  const { preferredCurrency, notes } = account;
  // `fieldsOf` turns a missing currency or note into null, so both are carried over from the
  // account. The price list needs no such care, as leaving it out keeps it.
  const request = { preferredCurrency, notes, ...contact };
  Object.assign(account, fieldsOf(data, party.side, request, account));
}

/**
 * Refuses as long as anything is still open with the account: a balance, consigned goods of a
 * supplier, or the subscription of a client.
 */
function deleteAccount(shop: Shop, party: Party): void {
  const { data } = shop;
  const account = findAccount(data, party);
  // Either sign blocks the deletion: what the shop owes has to be settled just like what is owed
  // to it.
  if (cents(balanceOf(data, party)) !== 0) {
    throw conflict({
      en: `The balance of "${account.name}" must be settled first.`,
      ar: `لا يمكن حذف «${account.name}» — يوجد رصيد غير مسدّد.`,
    });
  }
  const isOpenLot = (lot: StoredLot) => lot.supplierId === party.id && lot.status === 'OPEN';
  if (party.side === 'supplier' && data.lots.some(isOpenLot)) {
    throw conflict({
      en: `The consigned goods of "${account.name}" must be settled first.`,
      ar: `لا يمكن حذف «${account.name}» — توجد بضاعة أمانة لم يُصفَّ حسابها.`,
    });
  }
  if (party.side === 'client' && membershipOf(data, party.id, today(shop)).isUnfinished) {
    throw conflict({
      en: `The subscription of "${account.name}" is still running.`,
      ar: `لا يمكن حذف «${account.name}» — اشتراكه في النادي ما زال سارياً.`,
    });
  }
  // The record itself stays in the table, so documents that point to it can still show who it was.
  account.deleted = true;
}

/** Accounts as the screens see them. One is made for each request. */
class AccountBook {
  private readonly data: StoreData;
  private readonly side: Side;
  /**
   * Number of partly paid and unpaid invoices by party. It is counted once when the book is made,
   * so a whole list needs one count, and a book kept over a later change would show old numbers.
   */
  private readonly unpaid: Map<number | null, number>;

  constructor(data: StoreData, side: Side) {
    this.data = data;
    this.side = side;
    this.unpaid = invoicesOf(data, side).counts('partyId', {
      paymentStatus: ['PARTIAL', 'UNPAID'],
    });
  }

  private account({ id, name, ...account }: StoredAccount): Account {
    const { balance, currency } = beginsWith(account.standing);
    const open = balanceByCurrency(this.data, account.standing);
    // Settled in its own currency, an account may still carry an exchange difference in base.
    const [only = currency && { amount: 0, currencyMode: currency }] = open;
    // With several currencies open there is no single native balance, and both native fields are
    // null. With one, say 7000 SYP, they repeat it. With none, the amount is 0 in the currency the
    // account began with, or both are null if it has none.
    const isMixed = open.length > 1;
    return {
      id,
      name,
      phoneNumber: account.phoneNumber,
      address: account.address,
      preferredCurrency: account.preferredCurrency,
      balance,
      balanceByCurrency: open,
      nativeBalanceAmount: isMixed ? null : (only?.amount ?? null),
      nativeBalanceCurrency: isMixed ? null : (only?.currencyMode ?? null),
      balanceMixed: isMixed,
      unpaidCount: this.unpaid.get(id) ?? 0,
      createdAt: account.createdAt,
    };
  }

  reply(account: StoredAccount): Client | Supplier {
    if (this.side === 'supplier') return { ...this.account(account), notes: account.notes };
    // A client without a list, or whose list is not found, gets null in all three fields.
    const list = this.data.priceLists.find(({ id }) => id === account.priceListId);
    return {
      ...this.account(account),
      preferredPriceListId: list?.id ?? null,
      preferredPriceListNameEn: list?.nameEn ?? null,
      preferredPriceListNameAr: list?.nameAr ?? null,
    };
  }
}

export function balanceTotals(data: StoreData, side: Side): AccountBalanceTotals {
  const balances = activeAccounts(data, side).map(({ standing }) => standing.balance);
  // Each balance counts towards one side only: 50 and -20 give a debt of 50, a credit of 20 and a
  // net of 30.
  const totalDebt = sum(balances, (balance) => Math.max(balance, 0));
  const totalCredit = sum(balances, (balance) => Math.max(-balance, 0));
  const net = exact(totalDebt - totalCredit);
  return { totalDebt, totalCredit, net, currency: baseCurrency(data) };
}

/**
 * An empty date field arrives as an empty string, which the day reader is not asked to judge; it
 * becomes null, the same as no date.
 */
const dayOrToday: Reader<string | null> = (value, name) =>
  value === '' ? null : optional(day)(value, name);

const invoiceForm = record<InvoiceAdjustmentRequest>({
  saleId: optional(id),
  purchaseId: optional(id),
  type: optional(oneOf('FX_DIFFERENCE')),
  note: optional(text),
  effectiveDate: dayOrToday,
});

const amountForm = record<AmountAdjustmentRequest>({
  amount: positive,
  direction: oneOf('DEBIT', 'CREDIT'),
  type: oneOf('OPENING_BALANCE', 'CREDIT_MEMO', 'DEBIT_MEMO', 'CORRECTION', 'FX_DIFFERENCE'),
  currencyMode: currency,
  currencyRate: num,
  note: optional(text),
  effectiveDate: dayOrToday,
  cashRefund: optional(bool),
  shown: optional(num),
});

/** A body that names an invoice clears that invoice; any other changes the balance by an amount. */
const adjustmentRequest: Reader<BalanceAdjustmentRequest> = (value, name) => {
  // `Object` turns null or undefined into an empty object, so taking the fields out can't throw,
  // and the form reader gets to refuse the body properly.
  const { saleId, purchaseId } = Object(value);
  return (saleId || purchaseId ? invoiceForm : amountForm)(value, name);
};

/**
 * Books an adjustment and replies with the balance that results. Whether the request has an
 * `amount` tells the two forms apart, here and when the body is read.
 */
function adjust(shop: Shop, party: Party, request: BalanceAdjustmentRequest): BalanceAdjustment {
  const { data, now } = shop;
  const account = findAccount(data, party);
  if ('amount' in request) {
    // The balance the caller saw is compared before anything is booked; the function passed along
    // builds the account as it stands now.
    refuseUnlessShown(request.shown, balanceOf(data, party), () =>
      editable[party.side].give(data, new AccountBook(data, party.side).reply(account)),
    );
  }
  const booked =
    'amount' in request ? adjustBalance(shop, party, request) : clear(shop, party, request);
  // The balance is read after the booking, so it already includes the adjustment.
  if (booked) return { ...adjustmentReply(booked), balanceAfter: balanceOf(data, party) };
  // Nothing was booked, for instance because the invoice had been cleared before. The reply then
  // has id 0 and amount 0 and no new adjustment behind it, so asking twice does no harm.
  return {
    id: 0,
    type: request.type ?? 'CREDIT_MEMO',
    direction: lowering[party.side],
    amount: 0,
    displayAmount: null,
    currencyMode: null,
    effectiveDate: now.slice(0, 10),
    note: null,
    balanceAfter: balanceOf(data, party),
  };
}

function clear(
  shop: Shop,
  party: Party,
  request: InvoiceAdjustmentRequest,
): StoredAdjustment | null {
  // Sales belong to clients and purchases to suppliers. A client's request that names only a
  // purchase ends up without an id here and is refused.
  const invoiceId = party.side === 'client' ? request.saleId : request.purchaseId;
  if (!invoiceId)
    throw badRequest({
      en: 'This invoice belongs to the other kind of account.',
      ar: 'هذه الفاتورة لحساب من النوع الآخر.',
    });
  return clearInvoice(shop, party, invoiceId, request);
}

/** What pages open the account dialog, and so may record on an account. */
export const mayRecord: Right[] = [
  'PAGE_CLIENTS',
  'PAGE_SUPPLIERS',
  'PAGE_PAYMENTS',
  'PAGE_TRANSACTIONS',
  'PAGE_PURCHASES',
  'PAGE_SUBSCRIPTIONS',
];

const editedAccounts = (side: Side) =>
  new Edited(side, {
    // Builds a new book at each read, so the unpaid count and balance are those of the moment.
    read: ({ data }, { id }) => new AccountBook(data, side).reply(findAccount(data, { side, id })),
  });

/**
 * One per side, shared by the routes that give, edit or delete accounts and by the balance check
 * in `adjust`.
 */
export const editable: Record<Side, Edited> = {
  client: editedAccounts('client'),
  supplier: editedAccounts('supplier'),
};

/** Every till adds clients. */
const mayWrite: Record<Side, RouteOptions<unknown>> = {
  client: signedIn,
  supplier: { needs: ['PAGE_SUPPLIERS', 'PAGE_PURCHASES'] },
};
const mayDelete: Right[] = ['PAGE_CLIENTS', 'PAGE_SUPPLIERS'];

const routesOf = (side: Side, path: string, totals: string): Route[] => [
  route('GET', path, { gives: editable[side] }, ({ data }) => {
    // One book serves the whole list, so the unpaid invoices are counted once and not for every
    // account.
    const book = new AccountBook(data, side);
    return activeAccounts(data, side).map((account) => book.reply(account));
  }),
  route('GET', `${path}/search`, { gives: editable[side] }, ({ data }, { query }) => {
    const wanted = query.text('q');
    const book = new AccountBook(data, side);
    const accounts = activeAccounts(data, side).sort((a, b) => byText(a.name, b.name));
    // An empty search offers the first 20 accounts by name; a search with text is not cut short
    // here.
    const found = wanted ? searched(accounts, wanted, accountTexts) : accounts.slice(0, 20);
    return found.map((account) => book.reply(account));
  }),
  route('GET', `${path}/${totals}`, signedIn, ({ data }) => balanceTotals(data, side)),
  // Past documents lead to deleted ones, too.
  route('GET', `${path}/:id`, { gives: editable[side] }, ({ data }, { id }) =>
    new AccountBook(data, side).reply(
      find(accountsOf(data, side), id, side === 'client' ? 'Client' : 'Supplier'),
    ),
  ),
  route(
    'POST',
    path,
    { ...mayWrite[side], body: accountRequest, gives: editable[side] },
    (shop, { body }) => {
      // Every till sells on a credit.
      if (body.openingBalance && !mayDo(shop.user, mayRecord)) throw forbidden();
      // The right to set an opening balance is checked before this, so a refusal leaves no account
      // behind. A missing or zero opening balance needs no such right.
      const account = createAccount(shop, side, body);
      return new AccountBook(shop.data, side).reply(account);
    },
  ),
  route(
    'PUT',
    `${path}/:id`,
    { ...mayWrite[side], body: accountRequest, gives: editable[side], edits: editable[side] },
    ({ data }, call) => {
      const account = findAccount(data, { side, id: call.id });
      // All fields are worked out before the first is assigned, so a refused edit leaves the
      // account as it was. An opening balance in the body has no effect, since `fieldsOf` does not
      // pass it on.
      Object.assign(account, fieldsOf(data, side, call.body, account));
      return new AccountBook(data, side).reply(account);
    },
  ),
  route('DELETE', `${path}/:id`, { needs: mayDelete, expects: editable[side] }, (shop, { id }) =>
    deleteAccount(shop, { side, id }),
  ),
  route('GET', `${path}/:id/adjustments`, signedIn, ({ data }, { id }) =>
    data.adjustments.where({ side, partyId: id }).sort(oldestFirst).reverse().map(adjustmentReply),
  ),
  route(
    'POST',
    `${path}/:id/adjustments`,
    { needs: mayRecord, body: adjustmentRequest },
    (shop, { id, body }) => adjust(shop, { side, id }, body),
  ),
];

export const accountRoutes = [
  ...routesOf('client', '/clients', 'receivables-by-currency'),
  ...routesOf('supplier', '/suppliers', 'payables-by-currency'),
];

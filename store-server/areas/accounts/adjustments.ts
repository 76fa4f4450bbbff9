/*
 * Books corrections to what a client owes or a supplier is owed: a stored record, a ledger entry
 * and, for a cash refund, a cash movement. An adjustment by amount, the clearing of an exchange
 * difference on a whole account and the clearing of one invoice all end in `book`, which stores
 * the record and hands it to `post`. Storing comes first, because `post` has the settled invoices
 * recounted from the stored adjustments. When an invoice is corrected, its write-offs are lifted
 * and posted again under the same document name.
 */
import type {
  AdjustmentType,
  AmountAdjustmentRequest,
  BalanceAdjustment,
  InvoiceAdjustmentRequest,
} from '../../../src/app/core/records/accounts';
import { addCash, addEntry, unpost } from '../../journals.ts';
import { credit, debit } from '../../ledger-lines.ts';
import {
  baseCurrency,
  businessDay,
  cents,
  denomination,
  exact,
  isNothing,
  sum,
  toBase,
  type Denomination,
} from '../../money.ts';
import { badRequest } from '../../refusals.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { balanceOf } from './balances.ts';
import { lowering, raising, type Party, type Side, type StoredAdjustment } from './data.ts';
import {
  findInvoice,
  noteSettled,
  openInvoices,
  Settlements,
  type StoredInvoice,
} from './invoices.ts';
import { allTaken, isAllShown, onAccount, takenToZero, type Movement } from './on-account.ts';
import { takeBackValueChange } from './revaluing.ts';

export function adjustmentReply(adjustment: StoredAdjustment): BalanceAdjustment {
  const { id, type, direction, amount, displayAmount, currencyMode, date, note } = adjustment;
  const effectiveDate = date.slice(0, 10);
  return { id, type, direction, amount, displayAmount, currencyMode, effectiveDate, note };
}

type AmountAdjustment = Omit<AmountAdjustmentRequest, 'type'> & { type: AdjustmentType };

/** Raises or lowers a balance by an amount. Null for an exchange difference that is not there. */
export function adjustBalance(
  shop: Shop,
  party: Party,
  request: AmountAdjustment,
): StoredAdjustment | null {
  const { data } = shop;
  const { type, direction, currencyMode, effectiveDate, note } = request;
  const money = denomination(data, currencyMode, request.currencyRate);
  const amount = toBase(data, request.amount, money);
  const entered = { direction, effectiveDate, note };
  // Leaves before the checks below: a difference is compared with the balance in base, so only the
  // converted amount goes on and the entered currency is dropped.
  if (type === 'FX_DIFFERENCE') return clearDifference(shop, party, { ...entered, amount });
  const cashRefund = request.cashRefund ?? false;
  // A credit is a balance below zero, so paying it out has to raise the balance: DEBIT for a
  // client, CREDIT for a supplier.
  if (cashRefund && direction !== raising[party.side]) {
    throw badRequest({
      en: 'A refund in cash can only use up a credit.',
      ar: 'لا يمكن الاسترداد نقداً إلا من رصيد له.',
    });
  }
  // Above zero, more is owed. A CREDIT of 50 to a client gives a native of -50, negated again
  // below because `isAllShown` is given the amount taken off.
  const sign = direction === raising[party.side] ? 1 : -1;
  const movement = { currency: currencyMode, native: sign * request.amount, worth: sign * amount };
  const isAll = isAllShown(data, party, -movement.native, money);
  const movements = isAll ? allTaken(data, party, movement.worth) : [movement];
  // `settles` is not passed and stays empty, so an adjustment by amount marks no invoice as paid.
  return book(shop, party, money, movements, {
    ...entered,
    type,
    amount,
    displayAmount: request.amount,
    currencyMode,
    cashRefund,
  });
}

/**
 * Debts are cleared at the value they are kept at, so that the rates leave nothing on an account. What
 * earlier books have left there is the whole balance; less than that is no difference.
 */
function clearDifference(
  shop: Shop,
  party: Party,
  { amount, direction, ...entered }: Pick<StoredAdjustment, 'amount'> & Entered,
): StoredAdjustment | null {
  const { data } = shop;
  const shown = balanceOf(data, party);
  // A client at 12.40 needs a CREDIT of 12.40; one of 10.00, or a DEBIT, gives null and books
  // nothing.
  const isWhole = !isNothing(shown) && cents(amount - Math.abs(shown)) === 0;
  if (!isWhole || direction !== towardZero(party, shown)) return null;
  for (const { invoice } of openInvoices(data, party)) {
    takeBackValueChange(shop, party.side, invoice.id);
  }
  // Read again because the value changes taken back above can move the balance; direction and
  // amount follow this figure, not the request.
  const balance = balanceOf(data, party);
  const money = { currencyMode: baseCurrency(data), currencyRate: 1 };
  return book(shop, party, money, takenToZero(data, party), {
    ...entered,
    type: 'FX_DIFFERENCE',
    direction: towardZero(party, balance),
    amount: Math.abs(balance),
    settles: balance > 0 ? fromTheOldest(data, party, balance) : [],
  });
}

/**
 * A client at 30 gets CREDIT, at -30 DEBIT; a supplier the other way round.
 */
const towardZero = ({ side }: Party, balance: number) => (balance > 0 ? lowering : raising)[side];

/** What an amount that is taken off the whole account settles of its open invoices. */
export function fromTheOldest(
  data: StoreData,
  party: Party,
  amount: number,
): StoredAdjustment['settles'] {
  // With 100 against remainders of 60, 70 and 20 this gives 60 and 40, and the third invoice is
  // left out. An amount beyond all remainders stays unassigned.
  let left = amount;
  return openInvoices(data, party).flatMap(({ invoice, settled }) => {
    const part = Math.min(left, settled.remainder);
    left = exact(left - part);
    return part > 0 ? { invoiceId: invoice.id, amount: part } : [];
  });
}

/**
 * Takes all that is open on one invoice: written off, or an exchange difference. Null when nothing is
 * left to take, so that a run over many invoices can be repeated.
 */
export function clearInvoice(
  shop: Shop,
  party: Party,
  invoiceId: number,
  { type, effectiveDate, note }: InvoiceAdjustmentRequest,
): StoredAdjustment | null {
  const { data } = shop;
  const invoice = findInvoice(data, party, invoiceId);
  const { remainder, remainderNative } = new Settlements(data, party.side).of(invoice);
  if (remainder === 0) return null;
  const { currencyMode } = invoice;
  const isDifference = type === 'FX_DIFFERENCE';
  // `invoiceId` is needed besides `settles`: `offsetOf` tells a write-off from a general
  // correction by it, and `liftWriteOffs` looks for both.
  return book(shop, party, invoice, [lowered(invoice, remainder, remainderNative)], {
    type: isDifference ? 'FX_DIFFERENCE' : 'CREDIT_MEMO',
    direction: lowering[party.side],
    amount: remainder,
    displayAmount: remainderNative,
    currencyMode,
    effectiveDate,
    note,
    invoiceId,
    settles: [{ invoiceId, amount: remainder }],
  });
}

const lowered = (
  { currencyMode: currency }: Denomination,
  amount: number,
  native: number,
): Movement => ({ currency, native: -native, worth: -amount, booked: -amount });

/**
 * What was written off of an invoice shrinks with it. Before its money is corrected to `after` that is lifted;
 * what is returned writes off again as much of it as the correction leaves open.
 */
export function liftWriteOffs(
  shop: Shop,
  side: Side,
  invoice: StoredInvoice,
  after: Pick<StoredInvoice, 'baseAmount' | 'cashBase'>,
): () => void {
  // The returned function may only be called once `invoice` itself has been changed, since it
  // reads the open amount from that same object. In between, the write-offs count neither in the
  // ledger nor in the settlements.
  const { data } = shop;
  const { id: invoiceId, baseAmount, cashBase } = invoice;
  if (baseAmount === after.baseAmount && cashBase === after.cashBase) return () => undefined;
  // The list is held for the second step, because a record without `settles` has no invoice in
  // `settledId` to be found by.
  const writeOffs = data.adjustments
    .where({ settledId: invoiceId, side })
    .filter((each) => each.invoiceId === invoiceId && each.type === 'CREDIT_MEMO');
  for (const writeOff of writeOffs) {
    unpost(shop, documentOf(writeOff));
    writeOff.settles = [];
  }
  return () => {
    for (const writeOff of writeOffs) {
      // Worked out again on each pass, so that a second write-off sees only what the first has
      // left open.
      const open = new Settlements(data, side).of(invoice);
      const native = Math.min(writeOff.displayAmount!, open.remainderNative);
      // This also keeps a `remainderNative` of zero out of the division below.
      if (native <= 0) {
        data.adjustments.remove(writeOff);
        continue;
      }
      // The share in base: with 50 native open, kept at 10, writing off 20 again gives 10 * 20 /
      // 50 = 4.
      const amount = exact((open.remainder * native) / open.remainderNative);
      const settles = [{ invoiceId, amount }];
      Object.assign(writeOff, { amount, displayAmount: native, settles });
      post(shop, writeOff, invoice, [lowered(invoice, amount, native)]);
    }
  };
}

/** How people say when and why. */
type Entered = Pick<AmountAdjustment, 'direction' | 'effectiveDate' | 'note'>;

function book(
  shop: Shop,
  party: Party,
  { currencyMode, currencyRate }: Denomination,
  movements: Movement[],
  {
    effectiveDate,
    note,
    ...fields
  }: Entered & Pick<StoredAdjustment, 'type' | 'amount'> & Partial<StoredAdjustment>,
): StoredAdjustment {
  const { data } = shop;
  const { side } = party;
  // `fields` is spread last, so that what the caller gives replaces the defaults.
  const adjustment: StoredAdjustment = {
    id: newId(data, 'adjustment'),
    side,
    partyId: party.id,
    displayAmount: null,
    currencyMode: null,
    date: businessDay(shop, effectiveDate),
    note: note?.trim() || null,
    cashRefund: false,
    invoiceId: null,
    settles: [],
    ...fields,
  };
  data.adjustments.add(adjustment);
  post(shop, adjustment, { currencyMode, currencyRate }, movements);
  return adjustment;
}

const documentOf = ({ id }: StoredAdjustment): string => `adjustment:${id}`;

function post(
  shop: Shop,
  adjustment: StoredAdjustment,
  { currencyMode, currencyRate }: Denomination,
  movements: Movement[],
): void {
  const { data } = shop;
  const { id, side, partyId, date, amount, displayAmount } = adjustment;
  for (const { invoiceId } of adjustment.settles) {
    takeBackValueChange(shop, side, invoiceId, date);
    noteSettled(data, side, invoiceId);
  }

  const document = documentOf(adjustment);
  const [account, key] = offsetOf(adjustment);
  // The offset is the signed sum of `worth`, not `adjustment.amount`, so it follows the movements
  // that `allTaken` or `takenToZero` made. Writing 30 off a client's invoice passes -30 to
  // `credit`.
  const offset = side === 'client' ? credit : debit;
  if (adjustment.cashRefund) {
    // Money goes out to a client and comes in from a supplier. `displayAmount` is set here,
    // because only `adjustBalance` asks for a cash refund and it passes the entered amount.
    const handedOver = side === 'client' ? -1 : 1;
    addCash(shop, document, {
      kind: side === 'client' ? 'CLIENT_REFUND' : 'SUPPLIER_REFUND',
      date,
      currency: currencyMode,
      amount: handedOver * displayAmount!,
      baseAmount: handedOver * amount,
    });
  }
  addEntry(shop, document, {
    entryDate: date,
    referenceType: side === 'client' ? 'BALANCE_ADJUSTMENT' : 'SUPPLIER_BALANCE_ADJUSTMENT',
    referenceId: id,
    currencyMode,
    currencyRate,
    lines: [
      ...onAccount(data, { side, id: partyId }, key, movements),
      offset(
        account,
        sum(movements, ({ worth }) => worth),
        key,
      ),
    ],
  });
}

/** The ledger account that an adjustment is booked against, and what its lines say. */
function offsetOf({
  side,
  type,
  direction,
  cashRefund,
  invoiceId,
}: StoredAdjustment): [account: string, descriptionKey: string] {
  // The order decides: a cash refund is picked out first, whatever its type.
  const isClient = side === 'client';
  if (cashRefund) return ['1100', isClient ? 'CashRefundToClient' : 'CashRefundFromSupplier'];
  if (type === 'OPENING_BALANCE') return ['3300', 'OpeningBalanceEquity'];
  if (type === 'FX_DIFFERENCE') {
    // A DEBIT raises what a client owes or lowers what a supplier is owed; either way the shop
    // gains.
    const result = direction === 'DEBIT' ? 'Gain' : 'Loss';
    return ['5350', `RealizedFx${result}${isClient ? 'Ar' : 'Ap'}`];
  }
  if (invoiceId === null) return ['5450', 'BalanceAdjustmentOffset'];
  return isClient ? ['5400', 'BadDebtWriteOff'] : ['5450', 'GainOnDebtForgiveness'];
}

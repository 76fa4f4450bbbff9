import type { LedgerLine } from '../../ledger-lines.ts';
import { cents, exact, fromBase, inCash, isNothing, sum, toBase } from '../../money.ts';
import { badRequest, conflict } from '../../refusals.ts';
import { find } from '../../routes.ts';
import type { StoreData } from '../../state.ts';
import type { Party } from './data.ts';
import {
  creditedNative,
  debtReductionNative,
  invoicesOf,
  lineTotal,
  type Settled,
  type StoredInvoice,
  type StoredInvoiceItem,
} from './invoices.ts';
import { onAccount, takenBack } from './on-account.ts';

/** One line of an invoice, and how much of it goes back, in packagings. */
export interface ReturnLine<Item> {
  item: Item;
  quantity: number;
}

/** The same line on the returns made so far. */
export const returnsOf = <Item extends StoredInvoiceItem>(
  invoices: { items: Item[] }[],
  item: Item,
): Item[] =>
  invoices.flatMap(({ items }) => items).filter((each) => each.originalItemId === item.id);

export const availableToReturn = <Item extends StoredInvoiceItem>(
  invoices: { items: Item[] }[],
  item: Item,
): number => exact(item.quantity - sum(returnsOf(invoices, item), (each) => each.quantity));

/** All that has not been returned yet. */
export const linesLeft = <Item extends StoredInvoiceItem>(
  invoices: { items: Item[] }[],
  invoice: { items: Item[] },
): ReturnLine<Item>[] =>
  invoice.items
    .map((item) => ({ item, quantity: availableToReturn(invoices, item) }))
    .filter(({ quantity }) => quantity > 0);

/** Nothing of the invoice stays with whoever has it once these lines are back. */
export const isAllThatIsLeft = <Item extends StoredInvoiceItem>(
  invoices: { items: Item[] }[],
  invoice: { items: Item[] },
  lines: ReturnLine<Item>[],
): boolean =>
  linesLeft(invoices, invoice).every(({ item, quantity }) =>
    lines.some((line) => line.item === item && line.quantity === quantity),
  );

/** The lines that somebody chose to return, or a refusal. */
export function chosenLines<Item extends StoredInvoiceItem>(
  invoices: { items: Item[] }[],
  invoice: { items: Item[] },
  wanted: { itemId: number; quantity: number }[],
): ReturnLine<Item>[] {
  for (const { itemId } of wanted) find(invoice.items, itemId, 'Line');
  const lines = invoice.items.map((item) => {
    const quantity = sum(
      wanted.filter((each) => each.itemId === item.id),
      (each) => each.quantity,
    );
    const available = availableToReturn(invoices, item);
    if (quantity > available) {
      throw conflict({
        en: `Only ${available} of "${item.productName}" can still be returned.`,
        ar: `الكمية الباقية للإرجاع من «${item.productName}»: ${available}.`,
      });
    }
    return { item, quantity };
  });
  const chosen = lines.filter(({ quantity }) => quantity > 0);
  if (chosen.length === 0)
    throw badRequest({ en: 'Nothing was chosen to be returned.', ar: 'اختر ما تريد إرجاعه.' });
  return chosen;
}

type Value = Pick<
  StoredInvoice,
  | 'totalAmount'
  | 'baseAmount'
  | 'subtotalBase'
  | 'cash'
  | 'cashBase'
  | 'debtReduction'
  | 'writeOffUndone'
>;

/**
 * What returned lines are worth, and where that goes: it lowers what is open on the invoice, the rest
 * changes hands in cash. `isRest` says that nothing of the invoice is left afterwards.
 */
export function valueOfReturn(
  data: StoreData,
  invoice: StoredInvoice,
  settled: Settled,
  lines: ReturnLine<StoredInvoiceItem>[],
  { isRest, reversal }: { isRest: boolean; reversal: boolean },
): Value {
  const subtotalBase = sum(lines, ({ item, quantity }) => lineTotal({ ...item, quantity }));
  const share = invoice.subtotalBase && (subtotalBase * invoice.baseAmount) / invoice.subtotalBase;
  // The last return takes what is left, so that thirds add up.
  const value = exact(isRest ? invoice.baseAmount - settled.returned : share);
  const rounding = isRest || reversal ? 0 : cashRounding(data, invoice, settled, value);
  const baseAmount = exact(value + rounding);

  const handedBack = sum(settled.returns, (each) => each.cashBase);
  const offDebt = Math.min(baseAmount, settled.remainder);
  // What was written off has never been paid, so it is neither handed back nor credited: it goes first.
  const beyondDebt = baseAmount - offDebt - forgivenStill(settled);
  const paidBack = Math.max(Math.min(beyondDebt, settled.paid - handedBack), 0);
  const writeOffUndone = exact(baseAmount - offDebt - paidBack);
  // Cancelling undoes the invoice itself: what was paid by other ways goes back to the account.
  const cashBase = exact(reversal ? Math.max(invoice.cashBase - handedBack, 0) : paidBack);

  // In the invoice's own currency, too, what ends takes all that is left: the drawer counts every cent.
  const native = (amount: number) => cents(fromBase(data, amount, invoice));
  const totalAmount = isRest
    ? cents(invoice.totalAmount - sum(settled.returns, (each) => each.totalAmount))
    : native(baseAmount);
  const offDebtNative = isNothing(settled.remainder - offDebt)
    ? settled.remainderNative
    : native(offDebt);
  const credited = creditedNative(data, { ...invoice, totalAmount, writeOffUndone });
  const cash = reversal
    ? invoice.cash - sum(settled.returns, (each) => each.cash)
    : credited - offDebtNative;
  return {
    totalAmount,
    baseAmount,
    subtotalBase,
    cash: isNothing(cashBase) ? 0 : cents(Math.max(cash, 0)),
    cashBase,
    debtReduction: exact(baseAmount - writeOffUndone - cashBase),
    writeOffUndone,
  };
}

/** What was written off, as far as no return has undone it. */
const forgivenStill = ({ writtenOff, returns }: Settled): number =>
  Math.max(writtenOff - sum(returns, (each) => each.writeOffUndone), 0);

/** In base: what makes whole pounds of the part that is handed back, since nobody has half a pound. */
function cashRounding(
  data: StoreData,
  invoice: StoredInvoice,
  settled: Settled,
  value: number,
): number {
  if (invoice.currencyMode !== 'SYP') return 0;
  const left = settled.paid - sum(settled.returns, (each) => each.cashBase);
  const beyondDebt = value - settled.remainder - forgivenStill(settled);
  const handedBack = Math.max(Math.min(beyondDebt, left), 0);
  const pounds = fromBase(data, handedBack, invoice);
  // Kept in dollars, half a pound comes back as a little less.
  const whole = inCash(cents(pounds), 'SYP');
  const rounding = toBase(data, exact(whole - pounds), invoice);
  return handedBack + rounding > left ? 0 : rounding;
}

/**
 * What returned goods take off an account, at their invoice's rate. A cancelled invoice takes back what it
 * had put there, or the part of it that its returns have left.
 */
export function returnOnAccount(data: StoreData, party: Party, taken: StoredInvoice): LedgerLine[] {
  const { currencyMode: currency, originalId, debtReduction } = taken;
  const [key, range] =
    party.side === 'client' ? ['ArCreditReduction', 'sale'] : ['ApSettled', 'purchase'];
  if (!taken.reversal) {
    const native = -debtReductionNative(data, taken);
    const movement = { currency, native, worth: -debtReduction, booked: -debtReduction };
    return onAccount(data, party, key, [movement]);
  }
  const returns = invoicesOf(data, party.side).where({ originalId });
  const document = [originalId, ...returns.map(({ id }) => id)].map((id) => `${range}:${id}`);
  const entries = data.ledger.where({ document });
  return onAccount(data, party, key, takenBack(data, party, entries, debtReduction));
}

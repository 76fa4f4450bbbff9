import { addEntry } from '../../journals.ts';
import { credit, type LedgerEntry, type LedgerLine } from '../../ledger-lines.ts';
import { convertPrice, exact, known, otherCurrency, sum } from '../../money.ts';
import type { Shop } from '../../shop.ts';
import { newId } from '../../state.ts';
import { beginsWith } from './balances.ts';
import { accountOf, type Party, type Side } from './data.ts';
import { invoicesOf, type StoredInvoice } from './invoices.ts';
import { accountLine, exchangeResult, isSound, keptOn } from './on-account.ts';

/** An invoice whose open remainder is worth more than before, or less: in base. */
export interface ValueChange {
  side: Side;
  invoice: StoredInvoice;
  amount: number;
}

/** Books what open invoices have gained or lost since they were last valued, and remembers it with them. */
export function bookValueChanges(
  shop: Shop,
  changes: ValueChange[],
  day: string,
): LedgerEntry | null {
  for (const { invoice, amount } of changes) {
    const total = exact((invoice.revalued?.amount ?? 0) + amount);
    invoice.revalued = total === 0 ? null : { amount: total, day };
  }
  return addEntry(shop, `revaluation:${newId(shop.data, 'revaluation')}`, {
    entryDate: day,
    referenceType: 'FX_REVALUATION',
    lines: (['client', 'supplier'] as const).flatMap((side) =>
      linesOf(
        side,
        changes.filter((each) => each.side === side),
      ),
    ),
  });
}

/** One line for each account, and what they come to. */
function linesOf(side: Side, changes: ValueChange[]): LedgerLine[] {
  const isClient = side === 'client';
  const total = sum(changes, ({ amount }) => amount);
  const accounts = [...Map.groupBy(changes, ({ invoice }) => invoice.partyId!)].map(
    ([id, ofAccount]) => {
      const amount = sum(ofAccount, (change) => change.amount);
      const isGain = isClient === amount > 0;
      const key = `Fx${isGain ? 'Gain' : 'Loss'}${isClient ? 'Ar' : 'Ap'}`;
      return accountLine({ side, id }, amount, key);
    },
  );
  const result = isClient ? total : -total;
  const loss = isClient ? 'UnrealizedFxLossAr' : 'UnrealizedFxLossAp';
  return [...accounts, credit('5300', result, result > 0 ? 'UnrealizedFxGain' : loss)];
}

/**
 * Before something happens to an invoice, it is worth again what it was recorded with: from then on the
 * difference is a real one.
 */
export function takeBackValueChange(
  shop: Shop,
  side: Side,
  invoiceId: number | null,
  date = shop.now,
): void {
  const invoice = invoiceId === null ? undefined : invoicesOf(shop.data, side).get(invoiceId);
  if (!invoice?.revalued) return;
  const { amount, day } = invoice.revalued;
  // What happened before it was valued is only entered now.
  const later = date.slice(0, 10) > day ? date.slice(0, 10) : day;
  bookValueChanges(shop, [{ side, invoice, amount: -amount }], later);
}

/**
 * Brings the value that accounts are kept at back to what is owed in their own currency, at the present
 * rate: a document that was corrected or taken back can leave the two on different sides of 0.
 */
export function valueAnew(shop: Shop, ...parties: (Party | null)[]): void {
  const { data } = shop;
  for (const party of parties) {
    const kept = party && keptOn(data, beginsWith(accountOf(data, party).standing));
    if (!kept || isSound(kept)) continue;
    const { native } = kept;
    const value = native && known(convertPrice(data, native, otherCurrency(data), null));
    const change = exact(value - kept.value);
    const result = exchangeResult(party.side, -change);
    addEntry(shop, `valuation:${newId(data, 'valuation')}`, {
      referenceType: party.side === 'client' ? 'BALANCE_ADJUSTMENT' : 'SUPPLIER_BALANCE_ADJUSTMENT',
      lines: [accountLine(party, change, result.descriptionKey!), result],
    });
  }
}

/*
 * Writes off what deleted clients still have on their accounts. badDebts previews the same clients
 * that writeOffBadDebts then goes through. For each of them writeOff stores an adjustment that
 * offsets the balance and returns ledger lines, and a single journal entry sets all these lines
 * against the expense account 5400.
 */
import type {
  BadDebtPreview,
  BadDebtWriteOffResult,
} from '../../../src/app/core/records/accounting';
import { addEntry } from '../../journals.ts';
import { debit, type LedgerLine } from '../../ledger-lines.ts';
import { baseCurrency, exact, isNothing, sum } from '../../money.ts';
import { conflict } from '../../refusals.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { fromTheOldest } from '../accounts/adjustments.ts';
import type { Party, StoredAccount } from '../accounts/data.ts';
import { noteSettled, openInvoices } from '../accounts/invoices.ts';
import { onAccount, takenToZero } from '../accounts/on-account.ts';
import { takeBackValueChange } from '../accounts/revaluing.ts';

const leftByDeleted = (data: StoreData): StoredAccount[] =>
  data.clients.filter(({ deleted, standing }) => deleted && !isNothing(standing.balance));

/**
 * The gap is a net sum: balances of 100 and −30 make 70.
 */
export function badDebts(data: StoreData): BadDebtPreview {
  const deletedClients = leftByDeleted(data).map(({ id, name, standing }) => ({
    clientId: id,
    clientName: name,
    outstandingBalance: standing.balance,
  }));
  return { gap: sum(deletedClients, (client) => client.outstandingBalance), deletedClients };
}

/** Clients can no longer be deleted while they owe something; older books have such debts. */
export function writeOffBadDebts(shop: Shop): BadDebtWriteOffResult {
  const { data } = shop;
  if (badDebts(data).gap <= 0.01)
    throw conflict({
      en: 'No deleted client owes anything.',
      ar: 'لا يوجد دين على أي عميل محذوف.',
    });
  const id = newId(data, 'badDebt');
  // The list of clients is complete before the first write-off, so balances that reach 0 on the
  // way do not disturb the loop.
  const lines = leftByDeleted(data).flatMap((client) => writeOff(shop, client));
  // Taken from the lines and not from the gap, so that the debit to 5400 equals what the other
  // lines credit and the entry balances.
  const amountWrittenOff = exact(sum(lines, (line) => line.creditAmount - line.debitAmount));
  const entry = addEntry(shop, `badDebt:${id}`, {
    referenceType: 'BAD_DEBT_WRITE_OFF',
    lines: [debit('5400', amountWrittenOff, 'BadDebtExpense'), ...lines],
  });
  return { amountWrittenOff, journalEntryId: entry!.id };
}

/** Brings an account to 0 and closes its invoices, so that nothing of them can be credited again. */
function writeOff(shop: Shop, client: StoredAccount): LedgerLine[] {
  const { data, now } = shop;
  const party: Party = { side: 'client', id: client.id };
  for (const { invoice } of openInvoices(data, party)) {
    takeBackValueChange(shop, 'client', invoice.id);
  }
  // Read only after the loop above, so that it includes whatever taking back the value changes did
  // to it.
  const { balance } = client.standing;
  // Only a debt is spread over invoices; a balance in the client's favour settles none.
  const settles = balance > 0 ? fromTheOldest(data, party, balance) : [];
  // The amount is never negative, since type and direction carry the sign: a balance of 80 becomes
  // a credit memo of 80, one of −30 a debit memo of 30.
  data.adjustments.add({
    id: newId(data, 'adjustment'),
    side: 'client',
    partyId: client.id,
    type: balance > 0 ? 'CREDIT_MEMO' : 'DEBIT_MEMO',
    direction: balance > 0 ? 'CREDIT' : 'DEBIT',
    amount: Math.abs(balance),
    displayAmount: Math.abs(balance),
    currencyMode: baseCurrency(data),
    date: now,
    note: null,
    cashRefund: false,
    invoiceId: null,
    settles,
  });
  for (const { invoiceId } of settles) noteSettled(data, 'client', invoiceId);
  return onAccount(data, party, 'BadDebtWriteOffAr', takenToZero(data, party));
}

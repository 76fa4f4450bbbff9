import type { CurrencyCode } from '../../../src/app/core/records/values';
import { credit, debit, type LedgerEntry, type LedgerLine } from '../../ledger-lines.ts';
import { exact, isNothing, oldestFirst } from '../../money.ts';
import { byId, type StoreData } from '../../state.ts';
import { accountOf, accountsOf, type Party, type Side } from './data.ts';

/**
 * A ledger line that raises what is owed on an account; below 0 it lowers it. `native` is the same
 * amount in `currency`; exchange differences have none.
 */
export function onAccount(
  { side, id }: Party,
  amount: number,
  descriptionKey: string,
  currency: CurrencyCode,
  native?: number,
): LedgerLine {
  const money = native === undefined ? {} : { currency, native };
  return side === 'client'
    ? debit('1200', amount, descriptionKey, { clientId: id, ...money })
    : credit('2100', amount, descriptionKey, { supplierId: id, ...money });
}

const raises: Record<Side, (line: LedgerLine) => number> = {
  client: (line) => line.debitAmount - line.creditAmount,
  supplier: (line) => line.creditAmount - line.debitAmount,
};

const partyOf: Record<Side, (line: LedgerLine) => number | undefined> = {
  client: (line) => line.clientId,
  supplier: (line) => line.supplierId,
};

/**
 * How an account stands: its ledger lines in the order of their dates, kept with the account. Above 0
 * is owed, by the client or to the supplier.
 */
export interface Standing {
  balance: number;
  /** The parts of the balance by the currency they arose in. */
  native: Record<CurrencyCode, number>;
  /** Of the latest entry that had one. */
  currency: CurrencyCode | null;
  /** The day of the latest entry. */
  day: string;
  /** A receipt that has just settled all, and what its currencies had left over: its next record may go on. */
  settledBy?: { receipt: string; native: Record<CurrencyCode, number> } | null;
}

export const noEntries = (): Standing => ({
  balance: 0,
  native: { USD: 0, SYP: 0 },
  currency: null,
  day: '',
});

/** The standing after one more entry. */
function moveStanding(party: Party, before: Standing, entry: LedgerEntry): Standing {
  const { entryDate, lines, paymentGroupId: receipt } = entry;
  const { settledBy } = before;
  const native = settledBy && settledBy.receipt === receipt ? settledBy.native : before.native;
  const standing: Standing = {
    ...before,
    native: { ...native },
    day: entryDate,
    settledBy: null,
  };
  for (const line of lines) {
    if (partyOf[party.side](line) !== party.id) continue;
    standing.balance = exact(standing.balance + raises[party.side](line));
    if (line.currency) {
      standing.currency = line.currency;
      standing.native[line.currency] += line.native ?? 0;
    }
    // A settled account starts anew: what its old entries left over in one currency is no debt.
    if (isNothing(standing.balance)) {
      standing.settledBy = receipt ? { receipt, native: standing.native } : null;
      standing.native = { USD: 0, SYP: 0 };
    }
  }
  return standing;
}

/** Worked out from all entries on the account. */
export function countStanding(data: StoreData, party: Party): Standing {
  const { side, id } = party;
  const ageOf = (entry: LedgerEntry) => ({ date: entry.entryDate, id: entry.id });
  return data.ledger
    .where(side === 'client' ? { clientId: id } : { supplierId: id })
    .sort((a, b) => oldestFirst(ageOf(a), ageOf(b)))
    .reduce((standing, entry) => moveStanding(party, standing, entry), noEntries());
}

function partiesOf(entries: LedgerEntry[]): Party[] {
  const lines = entries.flatMap((each) => each.lines);
  return (['client', 'supplier'] as const).flatMap((side) =>
    [...new Set(lines.map(partyOf[side]))].flatMap((id) => (id === undefined ? [] : { side, id })),
  );
}

/** Brings a new entry into the standing of the accounts that it is about. */
export function noteOnAccounts(data: StoreData, entry: LedgerEntry): void {
  for (const party of partiesOf([entry])) {
    const account = accountOf(data, party);
    account.standing =
      entry.entryDate >= account.standing.day
        ? moveStanding(party, account.standing, entry)
        : countStanding(data, party);
  }
}

/** After entries were changed or dropped. */
export function recountAccounts(data: StoreData, entries: LedgerEntry[]): void {
  for (const party of partiesOf(entries)) {
    accountOf(data, party).standing = countStanding(data, party);
  }
}

/** All accounts of one side, by id. */
export const standings = (data: StoreData, side: Side): Map<number, Standing> =>
  new Map(accountsOf(data, side).map(({ id, standing }) => [id, standing]));

/** How much a ledger line raises what is owed on an account, in base. */
export const effectOn = ({ side, id }: Party, line: LedgerLine): number =>
  partyOf[side](line) === id ? raises[side](line) : 0;

/** In base. */
export const balanceOf = (data: StoreData, party: Party): number =>
  byId(accountsOf(data, party.side), party.id)?.standing.balance ?? 0;

/** What a new invoice may use up, in base. */
export const availableCredit = (data: StoreData, party: Party): number =>
  Math.max(-balanceOf(data, party), 0);

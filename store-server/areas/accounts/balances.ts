import type { CurrencyPart } from '../../../src/app/core/records/accounts';
import type { CurrencyCode } from '../../../src/app/core/records/values';
import type { LedgerEntry, LedgerLine } from '../../ledger-lines.ts';
import { baseCurrency, cents, exact, isNothing } from '../../money.ts';
import { byId, type StoreData } from '../../state.ts';
import { accountOf, accountsOf, type Party, type Side } from './data.ts';

const raises: Record<Side, (line: LedgerLine) => number> = {
  client: (line) => line.debitAmount - line.creditAmount,
  supplier: (line) => line.creditAmount - line.debitAmount,
};

const partyOf: Record<Side, (line: LedgerLine) => number | undefined> = {
  client: (line) => line.clientId,
  supplier: (line) => line.supplierId,
};

/**
 * How an account stands: its ledger lines in the order they were booked, kept with the account. Above 0
 * is owed, by the client or to the supplier.
 */
export interface Standing {
  balance: number;
  /** The parts of the balance by the currency they arose in. */
  native: Record<CurrencyCode, number>;
  /** In base: what the part in the other currency is kept at. */
  kept: number;
  /** Of the latest entry that had one. */
  currency: CurrencyCode | null;
  /** The receipt that the latest entry belongs to: until it is complete, nothing starts anew. */
  receipt: string | null;
}

export const noEntries = (): Standing => ({
  balance: 0,
  native: { USD: 0, SYP: 0 },
  kept: 0,
  currency: null,
  receipt: null,
});

/** A settled account starts anew: what its parts had left over against each other is no debt. */
export const beginsWith = (standing: Standing, receipt: string | null = null): Standing =>
  isNothing(standing.balance) && !(receipt && receipt === standing.receipt)
    ? { ...noEntries(), balance: standing.balance, currency: standing.currency }
    : standing;

/** The parts of a balance that are worth telling. */
export function balanceByCurrency(data: StoreData, standing: Standing): CurrencyPart[] {
  const { balance, native } = beginsWith(standing);
  const [first, ...others] = (['USD', 'SYP'] as const)
    .map((currencyMode) => ({ amount: exact(native[currencyMode]), currencyMode }))
    .filter(({ amount }) => Math.abs(amount) >= 0.005);
  if (!first) return [];
  // What rounding has left of the other currency is in the balance.
  const isInBase = others.length === 0 && first.currencyMode === baseCurrency(data);
  return isInBase ? [{ ...first, amount: cents(balance) }] : [first, ...others];
}

/** The standing after one more entry. */
function moveStanding(
  party: Party,
  before: Standing,
  entry: LedgerEntry,
  base: CurrencyCode,
): Standing {
  const { lines, paymentGroupId: receipt } = entry;
  const { native, ...begun } = beginsWith(before, receipt);
  const standing: Standing = { ...begun, native: { ...native }, receipt };
  for (const line of lines) {
    if (partyOf[party.side](line) !== party.id) continue;
    const effect = raises[party.side](line);
    standing.balance = exact(standing.balance + effect);
    if (line.currency) {
      standing.currency = line.currency;
      standing.native[line.currency] = exact(standing.native[line.currency] + (line.native ?? 0));
    }
    if (line.currency !== base) standing.kept = exact(standing.kept + effect);
  }
  return standing;
}

/** Worked out from all entries on the account. A payment that was taken back has never been there. */
export function countStanding(data: StoreData, party: Party): Standing {
  const { side, id } = party;
  const entries = data.ledger.where(side === 'client' ? { clientId: id } : { supplierId: id });
  const isTakenBack = ({ status, receiptNumber }: LedgerEntry) =>
    status === 'REVERSED' && receiptNumber !== null;
  const takenBack = new Set(entries.filter(isTakenBack).map(({ document }) => document));
  return entries
    .filter(({ document }) => !takenBack.has(document))
    .reduce(
      (standing, entry) => moveStanding(party, standing, entry, baseCurrency(data)),
      noEntries(),
    );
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
    account.standing = moveStanding(party, account.standing, entry, baseCurrency(data));
  }
}

export function recount(data: StoreData, party: Party): void {
  accountOf(data, party).standing = countStanding(data, party);
}

/** After entries were changed or dropped. */
export function recountAccounts(data: StoreData, entries: LedgerEntry[]): void {
  for (const party of partiesOf(entries)) recount(data, party);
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

import type { CurrencyCode } from '../../../src/app/core/records/values';
import { credit, debit, type LedgerLine } from '../../journals.ts';
import { exact, isNothing, oldestFirst, sum } from '../../money.ts';
import type { StoreData } from '../../state.ts';
import type { Party, Side } from './data.ts';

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

/** How an account stands. Above 0 is owed: by the client, or to the supplier. */
export interface Standing {
  balance: number;
  /** The parts of the balance by the currency they arose in. */
  native: Record<CurrencyCode, number>;
  /** Of the latest entry that had one. */
  currency: CurrencyCode | null;
}

export const noEntries = (): Standing => ({
  balance: 0,
  native: { USD: 0, SYP: 0 },
  currency: null,
});

/** All accounts of one side that have entries, by id. */
export function standings(data: StoreData, side: Side): Map<number, Standing> {
  const found = new Map<number, Standing>();
  const byDay = data.ledger.map(({ entryDate: date, id, lines }) => ({ date, id, lines }));
  for (const { lines } of byDay.sort(oldestFirst)) {
    for (const line of lines) {
      const id = partyOf[side](line);
      if (id === undefined) continue;
      const standing = found.get(id) ?? noEntries();
      found.set(id, standing);
      standing.balance = exact(standing.balance + raises[side](line));
      if (line.currency) {
        standing.currency = line.currency;
        standing.native[line.currency] += line.native ?? 0;
      }
      // A settled account starts anew: what its old entries left over in one currency is no debt.
      if (isNothing(standing.balance)) standing.native = { USD: 0, SYP: 0 };
    }
  }
  return found;
}

/** How much a ledger line raises what is owed on an account, in base. */
export const effectOn = ({ side, id }: Party, line: LedgerLine): number =>
  partyOf[side](line) === id ? raises[side](line) : 0;

/** In base. */
export const balanceOf = (data: StoreData, party: Party): number =>
  sum(data.ledger, ({ lines }) => lines.reduce((total, line) => total + effectOn(party, line), 0));

/** What a new invoice may use up, in base. */
export const availableCredit = (data: StoreData, party: Party): number =>
  Math.max(-balanceOf(data, party), 0);

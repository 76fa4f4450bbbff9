/*
 * Lists what raised and lowered one partner's capital between two days, with the balance after
 * each movement. The movements come from the ledger through capitalMovements, the same source the
 * roster sums, so a statement without end days closes on the roster's capital. The ledger knows
 * amounts and days; origin looks up the time and the note in the document behind the entry, and
 * typeOf names the kind of movement.
 */
import type {
  ShareholderStatement,
  ShareholderStatementRow,
} from '../../../src/app/core/records/equity';
import { exact, oldestFirst, sum } from '../../money.ts';
import { find, route } from '../../routes.ts';
import type { StoreData } from '../../state.ts';
import { capitalMovements, wholeDays, type CapitalMovement } from './partners.ts';

/** A closed year gives each partner a share of its result; all other entries are called what they are. */
function typeOf({ entry, base }: CapitalMovement): ShareholderStatementRow['type'] {
  if (entry.referenceType !== 'PERIOD_CLOSE') {
    return entry.referenceType as ShareholderStatementRow['type'];
  }
  // A share of exactly 0 is called a profit share.
  return base < 0 ? 'SHAREHOLDER_LOSS_SHARE' : 'SHAREHOLDER_PROFIT_SHARE';
}

/** When it was entered and what was noted, or which goods they were. */
function origin(data: StoreData, { entry }: CapitalMovement): { at?: string; description: string } {
  const { document, referenceId, entryDate, referenceType } = entry;
  // The start of the entry's document tells which list its referenceId belongs to; the number
  // alone would not.
  const noted = { 'ownersCash:': data.ownersCash, 'allocation:': data.allocations };
  for (const [kind, documents] of Object.entries(noted)) {
    if (!document.startsWith(kind)) continue;
    const found = documents.find(({ id }) => id === referenceId);
    // A record that is not found gives no time and an empty description, and the row then falls
    // back to midnight of the entry's day.
    return { at: found?.date, description: found?.notes ?? '' };
  }
  // A closing is described by its year: an entry of 2025-12-31 reads "2025".
  if (referenceType === 'PERIOD_CLOSE') return { description: entryDate.slice(0, 4) };
  // What is left is looked up as goods. A document with several goods is described by the first
  // one alone.
  const [goods] = data.stock.where({ document });
  const product = data.products.find(({ id }) => id === goods?.productId);
  return { at: goods?.date, description: product?.name ?? '' };
}

function statement(data: StoreData, partnerId: number, from: string, to: string) {
  const ageOf = ({ entry }: CapitalMovement) => ({ date: entry.entryDate, id: entry.id });
  const movements = capitalMovements(data, partnerId).sort((a, b) =>
    oldestFirst(ageOf(a), ageOf(b)),
  );
  const base = (movement: CapitalMovement) => movement.base;
  // Days are compared as text. With no start, wholeDays gives an empty string, so nothing comes
  // before it and the opening balance is 0; its open end "~" sorts behind the digits of a date.
  const before = movements.filter(({ entry }) => entry.entryDate < from);
  const shown = movements.filter(({ entry }) => entry.entryDate >= from && entry.entryDate <= to);
  const openingBalance = sum(before, base);
  let runningBalance = openingBalance;
  // Relies on the sorting above, since each row builds on the balance the row before it left: 100,
  // less 30, gives 70.
  const transactions = shown.map((movement): ShareholderStatementRow => {
    runningBalance = exact(runningBalance + movement.base);
    const { entryDate } = movement.entry;
    const { at, description } = origin(data, movement);
    return {
      // Goods can be put back on a later day than they were taken.
      date: at?.startsWith(entryDate) ? at : `${entryDate}T00:00:00`,
      type: typeOf(movement),
      referenceLabel: `#${movement.entry.referenceId ?? movement.entry.id}`,
      description,
      debit: Math.max(-movement.base, 0),
      credit: Math.max(movement.base, 0),
      runningBalance,
    };
  });
  // The closing balance is the one after the last row shown, or the opening balance when there are
  // no rows.
  return {
    openingBalance,
    totalDebits: sum(transactions, ({ debit }) => debit),
    totalCredits: sum(transactions, ({ credit }) => credit),
    closingBalance: runningBalance,
    transactions,
  } satisfies ShareholderStatement;
}

export const partnerStatementRoutes = [
  route(
    'GET',
    '/accounting/shareholders/:id/statement',
    { needs: ['ADMIN'] },
    ({ data }, { id, query }) => {
      // Called for its refusal alone; without it an unknown partner would get an empty statement
      // of zeros.
      find(data.partners, id, 'Partner');
      return statement(data, id, ...wholeDays(query));
    },
  ),
];

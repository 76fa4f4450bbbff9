import { cents } from '../../money.ts';
import { nobody, shopNow } from '../../shop.ts';
import type { State, StoreData } from '../../state.ts';
import { beginsWith, recount, type Standing } from './balances.ts';
import { accountOf, accountsOf, type Party } from './data.ts';
import { noteSettled, openInvoices } from './invoices.ts';
import { keptOn } from './on-account.ts';
import { valueAnew } from './revaluing.ts';

/** Accounts that are looked at together: all of them at once would be held in memory. */
const batch = 50;

/**
 * Earlier versions cleared a debt at what the money was worth that day, so that an account could owe
 * pounds and have a credit in dollars. What they booked stays; what is owed now is put right, once.
 */
export function renewAccounts(state: State): void {
  const parties = (['client', 'supplier'] as const).flatMap((side) =>
    accountsOf(state.data, side)
      .filter(({ standing }) => (standing as Standing | undefined)?.kept === undefined)
      .map(({ id }): Party => ({ side, id })),
  );
  while (parties.length > 0) {
    const some = parties.splice(0, batch);
    state.change((data) => some.forEach((party) => renew(data, party)));
  }
}

function renew(data: StoreData, party: Party): void {
  for (const { invoice } of openInvoices(data, party)) noteSettled(data, party.side, invoice.id);
  recount(data, party);
  const { native } = keptOn(data, beginsWith(accountOf(data, party).standing));
  // A difference in the books' currency alone asks nobody for anything; people may write it off.
  if (cents(native) !== 0) valueAnew(shopNow(data, nobody), party);
}

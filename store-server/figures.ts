import { beginsWith, countStanding, type Standing } from './areas/accounts/balances.ts';
import { accountOf, accountsOf, type Party, type Side } from './areas/accounts/data.ts';
import { invoicesOf, noteSettled, openInvoices, Settlements } from './areas/accounts/invoices.ts';
import { keptOn } from './areas/accounts/on-account.ts';
import { valueAnew } from './areas/accounts/revaluing.ts';
import { countShelf, recountCash, recountRate } from './journals.ts';
import { baseCurrency, cents, exact } from './money.ts';
import { nobody, shopNow } from './shop.ts';
import type { State, StoreData } from './state.ts';
import { version } from './version.ts';

const sides = ['client', 'supplier'] as const;

/** Invoices that are changed together: all of them at once would be held in memory. */
const batch = 50;

/**
 * The figures that are kept beside the rows, worked out anew once in each version: the one before may have
 * counted otherwise. A server that is killed meanwhile begins again at its next start.
 */
export function workOutFigures(state: State): void {
  if (state.data.figuresOf === version) return;
  for (const side of sides) settleInvoices(state, side);
  // Counted before anything changes: whatever a change reads is held until its end.
  const { data } = state;
  const shelves = data.products.map(({ id }) => countShelf(data, id));
  const standings = sides.flatMap((side) =>
    accountsOf(data, side).map(({ id }) => {
      const party = { side, id };
      return { party, standing: countStanding(data, party) };
    }),
  );
  state.change((changing) => {
    changing.products.forEach((product, at) => (product.shelf = shelves[at]!));
    recountCash(changing);
    recountRate(changing);
    for (const { party, standing } of standings) renewAccount(changing, party, standing);
    changing.figuresOf = version;
  });
}

function settleInvoices(state: State, side: Side): void {
  const settlements = new Settlements(state.data, side);
  const wrong: number[] = [];
  for (const invoice of invoicesOf(state.data, side)) {
    const { remainder, status } = settlements.of(invoice);
    if (remainder !== invoice.remainder || status !== invoice.paymentStatus) wrong.push(invoice.id);
  }
  while (wrong.length > 0) {
    const some = wrong.splice(0, batch);
    state.change((data) => some.forEach((id) => noteSettled(data, side, id)));
  }
}

/**
 * Earlier versions cleared a debt at what the money was worth that day, so that an account could owe
 * pounds and have a credit in dollars. What they booked stays; what is owed now is put right, once.
 */
function renewAccount(data: StoreData, party: Party, standing: Standing): void {
  const account = accountOf(data, party);
  const before = account.standing as Partial<Standing> | undefined;
  account.standing = standing;
  if (before?.kept !== undefined) return;
  const { native, value } = keptOn(data, beginsWith(standing));
  if (cents(native) !== 0) valueAnew(shopNow(data, nobody), party);
  // A difference in the books' currency alone asks nobody for anything; people may write it off.
  else account.oldDifference = value;
  if (cents(native) <= 0) closePaid(data, party);
}

/**
 * Nothing is owed in the invoices' own currency: money or credit has paid them to the pound, and only their
 * value was spread over them otherwise.
 */
function closePaid(data: StoreData, party: Party): void {
  const { side } = party;
  for (const { invoice, settled } of openInvoices(data, party)) {
    if (invoice.currencyMode === baseCurrency(data)) continue;
    const payments = data.payments.where({ invoiceId: invoice.id, side, cancelled: false });
    const payment = payments.at(-1);
    if (payment) {
      payment.settled = exact(payment.settled + settled.remainder);
      payment.settledNative = cents(payment.settledNative + settled.remainderNative);
    } else if (invoice.creditApplied > 0) {
      invoice.creditApplied = exact(invoice.creditApplied + settled.remainder);
    }
    noteSettled(data, side, invoice.id);
  }
}

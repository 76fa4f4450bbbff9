/*
 * Checks a store's data against itself and puts each contradiction into words, so that a test can
 * expect an empty list. checkBooks gathers the faults of five checks: balanced entries, stock
 * against batches, ledger accounts against what they sum up, cash day by day, and kept figures
 * against a fresh count. It changes nothing in the data itself, and also hands out cash, stock and
 * account turnover for tests to compare.
 */
import type { CurrencyCode } from '../src/app/core/records/values';
import { beginsWith, countStanding } from './areas/accounts/balances.ts';
import { chargedSoFar } from './areas/accounting/fixed-assets.ts';
import { accountsOf, type Side } from './areas/accounts/data.ts';
import { invoicesOf, Settlements } from './areas/accounts/invoices.ts';
import { isSound, keptOn } from './areas/accounts/on-account.ts';
import { stockValue } from './areas/stock/uncounted.ts';
import { countShelf } from './journals.ts';
import { imbalance } from './ledger-lines.ts';
import { isNothing, sum } from './money.ts';
import type { StoreData } from './state.ts';
import { ownStock, stockOf } from './stock-levels.ts';

/** The journals at a glance, for tests. */
export interface Books {
  /** What does not add up, in words; empty in sound books. */
  faults: string[];
  /** Cash in the safe. */
  cash: Record<CurrencyCode, number>;
  /** On hand, in base units. */
  stock(productId: number): number;
  /** Turnover of a ledger account, debits less credits, in base. */
  account(code: string): number;
}

export function checkBooks(data: StoreData): Books {
  const turnover = data.ledger.totals('accountCode', 'turnover');
  // An account without entries has no turnover to find and counts as 0.
  const account = (code: string) => turnover.get(code) ?? 0;
  return {
    faults: [
      ...wrongEntries(data),
      ...wrongStock(data),
      ...wrongTotals(data, account),
      ...wrongDays(data),
      ...wrongFigures(data),
    ],
    cash: { USD: data.safe.USD ?? 0, SYP: data.safe.SYP ?? 0 },
    // Looked up when asked for, while the cash above is fixed at the time of the check.
    stock: (productId) => stockOf(data, productId),
    account,
  };
}

const wrongEntries = (data: StoreData): string[] =>
  Array.from(data.ledger)
    .filter((entry) => !isNothing(imbalance(entry.lines)))
    .map((entry) => `${entry.document}: debits and credits differ by ${imbalance(entry.lines)}`);

/** Goods are either there, in a batch, or they could not have been sold; and where none are, there is no value. */
const wrongStock = (data: StoreData): string[] => [
  ...data.products.flatMap((product) => {
    const { name, shelf } = product;
    const inBatches = sum(shelf.batches, (batch) => batch.quantity);
    // Value is held against the shop's own goods, not the whole shelf: where own is 0, a cent or
    // more of value is a fault even if other goods lie there.
    const own = ownStock(product);
    return [
      ...(shelf.quantity === inBatches
        ? []
        : [`${name}: ${shelf.quantity} in stock, ${inBatches} in batches`]),
      ...(own < 0 ? [`${name}: ${own} of the shop's own`] : []),
      ...(own === 0 && Math.abs(shelf.value ?? 0) >= 0.01
        ? [`${name}: none is left, but ${shelf.value} of its value`]
        : []),
    ];
  }),
  ...data.lots.flatMap(({ id: lotId, status, lotNumber }) => {
    // Only a settled lot has to be empty; any other counts as 0 here and gives no fault.
    const left = status === 'SETTLED' ? data.stock.total('quantity', { lotId }) : 0;
    return left === 0 ? [] : [`Lot ${lotNumber} is settled, but ${left} of it are left`];
  }),
];

/** The ledger against the journals and accounts that it sums up. */
function wrongTotals(data: StoreData, account: Books['account']): string[] {
  const owed = (side: Side) => sum(accountsOf(data, side), ({ standing }) => standing.balance);
  // Assets that were disposed of are left out of both cost and depreciation, so the ledger must
  // have cleared both by then.
  const assets = data.assets.filter(({ disposal }) => !disposal);
  // Accounts 2100 and 1550 grow by credits, which makes their turnover negative; the minus turns
  // it round to compare with the positive total.
  const totals: [what: string, total: number, inLedger: number][] = [
    ['Cash', data.cash.total('baseAmount', {}), account('1100')],
    ['Stock value', stockValue(data), account('1300')],
    ['What clients owe', owed('client'), account('1200')],
    ['What suppliers are owed', owed('supplier'), -account('2100')],
    ['Cost of assets', sum(assets, (asset) => asset.basePurchaseCost), account('1500')],
    ['Depreciation of assets', sum(assets, chargedSoFar), -account('1550')],
  ];
  return (
    totals
      // Many small roundings may add up; a cent is a mistake.
      .filter(([, total, inLedger]) => Math.abs(total - inLedger) >= 0.01)
      .map(([what, total, inLedger]) => `${what}: ${total}, in the ledger ${inLedger}`)
  );
}

/** The cash book of a day against the ledger's cash account. */
function wrongDays(data: StoreData): string[] {
  // The cash book adds to a day and the ledger takes away, so each day should end at 0. Cash of 5
  // booked a day late in the ledger leaves 5 on one day and -5 on the next, which the overall
  // totals cannot show.
  const differences = new Map<string, number>();
  const add = (day: string, amount: number) =>
    differences.set(day, (differences.get(day) ?? 0) + amount);
  // The date may carry a time; its first ten characters are the day, in the form of entryDate.
  for (const { date, baseAmount } of data.cash) add(date.slice(0, 10), baseAmount);
  for (const { entryDate, lines } of data.ledger) {
    for (const { accountCode, debitAmount, creditAmount } of lines) {
      if (accountCode === '1100') add(entryDate, creditAmount - debitAmount);
    }
  }
  return [...differences]
    .filter(([, difference]) => Math.abs(difference) >= 0.01)
    .map(([day, difference]) => `Cash of ${day}: ${difference} more than in the ledger`);
}

/** The figures that are kept beside the rows, against the rows. */
function wrongFigures(data: StoreData): string[] {
  const wrong: string[] = [];
  // Compared as JSON, so whole records can be checked at once. The order of their keys counts, and
  // a key that is undefined is the same as none.
  const compare = (what: string, kept: unknown, counted: unknown) => {
    const [a, b] = [kept, counted].map((each) => JSON.stringify(each));
    if (a !== b) wrong.push(`${what} is kept as ${a}, but comes to ${b}`);
  };
  for (const { id, name, shelf } of data.products) compare(name, shelf, countShelf(data, id));
  const inSafe = data.cash.totals('currency', 'amount');
  for (const [currency, amount] of inSafe) {
    // A currency with cash rows but no figure in the safe is taken as 0, and so shows up as a
    // fault.
    const kept = data.safe[currency] ?? 0;
    // Billions of pounds leave no room for the last decimals.
    if (!isNothing(kept - amount)) compare(`${currency} cash`, kept, amount);
  }
  for (const side of ['client', 'supplier'] as const) {
    for (const { id, name, standing, oldDifference } of accountsOf(data, side)) {
      compare(`The account of ${name}`, standing, countStanding(data, { side, id }));
      const kept = keptOn(data, beginsWith(standing));
      // An account that is not sound still passes when its value is exactly the difference already
      // recorded on it.
      if (!isSound(kept) && kept.value !== oldDifference)
        wrong.push(`${name} owes ${kept.native}, kept at ${kept.value}`);
    }
    // Built once for each side and then asked about every invoice of that side.
    const settlements = new Settlements(data, side);
    let revalued = 0;
    for (const invoice of invoicesOf(data, side)) {
      revalued += invoice.revalued?.amount ?? 0;
      const { remainder, status } = settlements.of(invoice);
      const kept = [invoice.remainder, invoice.paymentStatus];
      compare(`What is open on the ${side}'s invoice ${invoice.id}`, kept, [remainder, status]);
    }
    const inLedger = data.ledger.total('turnover', {
      referenceType: 'FX_REVALUATION',
      accountCode: side === 'client' ? '1200' : '2100',
    });
    // Clients' debts grow by debits and suppliers' by credits. An invoice revalued by 3 stands in
    // the ledger as 3 for a client and -3 for a supplier, so one is subtracted and the other added
    // to reach 0.
    const difference = side === 'client' ? revalued - inLedger : revalued + inLedger;
    if (!isNothing(difference))
      wrong.push(`${side}s' invoices were revalued by ${difference} more`);
  }
  return wrong;
}

import { expect, it } from 'vitest';

import type { Payment } from '../../../src/app/core/records/accounts';
import type { CurrencyCode } from '../../../src/app/core/records/values';
import { openAccount, type OpenAccount } from '../../support/account.ts';
import { cents, sum } from '../../money.ts';
import type { Side } from './data.ts';

/** The same months every time; other ones with SEED=7, and more of them with MONTHS=50. */
const { SEED = '1', MONTHS = '1' } = process.env;

/** Chance that falls the same way in every run. */
function dice(seed: number): (sides: number) => number {
  let state = seed * 7919;
  return (sides) => {
    state = (state * 48271) % 2147483647;
    return state % sides;
  };
}

/** Pays what somebody typed into the account dialog, which has told beforehand what will come of it. */
async function payAsForetold(
  on: OpenAccount,
  amount: number,
  rate: number | null,
  today: number,
  invoiceId?: number,
): Promise<Payment> {
  const plan = await on.foretell(amount, rate, today, invoiceId);
  const payment = await on.pay(amount, rate, invoiceId);
  const { shown } = await on.foretell(0, rate, today);
  const receipt = (await on.payments()).filter(
    ({ receiptNumber, saleId, purchaseId }) =>
      receiptNumber === payment.receiptNumber && (saleId ?? purchaseId),
  );
  const paid = receipt.map(({ saleId, purchaseId }) => saleId ?? purchaseId);
  const told = JSON.stringify([amount, rate, invoiceId, plan, shown, receipt], null, 1);
  expect(Math.abs(shown - plan.balanceAfterPayment), told).toBeLessThan(plan.coin);
  if (plan.rows.length > 0) expect(paid, told).toEqual(plan.rows.map(({ id }) => id));
  return payment;
}

/** What the statement's paper is drawn from: its head, its rows and its summary end as the list does. */
async function compareStatement(on: OpenAccount, diary: string[]): Promise<void> {
  const { own, base, ownCurrency } = await on.figures();
  const { header, movements, summary } = await on.statement();
  const shown = header.nativeDenominated ? own : base;
  // People read one sum beside the name and on the paper, to the cent.
  const [told = { amount: cents(shown), currencyMode: header.currency }] =
    header.closingByCurrency!;
  if (own) expect(told, diary.join('\n')).toEqual({ amount: own, currencyMode: ownCurrency });
  const { priorBalance, periodCharges, periodReturns, periodPayments, periodAdjustments } = summary;
  for (const end of [
    header.closingBalance,
    header.openingBalance + sum(movements, ({ debit, credit }) => debit - credit),
    priorBalance + periodCharges - periodReturns - periodPayments + periodAdjustments,
  ]) {
    expect(Math.abs(end - shown), diary.join('\n')).toBeLessThan(0.02);
  }
  expect(Math.sign(cents(header.baseClosingBalance))).toBe(Math.sign(cents(base)));
}

/**
 * What people remember of an account that is kept in its own currency: what was promised and what was
 * given. No exchange rate has a say in that.
 */
class Memory {
  owed = 0;
  /** What is left of each invoice with whoever has the goods. */
  readonly invoices = new Map<number, number>();
  readonly payments = new Map<number, number>();
  private readonly on: OpenAccount;

  constructor(on: OpenAccount) {
    this.on = on;
  }

  async buys(amount: number, rate: number): Promise<void> {
    const { id, totalAmount } = await this.on.invoice(amount, rate);
    this.invoices.set(id, totalAmount);
    this.owed += totalAmount;
  }

  async pays(amount: number, rate: number, invoiceId?: number): Promise<void> {
    const { receiptNumber } = await payAsForetold(this.on, amount, rate, rate, invoiceId);
    for (const payment of await this.on.payments()) {
      if (payment.receiptNumber === receiptNumber) {
        this.payments.set(payment.id, payment.totalAmount);
      }
    }
    this.owed -= amount;
  }

  /** A receipt that paid invoices goes as a whole. */
  async takesPaymentBack(id: number): Promise<void> {
    await this.on.cancelPayment(id);
    for (const payment of await this.on.payments()) {
      if (payment.status !== 'CANCELLED') continue;
      this.owed += this.payments.get(payment.id) ?? 0;
      this.payments.delete(payment.id);
    }
  }

  /** Goods that come back lower what is open on them; the rest is handed back in cash. */
  async returns(id: number, rest: number): Promise<void> {
    const piece = await this.on.giveBack(id, 1);
    this.invoices.set(id, this.invoices.get(id)! - piece);
    this.owed -= Math.min(piece, rest);
  }

  async cancels(id: number): Promise<void> {
    for (const payment of await this.on.paymentsOf(id)) await this.on.unlink(payment.id);
    await this.on.cancelInvoice(id);
    this.owed -= this.invoices.get(id)!;
    this.invoices.delete(id);
  }
}

async function playMonth(seed: number, base: CurrencyCode, side: Side): Promise<void> {
  const roll = dice(seed);
  const on = await openAccount(base, side);
  const memory = new Memory(on);
  const diary: string[] = [];
  const some = () => (1 + roll(400)) * (base === 'USD' ? 50 : 0.25);
  for (let step = 0; step < 50; step++) {
    const rate = base === 'USD' ? 130 + roll(40) : 14_000 + roll(3000);
    const { base: shown } = await on.figures();
    const ids = [...memory.invoices.keys()];
    const id = ids[roll(ids.length || 1)];
    const rest = id ? cents(await on.restOf(id)) : 0;
    const paid = [...memory.payments.keys()];
    const payment = paid[roll(paid.length || 1)];
    const { owed } = memory;
    const events: [string, isPossible: unknown, () => Promise<unknown>][] = [
      ['buys', true, () => memory.buys(some(), rate)],
      ['buys', true, () => memory.buys(some(), rate)],
      ['pays', true, () => memory.pays(some(), rate)],
      ['pays all', owed > 0, () => memory.pays(owed, rate)],
      ['pays invoice', rest > 0, () => memory.pays(rest, rate, id)],
      ['pays part', rest > 1, () => memory.pays(cents(rest / 3), rate, id)],
      ['takes back', payment, () => memory.takesPaymentBack(payment!)],
      ['frees', payment, () => on.unlink(payment!)],
      ['returns', id && memory.invoices.get(id)! > 0, () => memory.returns(id!, rest)],
      ['cancels', id, () => memory.cancels(id!)],
      [
        'writes off',
        rest > 0,
        async () => {
          await on.writeOff(id!);
          memory.owed -= rest;
          // What happens to goods that were forgiven is another story.
          memory.invoices.delete(id!);
        },
      ],
      [
        'memo',
        true,
        async () => {
          const amount = some();
          await on.memo(amount, rate);
          memory.owed += amount;
        },
      ],
      [
        'pays as the books show it',
        owed > 0 && shown > 0,
        async () => {
          await payAsForetold(on, cents(shown), null, rate);
          memory.owed = 0;
          // Nobody takes these back: what they paid depends on the day.
          memory.invoices.clear();
          memory.payments.clear();
        },
      ],
      ['revalues', true, () => on.revalue(rate)],
    ];
    const possible = events.filter((each) => each[1]);
    const [what, , happens] = possible[roll(possible.length)]!;
    await happens();
    const now = await on.figures();
    diary.push(`${what} ${id} ${rate}: ${JSON.stringify(now)}, ${memory.owed}`);
    expect(cents(now.own - memory.owed), diary.join('\n')).toBeCloseTo(0, 1);
    expect(Math.sign(cents(now.own)), diary.join('\n')).toBe(Math.sign(cents(now.base)));
    await compareStatement(on, diary);
  }
}

const months = Array.from({ length: Number(MONTHS) }, (_, month) => Number(SEED) + month).flatMap(
  (seed) =>
    (['USD', 'SYP'] as const).flatMap((base) =>
      (['client', 'supplier'] as const).map((side) => [seed, base, side] as const),
    ),
);

it.each(months)(
  'keeps to what was promised (month %s, books in %s, %s)',
  { timeout: 60_000 },
  playMonth,
);

/** Bought and paid in whatever is at hand: what is told is the same everywhere, and can be paid. */
async function playMixedMonth(seed: number, base: CurrencyCode, side: Side): Promise<void> {
  const roll = dice(seed);
  const on = await openAccount(base, side);
  const diary: string[] = [];
  /** How many pieces of each invoice were not returned. */
  const pieces = new Map<number, number>();
  const one = <T>(each: T[]) => each[roll(each.length)]!;
  const cancel = async (id: number) => {
    for (const payment of await on.paymentsOf(id)) await on.unlink(payment.id);
    await on.cancelInvoice(id);
    pieces.delete(id);
  };
  const giveBack = async (id: number) => {
    if (pieces.get(id)! > 0) await on.giveBack(id, 1);
    pieces.set(id, pieces.get(id)! - 1);
  };
  for (let step = 0; step < 30; step++) {
    const today = base === 'USD' ? 130 + roll(40) : 14_000 + roll(3000);
    const rate = roll(2) ? today : null;
    const inPounds = (base === 'SYP') === (rate === null);
    const some = (1 + roll(400)) * (!inPounds ? 0.25 : base === 'USD' ? 50 : 5000);
    const paid = (await on.payments()).filter(({ status }) => status === 'ACTIVE');
    const isLast = step === 29;
    const { shown } = await on.foretell(0, rate, today);
    const id = one([...pieces.keys()]);
    const [what, happens] = one<[string, () => Promise<unknown>]>([
      ['buys', async () => pieces.set((await on.invoice(some, rate)).id, 5)],
      ['buys', async () => pieces.set((await on.invoice(some, rate)).id, 5)],
      ['pays', () => payAsForetold(on, some, rate, today)],
      ['pays for one', async () => id && payAsForetold(on, some, rate, today, id)],
      ['returns', async () => id && giveBack(id)],
      ['cancels', async () => id && cancel(id)],
      ['writes off', async () => id && on.writeOff(id)],
      ['takes back', async () => paid[0] && on.cancelPayment(one(paid).id)],
      ['frees', async () => paid[0] && on.unlink(one(paid).id)],
      ['revalues', () => on.revalue(today)],
    ]);
    if (!isLast) await happens();
    else if (shown > 0.01) await payAsForetold(on, cents(shown), rate, today);
    const { base: balance, own } = await on.figures();
    diary.push(`${what} ${some} ${rate} ${today}: ${balance} ${own}`);
    await compareStatement(on, diary);
    if (isLast && shown > 0.01) expect(Math.abs(balance), diary.join('\n')).toBeLessThan(0.01);
  }
}

it.each(months)('tells one story of two currencies (month %s, books in %s, %s)', playMixedMonth);

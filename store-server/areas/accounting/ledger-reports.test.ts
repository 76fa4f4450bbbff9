/*
 * Checks the accounting reports against each other and against the sales, purchases and payments
 * behind them. The sample shop serves for the comparisons between reports and for the journal
 * filters; small shops built step by step serve for revaluation and year-end closing, where each
 * figure can be worked out by hand. The steps within a test build on one another, so their order
 * matters.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';

import type {
  BalanceSheet,
  ChartOfAccounts,
  JournalEntry,
  LedgerAccount,
  ReconciliationReport,
  TrialBalance,
} from '../../../src/app/core/records/accounting';
import { openStore, type Caller } from '../../support/caller.ts';
import { aProduct } from '../../support/catalogue.ts';
import { openShopWithSupplier } from '../../support/purchases.ts';
import { aSale } from '../../support/sales.ts';

// The tests on closing a year replace the clock. Putting it back here works even after one of them
// has failed.
afterEach(() => vi.useRealTimers());

const reports = '/accounting/reports';
/**
 * Wide enough to take in the whole sample, so that the trial balance can be compared with the
 * chart of accounts.
 */
const allTime = 'from=2020-01-01&to=2099-12-31';

describe('the books of the sample shop', () => {
  it('say the same in every report, and what the documents say', async () => {
    const admin = await openStore({ start: 'sample' });
    // Reads the reconciliation afresh at each call, checks that `allOk` agrees with the single
    // checks, and returns those that fail.
    const failing = async () => {
      const { items, allOk }: ReconciliationReport = await admin.get(`${reports}/reconciliation`);
      expect(items).toHaveLength(8);
      expect(allOk).toBe(items.every(({ ok }) => ok));
      return items.filter(({ ok }) => !ok);
    };
    // The sample starts with one known difference: the 40 still owed by a client who was deleted.
    expect(await failing()).toMatchObject([{ check: 'reconAr', difference: -40 }]);
    const preview = await admin.get(`${reports}/bad-debt-preview`);
    expect(preview).toMatchObject({ gap: 40, deletedClients: [{ outstandingBalance: 40 }] });
    // Somebody who was deleted pays a part after all.
    const { clientId } = preview.deletedClients[0];
    const money = { totalAmount: 15, currencyMode: 'USD', currencyRate: 1 };
    // The payment brings the debt from 40 down to 25, and only that rest may be written off.
    await admin.post('/payments', { type: 'IN', clientId, ...money });
    expect(await admin.get(`/clients/${clientId}`)).toMatchObject({ balance: 25 });
    const written = await admin.post(`${reports}/write-off-bad-debt`);
    expect(written.amountWrittenOff).toBe(25);
    // With the debt gone, receivables agree again. A second write-off has nothing left to take and
    // is refused with 409.
    expect(await failing()).toEqual([]);
    expect((await admin.send('POST', `${reports}/write-off-bad-debt`, {})).status).toBe(409);

    const trial: TrialBalance = await admin.get(`${reports}/trial-balance?${allTime}`);
    expect(trial.balanced).toBe(true);
    const sheet: BalanceSheet = await admin.get(`${reports}/balance-sheet?asOf=${admin.today()}`);
    expect(sheet.balanced).toBe(true);
    const chart: ChartOfAccounts = await admin.get(`${reports}/chart-of-accounts`);
    for (const { code, netBalance } of trial.lines) {
      const { balance } = chart.accounts.find((account) => account.code === code)!;
      // The two reports may show the same balance with opposite signs, so only the sizes are
      // compared.
      expect(Math.abs(balance), code).toBeCloseTo(Math.abs(netBalance), 5);
    }
    // Parents come to their children, and capital and earnings to the partners' parts of them.
    const below = (parent: string, isPart: (account: LedgerAccount) => boolean) =>
      chart.accounts
        .filter((account) => account.parentCode === parent && isPart(account))
        .reduce((total, { balance, type }) => total + (type[0] === 'C' ? -balance : balance), 0);
    // A top-level account must equal the sum of its children, where those whose type begins with C
    // count against it. Accounts 3150 and 3200 must likewise equal the sum of their synthetic
    // parts, one level further down.
    for (const { code, parentCode, balance } of chart.accounts) {
      if (parentCode === null)
        expect(
          below(code, () => true),
          code,
        ).toBeCloseTo(balance, 5);
      if (code === '3150' || code === '3200') {
        expect(
          below(code, ({ synthetic }) => synthetic),
          code,
        ).toBeCloseTo(balance, 5);
      }
    }
    const { amount } = await admin.get(`${reports}/unallocated-retained-earnings`);
    expect(amount).toBeGreaterThan(0);
  });

  it('open the journal by account, kind and day, whole entries once', async () => {
    const admin = await openStore({ start: 'sample' });
    const entries = async (query: string): Promise<JournalEntry[]> => {
      // The next line demands that all matches fit on one page, which is why the searches below
      // ask for a size of 9999.
      const { content, totalElements } = await admin.get(`${reports}/journal-entries?${query}`);
      expect(totalElements).toBe(content.length);
      return content;
    };
    const all = await entries('size=9999');
    // An entry with several matching lines must still appear only once.
    expect(new Set(all.map(({ id }) => id)).size).toBe(all.length);
    expect(all.map(({ entryDate }) => entryDate)).toEqual(
      all
        .map(({ entryDate }) => entryDate)
        .sort()
        .reverse(),
    );
    // Works out the expected answer from the full list, so the comparisons below check the order
    // of the entries as well as the choice.
    const on = (code: string) =>
      all.filter(({ lines }) => lines.some(({ accountCode }) => accountCode.startsWith(code)));
    expect(await entries('size=9999&accountCode=1200')).toEqual(on('1200'));
    // 5000 is a parent, so asking for it must bring the entries on all accounts that begin with 5.
    expect(await entries('size=9999&accountCode=5000')).toEqual(on('5'));
    const result = all.filter(({ lines }) => lines.some((line) => /^[45]/.test(line.accountCode)));
    // 3299 stands for the result that is still open, and so for every entry that touches an
    // account beginning with 4 or 5.
    expect(await entries('size=9999&accountCode=3299')).toEqual(result);
    expect((await entries('size=9999&accountCode=3150-2')).length).toBeGreaterThan(1);
    // Filters narrow each other: an entry has to meet both the kind and the account.
    const sales = await entries('size=9999&referenceType=SALE&accountCode=4150');
    expect(sales).toEqual(on('4150').filter(({ referenceType }) => referenceType === 'SALE'));

    const second = await admin.get(`${reports}/journal-entries?page=1&size=25`);
    // Pages count from 0, so page 1 of 25 holds entries 25 to 49.
    expect(second.content).toEqual(all.slice(25, 50));
    // Entries of one payment must stand side by side. Those without a group have nothing to keep
    // together and are passed over.
    for (const [group, receipt] of Map.groupBy(all, ({ paymentGroupId }) => paymentGroupId)) {
      const first = all.indexOf(receipt[0]!);
      if (group) expect(all.slice(first, first + receipt.length)).toEqual(receipt);
    }
  });
});

describe('open invoices in the other currency', () => {
  const revalue = (admin: Caller, newRate: number) =>
    admin.post(`${reports}/revalue?currency=SYP&newRate=${newRate}&asOf=${admin.today()}`);
  const inPounds = { currencyMode: 'SYP', currencyRate: 140 } as const;

  it('are worth what the new rate says, until they are paid', async () => {
    const shop = await openShopWithSupplier();
    const { admin, line, layla, balanceOf, buy, sami, owedTo, books } = shop;
    // Nothing is paid on the sale or the purchase, so 20 stays owed by the client and 10 to the
    // supplier: 2800 and 1400 pounds at 140.
    const sale = aSale([{ ...line, quantity: 4 }], 0, { ...inPounds, clientId: layla.id });
    await admin.post('/sales', sale);
    const items = [{ productId: line.productId, quantity: 5, costPerItem: 2 }];
    await buy({ ...inPounds, items, supplierId: sami.id, paidAmount: 0 });
    expect(await admin.get(`${reports}/last-revaluation`)).toBeNull();

    // Either pounds per dollar, or what a pound is worth.
    expect(await revalue(admin, 160)).toMatchObject({
      arCurrentBase: 20,
      arNewBase: 17.5,
      arAdjustment: -2.5,
      apCurrentBase: 10,
      apNewBase: 8.75,
      netGainLoss: -1.25,
    });
    expect([await balanceOf(layla.id), await owedTo(sami.id)]).toEqual([17.5, 8.75]);
    // This is the same rate written the other way round, so nothing changes and no entry is made.
    expect(await revalue(admin, 1 / 160)).toMatchObject({ arAdjustment: 0, journalEntryId: null });
    expect(await admin.get(`${reports}/last-revaluation`)).toMatchObject({ rate: 160 });
    // The second revaluation starts from the 17.5 of the first, not from the original 20: 2800 /
    // 175 = 16.
    expect(await revalue(admin, 175)).toMatchObject({ arCurrentBase: 17.5, arNewBase: 16 });

    // Paying makes the difference a real one: what was expected is taken back.
    const money = { totalAmount: 2800, currencyMode: 'SYP', currencyRate: 175 };
    await admin.post('/payments', { ...money, type: 'IN', clientId: layla.id });
    // The invoice was booked at 20 and its pounds are now worth 16, so 4 is the real loss, on
    // 5350.
    expect([await balanceOf(layla.id), books().account('5350')]).toEqual([0, 4]);
    // Cancelling the purchase removes the last open invoice. With both gone, no expected
    // difference may remain on 5300.
    await admin.post('/purchases/1/cancel', { itemIds: [] });
    expect(await owedTo(sami.id)).toBe(0);
    expect(books().account('5300')).toBe(0);
  });

  it('are dollars where the books are kept in pounds', async () => {
    const admin = await openStore();
    const setup = { baseCurrency: 'SYP', appName: 'دكان', phone: '', address: '' };
    // The base currency is chosen before any product or sale is entered.
    await admin.post('/installation-setup/complete', setup);
    const tea = await admin.post('/products', aProduct({ trackStock: false }));
    const layla = await admin.post('/clients', { name: 'ليلى' });
    const line = { productId: tea.id, quantity: 1, unitPrice: 1400 };
    await admin.post('/sales', aSale([line], 0, { clientId: layla.id }));
    const query = `currency=USD&newRate=15250&asOf=${admin.today()}`;
    // The 1400 pounds owed stand for 10 dollars. At 15,250 pounds each these are worth 152,500,
    // which is 151,100 more.
    expect(await admin.post(`${reports}/revalue?${query}`)).toMatchObject({
      arCurrentBase: 1400,
      arNewBase: 152_500,
      netGainLoss: 151_100,
    });
  });

  // Apart from its one wrong value each query is complete, so the 400 can be put down to that
  // value.
  it.each([
    ['no rate', 'currency=SYP&newRate=0&asOf=2026-12-31'],
    ['no day', 'currency=SYP&newRate=140&asOf='],
    ['the base currency', 'currency=USD&newRate=140&asOf=2026-12-31'],
  ])('are not revalued with %s', async (_, query) => {
    const admin = await openStore();
    expect((await admin.send('POST', `${reports}/revalue?${query}`, {})).status).toBe(400);
  });
});

describe('a year', () => {
  it('is closed once and for all, for those who owned the shop at its end', async () => {
    // Only `Date` is replaced; real timers keep running, so asynchronous work in the calls is not
    // held up.
    vi.useFakeTimers({ now: new Date('2026-12-30T12:00:00'), toFake: ['Date'] });
    const { admin, line, layla, books } = await openShopWithSupplier();
    const close = (year: number) =>
      admin.send('POST', `${reports}/period-close?year=${year}`, {}).then(({ status }) => status);
    const partner = (name: string, ownershipPercentage: number) => ({
      name,
      ownershipPercentage,
      active: true,
    });
    // The shares add up to 90, which leaves a tenth of the profit with no partner.
    await admin.put('/accounting/shareholders', [partner('سمير', 60), partner('ليلى', 30)]);
    await admin.post('/sales', aSale([{ ...line, quantity: 4 }], 20));
    // On 30 December the year is not over and cannot be closed.
    expect(await close(2026)).toBe(400);

    vi.setSystemTime(new Date('2027-01-03T12:00:00'));
    const token = await admin.signIn('admin', 'admin1234');
    // Ownership changes after the year has ended. The preview must still share the profit among
    // those who held the shop at its end.
    await token.put('/accounting/shareholders', [{ ...partner('نور', 100), id: null }]);
    const preview = await token.get(`${reports}/period-close/preview?year=2026`);
    // 20 of sales less 8 for the goods is 12; 60 and 30 percent of that are 7.2 and 3.6.
    expect(preview).toEqual({
      fiscalYear: 2026,
      accountLines: [
        { accountCode: '4100', accountName: 'Gross Sales', balance: 20, side: 'CREDIT' },
        { accountCode: '5100', accountName: 'Cost of Goods Sold', balance: 8, side: 'DEBIT' },
      ],
      netIncome: 12,
      shareholderShares: [
        { name: 'سمير', ownershipPercentage: 60, shareAmount: 7.2 },
        { name: 'ليلى', ownershipPercentage: 30, shareAmount: 3.6 },
      ],
    });
    expect(await close(2026)).toBe(200);
    // Neither the same year again nor one before it can be closed any more.
    expect([await close(2026), await close(2025)]).toEqual([409, 409]);
    // Closing empties the sales account and moves the profit to 3200, where a credit shows as a
    // negative balance.
    expect([books().account('4100'), books().account('3200')]).toEqual([0, -12]);
    // What the partners' shares leave over: 12 - 7.2 - 3.6 = 1.2.
    expect(await token.get(`${reports}/unallocated-retained-earnings`)).toEqual({ amount: 1.2 });

    const year = 'from=2026-01-01&to=2026-12-31';
    // The report must still show the year's profit, although closing has brought its accounts to
    // 0.
    expect(await token.get(`${reports}/profit-and-loss?${year}`)).toMatchObject({ netIncome: 12 });
    // A sale dated on the last day of the closed year is refused, even though it is entered
    // afterwards.
    const late = aSale([line], 0, { clientId: layla.id, saleDate: '2026-12-31T09:00:00' });
    expect((await admin.send('POST', '/sales', late)).status).toBe(409);
  });

  it('is closed after those before it, and then nothing before it changes either', async () => {
    vi.useFakeTimers({ now: new Date('2026-03-07T12:00:00'), toFake: ['Date'] });
    const { admin } = await openShopWithSupplier();
    const spend = (year: number) =>
      admin.send('POST', '/expenses', {
        category: 'Rent',
        amount: 5,
        currencyMode: 'USD',
        currencyRate: 1,
        expenseDate: `${year}-06-01T10:00:00`,
      });
    const close = (year: number) => admin.send('POST', `${reports}/period-close?year=${year}`, {});
    await spend(2024);
    await spend(2025);
    // 2024 has an expense and is still open, so 2025 has to wait, and the message names the year
    // that comes first.
    expect((await close(2025)).body.message).toContain('2024');
    // The calls run one after another, in the order written. 2023 was never closed itself, yet an
    // expense in it is refused, because it lies before a closed year.
    const asked = [await close(2024), await close(2025), await spend(2024), await spend(2023)];
    expect(asked.map(({ status }) => status)).toEqual([200, 200, 409, 409]);
  });
});

/*
 * Drives the whole ledger page against a fake API: each test presses tabs and fills fields by
 * their visible names, answers the requests by their exact query, and reads the text or the table
 * rows. The date is fixed before the page is opened, because the page takes its first period from
 * it. The builders at the top give complete records, of which a test changes only what it is
 * about. Requests stay open until a test answers or refuses them, which allows answers in the
 * wrong order.
 */
import type {
  JournalEntry,
  LedgerAccount,
  ProfitAndLoss,
  TrialBalance,
} from '../../../core/records/accounting';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { AccountingLedgerComponent } from './accounting-ledger.component';

const reports = 'GET /accounting/reports';
/**
 * The period the page starts with on the fixed day: from the first of January to that day.
 */
const thisYear = 'from=2026-01-01&to=2026-12-19';
const pnl = `${reports}/profit-and-loss`;
const chart = `${reports}/chart-of-accounts`;
const journal = (query: string) => `${reports}/journal-entries?${query}`;

/**
 * The figures agree with each other: 120 less 20 of returns is 100, and less 87.75 of cost leaves
 * 12.25, which is also 12.25 percent of 100.
 */
const profit = (change: Partial<ProfitAndLoss> = {}): ProfitAndLoss => ({
  grossRevenue: 120,
  salesDiscounts: 0,
  salesReturns: 20,
  netRevenue: 100,
  cogs: 87.75,
  grossProfit: 12.25,
  grossMarginPct: 12.25,
  operatingExpenseLines: [],
  totalOperatingExpenses: 0,
  operatingIncome: 12.25,
  otherLines: [],
  totalOtherExpenses: 0,
  netIncome: 12.25,
  ...change,
});

const cash = { code: '1100', nameAr: 'النقد', nameEn: 'Cash' };
const trial: TrialBalance = {
  lines: [{ ...cash, accountType: 'ASSET', totalDebit: 0, totalCredit: 250, netBalance: -250 }],
  totalDebit: 250,
  totalCredit: 250,
  balanced: true,
};

/**
 * The reference is the id plus 100, so entry(1) stands for document 101. Each entry has one line
 * with a debit of 5.
 */
const entry = (id: number, change: Partial<JournalEntry> = {}): JournalEntry => ({
  id,
  entryDate: '2026-12-18',
  referenceType: 'PAYMENT_IN',
  referenceId: id + 100,
  receiptNumber: '77',
  paymentGroupId: null,
  status: 'POSTED',
  settledSaleId: null,
  settledPurchaseId: null,
  lines: [
    {
      accountCode: '1100',
      accountNameAr: 'النقد',
      accountNameEn: 'Cash',
      debitAmount: 5,
      creditAmount: 0,
      descriptionKey: 'journalCashReceived',
    },
  ],
  ...change,
});
/**
 * totalElements counts only the entries given here, and page stays 0 whichever page was asked for.
 */
const pageOf = (content: JournalEntry[], totalPages = 1) => ({
  content,
  totalPages,
  totalElements: content.length,
  page: 0,
  last: true,
});

describe('accounting ledger', () => {
  let api: FakeApi;
  let page: OpenScreen<AccountingLedgerComponent>;

  beforeEach(async () => {
    // Months count from 0, so 11 is December. Only Date is replaced: real timers keep running, and
    // the page can still settle.
    vi.useFakeTimers({ now: new Date(2026, 11, 19, 12), toFake: ['Date'] });
    api = prepareShop();
    page = new OpenScreen(AccountingLedgerComponent);
    await page.settle();
  });
  afterEach(() => {
    page.remove();
    vi.useRealTimers();
  });

  // Settles after the answer, so that what follows reads the screen with the reply on it.
  async function answer(name: string, reply: unknown): Promise<void> {
    api.answer(name, reply);
    await page.settle();
  }

  async function openJournal(content: JournalEntry[], totalPages = 1): Promise<void> {
    await page.press('Journal');
    await answer(journal(`page=0&size=25&${thisYear}`), pageOf(content, totalPages));
  }

  it('begins with the profit of this year, and asks for nothing else', async () => {
    // Compares the whole list, so a request for any other tab at the start would fail here.
    expect(api.asked).toEqual([`${pnl}?${thisYear}`]);
    expect(page.text()).toContain('Loading…');
    await answer(`${pnl}?${thisYear}`, profit());
    expect(page.text()).toContain('Gross Profit 12.3%');
    // Also shows what is left out: returns of 20 get a row, discounts of 0 get none.
    expect(page.rows()).toContain('4200Less: Sales Returns & Allowances($20.00)');
    expect(page.text()).not.toContain('Sales Discounts');
  });

  it('shows no period under the heading of another', async () => {
    await page.fill('From', '2026-06-01');
    const later = 'from=2026-06-01&to=2026-12-19';
    await answer(`${pnl}?${later}`, profit({ netIncome: 6 }));
    // The first request is answered last. Its 12 must not replace the 6 of the period now in the
    // fields.
    await answer(`${pnl}?${thisYear}`, profit({ netIncome: 12 }));
    expect(page.text()).toContain('$6.00');
    await page.press('Trial Balance');
    expect(api.asked.at(-1)).toBe(`${reports}/trial-balance?${later}`);
  });

  it('says what went wrong until it is asked again', async () => {
    api.refuse(`${pnl}?${thisYear}`);
    await page.settle();
    expect(page.text()).toContain('Failed to load P&L');
    await page.press('Refresh');
    expect(page.text()).not.toContain('Failed');
    // This refusal brings a message of its own, which is shown in place of the general one.
    api.refuse(`${pnl}?${thisYear}`, { error: { message: 'No books yet' } });
    await page.settle();
    expect(page.text()).toContain('No books yet');
  });

  it('leads from an account to its journal, all types and the same days', async () => {
    await openJournal([]);
    await page.fill('Type', 'SALE');
    expect(api.asked.at(-1)).toBe(journal(`page=0&size=25&${thisYear}&referenceType=SALE`));
    await page.press('Trial Balance');
    await answer(`${reports}/trial-balance?${thisYear}`, trial);
    expect(page.rows()).toEqual(['1100CashAsset—$250.00-$250.00']);
    await page.press('Cash');
    // The type SALE chosen before is gone from the query, while the days are the same as in the
    // trial balance.
    const ofCash = journal(`page=0&size=25&accountCode=1100&${thisYear}`);
    expect(api.asked.at(-1)).toBe(ofCash);
    await answer(ofCash, pageOf([entry(1)]));
    expect(page.text()).toContain('Showing ledger for account 1100');
    // The chart was asked for when the journal was first opened and is answered only now. The
    // field must show the account once its options exist.
    await answer(chart, { asOf: '2026-12-19', accounts: [cash as LedgerAccount] });
    expect(page.field('Account').value).toBe('1100');
  });

  it('folds the entries of one payment, and goes back when its page has gone', async () => {
    // Entries 3 and 2 share a payment group and settle sales 13 and 12. They fold into one row
    // with 5 + 5 = 10, and the entry without a group keeps its own.
    const pieces = [3, 2].map((id) => entry(id, { paymentGroupId: 'g', settledSaleId: id + 10 }));
    await openJournal([...pieces, entry(1, { status: 'REVERSED' })], 2);
    expect(page.rows()[0]).toMatch(/×2 ?Payment In 77 ?2 invoices #13، #12\$10\.00—$/);
    expect(page.rows()).toHaveLength(2);
    expect(page.rows()[1]).toContain('Payment In #101 Reversed');
    await page.press('2 invoices');
    expect(page.rows()[1]).toContain('↳ Invoice #13 Payment In #1031100 — Cash Cash received');

    // The button 2 asks for page=1, as the server counts pages from 0.
    await page.press('2');
    await answer(journal(`page=1&size=25&${thisYear}`), pageOf([entry(1)], 2));
    await page.fill('From', '2026-12-01');
    const days = 'from=2026-12-01&to=2026-12-19';
    // Under the new days only one page is left, so page 1 comes back empty and the journal must
    // ask for page 0 by itself.
    await answer(journal(`page=1&size=25&${days}`), pageOf([], 1));
    await answer(journal(`page=0&size=25&${days}`), pageOf([entry(2)]));
    expect(page.rows()).toHaveLength(1);
  });

  it('opens the purchase behind an entry, with its total in the base currency', async () => {
    await openJournal([entry(1, { referenceType: 'PURCHASE' })]);
    await page.press('Purchase #101');
    await answer('GET /purchases/101', {
      purchaseDate: '2026-12-18T10:00:00',
      status: 'RECEIVED',
      currencyMode: 'SYP',
      totalAmount: 1_400_000,
      baseAmount: 10_000,
      items: [],
    });
    // The purchase was made in SYP with a total of 1,400,000, but the dialog has to show the base
    // amount of 10,000.
    expect(page.text()).toMatch(/Grand Total\s*\$10,000\.00/);
    await page.press('Close');
    expect(page.text()).toContain('Entries: 1');
  });
});

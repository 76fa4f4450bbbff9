/*
 * Drives the whole payments page against a fake API: each test opens the page, answers the
 * requests it sent and checks rows, requests and bodies. The clock stands at 6 January 2027, which
 * fixes the days in the expected addresses. Requests are matched by their exact text, so the order
 * of query parameters counts. A page must be opened in every test, since the clean-up removes it.
 */
import type { Payment } from '../../../core/records/accounts';
import type { ShareholderTransaction } from '../../../core/records/equity';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { PaymentsComponent } from './payments.component';

/**
 * Pages count from zero, with 25 receipts asked for at a time.
 */
const LIST = 'GET /payments?page=0&size=25';
const SUMMARY = 'GET /payments/summary';
/**
 * With no day chosen, deposits are asked for from 1970 up to the fake today.
 */
const DEPOSITS = 'GET /accounting/shareholders/transactions?from=1970-01-01&to=2027-01-06';

const payment = (id: number, totalAmount: number, more: Partial<Payment> = {}) =>
  ({
    id,
    totalAmount,
    type: 'IN',
    status: 'ACTIVE',
    currencyMode: 'USD',
    paymentDate: '2027-01-05T12:00:00',
    receiptNumber: `R${id}`,
    clientId: 7,
    clientName: 'Rana',
    ...more,
  }) as Payment;

/**
 * Amount and rate agree: 1400 SYP at 100 to the dollar is a base amount of 14.
 */
const deposit = {
  id: 4,
  shareholderId: 2,
  type: 'CONTRIBUTION',
  status: 'ACTIVE',
  totalAmount: 1400,
  baseAmount: 14,
  currencyMode: 'SYP',
  currencyRate: 100,
  notes: 'Start',
  transactionDate: '2027-01-02T09:00:00',
} as ShareholderTransaction;

describe('payments page', () => {
  let api: FakeApi;
  let page: OpenScreen<PaymentsComponent>;

  // Months count from zero, so this is January. Time still moves on with the real clock, so that
  // waiting code does not hang.
  beforeEach(() => vi.useFakeTimers({ now: new Date(2027, 0, 6, 12), shouldAdvanceTime: true }));
  afterEach(() => {
    page.remove();
    vi.useRealTimers();
  });

  async function open(user: 'ADMIN' | string[] = 'ADMIN'): Promise<void> {
    api = prepareShop({ user, features: ['multiCurrency'] });
    page = new OpenScreen(PaymentsComponent);
    const partners = [
      { id: 2, name: 'Omar' },
      { id: 3, name: 'Huda' },
    ];
    api.answer('GET /accounting/shareholders', partners);
    // The second record is a withdrawal, which the deposits tab has to leave out.
    api.answer(DEPOSITS, [deposit, { ...deposit, id: 5, type: 'WITHDRAWAL' }]);
    await page.settle();
  }

  async function showPayments(content: Payment[]): Promise<void> {
    await page.press('Payments');
    await answerList(content);
  }

  async function answerList(content: Payment[], name = LIST): Promise<void> {
    api.answer(name, { content, totalElements: 2, totalPages: 1, page: 0, last: true });
    await page.settle();
  }

  // Two records of one receipt through the shared group: 50 for invoice 12 and 30 on account, 80
  // together.
  const tied = payment(1, 50, { paymentGroupId: 'g', saleId: 12 });
  const rest = payment(2, 30, { paymentGroupId: 'g' });

  it('shows one row for a receipt, and on request what it paid', async () => {
    await open();
    // A foreign payment stands between the two, so grouping must not depend on neighbouring
    // records. Three records make two rows.
    await showPayments([tied, payment(3, 5), rest]);
    expect(page.rows()).toHaveLength(2);
    expect(page.rows()[0]).toContain('$80.00 2 invoices');
    await page.press('2 invoices');
    expect(page.rows().slice(1, 3).join()).toMatch(/Invoice #12 ?\$50.00.*On account ?\$30.00/);
  });

  it('searches on Enter, and for both tabs from the same days', async () => {
    await open();
    await showPayments([tied]);
    const before = api.asked.length;
    // Typing alone sends nothing. The trailing space is kept on purpose, as it shows up as %20 in
    // the requests below.
    await page.fill('Search', 'R1 ');
    expect(api.asked).toHaveLength(before);
    page.field('Search').dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
    // A day needs no Enter: it sends the list and the summary again, together with the search
    // already applied.
    await page.fill('From', '2027-01-01');
    expect(api.asked.slice(before)).toEqual([
      'GET /payments?search=R1%20&page=0&size=25',
      `${SUMMARY}?search=R1%20`,
      'GET /payments?from=2027-01-01&search=R1%20&page=0&size=25',
      `${SUMMARY}?from=2027-01-01&search=R1%20`,
    ]);
    await page.press('Business Deposits');
    // Swapping the year turns 1970-01-01 into 2027-01-01, the day that was filled in on the other
    // tab.
    expect(api.asked).toContain(DEPOSITS.replace('1970', '2027'));
  });

  it.each([
    ['that paid an invoice by that record', [rest, tied], [1]],
    [
      'on account record by record',
      [{ ...tied, saleId: null } as unknown as Payment, rest],
      [1, 2],
    ],
  ])('cancels a receipt %s, also what is on another page', async (_, records, cancelled) => {
    await open();
    // Only the record of 30 is on this page; its partner of 50 comes with the client's payments
    // further down.
    await showPayments([rest]);
    await page.press('Cancel this payment — every invoice it paid will reopen');
    await page.press('Cancel Payment');
    expect(page.text()).toContain('A reason is required');
    const reason = page.element().querySelector('textarea')!;
    reason.value = ' Typed twice ';
    await page.press('Cancel Payment');
    // Payment 3 has no group, so it belongs to another receipt and must not be cancelled.
    api.answer('GET /payments/client/7', [...records, payment(3, 5)]);
    // One less, because answering the client's payments has already sent the first cancellation.
    const before = api.asked.length - 1;
    for (const id of cancelled) {
      // Cancellations go one after another: the second is sent only when the first is answered, so
      // each body is checked before its answer. The reason arrives trimmed.
      expect(api.bodies.get(`POST /payments/${id}/cancel`)).toEqual({ reason: 'Typed twice' });
      api.answer(`POST /payments/${id}/cancel`, {});
    }
    await page.settle();
    const asked = cancelled.map((id) => `POST /payments/${id}/cancel`);
    // The list and its summary are read again once, after the last cancellation, not after each.
    expect(api.asked.slice(before)).toEqual([...asked, LIST, SUMMARY]);
    expect(document.querySelector('.dialog')).toBeNull();
  });

  it('adds up the deposits of all partners or of one', async () => {
    await open();
    expect(page.rows()).toHaveLength(1);
    expect(page.rows()[0]).toMatch(/Omar.*SYP 1,400.*\$14/);
    // The select is filled by value: 3 is Huda, who has no deposits here.
    await page.fill('Partner', '3');
    expect(page.text()).toContain('No deposits recorded in this period.');
  });

  it.each([
    ['the note', { Notes: 'Safe' }, { notes: 'Safe', currencyRate: 100 }],
    [
      'the day',
      { 'Deposit Date': '2027-01-01' },
      { transactionDate: '2027-01-01', currencyRate: 140 },
    ],
    ['the partner', { Partner: '3' }, { shareholderId: 3, currencyRate: 100 }],
  ])('corrects %s of a deposit', async (_, fields, change) => {
    await open();
    await page.press('Edit');
    for (const [label, text] of Object.entries(fields)) await page.fill(label, text);
    await page.press('Save Changes');
    const EDIT = 'PUT /accounting/shareholders/2/transactions/4';
    // The whole deposit is sent, not only what changed, with the day cut from its time. A new note
    // or partner keeps the recorded rate of 100, while a new day brings the rate 140. The address
    // keeps partner 2 even when the deposit moves to partner 3.
    expect(api.bodies.get(EDIT)).toEqual({
      amount: 1400,
      currencyMode: 'SYP',
      notes: 'Start',
      shareholderId: 2,
      transactionDate: '2027-01-02',
      ...change,
    });
    api.answer(EDIT, null);
    await page.settle();
    expect(document.querySelector('.dialog')).toBeNull();
    expect(api.asked.at(-2)).toBe(DEPOSITS);
  });

  it('cancels a deposit with a reason and after a question', async () => {
    await open();
    await page.press('Cancel Deposit');
    expect(page.text()).not.toContain('Required');
    // The same label serves three steps: the first press opens the dialog, this one asks for the
    // missing reason, and later ones lead to the question and then send.
    await page.press('Cancel Deposit');
    expect(page.text()).toContain('Required');
    await page.fill('Reason', ' Wrong shop ');
    expect(page.text()).not.toContain('Required');
    await page.press('Cancel Deposit');
    expect(page.text()).toContain('Omar');
    await page.press('Cancel Deposit');
    const CANCEL = 'POST /accounting/shareholders/2/transactions/4/cancel';
    expect(api.bodies.get(CANCEL)).toEqual({ reason: 'Wrong shop' });
    api.refuse(CANCEL, { error: { message: 'The drawer is short' } });
    await page.settle();
    expect(page.text()).toContain('The drawer is short');
    // After a refusal the dialog keeps the reason as typed, spaces included, although it was sent
    // trimmed.
    expect(page.field('Reason').value).toBe(' Wrong shop ');
  });

  it('lets only administrators change deposits', async () => {
    await open(['PAGE_PAYMENTS']);
    // Looking up a button that is not there throws, which is how its absence is checked.
    expect(() => page.button('Edit')).toThrow('No button');
    expect(() => page.button('Contribute Capital')).toThrow('No button');
  });
});

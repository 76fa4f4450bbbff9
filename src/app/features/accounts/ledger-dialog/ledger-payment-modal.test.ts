/*
 * Tests the account dialog through the page as a user sees it, against a fake server and a fake
 * clock. openLedger builds the dialog and answers its first requests; after that a test presses
 * buttons by their names, types amounts and answers or refuses requests one by one. A request has
 * to have been asked before it is answered, so the order of the replies in a test is also the
 * order in which the dialog must ask. Money in the records is in dollars, and rates are pounds per
 * dollar.
 */
import { TestBed } from '@angular/core/testing';

import type { FeatureName } from '../../../core/config/client-config';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { Account, Payment } from '../../../core/records/accounts';
import type { Sale } from '../../../core/records/sales';
import { FakeApi } from '../../../core/testing/fake-api';
import { atScannerPace } from '../../../core/testing/scanner-keys';
import { provideShop } from '../../../shell/testing/shop';
import { AccountLedgerComponent } from './account-ledger.component';
import { LateBookings } from './late-bookings';
import type { AccountKind, LinkedInvoice } from './ledger-money';

/**
 * The name under which the fake server knows the request, so it must match the real one down to
 * the order of the parameters. The dialog asks for unpaid and partly paid sales separately. Client
 * 7 is the party that OpenLedger makes.
 */
const SALES = (status: string) =>
  `GET /sales?page=0&size=50&sortBy=date&sortOrder=desc&clientId=7&paymentStatus=${status}`;

interface Opening {
  /**
   * Without a kind the account is a client's.
   */
  kind?: AccountKind;
  /**
   * Laid over a party with id 7, named Rana, that has a balance of 0.
   */
  account?: Partial<Account>;
  linkedSale?: LinkedInvoice | null;
  /** Pounds per dollar; null while none is known. */
  rate?: number | null;
  sales?: Partial<Sale>[];
  /** Of all open sales, where the server lists only the newest. */
  total?: number;
  payments?: Partial<Payment>[];
  features?: readonly FeatureName[];
}

/**
 * The id is also the day of the sale, so sale 1 is older than sale 2. The tests on which invoice
 * is paid first rest on that.
 */
const sale = (id: number, baseAmount: number, more: Partial<Sale> = {}): Partial<Sale> => ({
  id,
  baseAmount,
  paidAmount: 0,
  status: 'ACTIVE',
  type: 'SALE',
  saleDate: `2027-01-0${id}T10:00:00`,
  ...more,
});

/** The account dialog as somebody at the till meets it. */
class OpenLedger {
  readonly api = new FakeApi();
  readonly closed = vi.fn();
  private readonly fixture;

  constructor({ kind = 'CLIENT', account, linkedSale = null, rate = 150, features }: Opening) {
    // The providers have to be in place before the first inject, which fixes the test module.
    TestBed.configureTestingModule({
      providers: [...provideShop({ features }), this.api.provider],
    });
    // Stored before the currency service is first asked for, so the service finds the rate when it
    // starts. With null nothing is stored.
    if (rate) localStorage.setItem('currency_rate', String(rate));
    // The tests find buttons and sentences by their English wording.
    TestBed.inject(TranslationService).setLanguage('en');
    this.fixture = TestBed.createComponent(AccountLedgerComponent);
    const party = { id: 7, name: 'Rana', balance: 0, ...account };
    // The inputs are set before the first settle, so the dialog starts with its account and
    // invoice already there.
    for (const [name, value] of Object.entries({ kind, account: party, linkedSale })) {
      this.fixture.componentRef.setInput(name, value);
    }
    this.fixture.componentInstance.closed.subscribe(this.closed);
  }

  text(): string {
    // Runs of whitespace become one blank, so a pattern can reach across elements and line breaks.
    // Without a dialog the text is empty, and a check with not.toContain would then pass.
    return document.querySelector('.dialog')?.textContent?.replace(/\s+/g, ' ') ?? '';
  }

  button(name: string): HTMLButtonElement {
    // Searches the whole document, so buttons of a second dialog that lies over the first are
    // found too.
    const buttons = [...document.querySelectorAll<HTMLButtonElement>('.dialog button')];
    const found = buttons
      .reverse()
      .find(({ textContent, title }) => textContent.trim().startsWith(name) || title === name);
    // The text of the dialog in the error shows which view was open when the button was missing.
    if (!found) throw new Error(`No button "${name}" in: ${this.text()}`);
    return found;
  }

  async press(name: string): Promise<void> {
    this.button(name).click();
    await this.settle();
  }

  amount(): HTMLInputElement {
    // Exists only while a view with an amount is shown. Elsewhere it is null despite the
    // exclamation mark, and its use throws.
    return document.querySelector<HTMLInputElement>('#ledger-amount')!;
  }

  async type(amount: number): Promise<void> {
    this.amount().value = String(amount);
    // Setting the value from code raises no event, so the input event is sent by hand. It bubbles
    // as a real one does.
    this.amount().dispatchEvent(new Event('input', { bubbles: true }));
    await this.settle();
  }

  /** A booking shows that it is busy for a moment, however quick the server is. */
  async reply(name: string, reply: unknown): Promise<void> {
    this.api.answer(name, reply);
    // The time has to outlast that moment, or the checks that follow would still meet the busy
    // dialog.
    await vi.advanceTimersByTimeAsync(600);
    await this.settle();
  }

  async refuse(name: string, failure: object): Promise<void> {
    // The failure stands for one of two cases in these tests: status 0 is an answer that got lost,
    // and an error with a message is a refusal that the server explains.
    this.api.refuse(name, failure);
    await vi.advanceTimersByTimeAsync(600);
    await this.settle();
  }

  async settle(): Promise<void> {
    // Under the fake clock nothing runs by itself: short timers need this push before the page can
    // become stable.
    await vi.advanceTimersByTimeAsync(20);
    await this.fixture.whenStable();
  }

  remove(): void {
    this.fixture.destroy();
  }
}

async function openLedger(opening: Opening = {}): Promise<OpenLedger> {
  const ledger = new OpenLedger(opening);
  // Lets the dialog start and send its requests, since they cannot be answered before they are
  // asked.
  await ledger.settle();
  // Unless a test says otherwise, the server lists as many sales as it counts. A larger total
  // stands for a list that was cut.
  const { sales = [], total = sales.length, payments = [], kind = 'CLIENT' } = opening;
  // Only a client's requests are answered here. A test that opens a supplier's account has to
  // answer its own.
  if (kind === 'CLIENT') {
    ledger.api.answer(SALES('UNPAID'), { content: sales, totalElements: total });
    ledger.api.answer(SALES('PARTIAL'), { content: [], totalElements: 0 });
    ledger.api.answer('GET /payments/client/7', payments);
    ledger.api.answer('GET /clients/7/adjustments', []);
  }
  await ledger.settle();
  return ledger;
}

// Noon on 20 January 2027, after the dates of the sales and payments used here, so none of them
// lies in the future.
beforeEach(() => vi.useFakeTimers({ now: new Date(2027, 0, 20, 12) }));
afterEach(() => vi.useRealTimers());

it('receives a payment on the account and foretells where it goes', async () => {
  const ledger = await openLedger({
    account: { balance: 150 },
    sales: [sale(2, 100), sale(1, 50)],
  });
  expect(ledger.text()).toContain('Unpaid Invoices 2');
  await ledger.press('General Payment');
  // 120 pays the 50 of the older #1 first, and the 70 left go to #2, which needs 100. Of the
  // balance of 150, 30 stay open.
  await ledger.type(120);
  expect(ledger.text()).toMatch(
    /#1 Fully paid \$50.00.*#2 Partial \$70.00.*after this payment:\s*\$30/,
  );

  await ledger.press('Record Payment');
  // In dollars the rate sent is 1, although the shop's rate is 150.
  expect(ledger.api.bodies.get('POST /payments')).toMatchObject({
    totalAmount: 120,
    currencyMode: 'USD',
    currencyRate: 1,
    type: 'IN',
    clientId: 7,
  });
  await ledger.reply('POST /payments', { id: 1, balanceAfter: 30, baseAmount: 120 });
  expect(ledger.text()).toContain('$30.00');
  expect(ledger.text()).toContain('General Payment');
  await ledger.press('Close');
  // The flag tells the page that its lists are out of date.
  expect(ledger.closed).toHaveBeenCalledWith({ paymentRecorded: true });
});

it('pays other invoices with what one does not need, and warns only of a credit', async () => {
  const linkedSale = { ...sale(2, 100), id: 2, totalAmount: 100, paidAmount: 0, remaining: 100 };
  const ledger = await openLedger({
    account: { balance: 150 },
    sales: [sale(2, 100), sale(1, 50)],
    linkedSale: { ...linkedSale, currencyMode: 'USD', currencyRate: 1 },
  });
  // The dialog opens with the 100 that #2 needs. The plan then has that one row, which the user
  // knows already, so no preview is shown.
  expect(ledger.text()).not.toContain('will settle');
  await ledger.press('Pay full balance');
  // With 150 the invoice in hand still comes first, although #1 is older, and the 50 it has too
  // much go to #1.
  expect(ledger.text()).toMatch(/#2 Fully paid \$100.00.*#1 Fully paid \$50.00/);
  expect(ledger.text()).not.toContain('will create a credit');
  // 10 more than the whole balance, so now there is a credit to warn of.
  await ledger.type(160);
  expect(ledger.text()).toContain('will create a credit');
});

it('names no invoices while it does not know the oldest', async () => {
  // One sale is listed out of 51, so older ones may be missing, and naming #1 as the next to be
  // paid would be a guess. The balance needs no list: 900 less 70 is 830.
  const ledger = await openLedger({ account: { balance: 900 }, sales: [sale(1, 50)], total: 51 });
  await ledger.press('General Payment');
  await ledger.type(70);
  expect(ledger.text()).not.toContain('Fully paid');
  expect(ledger.text()).toMatch(/after this payment:\s*\$830/);
});

describe('an invoice in pounds', () => {
  // 2 dollars at 150 are 300 pounds. At the later rate of 160 those 300 pounds are worth 1.875
  // dollars, so 0.125 stays open though the customer has paid in full. The tests below turn on
  // that difference.
  const invoice: LinkedInvoice = {
    id: 41,
    totalAmount: 2,
    paidAmount: 0,
    remaining: 2,
    currencyMode: 'SYP',
    currencyRate: 150,
  };

  it('is paid to the pound, and the rate’s difference is settled with it', async () => {
    const ledger = await openLedger({ account: { balance: 2 }, linkedSale: invoice, rate: 160 });
    const currency = TestBed.inject(CurrencyService);
    // The field holds the 300 pounds of the invoice's own rate, not the 320 that 2 dollars would
    // make at 160.
    expect([ledger.amount().value, currency.getModeValue()]).toEqual(['300', 'SYP']);
    expect(ledger.text()).toContain('exchange-rate difference');

    await ledger.press('Record Payment');
    await ledger.reply('POST /payments', { id: 1, balanceAfter: 0.125, baseAmount: 1.875 });
    // The invoice is read again before anything is settled: 2 less 1.875 leaves the 0.125 that was
    // expected.
    await ledger.reply('GET /sales/41', sale(41, 2, { paidAmount: 1.875 }));
    expect(ledger.api.bodies.get('POST /clients/7/adjustments')).toMatchObject({
      saleId: 41,
      type: 'FX_DIFFERENCE',
    });
    await ledger.reply('POST /clients/7/adjustments', { id: 2, amount: 0.125, balanceAfter: 0 });
    expect(ledger.text()).toContain('Payment recorded successfully.');

    // Removing the dialog gives the application back the currency it had before, which is global
    // state.
    ledger.remove();
    expect(currency.getModeValue()).toBe('USD');
  });

  it('is paid to the pound, and nothing is left to settle where the store has booked it', async () => {
    const ledger = await openLedger({ account: { balance: 2 }, linkedSale: invoice, rate: 160 });
    await ledger.press('Record Payment');
    // The balance falls by 2 and not by 1.875, so the difference is already in it. A second
    // adjustment would turn it into a credit.
    await ledger.reply('POST /payments', { id: 1, balanceAfter: 0, baseAmount: 1.875 });
    expect(ledger.api.asked).not.toContain('GET /sales/41');
    expect(ledger.text()).toContain('Payment recorded successfully.');
    expect(ledger.text()).toMatch(/Remainder:?\s*SYP 0/);
  });

  it('settles a difference once, also when the answer to that is lost', async () => {
    const ledger = await openLedger({ account: { balance: 2 }, linkedSale: invoice, rate: 160 });
    await ledger.press('Record Payment');
    await ledger.reply('POST /payments', { id: 1, balanceAfter: 0.125, baseAmount: 1.875 });
    await ledger.reply('GET /sales/41', sale(41, 2, { paidAmount: 1.875 }));
    // The adjustment may have been booked although no answer came, so trying again must not book
    // it twice.
    await ledger.refuse('POST /clients/7/adjustments', { status: 0 });
    await ledger.press('Back');
    await ledger.press('Write Off as Currency Adjustment');
    await ledger.reply('GET /sales/41', sale(41, 2, { paidAmount: 1.875 }));
    expect(ledger.api.bodies.get('POST /clients/7/adjustments')).toMatchObject({ saleId: 41 });
    // Both attempts carry the same key, by which they can be known as one entry. The first need
    // only be a string; the second must equal it.
    const [first, second] = ledger.api.keys.get('POST /clients/7/adjustments')!;
    expect([first, second]).toEqual([expect.any(String), first]);
  });

  it('is closed with the whole balance', async () => {
    const ledger = await openLedger({ account: { balance: 2 }, linkedSale: invoice, rate: 160 });
    // The write-off asks through the browser's own question, which has to be answered here for the
    // request to be sent.
    vi.spyOn(window, 'confirm').mockReturnValue(true);
    await ledger.press('Back');
    await ledger.press('Write Off as Currency Adjustment');
    // No payment goes before it: the adjustment takes the whole 2 dollars, and nothing remains.
    await ledger.reply('POST /clients/7/adjustments', { id: 2, amount: 2, balanceAfter: 0 });
    expect(ledger.text()).toMatch(/Remainder:?\s*SYP 0/);
  });

  it('stays open where others have opened more of it meanwhile', async () => {
    const ledger = await openLedger({ account: { balance: 2 }, linkedSale: invoice, rate: 160 });
    await ledger.press('Record Payment');
    // 2 less 1.875 would be 0.125, but the server says 1.125: another dollar of debt has come in.
    await ledger.reply('POST /payments', { id: 1, balanceAfter: 1.125, baseAmount: 1.875 });
    // The invoice now stands at 3, so 1.125 is open on it. That is more than the rates explain,
    // and it has to stay owed.
    await ledger.reply('GET /sales/41', sale(41, 3, { paidAmount: 1.875 }));
    expect(ledger.api.asked).not.toContain('POST /clients/7/adjustments');
  });

  it('is paid at the rate that the dialog was opened with', async () => {
    const ledger = await openLedger({ account: { balance: 2 }, linkedSale: invoice, rate: 160 });
    const currency = TestBed.inject(CurrencyService);
    // Not awaited, because it cannot finish before the reply below is given.
    void currency.refreshSharedRate();
    await ledger.reply('GET /exchange-rate-settings', { rate: 170, source: 'SETTING' });
    // The new rate has arrived but waits until the dialog is gone. Otherwise the amount in the
    // field and the rate sent with it could part.
    expect(currency.getRateValue()).toBe(160);
    ledger.remove();
    expect(currency.getRateValue()).toBe(170);
  });

  it('is paid in dollars while no rate is known', async () => {
    const ledger = await openLedger({ account: { balance: 2 }, linkedSale: invoice, rate: null });
    // Without a rate pounds cannot be worked out, so the dialog falls back to 2 dollars though the
    // invoice is in pounds, and the button for pounds is disabled.
    expect(ledger.amount().value).toBe('2');
    expect(ledger.button('SYP').disabled).toBe(true);
  });
});

describe('an account in pounds that is paid in full', () => {
  // The debt is 300 pounds, kept as 2 dollars. Paid at 160 it brings in 1.875 dollars, so about
  // 0.125 is left over.
  const account: Partial<Account> = {
    balance: 2,
    nativeBalanceAmount: 300,
    nativeBalanceCurrency: 'SYP',
    preferredCurrency: 'SYP',
  };
  // Pays the 300 pounds and lets the caller decide what balance the server reports afterwards.
  const payAll = async (balanceAfter: number) => {
    const ledger = await openLedger({ account, rate: 160 });
    await ledger.press('General Payment');
    await ledger.press('Full balance');
    await ledger.press('Record Payment');
    await ledger.reply('POST /payments', { id: 1, balanceAfter, baseAmount: 1.875 });
    return ledger;
  };

  it('loses what the rates have left, and a failure of that leaves the payment standing', async () => {
    // 0.125 rounded to cents. It is close enough to what was foretold to be written off without
    // asking.
    const ledger = await payAll(0.13);
    const { bodies } = ledger.api;
    expect(bodies.get('POST /clients/7/adjustments')).toMatchObject({
      amount: 0.13,
      direction: 'CREDIT',
      type: 'FX_DIFFERENCE',
    });
    await ledger.refuse('POST /clients/7/adjustments', { error: { message: 'The day is closed' } });
    // Both messages are shown: the payment is booked and must not look as if it had failed along
    // with the adjustment.
    expect(ledger.text()).toContain('Payment recorded successfully. The day is closed');
  });

  it('keeps a debt that was made on another till meanwhile', async () => {
    // 7 dollars more than the rates explain, so nothing is written off and the dialog goes back to
    // the menu.
    const ledger = await payAll(7.13);
    expect(ledger.api.asked).not.toContain('POST /clients/7/adjustments');
    expect(ledger.text()).toContain('General Payment');
  });
});

it('keeps what was typed when the payment is refused', async () => {
  const ledger = await openLedger({ account: { balance: 50 } });
  await ledger.press('General Payment');
  await ledger.type(20);
  await ledger.press('Record Payment');
  await ledger.refuse('POST /payments', { error: { message: 'Not today' } });
  expect(ledger.text()).toContain('Not today');
  // The form is emptied on success alone, so the user can try again without typing anew.
  expect(ledger.amount().value).toBe('20');
  await ledger.press('Close');
  // A refused payment has changed nothing, so the lists need no reload.
  expect(ledger.closed).toHaveBeenCalledWith({ paymentRecorded: false });
});

it('tells the pages of a payment that is answered after the dialog was closed', async () => {
  const ledger = await openLedger({ account: { balance: 50 } });
  await ledger.press('General Payment');
  await ledger.type(20);
  await ledger.press('Record Payment');
  const told = vi.fn();
  TestBed.inject(LateBookings).booked$.subscribe(told);
  // Removed while the payment is still under way. The request must outlive the dialog, since the
  // money may have been booked.
  ledger.remove();
  expect(told).not.toHaveBeenCalled();
  ledger.api.answer('POST /payments', { id: 1, balanceAfter: 30, baseAmount: 20 });
  await vi.advanceTimersByTimeAsync(600);
  // Told after the answer and not at the removal, when the new balance was not known yet.
  expect(told).toHaveBeenCalledOnce();
});

it('takes no payment without an open shift', async () => {
  // The feature is switched on and no shift is open. Without the feature the same payment would be
  // allowed.
  const ledger = await openLedger({ account: { balance: 50 }, features: ['shifts'] });
  await ledger.press('General Payment');
  await ledger.type(20);
  expect(ledger.text()).toContain('You must open a shift before proceeding.');
  expect(ledger.button('Record Payment').disabled).toBe(true);
});

describe('clearing an account', () => {
  // Total and base amount are equal because the payment is in dollars.
  const payment = (id: number, baseAmount: number): Partial<Payment> => ({
    id,
    receiptNumber: `R${id}`,
    baseAmount,
    totalAmount: baseAmount,
    currencyMode: 'USD',
    status: 'ACTIVE',
    type: 'IN',
    paymentDate: '2027-01-05T10:00:00',
  });
  const adjustments = 'POST /clients/7/adjustments';

  it('pays out the credit and no more', async () => {
    // Of the credit of 40, cancelling R1 gives back 25. R2 with 30 would go beyond it, so it stays
    // and the other 15 are paid out in cash.
    const payments = [payment(1, 25), payment(2, 30)];
    const ledger = await openLedger({ account: { balance: -40 }, payments });
    await ledger.press('Erase Balance');
    await ledger.press('Refund it');
    expect(ledger.text()).toMatch(/will be cancelled:\s*R1\s*\$25/);
    expect(ledger.text()).not.toContain('R2');

    await ledger.press('Refund & Erase');
    // The balance and the payments are read afresh before the first cancellation, as they may have
    // changed since the dialog was opened.
    await ledger.reply('GET /clients/7', { balance: -40 });
    await ledger.reply('GET /payments/client/7', payments);
    await ledger.reply('POST /payments/1/cancel', { ...payment(1, 25), balanceAfter: -15 });
    // Read once more after the cancellation, so the refund is the 15 that are really left.
    await ledger.reply('GET /clients/7', { balance: -15 });
    expect(ledger.api.bodies.get(adjustments)).toMatchObject({
      amount: 15,
      direction: 'DEBIT',
      cashRefund: true,
    });
    await ledger.reply(adjustments, { id: 3, amount: 15, balanceAfter: 0 });
    expect(ledger.text()).toContain('Balance erased');
    expect(ledger.api.asked).not.toContain('POST /payments/2/cancel');
  });

  it('goes on where a failed run stopped', async () => {
    const ledger = await openLedger({
      account: { balance: 90 },
      sales: [sale(2, 60), sale(1, 30)],
    });
    // The first press opens the view from the menu and the second one starts the erasing.
    await ledger.press('Erase Balance');
    await ledger.press('Erase Balance');
    // #2 is written off with 60, then #1 is refused. The next run must begin with #1 and not book
    // #2 again.
    await ledger.reply(adjustments, { id: 1, amount: 60, balanceAfter: 30 });
    await ledger.refuse(adjustments, { error: { message: 'The day is closed' } });
    expect(ledger.text()).toContain('The day is closed');
    expect(ledger.text()).not.toContain('#2');

    await ledger.press('Erase Balance');
    expect(ledger.api.bodies.get(adjustments)).toMatchObject({ saleId: 1 });
    await ledger.press('Cancel');
    await ledger.press('Close');
    // True although the run failed, because the 60 of #2 have been booked.
    expect(ledger.closed).toHaveBeenCalledWith({ paymentRecorded: true });
  });

  it('writes an invoice off once though the answer got lost', async () => {
    const ledger = await openLedger({ account: { balance: 30 }, sales: [sale(1, 30)] });
    await ledger.press('Erase Balance');
    await ledger.press('Erase Balance');
    // It is not known whether the write-off was booked, so the repeat has to use the key of the
    // first attempt.
    await ledger.refuse(adjustments, { status: 0 });
    await ledger.press('Erase Balance');
    await ledger.reply('POST settle', { recorded: true });
    const [first, again] = ledger.api.keys.get(adjustments)!;
    expect([first, again]).toEqual([expect.any(String), first]);
  });

  it('writes off the invoices that the list has no room for, too', async () => {
    const ledger = await openLedger({ account: { balance: 90 }, sales: [sale(2, 60)], total: 51 });
    await ledger.press('Erase Balance');
    await ledger.press('Erase Balance');
    await ledger.reply(adjustments, { id: 1, amount: 60, balanceAfter: 30 });
    // Once #2 is gone, the lists are asked for again and bring up #1, which had no place in the
    // first one. 60 and 30 make up the balance of 90.
    ledger.api.answer(SALES('UNPAID'), { content: [sale(1, 30)], totalElements: 1 });
    await ledger.reply(SALES('PARTIAL'), { content: [], totalElements: 0 });
    expect(ledger.api.bodies.get(adjustments)).toMatchObject({ saleId: 1 });
    await ledger.reply(adjustments, { id: 2, amount: 30, balanceAfter: 0 });
    // The balance is read at the end, and the account counts as erased when the server says 0.
    await ledger.reply('GET /clients/7', { balance: 0 });
    expect(ledger.text()).toContain('Balance erased');
  });

  it('books nothing because a receipt was scanned into the notes', async () => {
    const ledger = await openLedger({ account: { balance: 100 } });
    await ledger.press('General Payment');
    await ledger.type(25);
    const notes = document.querySelector<HTMLInputElement>('input[maxlength]')!;
    const scanned = atScannerPace();
    // A scanner types like a keyboard and ends with Enter. The wrapper gives the keys a scanner's
    // pace, and the code is the key itself unless another is passed.
    const press = (field: HTMLInputElement, key: string, code = key) =>
      field.dispatchEvent(
        scanned(new KeyboardEvent('keydown', { key, code, bubbles: true, cancelable: true })),
      );
    for (const digit of '1042') {
      press(notes, digit, `Digit${digit}`);
      // A made-up keydown does not write into the field, so the digit is added by hand.
      notes.value += digit;
      notes.dispatchEvent(new Event('input', { bubbles: true }));
    }
    press(notes, 'Enter');
    expect(ledger.api.asked).not.toContain('POST /payments');
    // The counter-check: the payment was ready to be recorded, so the Enter in the notes was
    // really held back.
    press(ledger.amount(), 'Enter');
    expect(ledger.api.asked).toContain('POST /payments');
  });

  it('takes back a receipt as a whole, once it pays no invoice', async () => {
    const receipt = { receiptNumber: 'R1', paymentGroupId: 'g' };
    // Two payments under one receipt and one group. The second pays sale 41, and that blocks the
    // cancelling of the whole receipt.
    const payments = [
      { ...payment(1, 25), ...receipt },
      { ...payment(2, 30), ...receipt, saleId: 41 },
    ];
    const ledger = await openLedger({ account: { balance: 10 }, payments });
    await ledger.press('History');
    expect(ledger.button('Linked to a sale/purchase — unlink it there first').disabled).toBe(true);

    vi.spyOn(window, 'confirm').mockReturnValue(true);
    await ledger.press('2 invoices');
    await ledger.press('Unlink from this sale/purchase');
    // Without its sale the second payment no longer blocks the receipt.
    await ledger.reply('POST /payments/2/unlink', { ...payments[1], saleId: null });
    await ledger.press('Cancel Payment');
    document.querySelector('textarea')!.value = ' twice ';
    // The button of the question that lies over the dialog, not the one that opened it.
    document.querySelector<HTMLButtonElement>('.dialog--ask .btn--danger-solid')!.click();
    // The cancellations go out one after the other, so the second is asked after the first has
    // been answered.
    for (const id of [1, 2]) {
      await ledger.reply(`POST /payments/${id}/cancel`, {
        ...payments[id - 1],
        saleId: null,
        status: 'CANCELLED',
      });
    }
    // The blanks around the reason are cut off, and the second payment gets the same reason as the
    // whole receipt.
    expect(ledger.api.bodies.get('POST /payments/2/cancel')).toEqual({ reason: 'twice' });
    expect(ledger.text()).toContain('Cancelled');
  });
});

/*
 * Runs the pages of clients and of suppliers through the same cases against a fake server. Opening
 * a page sends its requests, which wait until a test answers or refuses them, so a test decides
 * what has arrived at each point. The list is answered before each shared case, while the totals
 * stay open unless a case answers them. Several cases note how many requests were sent before an
 * action and then compare what was added. The last test stands outside the shared set and opens
 * and removes its own page.
 */
import { TestBed } from '@angular/core/testing';

import { NotificationService } from '../../../core/notifications/notification.service';
import type { Account } from '../../../core/records/accounts';
import type { FakeApi } from '../../../core/testing/fake-api';
import { QuickActionsService } from '../../quick-actions/quick-actions.service';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { ClientsComponent } from './clients.component';
import { SuppliersComponent } from './suppliers.component';

/**
 * Builds an account with everything optional left empty; more overrides single fields.
 */
const account = (id: number, name: string, balance: number, more: Partial<Account> = {}) => ({
  id,
  name,
  balance,
  phoneNumber: null,
  address: null,
  preferredCurrency: null,
  balanceByCurrency: [],
  nativeBalanceAmount: null,
  nativeBalanceCurrency: null,
  balanceMixed: false,
  unpaidCount: 0,
  createdAt: '2026-03-07T10:00:00',
  ...more,
});
/**
 * At the rate of 140 used below, 14 would come to SYP 1,960.00. "SYP 2,000.00" can therefore come
 * just from the native amount, not from a conversion.
 */
const sami = account(1, 'Sami', 14, { nativeBalanceAmount: 2000, nativeBalanceCurrency: 'SYP' });
const ahmad = account(2, 'أحمد', -40, { phoneNumber: '0944210318' });
/**
 * Not exactly zero, yet small enough that the page has to treat it as settled.
 */
const huda = account(3, 'Huda', 0.004);

/**
 * What the two kinds differ in: the component, the part of the path for totals, and the title of
 * the button that raises a balance.
 */
const pages = {
  clients: { type: ClientsComponent, totals: 'receivables', increase: 'Increase Debit' },
  suppliers: { type: SuppliersComponent, totals: 'payables', increase: 'Increase What We Owe' },
} as const;

describe.each(['clients', 'suppliers'] as const)('list of %s', (kind) => {
  const { type, totals, increase } = pages[kind];
  const one = kind === 'clients' ? 'Client' : 'Supplier';
  const LIST = `GET /${kind}`;
  const TOTALS = `GET /${kind}/${totals}-by-currency`;
  let api: FakeApi;
  let page: OpenScreen<ClientsComponent | SuppliersComponent>;

  // The ledger features have to be on, as load() otherwise requests no totals and the cases that
  // expect TOTALS would fail.
  beforeEach(() => open(['clientLedger', 'supplierLedger', 'accountStatement', 'multiCurrency']));
  afterEach(() => page.remove());

  async function open(features: NonNullable<Parameters<typeof prepareShop>[0]>['features']) {
    api = prepareShop({ features });
    page = new OpenScreen<ClientsComponent | SuppliersComponent>(type);
    await answerList();
  }

  async function answerList(): Promise<void> {
    api.answer(LIST, [sami, ahmad, huda]);
    await page.settle();
  }

  // Reduces each drawn row to the known name in it, so that order and filtering can be compared as
  // a plain list.
  const names = () => page.rows().map((row) => /Sami|أحمد|Huda/.exec(row)?.[0]);

  it('finds by name however it is written, and sorts the largest debts first', async () => {
    expect(names()).toEqual(['أحمد', 'Huda', 'Sami']);
    // Typed without the hamza and with a trailing space, and still found.
    await page.fill('Search', 'احمد ');
    expect(names()).toEqual(['أحمد']);
    // Digits from the middle of 0944210318.
    await page.fill('Search', '2103');
    expect(names()).toEqual(['أحمد']);
    await page.press('Clear Filters');
    const order = page.field('Sort By');
    // The value is set directly, which fires no events by itself, so they are dispatched by hand.
    order.value = 'balance';
    order.dispatchEvent(new Event('change', { bubbles: true }));
    order.dispatchEvent(new Event('input', { bubbles: true }));
    await page.settle();
    // Descending by balance: 14, 0.004, -40.
    expect(names()).toEqual(['Sami', 'Huda', 'أحمد']);
  });

  it('shows who owes what, as it was promised', async () => {
    // The net is 14 - 40 = -26, and the line shows it with both parts in brackets.
    api.answer(TOTALS, { net: -26, totalDebt: 14, totalCredit: 40, currency: 'USD' });
    await page.settle();
    expect(page.text()).toContain('-$26.00($14.00 / $40.00)');
    // By name ascending, the order is أحمد with -40, Huda with 0.004 and Sami with 14.
    const [credit, settled, debt] = page.rows();
    expect(debt).toContain('SYP 2,000.00');
    expect(settled).toContain('✓');
    expect(credit).toContain('-$40.00');
    // Two of three: the account at -40 is in credit, so its button is marked as gone.
    const offered = document.querySelectorAll(`[title="${increase}"]:not(.is-gone)`);
    expect(offered).toHaveLength(2);
  });

  it('adds an account with what it begins with, and says what is wrong with it', async () => {
    await page.press(`Add ${one}`);
    await page.fill(`${one} Name`, 'R');
    // One letter is below the minimum of two.
    expect(page.button('Create').disabled).toBe(true);
    await page.fill(`${one} Name`, 'Rana');
    await page.fill('Phone Number', ' 123456 ');
    expect(page.button('Create').disabled).toBe(true);
    await page.fill('Phone Number', ' 0944210318 ');
    await page.fill('Opening Balance', '1400');
    page.button('Create').focus();
    const pounds = [...page.element().querySelectorAll('button')].filter(
      ({ textContent }) => textContent.trim() === 'SYP',
    );
    // Several buttons may read SYP. The last one sets the opening balance, as
    // openingBalanceCurrency in the body below confirms.
    pounds.at(-1)!.click();
    await page.settle();
    await page.press('Create');
    const CREATE = `POST /${kind}`;
    // The phone number was typed with spaces around it and is sent without them. The rate of 140
    // goes along because the balance was entered in SYP.
    expect(api.bodies.get(CREATE)).toMatchObject({
      name: 'Rana',
      phoneNumber: '0944210318',
      openingBalance: 1400,
      openingBalanceCurrency: 'SYP',
      openingBalanceRate: 140,
    });
    // The form answers this refusal with its own sentence, which names the kind of account.
    api.refuse(CREATE, { status: 409, error: { message: 'this phone number already exists' } });
    await page.settle();
    expect(page.text()).toContain(`A ${one.toLowerCase()} with this phone number already exists`);
    await page.press('Create');
    // Counted after the second press, so the POST itself and the reload that followed the refusal
    // are left out.
    const before = api.asked.length;
    api.answer(CREATE, { ...sami, id: 9 });
    await page.settle();
    expect(api.asked.slice(before)).toEqual([LIST, TOTALS]);
    expect(document.querySelector('.dialog')).toBeNull();
  });

  it('deletes nobody with a balance, and keeps the question when the server refuses', async () => {
    await page.press('Delete'); // the last row
    expect(page.text()).toContain('SYP 2,000.00');
    // Sami still has a balance, so the question opens but cannot be confirmed.
    expect(page.button('Delete').disabled).toBe(true);
    await page.press('Cancel');
    await page.fill('Search', 'huda');
    // The first press opens the question for Huda, the second confirms it.
    await page.press('Delete');
    await page.press('Delete');
    api.refuse(`DELETE /${kind}/3`, { error: { message: 'Still in use' } });
    await page.settle();
    expect(page.text()).toContain('Still in use');
  });

  it('raises a balance after a question, in the currency of the account', async () => {
    await page.press(increase); // the last row
    await page.press('SYP');
    await page.fill('Amount', '700');
    // The native 2000 plus 700, not a sum in the base currency.
    expect(page.text()).toContain('Balance will become: SYP 2,700.00');
    // The first press asks for confirmation, the second gives it and sends the request.
    await page.press(increase);
    await page.press(increase);
    const POST = `POST /${kind}/1/adjustments`;
    // Raising a balance is a debit for a client and a credit for a supplier, under the same memo
    // type.
    expect(api.bodies.get(POST)).toMatchObject({
      amount: 700,
      type: 'DEBIT_MEMO',
      direction: kind === 'clients' ? 'DEBIT' : 'CREDIT',
      currencyMode: 'SYP',
      currencyRate: 140,
    });
    const before = api.asked.length;
    api.answer(POST, {});
    await page.settle();
    expect(api.asked.slice(before)).toEqual([LIST, TOTALS]);
  });

  it('tells why an import failed and looks what has arrived all the same', async () => {
    const chooser = document.querySelector<HTMLInputElement>('input[type="file"]')!;
    // A script cannot simply assign a list of files to the input, so properties of its own take
    // the place of the built-in ones.
    Object.defineProperty(chooser, 'files', { value: [new File([], 'list.xlsx')] });
    Object.defineProperty(chooser, 'value', { writable: true, value: '' });
    chooser.dispatchEvent(new Event('change'));
    await page.settle();
    const before = api.asked.length;
    api.refuse(`POST /${kind}/import-excel`, { error: { message: 'No column "Name"' } });
    await page.settle();
    // A refused import reloads too, since some rows may have been stored before it failed.
    expect(api.asked.slice(before)).toEqual([LIST, TOTALS]);
    // The answered reload must not wipe the message of the import.
    await answerList();
    expect(page.text()).toContain('No column "Name"');
  });

  it('tells when a statement cannot be had', async () => {
    await page.press('Account statement — print preview');
    // Takes the latest request from the log, so the test need not spell out a period that ends
    // today.
    api.refuse(api.asked.at(-1)!);
    await page.settle();
    expect(TestBed.inject(NotificationService).toast()?.message).toContain('Failed to load');
  });

  it('prints what was found, whatever the names hold', async () => {
    // Stands in for the document of the print window and catches the HTML written to it.
    const write = vi.fn();
    vi.spyOn(window, 'open').mockReturnValue({
      document: { write, close: vi.fn() },
      focus: vi.fn(),
      addEventListener: vi.fn(),
      print: vi.fn(),
      close: vi.fn(),
    } as unknown as Window);
    await page.fill('Search', 'sami');
    await page.press('Print');
    const sheet = new DOMParser().parseFromString(write.mock.lastCall![0], 'text/html');
    const rows = [...sheet.querySelectorAll('tbody tr')];
    const cells = [...rows[0]!.children].map(({ textContent }) => textContent.trim());
    // Suppliers have a notes column, which prints "-" when empty; clients have none.
    const notes = kind === 'suppliers' ? ['-'] : [];
    expect(rows).toHaveLength(1);
    // The balance comes last and in the native currency, and the date is printed with the month
    // first.
    expect(cells).toEqual(['1', 'Sami', '-', '-', ...notes, '3/7/2026', 'SYP 2,000.00']);
  });
});

it('opens the form for a quick action, in place of what was being edited', async () => {
  const api = prepareShop();
  const page = new OpenScreen(ClientsComponent);
  api.answer('GET /clients', [sami]);
  await page.settle();
  await page.press('Edit');
  expect(page.field('Client Name').value).toBe('Sami');
  TestBed.inject(QuickActionsService).request('addClient');
  // Gives work that was put off until after the current task a chance to run before the page
  // settles.
  await new Promise((resolve) => setTimeout(resolve));
  await page.settle();
  expect(page.text()).toContain('Add Client');
  // The account input went from Sami to null, which begins the edit again with blank fields.
  expect(page.field('Client Name').value).toBe('');
  page.remove();
});

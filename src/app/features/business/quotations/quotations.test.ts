/*
 * Drives the whole quotations screen through its rendered page against a fake API. `open` prepares
 * a shop with the feature, creates the screen and answers its first requests; the tests then type,
 * click and scan as a user would. Requests stay pending until a test answers or refuses them, so
 * it can check what was sent before the reply arrives. `api` and `page` are set anew by each test,
 * and the page is removed afterwards.
 */
import { Router } from '@angular/router';
import { TestBed } from '@angular/core/testing';

import { CurrencyService } from '../../../core/money/currency.service';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { QuotationsComponent } from './quotations.component';

/**
 * The request without filters. A status is appended to it, so it also serves as the beginning of
 * the filtered one.
 */
const LIST = 'GET /quotations?page=0&size=20';
const CREATE = 'POST /quotations';

/**
 * The time is close to midnight, so a shift between time zones would show as another day on the
 * paper. The line has no description, which leaves the product name to be shown, and without a
 * validity date "Valid Until" must be missing.
 */
const quotation = {
  id: 7,
  referenceNumber: 'Q-0007',
  clientName: 'Omar',
  status: 'DRAFT',
  totalAmount: 1400,
  currencyMode: 'SYP',
  createdAt: '2025-02-10T23:30:00',
  items: [{ description: '', productName: 'Tea', quantity: 1.5, unitPrice: 4, totalPrice: 6 }],
};

const packaging = { conversionFactor: 1, isDefault: true, retailPrice: 2, priceCurrency: 'USD' };
/**
 * One price in each currency: at a rate of 140, Tea at 2 USD is 280 SYP and Teapot at 700 SYP is 5
 * USD. Repair has neither barcode nor packaging and doesn't match "tea".
 */
const products = [
  { id: 1, name: 'Tea', barcode: '6210001004128', packagings: [packaging] },
  {
    id: 2,
    name: 'Teapot',
    barcode: '6210001004135',
    packagings: [{ ...packaging, retailPrice: 700, priceCurrency: 'SYP' }],
  },
  { id: 3, name: 'Repair', barcode: null, packagings: [] },
];

describe('quotations', () => {
  let api: FakeApi;
  let page: OpenScreen<QuotationsComponent>;

  afterEach(() => page.remove());

  // Options are spread last, so a test can override the features too. The screen asks for its data
  // while it is created, hence the answers come after it.
  async function open(options?: Parameters<typeof prepareShop>[0]): Promise<void> {
    api = prepareShop({ features: ['quotation'], ...options });
    page = new OpenScreen(QuotationsComponent);
    api.answer('GET /clients/search', [{ id: 4, name: 'Layla', phoneNumber: '0944' }]);
    api.answer('GET /products/lookup', products);
    await answerList();
  }

  // `name` says which pending request is answered, needed once a filter has changed it.
  async function answerList(content = [quotation], name = LIST): Promise<void> {
    api.answer(name, { content, totalElements: 1, totalPages: 1, page: 0, last: true });
    await page.settle();
  }

  /** The search field of a line, counted from 0; the client's comes before them. */
  async function search(line: number, text: string): Promise<HTMLInputElement> {
    const field = page.element().querySelectorAll<HTMLInputElement>('[role="combobox"]')[line + 1]!;
    field.focus();
    field.value = text;
    // Setting a value from code fires no event, so the screen learns of the text only through this
    // one.
    field.dispatchEvent(new Event('input', { bubbles: true }));
    await page.settle();
    return field;
  }

  // Looks in the whole document, not just in the page element. Name, price and barcode of a row
  // run together, as in "Tea" + "SYP 280.00" + its barcode.
  const found = () =>
    [...document.querySelectorAll('[role="option"]')].map((row) =>
      row.textContent.replace(/\s+/g, ' ').trim(),
    );

  async function choose(name: string): Promise<void> {
    [...document.querySelectorAll<HTMLElement>('[role="option"]')]
      .find((row) => row.textContent.includes(name))!
      .click();
    await page.settle();
  }

  it('is not there for shops that make no offers', async () => {
    api = prepareShop();
    const leave = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
    page = new OpenScreen(QuotationsComponent);
    expect(leave).toHaveBeenCalledWith('/dashboard');
    // Not even the lists for the form are requested.
    expect(api.asked).toEqual([]);
  });

  it('lists by state and client, and takes over a new state in its row', async () => {
    await open();
    expect(page.rows()[0]).toContain('SYP 1,400');
    await page.fill('Search by client name…', '  ');
    await page.press('Sent');
    // The search of two spaces is trimmed to nothing, so its request equals the plain list.
    expect(api.asked.slice(-2)).toEqual([LIST, `${LIST}&status=SENT`]);
    await answerList([quotation], `${LIST}&status=SENT`);
    await page.press('Change Status');
    [...document.querySelectorAll<HTMLElement>('[role="menuitem"]')]
      .find(({ textContent }) => textContent.includes('Accepted'))!
      .click();
    // Checked before the reply: the row takes its new state from the answer, not from the click.
    expect(api.bodies.get('PUT /quotations/7/status')).toEqual({ status: 'ACCEPTED' });
    api.answer('PUT /quotations/7/status', { ...quotation, status: 'ACCEPTED' });
    await page.settle();
    expect(page.rows()[0]).toContain('Accepted');
  });

  it('offers goods at the price that choosing them fills in, each for one line', async () => {
    await open();
    TestBed.inject(CurrencyService).setMode('SYP');
    await page.press('New Quotation');
    await search(0, 'tea');
    expect(found()).toEqual(['TeaSYP 280.006210001004128', 'TeapotSYP 700.006210001004135']);
    await choose('Teapot');
    expect(page.field('Unit Price').value).toBe('700');

    await page.press('Add Item');
    await search(1, 'tea');
    // Teapot is taken by the first line, which leaves only Tea.
    expect(found()).toHaveLength(1);
    await search(1, 'Delivery');
    await page.press('Create Quotation');
    // Compares the whole body, so empty client, date and notes must be absent. Delivery is free
    // text without a typed price and goes out at 0.
    expect(api.bodies.get(CREATE)).toEqual({
      currencyMode: 'SYP',
      currencyRate: 140,
      items: [
        { productId: 2, description: 'Teapot', quantity: 1, unitPrice: 700 },
        { description: 'Delivery', quantity: 1, unitPrice: 0 },
      ],
    });
  });

  // Teapot follows its own price, 700 / 140 = 5. The typed 0.333 is kept with its currency: in
  // pounds it shows 0.333 × 140 = 46.62, and back in dollars the typed amount returns unrounded.
  it('keeps what prices are worth when the currency is switched, there and back', async () => {
    await open();
    const money = TestBed.inject(CurrencyService);
    await page.press('New Quotation');
    await search(0, 'teapot');
    await choose('Teapot');
    await page.press('Add Item');
    await search(1, 'Delivery');
    const prices = () =>
      [...page.element().querySelectorAll<HTMLInputElement>('[aria-label="Unit Price"]')].map(
        ({ value }) => Number(value),
      );
    const delivery = page
      .element()
      .querySelectorAll<HTMLInputElement>('[aria-label="Unit Price"]')[1]!;
    delivery.value = '0.333';
    delivery.dispatchEvent(new Event('input', { bubbles: true }));
    await page.settle();
    expect(prices()).toEqual([5, 0.333]);
    money.setMode('SYP');
    await page.settle();
    expect(prices()).toEqual([700, 46.62]);
    money.setMode('USD');
    await page.settle();
    expect(prices()).toEqual([5, 0.333]);
  });

  it('keeps goods in the other currency out of reach while no rate is known', async () => {
    await open({ rate: null });
    await page.press('New Quotation');
    await search(0, 'teapot');
    await choose('Teapot');
    // Teapot is priced in pounds while the screen is in dollars, so `selectProduct` refuses it:
    // the price stays at 0, and there is no chosen product to clear.
    expect(page.field('Unit Price').value).toBe('0');
    expect(page.element().querySelector('[title="Clear"]')).toBeNull();
  });

  // The default description is a single space, which is trimmed away and leaves the line blank.
  // "Paint" matches no product and counts as free text, so the check gets past the description to
  // quantity and price.
  it.each([
    ['no description', { Quantity: '2' }, 'Each item needs a description'],
    ['no quantity', { Quantity: '' }, 'Quantity must be greater than zero', 'Paint'],
    ['a price below 0', { 'Unit Price': '-1' }, 'Unit price cannot be negative', 'Paint'],
  ])('asks for what is missing: %s', async (_, fields, error, description = ' ') => {
    await open();
    await page.press('New Quotation');
    await search(0, description);
    for (const [label, text] of Object.entries(fields)) await page.fill(label, text);
    await page.press('Create Quotation');
    expect(page.text()).toContain(error);
    expect(api.asked).not.toContain(CREATE);
  });

  it('creates an offer for the chosen client and shows it as the client gets it', async () => {
    await open();
    await page.press('New Quotation');
    const client = page.element().querySelector<HTMLInputElement>('[role="combobox"]')!;
    client.focus();
    await page.settle();
    await choose('Layla');
    // Typing over the name doesn't change the chosen client; moving on to the product field puts
    // "Layla" back.
    client.value = 'Omar';
    client.dispatchEvent(new Event('input', { bubbles: true }));
    await page.settle();
    await search(0, 'Paint');
    expect(client.value).toBe('Layla');
    await page.fill('Unit Price', '9.5');
    await page.press('Create Quotation');
    expect(api.bodies.get(CREATE)).toMatchObject({
      clientId: 4,
      clientName: 'Layla',
      clientPhone: '0944',
    });
    // The answers follow the order of the requests: the creation, the reloaded list, then the
    // offer fetched for the paper.
    api.answer(CREATE, quotation);
    await page.settle();
    await answerList();
    api.answer('GET /quotations/7', quotation);
    await page.settle();
    expect(page.text()).toContain('Price Offer');
    expect(page.text()).toContain('Date: 2025-02-10');
    expect(page.element().querySelector('tbody tr')?.textContent).toMatch(/Tea.*1\.5.*SYP/);
    expect(page.text()).not.toContain('Valid Until');
  });

  it('adds what is scanned, and stays', async () => {
    await open();
    await page.press('New Quotation');
    await page.scan('6210001004128');
    // The first scan fills the blank line, the second finds Tea there and adds one: 2 × $2 =
    // $4.00.
    await page.scan('6210001004128');
    expect(page.field('Quantity').value).toBe('2');
    expect(page.text()).toContain('$4.00');

    await page.press('Add Item');
    const field = await search(1, '6210001004128');
    // Enter on a typed code counts as a scan. Tea is already on the first line, so its quantity
    // rises to 3, and the second field is emptied because it has no product.
    field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
    await page.settle();
    expect(page.field('Quantity').value).toBe('3');
    expect(field.value).toBe('');
  });

  it('deletes after a question that stays when it was refused', async () => {
    await open();
    await page.press('Delete');
    // The first press opens the question, the second confirms it.
    await page.press('Delete');
    api.refuse('DELETE /quotations/7');
    await page.settle();
    expect(page.text()).toContain('Could not save.');
    // Works without asking anew, because the refused question is still open.
    await page.press('Delete');
    api.answer('DELETE /quotations/7', null);
    await page.settle();
    await answerList([]);
    expect(page.text()).toContain('No quotations yet');
  });
});

/*
 * Drives the statement screen against a fake API, from picking an account to printing. Every test
 * starts on an empty screen on 6 January 2027; most then pick Rana, which leaves a statement
 * request open for the test to answer or refuse. Several tests hold an answer back on purpose, to
 * show that outdated ones are ignored.
 */
import { TestBed } from '@angular/core/testing';

import type { Client } from '../../../core/records/accounts';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { AccountStatementComponent } from './account-statement.component';
import { StmtPrint } from './stmt-print';
import { sampleMovement, sampleStatement } from './testing/sample-statement';

const rana = { id: 7, name: 'Rana', balance: 70, preferredCurrency: null } as Client;
/**
 * The last argument carries two parameters at once: its text runs straight on from
 * includeCancelled into fullItems.
 */
const asked = (start: string, end = '2027-01-06', flags = 'false&fullItems=false') =>
  `GET /reports/client-statement/detailed?clientId=7&startDate=${start}&endDate=${end}&includeCancelled=${flags}`;
/**
 * What picking an account asks for, as the screen starts with the period of all time.
 */
const ALL = asked('2000-01-01');

describe('account statement', () => {
  let api: FakeApi;
  let page: OpenScreen<AccountStatementComponent>;

  beforeEach(async () => {
    vi.useFakeTimers({ now: new Date(2027, 0, 6, 12), shouldAdvanceTime: true });
    api = prepareShop({ features: ['accountStatement'] });
    page = new OpenScreen(AccountStatementComponent);
    await page.settle();
  });
  afterEach(() => {
    page.remove();
    vi.useRealTimers();
  });

  // A function, so that the field is looked up anew each time.
  const picker = () => page.field('Select');

  async function pickRana(): Promise<void> {
    picker().focus();
    // Focus alone makes the picker ask for the full list, but only after a short wait on the fake
    // clock.
    await vi.advanceTimersByTimeAsync(10);
    api.answer('GET /clients', [rana]);
    await page.settle();
    document.querySelector<HTMLElement>('[role="option"]')!.click();
    await page.settle();
  }

  it('asks for an account, then shows how the period and today add up', async () => {
    expect(page.text()).toContain('Pick an account to view its statement');
    await pickRana();
    api.answer(ALL, sampleStatement());
    await page.settle();
    // Takes out the invisible marks that isolate text direction, which would break the comparison.
    const text = page.text().replace(/[\u2066-\u2069]/g, '');
    expect(text).toContain('Client · all movements up to 12/31/2026');
    // Both halves lead to the same debt: 30 + 100 − 0 − 60 ± 0 = 70 for the period, and 95 − 25 =
    // 70 for today.
    expect(page.rows()).toEqual(
      [
        'Previous debt $30.00',
        '+Sales this period$100.00',
        '−Returns (net of cash refunded)$0.00',
        '−Paid by him (incl. at the counter)$60.00',
        '±Adjustments and cancellations$0.00',
        'Open invoices$95.00',
        'less payments on account not tied to an invoice$25.00',
      ].map((row) => row.replace('debt $', 'debt$')),
    );
    expect(text).toContain('12.3 days');

    await page.press('Invoices');
    expect(page.text()).toContain('Not counted as paid');
  });

  it('searches once the typing pauses, and shows suppliers after a switch only', async () => {
    await page.fill('Select', 'ra');
    await page.fill('Select', 'ran');
    // The two entries come without a pause, so one request goes out, for the later text.
    await vi.advanceTimersByTimeAsync(220);
    expect(api.asked.filter((request) => request.includes('search'))).toEqual([
      'GET /clients/search?q=ran',
    ]);
    await page.press('Supplier');
    await page.fill('Select', 'ran');
    await vi.advanceTimersByTimeAsync(220);
    // The answer for clients comes after the switch to suppliers and must not fill the list.
    api.answer('GET /clients/search?q=ran', [rana]);
    await page.settle();
    expect(document.querySelector('[role="option"]')).toBeNull();
    expect(api.asked.at(-1)).toBe('GET /suppliers/search?q=ran');
  });

  it('loads a period at once, own days on request, and only the newest counts', async () => {
    await pickRana();
    await page.press('This Month');
    // The first request is answered only after a newer period was chosen, so its name must not
    // appear.
    api.answer(ALL, sampleStatement({ accountName: 'Late' }));
    await page.settle();
    expect(page.text()).not.toContain('Late');
    api.refuse(asked('2027-01-01'));
    await page.settle();
    expect(page.text()).toContain('Failed to load the account statement.');

    const before = api.asked.length;
    // Neither choosing own days nor filling one in sends anything; the button does. The end day is
    // still the one from the period before.
    await page.press('Custom Range');
    await page.fill('Start Date', '2026-12-01');
    expect(api.asked).toHaveLength(before);
    await page.press('Generate Report');
    api.answer(asked('2026-12-01'), sampleStatement());
    await page.settle();
    expect(page.text()).toContain('Rana');
  });

  it('unfolds what was bought until the statement is loaded anew', async () => {
    await pickRana();
    const rice = { name: 'Rice', quantity: 2, unitPrice: 5, lineTotal: 10 };
    const row = sampleMovement({ debit: 10, itemsPreview: [rice], itemCount: 1 });
    api.answer(ALL, sampleStatement({}, [row]));
    await page.settle();
    await page.press('Movements');
    await page.press('Show items');
    expect(page.text()).toContain('Rice');
    page.field('Show cancelled invoices').click();
    await page.settle();
    // The same row comes back, so the folding can only be due to the new statement. "Totals" shows
    // that the movements tab is still open.
    api.answer(
      asked('2000-01-01', '2027-01-06', 'true&fullItems=false'),
      sampleStatement({}, [row]),
    );
    await page.settle();
    expect(page.text()).toContain('Totals');
    expect(page.text()).not.toContain('Rice');
  });

  it('prints with all goods, or with those on the screen when they cannot be had', async () => {
    // Replaces the real printing, so that only its arguments are checked.
    const print = vi.spyOn(TestBed.inject(StmtPrint), 'print').mockResolvedValue(true);
    await pickRana();
    const shown = sampleStatement();
    api.answer(ALL, shown);
    await page.settle();
    await page.press('Print');
    page
      .button('Statement with itemsAdds the items of each invoice underneath it. Uses more pages.')
      .click();
    await page.settle();
    // Printing is blocked while the goods are being fetched.
    expect(page.button('Print').disabled).toBe(true);
    api.refuse(asked('2000-01-01', '2027-01-06', 'false&fullItems=true'));
    await page.settle();
    expect(print).toHaveBeenCalledWith(shown, { allTime: true, showItems: true });
  });
});

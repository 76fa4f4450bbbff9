/*
 * Drives the whole cash book page against a fake server and checks what ends up in its rows, texts
 * and printed summary. A test first answers the settings through open(), since the day's requests
 * follow from them, and then the day itself through answerDay(). The requests are matched by their
 * full address, so the tests also pin down date ranges, page size and parameters. Clock and print
 * service are replaced, which fixes today's date and lets the printed figures be compared.
 */
import { TestBed } from '@angular/core/testing';

import type { CashDrawerRow, Expense } from '../../../core/records/cash';
import type { Sale } from '../../../core/records/sales';
import { LostEntries } from '../../../core/server/lost-entries';
import type { FakeApi } from '../../../core/testing/fake-api';
import { ReceiptPrintService } from '../../../printing/receipt-print.service';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { CashBookComponent } from './cash-book.component';

/**
 * One page in total, so page 0 is the only one that needs an answer.
 */
const paged = (content: object[]) => ({ content, totalPages: 1 });

/**
 * A plain active sale by one user; the third argument overrides single fields. The cast is needed
 * because just the fields used here are filled in.
 */
const sale = (id: number, saleDate: string, more: Partial<Sale> = {}) =>
  ({
    id,
    saleDate,
    createdAt: saleDate,
    type: 'SALE',
    status: 'ACTIVE',
    username: 'rana',
    currencyMode: 'USD',
    totalAmount: 10,
    items: [],
    ...more,
  }) as Partial<Sale> as Sale;

describe('cash book', () => {
  let api: FakeApi;
  let page: OpenScreen<CashBookComponent>;
  const printed = vi.fn();

  beforeEach(() => {
    // Month 2 is March, so the page opens on 2026-03-07. The clock keeps advancing, as waits that
    // rest on timers would otherwise never end.
    vi.useFakeTimers({ now: new Date(2026, 2, 7, 18), shouldAdvanceTime: true });
    api = prepareShop({
      providers: [
        {
          provide: ReceiptPrintService,
          useValue: { available: true, printSimpleSummary: printed, printDetailedSummary: printed },
        },
      ],
    });
    // The spy is shared by all tests, so calls of an earlier one have to be forgotten.
    printed.mockClear();
    page = new OpenScreen(CashBookComponent);
  });
  afterEach(() => {
    page.remove();
    vi.useRealTimers();
  });

  // Without arguments this gives calendar days: no opening hour and a start at 0.
  async function open(openHour: number | null = null, businessDayStartHour = 0): Promise<void> {
    api.answer('GET /cash-book-settings', { openHour, businessDayStartHour });
    api.answer('GET /accounting/shareholders', []);
    await page.settle();
  }

  /** Everything of a day that is not given stays empty. */
  async function answerDay(
    day: string,
    {
      to = day,
      hours = 'businessDayStartHour=0',
      sales = [] as Sale[],
      expenses = [] as Expense[],
    } = {},
  ): Promise<void> {
    // The figures agree with each other: 30 collected less 6 for purchases and 12 paid out leaves
    // 12 net. Of those 12, 8 went into assets, which leaves 4 for expenses, the amount the print
    // test expects.
    const drawer: Partial<CashDrawerRow> = {
      currencyMode: 'USD',
      collected: 30,
      refunded: 0,
      purchases: 6,
      cashOut: 12,
      assetsBought: 8,
      net: 12,
    };
    // Used by sales, purchases and expenses, and payments take the same two dates. Exchanges,
    // owner transactions and refunds below are asked for the single day, whatever the hours.
    const span = `startDate=${day}&endDate=${to}`;
    api.answer(`GET /dashboard/cash-drawer?date=${day}&${hours}`, [drawer]);
    api.answer(
      `GET /sales?page=0&size=500&${span}&sortBy=date&sortOrder=desc&includeCancelReversals=true`,
      paged(sales),
    );
    api.answer(`GET /purchases?page=0&size=500&${span}&includeCancelReversals=true`, paged([]));
    api.answer(`GET /expenses?page=0&size=500&${span}`, paged(expenses));
    api.answer(`GET /payments?from=${day}&to=${to}&page=0&size=500`, paged([]));
    api.answer(`GET /currency-exchanges?from=${day}&to=${day}`, []);
    api.answer(`GET /accounting/shareholders/transactions?from=${day}&to=${day}`, []);
    api.answer(`GET /balance-adjustments/cash-refunds?from=${day}&to=${day}`, null);
    await page.settle();
  }

  it('keeps to the hours of a business day that ends after midnight', async () => {
    await open(10, 2);
    // The sales lie on both sides of each edge: 10:00 on the 7th and 01:59 on the 8th belong to
    // the day, 09:59 and 02:00 do not, so two rows remain.
    await answerDay('2026-03-07', {
      to: '2026-03-08',
      hours: 'businessDayStartHour=2&openHour=10',
      sales: [
        sale(4, '2026-03-08T02:00:00'),
        sale(3, '2026-03-08T01:59:00', { username: 'omar' }),
        sale(2, '2026-03-07T10:00:00'),
        sale(1, '2026-03-07T09:59:00'),
      ],
    });
    expect(page.rows().filter((row) => row.startsWith('#'))).toHaveLength(2);
    expect(page.text()).toMatch(/10:00 AM – 2:00 AM/);

    const user = page.field('User') as unknown as HTMLSelectElement;
    // The empty value stands for everybody; the names come from the two sales left within the
    // hours and are sorted.
    expect([...user.options].map(({ value }) => value)).toEqual(['', 'omar', 'rana']);
    user.value = 'omar';
    user.dispatchEvent(new Event('change'));
    await page.settle();
    expect(page.rows().filter((row) => row.startsWith('#'))).toEqual([
      expect.stringMatching(/^#3/),
    ]);
  });

  it('takes settings without an opening hour for calendar days', async () => {
    // The opening hour is absent rather than null. The start hour 3 still reaches the drawer
    // request, but a sale at 09:59 is not cut off.
    api.answer('GET /cash-book-settings', { businessDayStartHour: 3 });
    api.answer('GET /accounting/shareholders', []);
    await page.settle();
    const sales = [sale(1, '2026-03-07T09:59:00')];
    await answerDay('2026-03-07', { hours: 'businessDayStartHour=3', sales });
    expect(page.text()).toContain('#1');
  });

  it('shows nothing of a day that is no longer chosen', async () => {
    await open();
    // The date changes while the requests for the 7th are still open. Their answers arrive last
    // and must not replace the rows of the 6th.
    await page.fill('Date', '2026-03-06');
    page.field('Date').dispatchEvent(new Event('change'));
    await answerDay('2026-03-06', { sales: [sale(6, '2026-03-06T12:00:00')] });
    await answerDay('2026-03-07', { sales: [sale(7, '2026-03-07T12:00:00')] });
    expect(page.text()).toContain('#6');
    expect(page.text()).not.toContain('#7');

    // Neither an empty field nor a half-typed year may cause a request, and leaving the field
    // brings back the date in force.
    const asked = api.asked.length;
    const date = page.field('Date');
    for (const typed of ['', '0002-03-06']) {
      date.value = typed;
      date.dispatchEvent(new Event('change'));
    }
    date.dispatchEvent(new Event('blur'));
    expect([api.asked.length, date.value]).toEqual([asked, '2026-03-06']);
  });

  it('reads all again once it is known what became of an entry without an answer', async () => {
    await open();
    await answerDay('2026-03-07');
    // The notice makes every part refresh, so the full set of requests has to be answered a second
    // time.
    TestBed.inject(LostEntries).lookAgain();
    api.comeBack();
    await answerDay('2026-03-07', { sales: [sale(8, '2026-03-07T12:00:00')] });
    expect(page.text()).toContain('#8');
  });

  it('prints no day of which a part is missing', async () => {
    await open();
    // Two parts fail, and the single Retry below has to ask for both again. Printing is then
    // refused because answers are still outstanding.
    api.refuse('GET /expenses?page=0&size=500&startDate=2026-03-07&endDate=2026-03-07');
    api.refuse('GET /currency-exchanges?from=2026-03-07&to=2026-03-07');
    await page.settle();
    // One press tries again whatever failed.
    await page.press('Retry');
    await page.press('Print Detailed Summary');
    expect(page.text()).toContain('Not printed');
    expect(printed).not.toHaveBeenCalled();

    // The cancelled expense of 5 must stay out, so the printout shows 4 and not 9. With these
    // answers the day is complete and the notice goes without a press.
    await answerDay('2026-03-07', {
      expenses: [
        { id: 1, category: 'Rent', amount: 4, currencyMode: 'USD', status: 'ACTIVE' },
        { id: 2, category: 'Rent', amount: 5, currencyMode: 'USD', status: 'CANCELLED' },
      ] as Expense[],
    });
    expect(page.text()).not.toContain('Not printed');
    await page.press('Print Detailed Summary');
    expect(printed).toHaveBeenCalledWith(
      expect.objectContaining({
        date: '2026-03-07',
        cashIn: [{ type: 'Cash from sales', currency: 'USD', total: 30 }],
        // The drawer's figure: what is bought on credit has not been paid out.
        cashOut: [
          { type: 'Purchases', currency: 'USD', total: 6 },
          { type: 'Expenses', currency: 'USD', total: 4 },
          { type: 'Fixed Assets', currency: 'USD', total: 8 },
        ],
        netByCurrency: [{ currency: 'USD', total: 12 }],
        expenses: [expect.objectContaining({ category: 'Rent', amount: 4 })],
      }),
    );
  });
});

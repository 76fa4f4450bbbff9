/*
 * Renders the card with a mocked print service and compares the table's text cell by cell. `show`
 * creates the card and returns `rows`, which reads the page anew at each call. The sales mix
 * amounts in their own currency with amounts in the base currency, so the expected texts also
 * check the conversion.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';

import type { Sale, SaleItem } from '../../../core/records/sales';
import { ReceiptPrintService } from '../../../printing/receipt-print.service';
import { provideShop } from '../../../shell/testing/shop';
import { TodayTransactionsCardComponent } from './today-transactions-card.component';

/**
 * The price is in the base currency: 0.5 at a rate of 140 is shown as SYP 70.00.
 */
const tea = { id: 1, productName: 'شاي', priceAtSale: 0.5, quantity: 2 } as SaleItem;

/**
 * `totalAmount` is already in the sale's own currency, while paid and discount amounts are
 * converted at its rate. `change` is spread last, so an explicit undefined also removes a default.
 */
const sale = (id: number, change: Partial<Sale> = {}): Sale =>
  ({
    id,
    type: 'SALE',
    status: 'ACTIVE',
    saleDate: '2026-03-07T21:05:09',
    clientId: null,
    currencyMode: 'SYP',
    currencyRate: 140,
    totalAmount: 140,
    paidAmount: 1,
    discountAmount: 0,
    items: [tea],
    ...change,
  }) as Sale;

describe("today's sales", () => {
  let print: ReturnType<typeof vi.fn>;

  async function show(sales: Sale[]) {
    print = vi.fn();
    TestBed.configureTestingModule({
      providers: [
        provideRouter([]),
        ...provideShop({}),
        { provide: ReceiptPrintService, useValue: { print } },
      ],
    });
    const card = TestBed.createComponent(TodayTransactionsCardComponent);
    card.componentRef.setInput('sales', sales);
    await card.whenStable();
    const element: HTMLElement = card.nativeElement;
    const textOf = ({ textContent }: Element) => textContent.replace(/\s+/g, ' ').trim();
    // Joins the cell's direct child elements, leaving out those marked `narrow`. If that gives
    // nothing, as in a cell of bare text, the text of the whole cell counts.
    const rows = () =>
      [...element.querySelectorAll('tbody tr')].map((row) =>
        [...row.children].map(
          (cell) =>
            [...cell.querySelectorAll(':scope > :not(.narrow)')].map(textOf).join(' ') ||
            textOf(cell),
        ),
      );
    return { card, element, rows };
  }

  it('shows each in its own currency, at its own rate', async () => {
    const onAccount = { clientId: 3, clientName: 'رنا', baseAmount: 1, paidAmount: 0.25 };
    const { rows } = await show([
      sale(4, { ...onAccount, paymentStatus: 'PARTIAL' }),
      sale(3, { type: 'RETURN', originalSaleId: 1, items: [] }),
      sale(2, {
        status: 'CANCELLED',
        discountType: 'PERCENTAGE',
        discountValue: 5,
        discountAmount: 0.05,
      }),
    ]);
    const time = '3/7/2026, 9:05:09 PM';
    const goods = 'شاي SYP 70.00 × 2';
    // At a rate of 140, the paid 0.25 becomes SYP 35.00 and the discount of 0.05 becomes SYP 7.00.
    // The return has a positive total and gets its minus only on display.
    expect(rows()).toEqual([
      ['#4', time, 'بيع', 'رنا', goods, '1', 'SYP 140.00', 'جزئي SYP 35.00 / SYP 140.00', ''],
      ['#3', time, 'مرتجع مرتجع من #1', '—', 'لا توجد أصناف', '0', '-SYP 140.00', '—', ''],
      ['#2', time, 'ملغى', '—', goods, '1', 'SYP 140.00 الخصم −SYP 7.00 (5%)', 'مدفوع', ''],
    ]);
  });

  it('reads a missing currency as the base currency, and missing lines as none', async () => {
    const { rows } = await show([sale(1, { currencyMode: undefined, items: undefined })]);
    // Cells 4 to 6 are goods, count and total. The same 140 now reads as dollars.
    expect(rows()[0]!.slice(4, 7)).toEqual(['', '0', '$140.00']);
  });

  it('shows the last five and says of how many', async () => {
    const { element, rows } = await show([6, 5, 4, 3, 2, 1].map((id) => sale(id)));
    expect(rows().map(([id]) => id)).toEqual(['#6', '#5', '#4', '#3', '#2']);
    expect(element.querySelector('header .n')!.textContent).toBe('5 / 6');
  });

  it('marks the sale whose receipt did not come out', async () => {
    const { card, element } = await show([sale(2), sale(1)]);
    const press = async (row: number, isPrinted: boolean) => {
      // Holds for one call only, so it has to be set before the click that uses it up.
      print.mockResolvedValueOnce(isPrinted);
      element.querySelectorAll<HTMLElement>('.acts button')[row]!.click();
      await card.whenStable();
      const marks = [...element.querySelectorAll('.acts')];
      return marks.map((cell) => cell.querySelector('[role=alert]') !== null);
    };
    expect(await press(1, false)).toEqual([false, true]);
    expect(await press(0, false)).toEqual([true, false]);
    // The mark was on the first row; a successful print of the second takes it away.
    expect(await press(1, true)).toEqual([false, false]);
  });
});

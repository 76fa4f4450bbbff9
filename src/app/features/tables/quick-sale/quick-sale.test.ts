/*
 * Runs the whole till against a fake server and a fake scanner, and checks the lines in the cart,
 * the request that is sent and the words on the screen. Each test calls `open` first, which sets
 * up the currencies and features, creates the component and answers its first requests. After that
 * it taps, types and scans like a cashier, and answers or refuses the sale by hand, so that it can
 * also look at the till while a request is still under way.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { BehaviorSubject, Subject } from 'rxjs';

import type { FeatureName } from '../../../core/config/client-config';
import { CurrencyService } from '../../../core/money/currency.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import type { SaleRequest } from '../../../core/records/sales';
import type { CurrencyCode } from '../../../core/records/values';
import {
  BarcodeScannerService,
  type ScanEvent,
} from '../../../core/scanning/barcode-scanner.service';
import { ConnectionStatusService } from '../../../core/server/connection-status.service';
import { FakeApi } from '../../../core/testing/fake-api';
import { atScannerPace } from '../../../core/testing/scanner-keys';
import { provideShop } from '../../../shell/testing/shop';
import { answer, goods } from '../../pos/add-sale/testing/open-sale';
import { QuickSale } from './quick-sale';
import { QuickSaleComponent } from './quick-sale.component';

/**
 * Twelve pieces for 11 instead of 15, so an amount shows whether the box or single pieces were
 * sold.
 */
const box = { name: 'box', conversionFactor: 12, barcode: '777', retailPrice: 11 };
const tea = goods({ id: 1, name: 'Tea', barcode: '111', price: 1.25, packagings: [box] });
/**
 * A kilo costs 2.5 alone and 2.25 in a wheel of four, which tells the two packagings apart in the
 * amounts.
 */
const cheese = goods({
  ...{ id: 2, name: 'Cheese', barcode: '00123', baseUnit: 'kg', weighed: true, price: 2.5 },
  packagings: [{ name: 'wheel', conversionFactor: 4, retailPrice: 9 }],
});
const system = goods({ id: 9, name: 'General sale', system: true, trackStock: false });

interface Shop {
  products?: ProductLookupItem[];
  features?: FeatureName[];
  base?: CurrencyCode;
  display?: CurrencyCode;
  rate?: string;
  scale?: object;
}

describe('quick sale', () => {
  let fixture: ComponentFixture<QuickSaleComponent>;
  let api: FakeApi;
  let sale: QuickSale;
  let scans: Subject<ScanEvent>;
  let toasts: string[];

  // Destroying the till ends its stock sync and the timers of the cart, which would otherwise run
  // on into the next test.
  afterEach(() => fixture.destroy());

  async function open({
    products = [tea, cheese, system],
    features = ['barcode', 'clientLedger', 'fractionalQuantity', 'scaleBarcodes'],
    base = 'USD',
    display = base,
    rate = '100',
    scale = {},
  }: Shop = {}): Promise<void> {
    api = new FakeApi();
    scans = new Subject();
    const connection = {
      status$: new BehaviorSubject({ isOnline: true }),
      getCurrentStatus: () => ({ isOnline: true }),
      updatePendingSyncCount: () => undefined,
    };
    const scanner = {
      scanned: scans,
      claim: vi.fn(),
      release: vi.fn(),
      takeOutOfTexts: vi.fn(),
      endBefore: vi.fn(),
    };
    TestBed.configureTestingModule({
      providers: [
        provideShop({ features }),
        api.provider,
        { provide: ConnectionStatusService, useValue: connection },
        { provide: BarcodeScannerService, useValue: scanner },
      ],
    });
    // Written before the first `inject`, so that a service that reads its settings when it is
    // created finds them there.
    localStorage.setItem('language', 'en');
    localStorage.setItem('currency_rate', rate);
    localStorage.setItem('tavro_scale_settings', JSON.stringify({ enabled: true, ...scale }));
    const currency = TestBed.inject(CurrencyService);
    currency.initFromConfig(base, true, { SYP: 0 });
    currency.setMode(display);
    toasts = [];
    vi.spyOn(TestBed.inject(NotificationService), 'showToast').mockImplementation((text) => {
      toasts.push(text);
    });
    fixture = TestBed.createComponent(QuickSaleComponent);
    // The component provides `QuickSale` itself, so it has to come from that component's injector;
    // `TestBed.inject` would not find it.
    sale = fixture.debugElement.injector.get(QuickSale);
    // The first requests of the till are answered here, so the cards are drawn by the time a test
    // taps them.
    await answer(api, 'GET /products/stock-changes', { serverTime: 1, changes: [] });
    await answer(api, 'GET /products/lookup', products);
    await fixture.whenStable();
  }

  const lines = () =>
    sale.lines.cart().map((line) => [sale.lines.nameOf(line), line.quantity, amount(line)]);
  // In the base currency. Four decimals take off the noise of floating point and still keep
  // amounts such as 1.6875.
  const amount = (line: Parameters<typeof sale.lines.lineTotal>[0]) =>
    Number(sale.lines.lineTotal(line).toFixed(4));

  async function tap(name: string, within: ParentNode = document): Promise<void> {
    // Looks at the title as well as the text, since a button may show only an icon. The first
    // match in the document wins, so words that also stand on the page need `within`.
    const wordsOf = (each: HTMLElement) => `${each.title} ${each.textContent}`.replace(/\s+/g, ' ');
    const buttons = [...within.querySelectorAll<HTMLButtonElement>('button')];
    buttons.find((each) => wordsOf(each).includes(name))!.click();
    await fixture.whenStable();
  }

  async function scan(barcode: string): Promise<void> {
    scans.next({ barcode, timestamp: 0 });
    // A scan is handled through several promises that nobody here can await; a timer runs only
    // after those that are ready have gone on.
    await new Promise((resolve) => setTimeout(resolve));
    await fixture.whenStable();
  }

  // The `!` is for the types alone: without an open dialog this is null, which some tests expect.
  const dialog = () => document.querySelector<HTMLElement>('.dialog')!;
  const sent = () => api.bodies.get('POST /sales') as SaleRequest;

  async function type(text: string, selector: string): Promise<void> {
    const field = document.querySelector<HTMLInputElement>(selector)!;
    // Setting the value fires no event of its own. The field is not left here, so a quantity stays
    // typed but not yet committed.
    field.value = text;
    field.dispatchEvent(new Event('input'));
    await fixture.whenStable();
  }

  it('sells what was tapped', async () => {
    await open();
    // On a busy machine it would be time to ask for the stock anew.
    vi.spyOn(sale.catalogue, 'recheckStockBeforeRefusing').mockResolvedValue(false);
    await tap('Tea');
    await tap('Tea');
    await scan('777');
    // The box needs 12 pieces and 2 of the stock of 10 are already taken, so the scan is refused
    // and the line stays as it was. The two odd characters are Unicode isolates, which keep the
    // direction of the name apart from the text around it.
    expect(toasts).toEqual(['\u2068Tea\u2069: Max in cart']);
    expect(lines()).toEqual([['Tea', 2, 2.5]]);

    await tap('Confirm Order');
    await tap('Confirm & Pay', dialog());
    // A second tap while the first request is open; the count below shows that the sale is sent
    // once.
    await tap('Saving', dialog());
    expect(api.asked.filter((request) => request === 'POST /sales')).toHaveLength(1);
    expect(sent()).toEqual({
      items: [{ productId: 1, packagingId: 10, quantity: 2, unitPrice: 1.25 }],
      currencyMode: 'USD',
      currencyRate: 1,
      discountType: 'NONE',
      paidAmount: 2.5,
    });
    await answer(api, 'POST /sales', {
      ...{ id: 5, items: [{}], totalAmount: 2.5, currencyMode: 'USD' },
    });
    await fixture.whenStable();
    expect(dialog().textContent).toContain('$2.50');
    // The cart is emptied once the server has answered, while the dialog still shows the finished
    // sale.
    expect(lines()).toEqual([]);
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
    await fixture.whenStable();
    expect(dialog()).toBeNull();
  });

  // In the label codes 00123 is the barcode of the cheese, and the five digits after it are the
  // value. 01250 is either 1.25 kg, which costs 3.125, or a price of 1.25, which at 2.5 a kilo is
  // 0.5 kg. The last row asks for 12.345 kg, more than the stock. A wrong check digit sells
  // nothing.
  it.each<[string, string, Shop, unknown[][]]>([
    ['a weight', '2100123012503', {}, [['Cheese', 1.25, 3.125]]],
    ['a price', '2100123012503', { scale: { mode: 'price' } }, [['Cheese', 0.5, 1.25]]],
    ['a wrong check digit', '2100123012504', {}, []],
    ['the own code of goods', '111', {}, [['Tea', 1, 1.25]]],
    ['more than there is', '2100123123454', {}, []],
  ])('reads %s', async (_, code, shop, expected) => {
    await open(shop);
    await scan(code);
    expect(lines()).toEqual(expected);
  });

  // The keys go to the search field and nothing is sent through `scans`, so the sale has to come
  // from the field itself.
  it('sells what is scanned into the search, once, and goes on searching', async () => {
    await open();
    const search = document.querySelector<HTMLInputElement>('input[type=search]')!;
    search.value = 'chee';
    search.dispatchEvent(new Event('input'));
    const scanned = atScannerPace();
    const press = (key: string) =>
      search.dispatchEvent(scanned(new KeyboardEvent('keydown', { key, code: `Digit${key}` })));
    for (const key of '111') {
      press(key);
      search.value += key;
      search.dispatchEvent(new Event('input'));
    }
    press('Enter');
    await new Promise((resolve) => setTimeout(resolve, 60));
    // Another Enter after a pause must not sell the tea again, and the digits of the scan must be
    // gone from the search.
    press('Enter');
    await fixture.whenStable();
    expect(lines()).toEqual([['Tea', 1, 1.25]]);
    expect(search.value).toBe('chee');
  });

  // A wheel is 4 kg, so 0.75 kg is 0.1875 of it, and at 9 a wheel that makes 1.6875.
  it('keeps a weight a weight on a card for larger units', async () => {
    await open();
    await tap('wheel');
    await type('0.75', '.dialog input');
    await tap('Add to Cart', dialog());
    expect(lines()).toEqual([['Cheese', 0.1875, 1.6875]]);
  });

  // At 15,250 pounds a tea costs 19,062.5, so 100,000 buys about 5.2459, rounded to 5.246. At the
  // old price that would come to 100,001.875; the price of the line has to give way for the total
  // to stay round.
  it('sells for a round amount, and keeps to it', async () => {
    await open({ display: 'SYP', rate: '15250' });
    await tap('Tea');
    const [line] = sale.lines.cart();
    sale.openTargetTotalDialog(line!);
    sale.onTargetTotalResult({ type: 'quantity', value: 5.246, total: 100_000 });
    await fixture.whenStable();
    await tap('Confirm Order');
    await tap('Confirm & Pay', dialog());
    expect(sent()).toMatchObject({ paidAmount: 100_000, currencyRate: 15_250 });
    const { items, amountToCharge } = sent();
    // Without an amount of its own in the request, the lines alone must come to the round total.
    const kept = Math.round(items[0]!.unitPrice * items[0]!.quantity * 15_250);
    expect(amountToCharge ?? kept).toBe(100_000);
  });

  // New lines go on top, so the phone is at index 1 and comes second in the request. Its 90
  // dollars are booked as 900,000 pounds; with the cable at 1.5 dollars the customer pays 91.5.
  it('keeps its books in pounds and sells in dollars', async () => {
    const phone = goods({ id: 1, name: 'Phone', price: 100 });
    phone.packagings[0]!.priceCurrency = 'USD';
    const cable = goods({ id: 3, name: 'Cable', price: 15_000 });
    await open({ base: 'SYP', display: 'USD', rate: '10000', products: [phone, cable] });
    await tap('Phone');
    await tap('Cable');
    sale.lines.commitEditPrice(sale.lines.cart()[1]!, 90);
    await tap('Confirm Order');
    await tap('Confirm & Pay', dialog());
    expect(sent()).toMatchObject({
      items: [{ unitPrice: 15_000 }, { unitPrice: 900_000 }],
      currencyMode: 'USD',
      currencyRate: 10_000,
      paidAmount: 91.5,
    });
  });

  // The field holds a rounded price. Committing that, or 0, must not replace the exact one.
  it('leaves a price that was only looked at as it is kept', async () => {
    await open({ products: [goods({ id: 1, name: 'Tea', price: 0.0333333 })] });
    await tap('Tea');
    const line = sale.lines.cart()[0]!;
    sale.lines.commitEditPrice(line, sale.lines.shownPrice(line));
    sale.lines.commitEditPrice(line, 0);
    expect(sale.lines.pricePerItem(sale.lines.cart()[0]!)).toBe(0.0333333);
  });

  it('brings back a line that was taken out, and clears only when asked twice', async () => {
    await open();
    await tap('Tea');
    await tap('Cheese');
    await type('0.5', '.dialog input');
    await tap('Add to Cart', dialog());
    const before = lines();
    // Index 1 is the tea, as the cheese came later. Undo has to put it back below the cheese, not
    // on top.
    sale.lines.removeItem(sale.lines.cart()[1]!);
    await fixture.whenStable();
    await tap('Undo');
    expect(lines()).toEqual(before);
    await tap('Clear all');
    expect(lines()).toEqual(before);
    await tap('Tap again to clear');
    expect(lines()).toEqual([]);
  });

  // Seven are typed and the scan adds one: 8 at 1.25 make 10. If the field were left only after
  // the scan, the scanned tea would be lost.
  it('takes a quantity that was typed before a scan, and leaves its field', async () => {
    await open();
    await tap('Tea');
    const field = document.querySelector<HTMLInputElement>('[appQuickSaleLine] input')!;
    field.focus();
    await type('7', '[appQuickSaleLine] input');
    await scan('111');
    expect(lines()).toEqual([['Tea', 8, 10]]);
    expect(document.activeElement).toBe(document.body);
  });

  // A scan while the checkout is merely open still belongs to this customer, and the amount to pay
  // grows with it. Once the sale is being sent, a scan waits and lands in the emptied cart
  // afterwards.
  it('puts aside for the next customer what is scanned while a sale is on its way', async () => {
    await open();
    await scan('111');
    await tap('Confirm Order');
    await scan('111');
    expect(document.querySelector<HTMLInputElement>('#qs-paid-amount-input')!.value).toBe('2.5');
    await tap('Confirm & Pay', dialog());
    await scan('111');
    expect(lines()).toEqual([['Tea', 2, 2.5]]);
    await answer(api, 'POST /sales', { id: 5, items: [{}], totalAmount: 2.5, currencyMode: 'USD' });
    await fixture.whenStable();
    expect(lines()).toEqual([['Tea', 1, 1.25]]);
  });

  it('sells on without the server, at the amount and with the stock that are left', async () => {
    await open({ display: 'SYP' });
    await tap('Tea');
    await tap('Confirm Order');
    await type('120', '#qs-amount-charge-input');
    await tap('Confirm & Pay', dialog());
    // Status 0 means that no answer came at all. The sale then counts as made: the tea for 120
    // instead of 125 pounds, and the stock goes from 10 to 9 without the server.
    api.refuse('POST /sales', { status: 0 });
    // An impatient tap beside the dialog, before the card of the sale is drawn.
    const scrim = document.querySelector('.scrim')!;
    for (const type of ['pointerdown', 'click']) scrim.dispatchEvent(new Event(type));
    await fixture.whenStable();
    expect(dialog().textContent).toContain('Sale CompleteSYP 120');
    expect(dialog().textContent).not.toContain('Print');
    expect(sale.catalogue.product(1)!.quantityInStock).toBe(9);
  });

  // Paying 1 of 1.25 would leave a debt, which needs a client; "Full" clears that. A 409 is an
  // answer of the server, unlike status 0, so the sale is not completed and the line stays for
  // another try.
  it('keeps everything when the sale is refused', async () => {
    await open();
    await tap('Tea');
    await tap('Confirm Order');
    await type('1', '#qs-paid-amount-input');
    expect(dialog().textContent).toContain('Please select a client');
    await tap('Full', dialog());
    await tap('Confirm & Pay', dialog());
    api.refuse('POST /sales', { status: 409, error: { message: 'Not today.' } });
    await fixture.whenStable();
    expect(dialog().textContent).toContain('Not today.');
    expect(lines()).toHaveLength(1);
    await tap('Cancel', dialog());
    expect(dialog()).toBeNull();
  });

  // The price is in pounds and the books are in dollars. With no rate it has no worth in the
  // books, so the tap adds no line and says why.
  it('sells nothing whose price has no rate yet', async () => {
    const phone = goods({ id: 1, name: 'Phone' });
    phone.packagings[0]!.priceCurrency = 'SYP';
    await open({ products: [phone], rate: '' });
    await tap('Phone');
    expect(lines()).toEqual([]);
    expect(toasts).toEqual(['No exchange rate yet: Phone']);
  });
});

import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { firstValueFrom } from 'rxjs';

import type { PendingSale, SaleItemRequest, SaleRequest } from '../records/sales';
import { ConnectionStatusService } from '../server/connection-status.service';
import { SaleService } from './sale.service';

const request: SaleRequest = {
  items: [{ productId: 7, quantity: 1, unitPrice: 2 }],
  currencyMode: 'USD',
  currencyRate: 1,
  paidAmount: 2,
  discountType: 'NONE',
};

let sales: SaleService;
let server: HttpTestingController;

const queue = () =>
  JSON.parse(localStorage.getItem('tavro_pending_sales') ?? '[]') as PendingSale[];
const posted = () => server.expectOne((sent) => sent.url.endsWith('/api/sales'));

/** The key under which the next sale goes out; the server then fails. */
function keyOfFailing(sale: SaleRequest, cartId?: string): string | null {
  sales.createSale(sale, cartId).subscribe({ error: () => undefined });
  const sent = posted();
  sent.flush(null, { status: 504, statusText: 'Gateway Timeout' });
  return sent.request.headers.get('Idempotency-Key');
}

beforeEach(() => {
  localStorage.clear();
  vi.stubGlobal('fetch', vi.fn<typeof fetch>().mockResolvedValue(new Response()));
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideRouter([])],
  });
  sales = TestBed.inject(SaleService);
  server = TestBed.inject(HttpTestingController);
});

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

it('keeps a sale at once while the server is known to be away', async () => {
  const connection = TestBed.inject(ConnectionStatusService);
  connection.updateStatus(false);
  const items = [
    { productId: 1, quantity: 3, unitPrice: 2 },
    { productId: 2, quantity: 5, unitPrice: 0 },
    { productId: 3, quantity: 1 } as SaleItemRequest,
  ];
  const sale = await firstValueFrom(sales.createSale({ ...request, items }));
  server.expectNone(() => true);

  const [waiting] = queue();
  expect(waiting).toMatchObject({ saleData: { ...request, items }, synced: false });
  expect(sale).toMatchObject({ totalAmount: 6, status: 'ACTIVE', type: 'SALE' });
  expect(waiting.id).toMatch(new RegExp(`^sale_${sale.id}_[a-z0-9]{1,9}$`));
  expect(connection.getCurrentStatus().pendingSyncCount).toBe(1);
});

it('hands a refusal to the till, also when the device calls itself offline', () => {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  const refused = vi.fn();
  sales.createSale(request).subscribe({ error: refused });
  posted().flush({ code: 'INSUFFICIENT_STOCK' }, { status: 409, statusText: 'Conflict' });
  expect(refused).toHaveBeenCalledWith(
    expect.objectContaining({ status: 409, error: { code: 'INSUFFICIENT_STOCK' } }),
  );
  expect(queue()).toEqual([]);
});

it('gives a failed sale the same key when it is tried again, and every other sale its own', () => {
  const key = keyOfFailing(request);
  expect(keyOfFailing({ ...request, paidAmount: 1 })).not.toBe(key);

  sales.createSale(request).subscribe();
  const again = posted();
  expect(again.request.headers.get('Idempotency-Key')).toBe(key);
  again.flush({ id: 41 });
  expect(keyOfFailing(request)).not.toBe(key);
});

it('knows a back-dated sale again at another second, and in another language', () => {
  const key = keyOfFailing({ ...request, saleDate: '2027-01-02T10:00:59', language: 'ar' });
  const again = { ...request, saleDate: '2027-01-02T10:01:03', language: 'en' } as const;
  expect(keyOfFailing(again)).toBe(key);
  expect(keyOfFailing({ ...again, saleDate: '2027-01-03T10:01:03' })).not.toBe(key);
});

it('leaves a sale in the queue when the page goes before the reply', () => {
  sales.createSale(request).subscribe();
  const sent = posted();
  const key = sent.request.headers.get('Idempotency-Key');
  // Sales that earlier test files have left without a reply hear the page go, too.
  const waiting = () => queue().filter(({ id }) => id === key);
  dispatchEvent(new Event('pagehide'));
  expect(waiting()).toMatchObject([{ saleData: request }]);
  // A page that only seemed to go learns of it.
  sent.flush({ id: 41 });
  expect(waiting()).toEqual([]);
  dispatchEvent(new Event('pagehide'));
  expect(waiting()).toEqual([]);
});

it('asks before the page is left with a sale on its way that the device can’t keep', () => {
  const isAsked = () => !dispatchEvent(new Event('beforeunload', { cancelable: true }));
  sales.createSale(request).subscribe();
  expect(isAsked()).toBe(false);
  posted().flush({ id: 41 });
  expect(queue()).toEqual([]);

  const full = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  sales.createSale(request).subscribe();
  expect(isAsked()).toBe(true);
  posted().flush({ id: 42 });
  expect(isAsked()).toBe(false);
  full.mockRestore();
});

it.each([
  [true, 0],
  [false, 1],
])(
  'asks about a sale that it could not keep before it sells the changed cart: %s',
  (recorded, sent) => {
    vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new DOMException('full', 'QuotaExceededError');
    });
    const key = keyOfFailing(request, 'first');
    TestBed.inject(ConnectionStatusService).updateStatus(true);
    const refused = vi.fn();
    sales.createSale({ ...request, paidAmount: 1 }, 'first').subscribe({ error: refused });
    server.expectOne((asked) => asked.url.endsWith(`/entries/${key}/settle`)).flush({ recorded });
    expect(server.match((asked) => asked.url.endsWith('/api/sales'))).toHaveLength(sent);
    expect(refused).toHaveBeenCalledTimes(1 - sent);
    // A spent id is of no use; one that is booked brings the sale.
    expect(keyOfFailing(request, 'first') === key).toBe(recorded);
  },
);

it('tells the next customer’s cart from a failed one with the same goods', () => {
  const key = keyOfFailing(request, 'first');
  expect(keyOfFailing(request, 'second')).not.toBe(key);
  expect(keyOfFailing(request, 'first')).toBe(key);
});

it.each([
  ['nothing', [], '?page=0&size=10&sortBy=date&sortOrder=desc'],
  ['a search of blanks', [1, 20, '  '], '?page=1&size=20&sortBy=date&sortOrder=desc'],
  [
    'everything',
    [0, 5, ' a&b', '2027-01-01', '2027-01-31', 'amount', 'asc', 7, 'PAID', true],
    '?page=0&size=5&search=%20a%26b&startDate=2027-01-01&endDate=2027-01-31' +
      '&sortBy=amount&sortOrder=asc&clientId=7&paymentStatus=PAID&includeCancelReversals=true',
  ],
] as [string, Parameters<SaleService['getSales']>, string][])(
  'lists sales asked for by %s',
  (_, asked, query) => {
    sales.getSales(...asked).subscribe();
    server.expectOne((sent) => sent.url.endsWith(`/api/sales${query}`));
  },
);

it('puts the contact lines of this device on the invoice', () => {
  sales.getInvoiceBlob(41).subscribe();
  server.expectOne((sent) => sent.url.endsWith('/api/sales/41/invoice'));
  localStorage.setItem('tavro_invoice_settings', '{"phone1":" 011 22 ","address":" "}');
  sales.getInvoiceBlob(41, 'ar').subscribe();
  server.expectOne((sent) => sent.url.endsWith('/sales/41/invoice?language=ar&phone1=011%2022'));
});

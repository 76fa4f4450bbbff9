/*
 * Drives the screen of one table order against a fake server, from the first load to the paid
 * bill. The open helper starts the screen and answers its first requests in order; after that a
 * test presses buttons, answers or refuses the requests this causes, and looks at the page, the
 * toast or the body sent. Many replies differ on purpose from what was shown, because another
 * device has changed the order in between.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap, Router } from '@angular/router';

import { NotificationService } from '../../../core/notifications/notification.service';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import type { TableOrder, TableOrderItem } from '../../../core/records/table-orders';
import type { FakeApi } from '../../../core/testing/fake-api';
import { ReceiptPrintService } from '../../../printing/receipt-print.service';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { TableOrderDetailComponent } from './table-order-detail.component';

const GET = 'GET /table-orders/7';
const ADD = 'POST /table-orders/7/items';
const CHANGE = 'PUT /table-orders/7/items/1';
const KITCHEN = 'POST /table-orders/7/send-to-kitchen';
const CANCEL = 'POST /table-orders/7/cancel';
const CHECKOUT = 'POST /table-orders/7/checkout';

const piece = { id: 50, name: 'piece', conversionFactor: 1, isDefault: true, retailPrice: 2 };
const teaProduct = {
  id: 5,
  name: 'Tea',
  baseUnit: 'piece',
  quantityInStock: 4,
  packagings: [piece],
} as ProductLookupItem;

/**
 * One unsent tea at 2 unless told otherwise: the spread comes last, so what a test passes wins
 * over the defaults.
 */
const line = (id: number, change: Partial<TableOrderItem> = {}) =>
  ({
    id,
    productId: 5,
    productName: 'Tea',
    packagingId: 50,
    quantity: 1,
    pricePerItem: 2,
    customName: null,
    notes: null,
    sentQuantity: 0,
    ...change,
  }) as TableOrderItem;

/**
 * The total follows from the lines and can't contradict them: three default lines make 3 × 1 × 2 =
 * 6.
 */
const order = (...items: TableOrderItem[]): TableOrder => ({
  id: 7,
  tableNumber: '3',
  openedAt: '2027-03-14T18:45:00',
  totalAmount: items.reduce((sum, item) => sum + item.quantity * item.pricePerItem, 0),
  items,
});

describe('the order of a table', () => {
  let api: FakeApi;
  let page: OpenScreen<TableOrderDetailComponent>;
  const navigate = vi.fn();
  const printKitchenTicket = vi.fn();

  afterEach(() => page.remove());

  async function open(table: TableOrder | null, query: Record<string, string> = {}): Promise<void> {
    navigate.mockReset();
    // A reset also drops the resolved value, so printing has to be told to succeed again for each
    // screen.
    printKitchenTicket.mockReset().mockResolvedValue(true);
    const snapshot = {
      paramMap: convertToParamMap({ id: '7' }),
      queryParamMap: convertToParamMap(query),
    };
    api = prepareShop({
      features: ['tableOrders', 'clientLedger'],
      providers: [
        { provide: Router, useValue: { navigate } },
        { provide: ActivatedRoute, useValue: { snapshot } },
        { provide: ReceiptPrintService, useValue: { available: true, printKitchenTicket } },
      ],
    });
    page = new OpenScreen(TableOrderDetailComponent);
    api.answer('GET /kitchen-settings', { enabled: true });
    api.answer('GET /products/stock-changes', { serverTime: 1, changes: [] });
    await page.settle();
    api.answer('GET /products/lookup', [teaProduct]);
    await page.settle();
    // With null the order stays unanswered, so that a test can let the first load fail.
    if (table) await answer(GET, table);
  }

  // A reply passes through the queue of changes.
  async function answer(name: string, reply: unknown): Promise<void> {
    api.answer(name, reply);
    await new Promise((resolve) => setTimeout(resolve));
    await page.settle();
  }
  async function refuse(name: string, failure: object): Promise<void> {
    api.refuse(name, failure);
    await new Promise((resolve) => setTimeout(resolve));
    await page.settle();
  }
  // The timer lets promise callbacks run first, so that a request caused by the press is out
  // before the test answers it.
  async function press(name: string): Promise<void> {
    await page.press(name);
    await new Promise((resolve) => setTimeout(resolve));
    await page.settle();
  }

  // Read in the order of the page, so a comparison checks the sorting too.
  const lines = () =>
    [...document.querySelectorAll('li[appOrderLine]')].map(
      (each) =>
        `${each.querySelector('.name')!.textContent} × ${each.querySelector('input')!.value}`,
    );
  const toast = () => TestBed.inject(NotificationService).toast()?.message;
  const asked = (name: string) => api.asked.filter((each) => each === name).length;

  it('adds goods with a tap, newest on top, and takes them off again', async () => {
    await open(order(line(1, { productName: 'Coffee', productId: 6 })));
    expect(page.text()).toContain('Order #7');
    document.querySelector<HTMLElement>('app-tap-card button')!.click();
    await new Promise((resolve) => setTimeout(resolve));
    expect(api.bodies.get(ADD)).toEqual({
      productId: 5,
      packagingId: 50,
      quantity: 1,
      unitPrice: 2,
    });
    // The server puts the new line last; the screen shows it first.
    await answer(ADD, order(line(1, { productName: 'Coffee' }), line(2)));
    expect(lines()).toEqual(['Tea × 1', 'Coffee × 1']);
    expect(document.querySelector('li.is-new')!.textContent).toContain('Tea');

    // The first quantity button is the minus. On a quantity of 1 it deletes the line instead of
    // changing it.
    document.querySelector<HTMLElement>('li[appOrderLine] app-quantity button')!.click();
    await new Promise((resolve) => setTimeout(resolve));
    await refuse('DELETE /table-orders/7/items/2', { status: 500, error: {} });
    // After a refusal the order is loaded again and the page follows that answer: the tea stays,
    // and the coffee missing from it goes.
    await answer(GET, order(line(2)));
    expect(toast()).toBe('Could not save the change. Please try again.');
    expect(lines()).toEqual(['Tea × 1']);
  });

  it('has no more on a line than there is, and leaves an untouched price alone', async () => {
    // A price of 1/3 has no exact decimal form, so sending back an untouched field would store a
    // rounded one. The quantity of 4 already equals the stock, so the plus (index 1) has to be
    // turned down.
    await open(order(line(1, { quantity: 4, pricePerItem: 1 / 3 })));
    document.querySelectorAll<HTMLElement>('li[appOrderLine] app-quantity button')[1].click();
    await press('Edit price');
    const field = page.field('Price');
    field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
    await new Promise((resolve) => setTimeout(resolve));
    expect(toast()).toBe('\u2068Tea\u2069: Max in cart');
    // Neither the plus at the limit nor Enter in the untouched price field may send a change.
    expect(api.asked.filter((name) => name.startsWith('PUT'))).toEqual([]);
    await page.fill('Quantity', '2');
    page.field('Quantity').dispatchEvent(new Event('blur'));
    await new Promise((resolve) => setTimeout(resolve));
    // Just the changed value goes out, so the price of 1/3 survives a change of quantity.
    expect(api.bodies.get(CHANGE)).toEqual({ quantity: 2 });
    await answer(CHANGE, order(line(1, { quantity: 2 })));

    await press('Edit price');
    await page.fill('Price', '3');
    page.field('Price').dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
    await new Promise((resolve) => setTimeout(resolve));
    expect(api.bodies.get(CHANGE)).toEqual({ unitPrice: 3 });
  });

  it('sends to the kitchen what was shown, and prints what the server has marked', async () => {
    // Unsent is quantity less sentQuantity: 3 − 2 = 1 on the first line and 1 − 1 = 0 on the
    // second, so the button says 1.
    const shown = order(line(1, { quantity: 3, sentQuantity: 2 }), line(2, { sentQuantity: 1 }));
    await open(shown);
    await press('Send to Kitchen 1');
    await answer(GET, shown);
    expect(page.text()).toMatch(/Tea\s*×1/);
    await press('Send & Print');
    // Somebody has ordered more meanwhile.
    const more = order(...shown.items, line(3, { productName: 'Cake', quantity: 2 }));
    // The conflict carries the current order. The dialog stays open with the cake added, and
    // nothing is printed until this list has been confirmed too.
    await refuse(KITCHEN, { status: 409, error: { code: 'CHANGED_MEANWHILE', current: more } });
    expect(printKitchenTicket).not.toHaveBeenCalled();
    expect(page.text()).toMatch(/Cake\s*×2.*changed meanwhile/);

    await press('Send & Print');
    // Set before the reply, since the ticket is printed after the server has marked the lines.
    // False must end in a toast.
    printKitchenTicket.mockResolvedValue(false);
    // In the reply everything counts as sent, so it can't tell what is new. The ticket gets the
    // earlier sentQuantity instead, 2 of 3 teas and 0 of 2 cakes, and leaves out the line with
    // nothing unsent.
    const marked = more.items.map((each) => ({ ...each, sentQuantity: each.quantity }));
    await answer(KITCHEN, order(...marked));
    const [[table, lines, id]] = printKitchenTicket.mock.calls;
    expect([table, id]).toEqual(['3', 7]);
    expect(lines).toMatchObject([
      { quantity: 3, sentQuantity: 2 },
      { quantity: 2, sentQuantity: 0 },
    ]);
    expect(toast()).toMatch(/No ticket was printed for table .*3/);
  });

  it('prints one ticket for a table that two have sent', async () => {
    await open(order(line(1)));
    await press('Send to Kitchen 1');
    await answer(GET, order(line(1)));
    await press('Send & Print');
    // Another device has sent the same line first: 1 − 1 leaves nothing to send, so the dialog
    // closes with a message instead of asking again.
    const current = order(line(1, { sentQuantity: 1 }));
    await refuse(KITCHEN, { status: 409, error: { code: 'CHANGED_MEANWHILE', current } });
    expect(toast()).toContain('The kitchen has already got this order');
    expect(document.querySelector('.dialog')).toBeNull();
    expect(printKitchenTicket).not.toHaveBeenCalled();
  });

  it('leaves a dish on the bill that has reached the kitchen before the "−"', async () => {
    await open(order(line(1, { quantity: 2 })));
    const takeOff = async () => {
      document.querySelector<HTMLElement>('li[appOrderLine] app-quantity button')!.click();
      await new Promise((resolve) => setTimeout(resolve));
    };
    await takeOff();
    // The change from 2 to 1 meets a line whose two pieces were sent in between, so the quantity
    // goes back to 2 and the waiter is told.
    const current = order(line(1, { quantity: 2, sentQuantity: 2 }));
    await refuse(CHANGE, { status: 409, error: { code: 'CHANGED_MEANWHILE', current } });
    expect(toast()).toContain('the kitchen has got this meanwhile');
    expect(lines()).toEqual(['Tea × 2']);
    // He knows now.
    await takeOff();
    await answer(CHANGE, order(line(1, { quantity: 1, sentQuantity: 2 })));
    expect(lines()).toEqual(['Tea × 1']);
  });

  it('asks for the money of the lines that there are, and books it once', async () => {
    await open(order(line(1)));
    await press('Close Check');
    // The bill counts the order loaded at the press, 2 + 2 = 4, not the single line the page had
    // opened with.
    await answer(GET, order(line(1), line(2, { notes: 'hot' })));
    expect(page.text()).toContain('Table 3');
    const charge = () =>
      page.element().querySelector<HTMLInputElement>('.owed input, input')!.value;
    expect(charge()).toBe('4');

    await press('Confirm & Pay');
    // Confirming loads the order once more before money is booked. A third line holds back the
    // checkout and raises the amount to 6.
    await answer(GET, order(line(1), line(2), line(3, { notes: 'cold' })));
    expect(page.text()).toContain('The order has changed meanwhile');
    expect(asked(CHECKOUT)).toBe(0);
    expect(charge()).toBe('6');

    await press('Confirm & Pay');
    // The note on the third line is gone and the checkout still goes out: a changed note doesn't
    // make another bill.
    await answer(GET, order(line(1), line(2), line(3)));
    await refuse(CHECKOUT, { status: 0 });
    expect(page.text()).toContain('press again to make sure');
    await press('Cancel');
    await press('Close Check');
    // A missing order normally ends the screen. After a checkout without an answer it may mean
    // that the sale went through, so the bill opens again and the checkout can be repeated.
    await refuse(GET, { status: 404 });
    // It was booked as it was: another amount comes too late.
    await page.fill('Grand Total', '5');
    await press('Confirm & Pay');
    await refuse(GET, { status: 404 });
    // The repeat carries the first amount, 6, in spite of the 5 typed since, and the same key, by
    // which a server can tell a repeat from a second sale.
    expect(api.bodies.get(CHECKOUT)).toMatchObject({ currencyMode: 'USD', paidAmount: 6 });
    const [first, second] = api.keys.get(CHECKOUT)!;
    expect(first).toBeTruthy();
    expect(second).toBe(first);
    await answer(CHECKOUT, { id: 9, totalAmount: 6, currencyMode: 'USD', items: [] });
    expect(page.text()).toContain('Check Closed');
    expect(page.text()).toContain('without your last changes');
    expect(navigate).not.toHaveBeenCalled();
    await press('Done ↵');
    expect(navigate).toHaveBeenCalledWith(['/table-orders']);
  });

  it('brings no bill while the kitchen has not heard of what another waiter ordered', async () => {
    const sent = line(1, { sentQuantity: 1 });
    await open(order(sent));
    await press('Close Check');
    // The reload brings an unsent line that wasn't on the page, so a message comes in place of the
    // bill.
    await answer(GET, order(sent, line(2)));
    expect(document.querySelector('.dialog')).toBeNull();
    expect(toast()).toContain('The order has changed meanwhile');
    await press('Close Check');
    // This time the line was already on the page, and the bill opens although it is still unsent.
    await answer(GET, order(sent, line(2)));
    expect(page.text()).toContain('Confirm Order');
  });

  it('stays closed without an answer', async () => {
    await open(order(line(1)));
    await press('Close Check');
    await refuse(GET, { status: 0 });
    expect(toast()).toBe('Could not load this table.');
    expect(document.querySelector('.dialog')).toBeNull();
  });

  it.each([
    ['opens with the bill that was asked for', [line(1)], 'Confirm Order'],
    ['has no bill without an order', [], 'Tap items below'],
  ])('%s', async (_, items, text) => {
    // The load answered while opening is enough for the bill; no second one is needed as after a
    // press. An empty order ignores the query.
    await open(order(...items), { bill: '1' });
    expect(page.text()).toContain(text);
  });

  it('gives the focus back to the button of the bill', async () => {
    await open(order(line(1)), { bill: '1' });
    // The query opened this dialog, not a press, yet the focus has to land on the button.
    await press('Cancel');
    expect(document.activeElement?.textContent?.trim()).toBe('Close Check');
  });

  it('is left when somebody else has closed it', async () => {
    await open(order(line(1)));
    await press('Close Check');
    await refuse(GET, { status: 404 });
    expect(toast()).toBe('This table has been closed on another device.');
    expect(navigate).toHaveBeenCalledWith(['/table-orders']);
  });

  it('says when it cannot be loaded, and tries again', async () => {
    await open(null);
    await refuse(GET, { status: 500 });
    expect(page.text()).toContain('Could not load this table.');
    await press('Try Again');
    await answer(GET, order(line(1)));
    expect(lines()).toHaveLength(1);
  });

  it('throws away only what was shown', async () => {
    await open(order());
    await press('Cancel Table');
    // Even an empty table is loaded again first. The next press is the one that sends the cancel.
    await answer(GET, order());
    await press('Cancel Table');
    // Four teas came in between, so the server refuses. They are shown and need another yes before
    // the order is thrown away.
    const current = order(line(1, { quantity: 4 }));
    await refuse(CANCEL, { status: 409, error: { code: 'CHANGED_MEANWHILE', current } });
    expect(page.text()).toMatch(/Tea\s*×4.*changed meanwhile/);
    await press('Cancel Table');
    await answer(CANCEL, null);
    expect(navigate).toHaveBeenCalledWith(['/table-orders']);
  });
});

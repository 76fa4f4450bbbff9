/*
 * Checks that a ticket survives a reload of the page: it is asked for again from session storage,
 * printed once and then forgotten. A reload is played by building a new test module while the
 * storage stays.
 */
import { TestBed } from '@angular/core/testing';

import type { TableOrder } from '../../../core/records/table-orders';
import type { FakeApi } from '../../../core/testing/fake-api';
import { ReceiptPrintService } from '../../../printing/receipt-print.service';
import { prepareShop } from '../../../shell/testing/open-screen';
import { KitchenTickets } from './kitchen-tickets';

const KITCHEN = 'POST /table-orders/7/send-to-kitchen';
const tea = { id: 1, productName: 'Tea', quantity: 2, sentQuantity: 0 };
const table = { id: 7, tableNumber: '3', revision: 4, items: [tea] } as TableOrder;

describe('tickets for the kitchen', () => {
  const printKitchenTicket = vi.fn().mockResolvedValue(true);

  /** The page is loaded: what was in its memory is gone. */
  function load(): FakeApi {
    TestBed.resetTestingModule();
    const printing = { provide: ReceiptPrintService, useValue: { printKitchenTicket } };
    const api = prepareShop({ providers: [printing] });
    // Creating the service is what sends stored tickets again, so it has to happen on each load.
    TestBed.inject(KitchenTickets);
    return api;
  }

  afterEach(() => sessionStorage.clear());

  it('prints once what was marked before the page was loaded anew', async () => {
    load();
    // Left without an answer, so the ticket is still stored when the next load begins.
    void TestBed.inject(KitchenTickets).send(table);
    const api = load();
    const tickets = TestBed.inject(KitchenTickets);
    expect(tickets.isOnItsWay(table)).toBe(true);
    api.answer(KITCHEN, { ...table, items: [{ ...tea, sentQuantity: 2 }] });
    await vi.waitFor(() => expect(tickets.isOnItsWay(table)).toBe(false));
    expect(printKitchenTicket.mock.calls).toEqual([['3', [{ ...tea, sentQuantity: 0 }], 7]]);
    // A third load asks for nothing, which shows that the answered ticket has left the storage.
    expect(load().asked).not.toContain(KITCHEN);
  });
});

/*
 * Runs SaleClient on a real cart, with the credit service replaced by one whose replies are
 * Subjects kept by client id, so a case decides when an answer arrives. The price lists that get
 * applied are collected by id. The cases follow a client from being picked to being cleared,
 * replaced or refused, and read the result off the cart; cart, replies and lists are new before
 * each one.
 */
import { Subject, throwError } from 'rxjs';

import type { Client } from '../../../core/records/accounts';
import { SaleCart } from './sale-cart';
import { SaleClient } from './sale-client';

const client = (id: number, fields: Partial<Client> = {}) =>
  ({ id, name: `Client ${id}`, preferredPriceListId: null, ...fields }) as Client;

describe('client of the sale', () => {
  let cart: SaleCart;
  let credits: Map<number, Subject<number>>;
  let lists: number[];
  let sale: SaleClient;

  beforeEach(() => {
    cart = new SaleCart();
    credits = new Map();
    lists = [];
    const payments = {
      getAvailableCreditForClient: (id: number) => {
        const reply = new Subject<number>();
        credits.set(id, reply);
        return reply;
      },
    };
    sale = new SaleClient(cart, payments, (id) => lists.push(id));
  });

  it('brings a price list and a credit, and leaves the list behind', () => {
    sale.onClientChange(client(1, { preferredPriceListId: 4 }));
    credits.get(1)!.next(12);
    expect(cart.availableClientCredit()).toBe(12);
    sale.onClientChange(null);
    expect(cart.availableClientCredit()).toBe(0);
    expect(lists).toEqual([4]);
  });

  it('keeps credit and prices when only the details have changed', () => {
    sale.onClientChange(client(1));
    credits.get(1)!.next(12);
    // With the map emptied, a second credit request would show up in it at the end.
    credits.clear();
    sale.onClientChange(client(1, { name: 'Rana', preferredPriceListId: 4 }));
    expect(cart.selectedClient()?.name).toBe('Rana');
    expect(cart.availableClientCredit()).toBe(12);
    expect([...credits, ...lists]).toEqual([]);
  });

  it.each<[string, () => void]>([
    ['another client', () => sale.selectClient(client(2))],
    ['nobody', () => sale.clearClient()],
    [
      'the same client in another cart',
      () => {
        // The client id is the same again here, so only the comparison of cart ids in loadCredit
        // can turn the late answer away.
        cart.startNew('next', 2);
        cart.set({ selectedClient: client(1) });
      },
    ],
  ])('never gives a late credit to %s', (_, change) => {
    sale.selectClient(client(1));
    const late = credits.get(1)!;
    change();
    late.next(12);
    expect(cart.availableClientCredit()).toBe(0);
  });

  it('sells without the credit when it cannot be had', () => {
    // The error comes as soon as loadCredit subscribes; the 0 that it set before asking is what
    // remains.
    const refusing = { getAvailableCreditForClient: () => throwError(() => new Error('away')) };
    new SaleClient(cart, refusing, () => undefined).selectClient(client(1));
    expect(cart.selectedClient()?.id).toBe(1);
    expect(cart.availableClientCredit()).toBe(0);
  });
});

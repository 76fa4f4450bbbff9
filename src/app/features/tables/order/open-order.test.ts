import { TestBed } from '@angular/core/testing';

import { TableOrderService } from '../../../core/data/table-order.service';
import type { TableOrder, TableOrderItem } from '../../../core/records/table-orders';
import { FakeApi } from '../../../core/testing/fake-api';
import { OpenOrder } from './open-order';

const GET = 'GET /table-orders/7';
const ADD = 'POST /table-orders/7/items';
const CHANGE = 'PUT /table-orders/7/items/1';
const lost = { status: 0 };

const tea = { id: 1, productId: 5, quantity: 3, pricePerItem: 2, notes: null } as TableOrderItem;
const withTea = (quantity: number, ...more: Partial<TableOrderItem>[]) =>
  ({ id: 7, items: [{ ...tea, quantity }, ...more] }) as TableOrder;

describe('an open order', () => {
  let api: FakeApi;
  let order: OpenOrder;

  beforeEach(async () => {
    api = new FakeApi();
    TestBed.configureTestingModule({ providers: [api.provider] });
    order = new OpenOrder(7, TestBed.inject(TableOrderService));
    const loaded = order.read();
    await settle();
    api.answer(GET, withTea(3));
    await loaded;
    api.asked.length = 0;
  });

  // Replies pass through several promises.
  const settle = async () => {
    for (let turn = 0; turn < 10; turn++) await Promise.resolve();
  };
  const answer = async (name: string, reply: unknown) => {
    api.answer(name, reply);
    await settle();
  };
  const refuse = async (name: string, failure: object) => {
    api.refuse(name, failure);
    await settle();
  };
  const oneMore = () =>
    order.change(({ items: [line] }) =>
      TestBed.inject(TableOrderService).updateItem(7, 1, { quantity: line.quantity + 1 }),
    );

  it('sends one change after the other, each counting on from the last', async () => {
    const changes = [oneMore(), oneMore()];
    await settle();
    expect(api.asked).toEqual([CHANGE]);
    await answer(CHANGE, withTea(4));
    expect(api.bodies.get(CHANGE)).toEqual({ quantity: 5 });
    await answer(CHANGE, withTea(5));
    await Promise.all(changes);
  });

  it('is read again after a failure, and goes on from there', async () => {
    const first = expect(oneMore()).rejects.toEqual(lost);
    const second = oneMore();
    await settle();
    await refuse(CHANGE, lost);
    await answer(GET, withTea(4));
    await first;
    expect(api.bodies.get(CHANGE)).toEqual({ quantity: 5 });
    await answer(CHANGE, withTea(5));
    await second;
    expect(order.table()?.items[0].quantity).toBe(5);
  });

  const part = { line: tea, quantity: 1, notes: 'no sugar' };

  it('parts a line for a note', async () => {
    const parted = order.partLine(part);
    await settle();
    expect(api.bodies.get(CHANGE)).toEqual({ quantity: 2 });
    await answer(CHANGE, withTea(2));
    expect(api.bodies.get(ADD)).toMatchObject({ quantity: 1, unitPrice: 2, notes: 'no sugar' });
    await answer(ADD, withTea(2, { id: 2 }));
    await parted;
  });

  it.each([
    ['refused', { status: 409 }],
    ['lost', lost],
  ])('puts back what was parted when the new line is %s', async (_, failure) => {
    const parted = expect(order.partLine(part)).rejects.toEqual(failure);
    await settle();
    await answer(CHANGE, withTea(2));
    await refuse(ADD, failure);
    await answer(GET, withTea(2));
    expect(api.bodies.get(CHANGE)).toEqual({ quantity: 3 });
    await answer(CHANGE, withTea(3));
    await parted;
  });

  it('finds the new line though its reply got lost', async () => {
    const parted = order.partLine(part);
    await settle();
    await answer(CHANGE, withTea(2));
    await refuse(ADD, lost);
    await answer(GET, withTea(2, { id: 2, productId: 5, quantity: 1, notes: 'no sugar' }));
    await parted;
    expect(api.asked).toEqual([CHANGE, ADD, GET]);
  });

  it('lets nobody pay until it is whole again', async () => {
    vi.useFakeTimers();
    const parted = expect(order.partLine(part)).rejects.toEqual(lost);
    await settle();
    await refuse(CHANGE, lost);
    await refuse(GET, lost);
    await parted;
    const bill = order.read();
    await settle();
    expect(api.asked).toEqual([CHANGE, GET]);
    await vi.advanceTimersByTimeAsync(3000);
    await answer(GET, withTea(2));
    await answer(CHANGE, withTea(3));
    await answer(GET, withTea(3));
    expect((await bill).items[0].quantity).toBe(3);
    vi.useRealTimers();
  });
});

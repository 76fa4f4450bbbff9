/*
 * Tests how an open order and the taps on it get along with a slow, lost or refusing server and
 * with other waiters. Each test starts with 3 cups of tea already loaded, and the fake server is
 * answered by hand, so the order of requests and replies is part of what is checked.
 */
import { TestBed } from '@angular/core/testing';

import { TableOrderService } from '../../../core/data/table-order.service';
import type { TableOrder, TableOrderItem } from '../../../core/records/table-orders';
import { FakeApi } from '../../../core/testing/fake-api';
import { OpenOrder } from './open-order';
import { OrderTaps } from './order-taps';

const GET = 'GET /table-orders/7';
const ADD = 'POST /table-orders/7/items';
const CHANGE = 'PUT /table-orders/7/items/1';
/**
 * Status 0 is what Angular's HttpClient reports when no response came through.
 */
const lost = { status: 0 };

const tea = { id: 1, productId: 5, packagingId: 50, pricePerItem: 2 } as TableOrderItem;
/** Its revision is the number of cups. */
const withTea = (quantity: number, ...more: Partial<TableOrderItem>[]) =>
  ({ id: 7, revision: quantity, items: [{ ...tea, quantity }, ...more] }) as TableOrder;
/**
 * A refusal that carries the present order, from which the taps can count on without reading
 * again.
 */
const changedTo = (current: TableOrder) => ({
  status: 409,
  error: { code: 'CHANGED_MEANWHILE', current },
});

describe('an open order', () => {
  let api: FakeApi;
  let order: OpenOrder;
  let taps: OrderTaps;

  beforeEach(async () => {
    vi.useFakeTimers();
    api = new FakeApi();
    TestBed.configureTestingModule({ providers: [api.provider] });
    const service = TestBed.inject(TableOrderService);
    order = new OpenOrder(7, service);
    taps = new OrderTaps(order, service, () => null);
    const loaded = order.read();
    await answer(GET, withTea(3));
    await loaded;
    // Forgets the first read, so that the tests see only their own requests.
    api.asked.length = 0;
  });
  afterEach(() => vi.useRealTimers());

  // Replies pass through several promises.
  const settle = () => vi.advanceTimersByTimeAsync(0);
  async function answer(name: string, reply: unknown): Promise<void> {
    await settle();
    api.answer(name, reply);
    await settle();
  }
  async function refuse(name: string, failure: object): Promise<void> {
    await settle();
    api.refuse(name, failure);
    await settle();
  }
  /** Time goes by, and no answer gets through. */
  async function lose(name: string, seconds: number): Promise<void> {
    // Stops early once another request is the latest, which is how giving up shows: a read follows
    // the change.
    for (let passed = 0; passed < seconds && api.asked.at(-1) === name; passed += 3) {
      await refuse(name, lost);
      await vi.advanceTimersByTimeAsync(3000);
    }
  }
  const oneMore = () => taps.onLine(order.items()[0], 1);
  const oneLess = () => taps.onLine(order.items()[0], -1);

  it('counts every tap at once, and sends together those that have to wait', async () => {
    const tapped = [oneMore()];
    await settle();
    // The first tap is already under way with 4. These four come to 2 more, so 3 are counted as
    // waiting and the next request asks for 6.
    tapped.push(oneMore(), oneMore(), oneLess(), oneMore());
    expect(taps.ofLine(order.items()[0])).toBe(3);
    expect(taps.ofGoods(5, 50)).toBe(3);
    expect(api.asked).toEqual([CHANGE]);
    await answer(CHANGE, withTea(4));
    expect(api.bodies.get(CHANGE)).toEqual({ quantity: 6, revision: 4 });
    await answer(CHANGE, withTea(6));
    await Promise.all(tapped);
    expect(taps.ofLine(order.items()[0])).toBe(0);
    expect(api.asked).toEqual([CHANGE, CHANGE]);
  });

  it('counts on from what others have ordered meanwhile', async () => {
    const tapped = oneMore();
    // The tap wanted 4, but 8 cups are there by now. It is sent again as 9 with the new revision,
    // so the other waiter's cups are kept.
    await refuse(CHANGE, changedTo(withTea(8)));
    expect(api.bodies.get(CHANGE)).toEqual({ quantity: 9, revision: 8 });
    // Somebody has taken the line off: one more is still one more.
    await refuse(CHANGE, changedTo({ ...withTea(0), items: [] }));
    expect(api.bodies.get(ADD)).toMatchObject({ productId: 5, packagingId: 50, quantity: 1 });
    await answer(ADD, withTea(1));
    await tapped;
  });

  it('asks again for a lost answer, and gives up in the end', async () => {
    const tapped = oneMore();
    await settle();
    // A short gap of 9 seconds is bridged by asking again, and the tap still succeeds.
    await lose(CHANGE, 9);
    await answer(CHANGE, withTea(4));
    await tapped;

    const failed = expect(oneMore()).rejects.toEqual(lost);
    await settle();
    await lose(CHANGE, 100);
    // After giving up, the order is read again, and the tap fails only then. The screen shows the
    // 5 that the server has, without the lost tap.
    await answer(GET, withTea(5));
    await failed;
    expect(order.items()[0].quantity).toBe(5);
  });

  const part = { line: tea, quantity: 1, notes: 'no sugar' };

  it('parts a line for a note, however long the server is away', async () => {
    const parted = order.partLine(part);
    // First the old line shrinks from 3 to 2, then the parted cup is added as a line of its own.
    await answer(CHANGE, withTea(2));
    expect(api.bodies.get(CHANGE)).toEqual({ quantity: 2, revision: 3 });
    // A change gives up within such a time, but here one cup is already off the old line, so the
    // adding is asked for until it is answered.
    await lose(ADD, 100);
    expect(api.bodies.get(ADD)).toMatchObject({ quantity: 1, unitPrice: 2, notes: 'no sugar' });
    await answer(ADD, withTea(2, { id: 2 }));
    await parted;
  });

  it('puts back what was parted when the new line is refused', async () => {
    const parted = expect(order.partLine(part)).rejects.toMatchObject({ status: 404 });
    await answer(CHANGE, withTea(2));
    await refuse(ADD, { status: 404 });
    await answer(GET, withTea(2));
    // The order is read first, so the cup goes back on top of the present 2 and with the present
    // revision. The caller still gets the refusal of the new line.
    expect(api.bodies.get(CHANGE)).toEqual({ quantity: 3, revision: 2 });
    await answer(CHANGE, withTea(3));
    await parted;
  });
});

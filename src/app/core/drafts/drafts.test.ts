/*
 * Checks what the device keeps of unfinished work: carts put aside at the till, and purchases
 * still being entered. Most cases write through a service and read back through its list, also
 * with damaged content and with a storage that refuses to write. Spies and stored content are
 * cleared after each test, as both would reach into the next.
 */
import { TestBed } from '@angular/core/testing';

import type { PurchaseDraftContent } from './purchase-draft';
import type { ParkedCart } from '../records/sales';
import { ParkedCartService } from './parked-cart.service';
import { PurchaseDraftService } from './purchase-draft.service';

/**
 * Only writing fails from here on. What was stored before can still be read, as on a full device.
 */
function refuseStorage(): void {
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
}

afterEach(() => {
  vi.restoreAllMocks();
  localStorage.clear();
});

describe('held carts', () => {
  let carts: ParkedCartService;
  // Each call gives a new service over the same storage, with its own memory of carts the device
  // refused.
  const open = () => TestBed.runInInjectionContext(() => new ParkedCartService());
  beforeEach(() => (carts = open()));
  const cart = (slot: number, fields: object = {}) =>
    ({
      id: `cart_${slot}`,
      slot,
      currencyMode: 'USD',
      currencyRate: 140,
      lines: [],
      ...fields,
    }) as unknown as ParkedCart;
  const held = () => carts.list().map(({ id }) => id);

  it('keeps one state of each cart, by slot', () => {
    [cart(3), cart(1), cart(3, { saleNote: 'for Ali' })].forEach((each) => carts.save(each));
    expect(held()).toEqual(['cart_1', 'cart_3']);
    expect(carts.list()[1].saleNote).toBe('for Ali');
    carts.remove('cart_1');
    expect(held()).toEqual(['cart_3']);
  });

  it('leaves broken carts out and gives all others', () => {
    const broken = [
      cart(1, { currencyRate: 0 }),
      cart(2, { slot: '2' }),
      null,
      cart(3, { lines: null }),
    ];
    // The sound carts come last and in falling order, so the sorted result must come from their
    // slots. Three of them share an id with a broken cart and must still get through.
    const sound = [5, 4, 3, 2, 1].map((slot) => cart(slot));
    localStorage.setItem('tavro_parked_carts_v1', JSON.stringify([...broken, ...sound]));
    expect(held()).toEqual(['cart_1', 'cart_2', 'cart_3', 'cart_4', 'cart_5']);
    localStorage.setItem('tavro_parked_carts_v1', '{"id":');
    expect(held()).toEqual([]);
  });

  it('tells the till when a cart could not be kept', () => {
    expect(carts.save(cart(1))).toBe(true);
    refuseStorage();
    expect(carts.save(cart(2))).toBe(false);
    // Both halves of an exchange go into one write. When it fails, cart_1 is still held and cart_2
    // is not.
    expect(carts.exchange('cart_1', cart(2))).toBe(false);
    expect(held()).toEqual(['cart_1']);
  });

  it('asks before the page is left with a cart that the device has no room for', () => {
    // `dispatchEvent` returns false once a listener has prevented the default, which is how a page
    // asks before it is left.
    const isAsked = () => !dispatchEvent(new Event('beforeunload', { cancelable: true }));
    const full = open();
    refuseStorage();
    [cart(1), cart(2)].forEach((each) => full.saveAnyhow(each));
    expect(full.list().map(({ id }) => id)).toEqual(['cart_1', 'cart_2']);
    expect(isAsked()).toBe(true);
    // Taken up again, there is nothing left to lose.
    for (const id of ['cart_1', 'cart_2']) expect(full.exchange(id, null)).toBe(true);
    // Both exchanges succeed although writing is refused. Without the carts held in memory, the
    // text to store is `[]`, which equals what the empty storage stands for, so no write is tried.
    // The first exchange keeps cart_2 in memory, and the second leaves nothing to ask about.
    expect([full.list(), isAsked()]).toEqual([[], false]);
  });

  it.each([
    [[], 1],
    [[1, 2, 4], 3],
    [[5, 4, 3, 2, 1], 6],
  ])('with the slots %j taken gives %i', (taken, slot) => {
    // A gap is filled before the numbers go on: with 1, 2 and 4 taken it is 3, not 5.
    expect(carts.nextSlot(taken)).toBe(slot);
  });

  it('lets the reload go on when the live cart cannot be put aside', () => {
    const parker = vi.fn(() => {
      throw new Error('no room');
    });
    carts.registerLiveCartParker(parker);
    carts.parkLiveCartIfAny();
    // The reload key.
    dispatchEvent(new Event('pagehide'));
    carts.registerLiveCartParker(null);
    carts.parkLiveCartIfAny();
    // One call was direct and one came from `pagehide`. The last finds no parker, as null had
    // taken its place.
    expect(parker).toHaveBeenCalledTimes(2);
  });
});

it('keeps each unfinished purchase in a place of its own, by the key of its entry', () => {
  // Only the date is faked; timers run as usual.
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const drafts = TestBed.inject(PurchaseDraftService);
  const seen: boolean[] = [];
  drafts.hasDraft$.subscribe((has) => seen.push(has));
  const from = (supplierName: string | null) =>
    ({ supplierId: supplierName && 3, supplierName, items: [] }) as unknown as PurchaseDraftContent;
  const save = (supplierName: string | null, entryKey: string, before?: string) => {
    // Each save is a millisecond later than the one before, so that the order by time, newest
    // first, is certain.
    vi.setSystemTime(Date.now() + 1);
    drafts.save(from(supplierName), { entryKey, isSent: false, unanswered: [] }, before);
  };
  const kept = () => drafts.list().map(({ supplierName }) => supplierName);

  save('Nour', 'a');
  save('Sami', 'b');
  save('Nour again', 'a');
  expect(kept()).toEqual(['Nour again', 'Sami']);
  // Changed after it was sent, it is another entry in the same place.
  save('Sami again', 'c', 'b');
  expect(kept()).toEqual(['Sami again', 'Nour again']);

  // Content without supplier or items empties the place of its key. Clearing "b" then changes
  // nothing, because that place has passed to "c".
  save(null, 'a');
  drafts.clear('b');
  expect(kept()).toEqual(['Sami again']);
  drafts.clear('c');

  refuseStorage();
  save('Nour', 'a');
  // The stream tells only changes: several saves in a row give one true, and the save that the
  // storage refused gives none.
  expect(seen).toEqual([false, true, false]);
});

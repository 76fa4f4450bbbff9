import { DestroyRef, inject, Service, signal } from '@angular/core';

import { nextSlot, parseParkedCarts, withCart } from './parked-carts';
import type { ParkedCart } from '../records/sales';
import { askBeforeLeaving } from '../run/ask-before-leaving';
import { reloadApp } from '../run/run-settings';
import { lastingStorage } from '../storage/lasting-storage';

const STORAGE_KEY = 'tavro_parked_carts_v1';

/** Carts put aside at the till to serve somebody else. They survive a reload. */
@Service()
export class ParkedCartService {
  private liveCartParker: (() => void) | null = null;
  /** What the device had no room for. It lasts as long as the page. */
  private unkept: ParkedCart[] = [];

  private readonly known = signal<readonly ParkedCart[]>([]);
  /** By slot, as last read or written here. */
  readonly carts = this.known.asReadonly();

  constructor() {
    inject(DestroyRef).onDestroy(askBeforeLeaving(() => this.unkept.length > 0));
    // The reload key asks nobody.
    addEventListener('pagehide', () => this.parkLiveCartIfAny());
    addEventListener('pageshow', ({ persisted }) => {
      // Brought back as it was, the page would hold the cart a second time.
      if (persisted) reloadApp();
    });
  }

  /** Reads them anew: the till may be open twice. */
  list(): ParkedCart[] {
    const carts = this.unkept.reduce(withCart, parseParkedCarts(lastingStorage.read(STORAGE_KEY)));
    this.known.set(carts);
    return carts;
  }

  /** False when the device could not keep the cart: the till must not let go of it then. */
  save(cart: ParkedCart): boolean {
    return this.write(withCart(this.list(), cart));
  }

  /** For a cart whose screen is going, and which can't stay there when the device is full. */
  saveAnyhow(cart: ParkedCart): void {
    if (this.save(cart)) return;
    this.unkept = withCart(this.unkept, cart);
    this.list();
  }

  remove(id: string): void {
    this.exchange(id, null);
  }

  /** Takes one cart out and puts another in, both or neither: a cart is never lost, nor in two places. */
  exchange(id: string, cart: ParkedCart | null): boolean {
    const others = this.list().filter((other) => other.id !== id);
    return this.write(cart ? withCart(others, cart) : others);
  }

  clear(): void {
    lastingStorage.remove(STORAGE_KEY);
    this.unkept = [];
    this.known.set([]);
  }

  nextSlot(usedSlots: readonly number[]): number {
    return nextSlot(usedSlots);
  }

  newId(): string {
    return `cart_${Date.now()}_${Math.random().toString(36).slice(2, 8)}`;
  }

  /** The open sale screen says how its cart is put aside; null when it closes. */
  registerLiveCartParker(parker: (() => void) | null): void {
    this.liveCartParker = parker;
  }

  /** To be called before the application reloads, or signs somebody out by itself. */
  parkLiveCartIfAny(): void {
    try {
      this.liveCartParker?.();
    } catch {
      // What comes next goes on all the same.
    }
  }

  private write(carts: ParkedCart[]): boolean {
    const stillUnkept = this.unkept.filter((cart) => carts.includes(cart));
    if (store(carts)) this.unkept = [];
    else if (store(carts.filter((cart) => !stillUnkept.includes(cart)))) this.unkept = stillUnkept;
    else return false;
    this.known.set(carts);
    return true;
  }
}

function store(carts: ParkedCart[]): boolean {
  const text = JSON.stringify(carts);
  // A full device refuses even what it has.
  return (
    text === (lastingStorage.read(STORAGE_KEY) ?? '[]') || lastingStorage.write(STORAGE_KEY, text)
  );
}

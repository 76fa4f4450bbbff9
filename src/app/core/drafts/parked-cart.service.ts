import { Service, signal } from '@angular/core';

import { nextSlot, parseParkedCarts, withCart } from './parked-carts';
import type { ParkedCart } from '../records/sales';
import { deviceStorage } from '../storage/device-storage';

const STORAGE_KEY = 'tavro_parked_carts_v1';

/** Carts put aside at the till to serve somebody else. They survive a reload. */
@Service()
export class ParkedCartService {
  private liveCartParker: (() => void) | null = null;

  private readonly known = signal<readonly ParkedCart[]>([]);
  /** By slot, as last read or written here. */
  readonly carts = this.known.asReadonly();

  /** Reads them anew: the till may be open twice. */
  list(): ParkedCart[] {
    const carts = parseParkedCarts(deviceStorage.read(STORAGE_KEY));
    this.known.set(carts);
    return carts;
  }

  /** False when the device could not keep the cart: the till must not let go of it then. */
  save(cart: ParkedCart): boolean {
    return this.write(withCart(this.list(), cart));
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
    deviceStorage.remove(STORAGE_KEY);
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
    const isKept = deviceStorage.write(STORAGE_KEY, JSON.stringify(carts));
    if (isKept) this.known.set(carts);
    return isKept;
  }
}

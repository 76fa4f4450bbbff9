import { Service } from '@angular/core';

import { nextSlot, parseParkedCarts, withCart } from '../logic/parked-carts';
import type { ParkedCart } from '../records/sales';
import { deviceStorage } from '../storage/device-storage';

const STORAGE_KEY = 'tavro_parked_carts_v1';

/** Carts put aside at the till to serve somebody else. They survive a reload. */
@Service()
export class ParkedCartService {
  private liveCartParker: (() => void) | null = null;

  /** By slot. */
  list(): ParkedCart[] {
    return parseParkedCarts(deviceStorage.read(STORAGE_KEY));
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

  /** To be called before the application reloads. */
  parkLiveCartIfAny(): void {
    try {
      this.liveCartParker?.();
    } catch {
      // The reload goes on all the same.
    }
  }

  private write(carts: ParkedCart[]): boolean {
    return deviceStorage.write(STORAGE_KEY, JSON.stringify(carts));
  }
}

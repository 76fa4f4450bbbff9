import type { ParkedCart } from '../records/sales';
import { isRecord, parseJson } from '../text/json';

/** Carts open at once: the live one and those put aside. */
export const MAX_CARTS = 5;

/** The carts that a stored text holds, by slot; broken ones are left out. */
export function parseParkedCarts(text: string | null): ParkedCart[] {
  const stored = parseJson(text);
  return Array.isArray(stored) ? bySlot(stored.filter(isParkedCart)) : [];
}

/** The list with the cart in it, in place of an older state of the same cart. */
export function withCart(carts: ParkedCart[], cart: ParkedCart): ParkedCart[] {
  return bySlot([...carts.filter((other) => other.id !== cart.id), cart]);
}

/** The lowest free slot. After a reload there can be one cart more than one may open. */
export function nextSlot(usedSlots: readonly number[]): number {
  let slot = 1;
  while (usedSlots.includes(slot)) slot++;
  return slot;
}

function bySlot(carts: ParkedCart[]): ParkedCart[] {
  return [...carts].sort((a, b) => a.slot - b.slot);
}

function isParkedCart(stored: unknown): stored is ParkedCart {
  return (
    isRecord(stored) &&
    typeof stored['id'] === 'string' &&
    typeof stored['slot'] === 'number' &&
    typeof stored['currencyMode'] === 'string' &&
    typeof stored['currencyRate'] === 'number' &&
    stored['currencyRate'] > 0 &&
    Array.isArray(stored['lines'])
  );
}

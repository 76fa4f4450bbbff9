/*
 * Keeps the choices for the cards as signals, read from the device's storage when created and
 * written back with each change.
 */
import { signal, type WritableSignal } from '@angular/core';

import { deviceStorage } from '../../../core/storage/device-storage';

const PACKAGING_CARDS_KEY = 'tavro.quickPick.packagingCards';
const AMOUNT_CARDS_KEY = 'tavro.quickPick.amountCards';
const CARDS_PER_ROW_KEY = 'tavro.quickPick.cardsPerRow';

export const cardsPerRowOptions: readonly number[] = [4, 5, 6, 7, 8];

/** How this device shows its tap cards. What it can't store still applies until the cards are closed. */
export class QuickPickPreferences {
  /**
   * The defaults differ: with nothing stored, packaging cards are on and amount cards are off.
   */
  readonly showPackagingCards = signal(deviceStorage.read(PACKAGING_CARDS_KEY) !== 'false');
  readonly showAmountCards = signal(deviceStorage.read(AMOUNT_CARDS_KEY) === 'true');
  readonly cardsPerRow = signal(6);

  constructor() {
    // A missing or unreadable entry becomes a number that is no option, such as 0, and the 6
    // stays.
    this.takeCardsPerRow(Number(deviceStorage.read(CARDS_PER_ROW_KEY)));
  }

  togglePackagingCards(): void {
    this.toggle(this.showPackagingCards, PACKAGING_CARDS_KEY);
  }

  toggleAmountCards(): void {
    this.toggle(this.showAmountCards, AMOUNT_CARDS_KEY);
  }

  setCardsPerRow(count: number): void {
    this.takeCardsPerRow(count);
    // Writes what the signal holds and not the argument, so a refused count of 12 can't reach the
    // storage.
    deviceStorage.write(CARDS_PER_ROW_KEY, String(this.cardsPerRow()));
  }

  private takeCardsPerRow(count: number): void {
    if (cardsPerRowOptions.includes(count)) this.cardsPerRow.set(count);
  }

  private toggle(choice: WritableSignal<boolean>, key: string): void {
    choice.update((isOn) => !isOn);
    deviceStorage.write(key, String(choice()));
  }
}

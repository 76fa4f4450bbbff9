import { DestroyRef, effect, inject, untracked } from '@angular/core';

import { CurrencyService } from './currency.service';

/**
 * For a selling screen: a new shared rate waits while there are goods in its cart. To be called while the
 * screen is made; ends with it.
 */
export function holdRateWhile(name: string, isInUse: () => boolean): void {
  const currency = inject(CurrencyService);
  const release = currency.registerRateHold(name, isInUse);
  void currency.refreshSharedRate();
  effect(() => {
    if (!isInUse()) untracked(() => currency.adoptPendingSharedRate());
  });
  inject(DestroyRef).onDestroy(() => {
    release();
    currency.adoptPendingSharedRate();
  });
}

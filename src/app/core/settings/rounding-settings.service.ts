import { inject, Service, signal } from '@angular/core';
import { skip } from 'rxjs';

import { CurrencyService } from '../money/currency.service';
import type { RoundingSettings } from '../records/settings';
import type { CurrencyCode } from '../records/values';
import { isWithinRoundingCap } from '../sales/sale-totals';
import { ApiService } from '../server/api.service';
import { CachedSettings } from './cached-settings';

/** How far a cashier may round a total by hand. */
@Service()
export class RoundingSettingsService extends CachedSettings<RoundingSettings> {
  private readonly caps = signal<RoundingSettings | null>(null);

  constructor() {
    super(inject(ApiService), '/rounding-settings');
    // Where no owner has set a limit, the one in pounds follows the rate.
    inject(CurrencyService)
      .rate$.pipe(skip(1))
      .subscribe(() => {
        this.forget();
        if (this.caps()) this.learn();
      });
  }

  /** Screens ask when they open, so that the limits are there before the first total. */
  learn(): void {
    this.get().subscribe({ next: (caps) => this.caps.set(caps), error: () => undefined });
  }

  /** Until the limits are known, nobody is held up by them. */
  allows(difference: number, currency: CurrencyCode): boolean {
    const caps = this.caps();
    const cap = currency === 'USD' ? caps?.capUsd : caps?.capSyp;
    return isWithinRoundingCap(difference, cap ?? null);
  }
}

import { inject, Service } from '@angular/core';

import { ParkedCartService } from '../../core/drafts/parked-cart.service';
import { reloadApp } from '../../core/run/run-settings';

/** Brings what has changed on the shop computer to a till; the sale in progress waits as a held cart. */
@Service()
export class RefreshService {
  private readonly carts = inject(ParkedCartService);

  refreshApp(): void {
    this.carts.parkLiveCartIfAny();
    reloadApp();
  }
}

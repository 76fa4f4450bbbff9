import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type { Revised } from '../records/server';
import type {
  InstallationSetup,
  InstallationSetupRequest,
  StoreInfoRequest,
} from '../records/settings';
import type { CurrencyCode } from '../records/values';
import { ApiService } from '../server/api.service';

/** What the store was set up with on its first day, and its name and contact data since. */
@Service()
export class InstallationSetupService {
  private readonly api = inject(ApiService);

  get(): Observable<InstallationSetup> {
    return this.api.get('/installation-setup');
  }

  /** Fixes the store's base currency for good. */
  complete(
    baseCurrency: CurrencyCode,
    appName: string,
    phone = '',
    address = '',
  ): Observable<unknown> {
    const request: InstallationSetupRequest = { baseCurrency, appName, phone, address };
    return this.api.post('/installation-setup/complete', request);
  }

  updateStoreInfo(info: StoreInfoRequest & Revised): Observable<InstallationSetup> {
    return this.api.put('/installation-setup/store-info', info);
  }
}

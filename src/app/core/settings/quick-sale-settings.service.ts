import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type { QuickSaleSettings } from '../records/settings';
import { ApiService } from '../server/api.service';

@Service()
export class QuickSaleSettingsService {
  private readonly api = inject(ApiService);

  get(): Observable<QuickSaleSettings> {
    return this.api.get('/quick-sale-settings');
  }

  save(enabled: boolean): Observable<QuickSaleSettings> {
    return this.api.put('/quick-sale-settings', { enabled });
  }
}

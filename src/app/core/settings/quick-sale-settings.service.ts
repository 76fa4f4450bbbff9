import { inject, Service } from '@angular/core';
import { type Observable, tap } from 'rxjs';

import { ClientConfigService } from '../config/client-config.service';
import type { QuickSaleSettings } from '../records/settings';
import { ApiService } from '../server/api.service';
import { deviceStorage } from '../storage/device-storage';

const CHOICE_KEY = 'tavro_quick_sale';

/**
 * Whether the shop sells by touch cards. Its choice stands above the installation's switch; the device
 * remembers it for a start without the server.
 */
@Service()
export class QuickSaleSettingsService {
  private readonly api = inject(ApiService);
  private readonly config = inject(ClientConfigService);

  /** Before the first page opens: a café's home depends on it. */
  applyRemembered(): void {
    const choice = deviceStorage.read(CHOICE_KEY);
    if (choice) this.config.setFeature('quickPickCards', choice === 'on');
  }

  get(): Observable<QuickSaleSettings> {
    return this.api
      .get<QuickSaleSettings>('/quick-sale-settings')
      .pipe(tap(({ enabled }) => this.apply(enabled)));
  }

  save(enabled: boolean): Observable<QuickSaleSettings> {
    return this.api
      .put<QuickSaleSettings>('/quick-sale-settings', { enabled })
      .pipe(tap(() => this.apply(enabled)));
  }

  private apply(enabled: boolean | undefined): void {
    if (enabled === undefined) {
      deviceStorage.remove(CHOICE_KEY);
      return;
    }
    deviceStorage.write(CHOICE_KEY, enabled ? 'on' : 'off');
    this.config.setFeature('quickPickCards', enabled);
  }
}

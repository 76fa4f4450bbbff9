/*
 * Keeps the answer of `/kitchen-settings` through the inherited cache; a successful save replaces
 * what is kept.
 */
import { inject, Service } from '@angular/core';

import type { KitchenSettings } from '../records/settings';
import { ApiService } from '../server/api.service';
import { CachedSettings } from './cached-settings';

@Service()
export class KitchenSettingsService extends CachedSettings<KitchenSettings> {
  constructor() {
    super(inject(ApiService), '/kitchen-settings');
  }
}

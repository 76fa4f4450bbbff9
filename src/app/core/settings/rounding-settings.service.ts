import { inject, Service } from '@angular/core';

import type { RoundingSettings } from '../records/settings';
import { ApiService } from '../server/api.service';
import { CachedSettings } from './cached-settings';

/** How far a cashier may round a total by hand. */
@Service()
export class RoundingSettingsService extends CachedSettings<RoundingSettings> {
  constructor() {
    super(inject(ApiService), '/rounding-settings');
  }
}

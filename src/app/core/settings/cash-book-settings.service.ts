/*
 * Gives the shared cache its path, `/cash-book-settings`; reading, saving and keeping the answer
 * are all inherited from `CachedSettings`.
 */
import { inject, Service } from '@angular/core';

import type { CashBookSettings } from '../records/settings';
import { ApiService } from '../server/api.service';
import { CachedSettings } from './cached-settings';

/** The hours of the business day. */
@Service()
export class CashBookSettingsService extends CachedSettings<CashBookSettings> {
  constructor() {
    super(inject(ApiService), '/cash-book-settings');
  }
}

/*
 * Ties the inherited cache to `/receipt-settings`, so that after one answer `get` needs no further
 * request until the page reloads.
 */
import { inject, Service } from '@angular/core';

import type { ReceiptSettings } from '../records/settings';
import { ApiService } from '../server/api.service';
import { CachedSettings } from './cached-settings';

/** Paper, preview and logo of printed documents. */
@Service()
export class ReceiptSettingsService extends CachedSettings<ReceiptSettings> {
  constructor() {
    super(inject(ApiService), '/receipt-settings');
  }
}

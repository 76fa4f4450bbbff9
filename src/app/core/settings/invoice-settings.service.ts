import { Service } from '@angular/core';

import type { InvoiceSettings } from '../records/settings';
import { deviceStorage } from '../storage/device-storage';
import { DeviceSettings } from './device-settings';

const MIGRATED_KEY = 'tavro_invoice_settings_migrated';

/**
 * The contact block that this device prints on documents. Its home is the store server; the rules of
 * `logic/store-contact.ts` bring the two together after a sign-in.
 */
@Service()
export class InvoiceSettingsService extends DeviceSettings<InvoiceSettings> {
  constructor() {
    super('tavro_invoice_settings', { phone1: '', phone2: '', address: '', taxNumber: '' });
  }

  /** As stored: an older record may lack fields. */
  override get(): InvoiceSettings {
    return this.stored() ?? super.get();
  }

  /** The server has taken over what this device knew. */
  isMigratedToBackend(): boolean {
    return deviceStorage.read(MIGRATED_KEY) === '1';
  }

  markMigratedToBackend(): void {
    deviceStorage.write(MIGRATED_KEY, '1');
  }
}

import { Service } from '@angular/core';

import type { KitchenPrinterSettings } from '../records/settings';
import { DeviceSettings } from './device-settings';

export const DEFAULT_KITCHEN_PRINTER_SETTINGS: KitchenPrinterSettings = { deviceName: '' };

/** The printer that this computer tries first for tickets and receipts. */
@Service()
export class KitchenPrinterSettingsService extends DeviceSettings<KitchenPrinterSettings> {
  constructor() {
    super('tavro_kitchen_printer_settings', DEFAULT_KITCHEN_PRINTER_SETTINGS);
  }
}

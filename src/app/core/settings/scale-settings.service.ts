import { Service } from '@angular/core';

import { DEFAULT_SCALE_SETTINGS, type ScaleBarcodeSettings } from '../goods/scale-barcode';
import { DeviceSettings } from './device-settings';

/** How this device reads the labels of the shop's scale. Read it anew for every scan. */
@Service()
export class ScaleSettingsService extends DeviceSettings<ScaleBarcodeSettings> {
  constructor() {
    super('tavro_scale_settings', DEFAULT_SCALE_SETTINGS);
  }
}

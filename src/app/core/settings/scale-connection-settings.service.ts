/*
 * Stores the scale connection on this device under its own key. Fields missing from the stored
 * record come from the defaults: a port alone still reads as disabled at 9600.
 */
import { Service } from '@angular/core';

import type { ScaleConnectionSettings } from '../records/settings';
import { DeviceSettings } from './device-settings';

export const SCALE_CONNECTION_DEFAULTS: ScaleConnectionSettings = {
  enabled: false,
  comPort: '',
  baudRate: 9600,
};

/** The scale on this computer's serial port. */
@Service()
export class ScaleConnectionSettingsService extends DeviceSettings<ScaleConnectionSettings> {
  constructor() {
    super('tavro_scale_connection_settings', SCALE_CONNECTION_DEFAULTS);
  }
}

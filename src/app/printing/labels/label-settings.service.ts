import { Service } from '@angular/core';

import { shellBridge } from '../../core/run/shell-bridge';
import { DeviceSettings } from '../../core/settings/device-settings';
import { DEFAULT_LABEL_PRINT_SETTINGS, type LabelPrintSettings } from './label-page';

@Service()
export class LabelSettingsService extends DeviceSettings<LabelPrintSettings> {
  constructor() {
    super('tavro_label_print_settings', DEFAULT_LABEL_PRINT_SETTINGS);
  }

  override save(settings: LabelPrintSettings): void {
    try {
      super.save(settings);
    } catch {
      // The dialog goes on with what was chosen.
    }
  }

  /** The printers that the desktop shell knows; none without it. */
  async listPrinters(): Promise<string[]> {
    try {
      return (await shellBridge()?.getPrinters?.()) ?? [];
    } catch {
      return [];
    }
  }
}

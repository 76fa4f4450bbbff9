/*
 * Lets the user pick one of this computer's printers for the tickets and stores its name. The
 * stored name and the names that the shell reports are combined into one list for the select. The
 * settings are at hand as soon as the component is created, so there is no load to wait for, and a
 * submit goes through storeHere.
 */
import { Component, inject, signal } from '@angular/core';
import { Printer } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import { shellBridge } from '../../../core/run/shell-bridge';
import { KitchenPrinterSettingsService } from '../../../core/settings/kitchen-printer-settings.service';
import { FieldComponent } from '../../../ui/field/field.component';
import { SectionSaving } from '../section/section-saving';
import { SettingsFormComponent } from '../section/settings-form.component';
import { SettingsSectionComponent } from '../section/settings-section.component';
import { listedWith, namesFrom } from './shell-names';

/** The printer of this computer that tickets go to. */
@Component({
  selector: 'app-kitchen-printer',
  imports: [FieldComponent, SettingsFormComponent, SettingsSectionComponent],
  template: `
    <app-settings-section
      [icon]="icon"
      [heading]="texts.instant('kitchenPrinterSettingsSection')"
      [text]="texts.instant('kitchenPrinterSettingsDesc')"
    >
      <app-settings-form [saving]="saving" (submitted)="saveKitchenPrinterSettings()">
        <div class="pad">
          <app-field [label]="texts.instant('kitchenPrinterSelectLabel')">
            <span class="input">
              <select #printer (change)="deviceName.set(printer.value)">
                <option value="" [selected]="!deviceName()">
                  {{ texts.instant('kitchenPrinterNoneOption') }}
                </option>
                @for (name of printers(); track name) {
                  <option [value]="name" [selected]="name === deviceName()">{{ name }}</option>
                }
              </select>
            </span>
          </app-field>
        </div>
      </app-settings-form>
    </app-settings-section>
  `,
})
export class KitchenPrinterComponent {
  private readonly settings = inject(KitchenPrinterSettingsService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = Printer;

  /**
   * Empty text means that no printer is chosen, which is also the value of the first option. The
   * fields below read this signal as they are created, so it has to stand before them.
   */
  protected readonly deviceName = signal(this.settings.get().deviceName);
  /**
   * Without a shell, or with one that has no getPrinters, the optional calls give undefined
   * instead of throwing.
   */
  private readonly availablePrinters = namesFrom(() => shellBridge()?.getPrinters?.());
  /**
   * The name is read once, at creation, so choosing another printer later does not change what
   * this list was built with.
   */
  protected readonly printers = listedWith(this.availablePrinters, this.deviceName());
  protected readonly saving = new SectionSaving(this.deviceName);

  constructor() {
    this.saving.keep();
  }

  protected saveKitchenPrinterSettings(): void {
    const deviceName = this.deviceName();
    this.saving.storeHere(() => this.settings.save({ deviceName }), 'kitchenPrinterSaved');
  }
}

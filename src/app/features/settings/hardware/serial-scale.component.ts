/*
 * Sets up a scale on a port of this computer: whether it is used, on which port, and at what baud
 * rate. The stored connection fills the signals, and the shell is asked for the port names that
 * the select offers. A submit stores the three values together, provided that the baud rate is
 * complete.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { Scale } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import { shellBridge } from '../../../core/run/shell-bridge';
import { ScaleConnectionSettingsService } from '../../../core/settings/scale-connection-settings.service';
import { FieldComponent } from '../../../ui/field/field.component';
import { NumberDirective } from '../../../ui/number/number.directive';
import { SectionSaving } from '../section/section-saving';
import { SettingsFormComponent } from '../section/settings-form.component';
import { SettingsSectionComponent } from '../section/settings-section.component';
import { listedWith, namesFrom } from './shell-names';

/** A scale on a port of this computer. */
@Component({
  selector: 'app-serial-scale',
  imports: [FieldComponent, NumberDirective, SettingsFormComponent, SettingsSectionComponent],
  template: `
    <app-settings-section
      [icon]="icon"
      [heading]="texts.instant('directScaleSettingsSection')"
      [text]="texts.instant('directScaleSettingsDesc')"
    >
      <app-settings-form
        [saving]="saving"
        [incomplete]="!isComplete()"
        (submitted)="saveScaleConnectionSettings()"
      >
        <div class="pad fields">
          <label class="check wide">
            <input #on type="checkbox" [checked]="enabled()" (change)="enabled.set(on.checked)" />
            <b>{{ texts.instant('directScaleEnabledLabel') }}</b>
          </label>
          <app-field [label]="texts.instant('directScaleComPortLabel')">
            <span class="input">
              <select #port (change)="comPort.set(port.value)">
                <option value="" [selected]="!comPort()">
                  {{ texts.instant('directScaleComPortNoneOption') }}
                </option>
                @for (name of ports(); track name) {
                  <option [value]="name" [selected]="name === comPort()">{{ name }}</option>
                }
              </select>
            </span>
          </app-field>
          <app-field [label]="texts.instant('directScaleBaudRateLabel')">
            <span class="input"><input min="1" [(appNumber)]="baudRate" /></span>
          </app-field>
        </div>
      </app-settings-form>
    </app-settings-section>
  `,
})
export class SerialScaleComponent {
  private readonly settings = inject(ScaleConnectionSettingsService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = Scale;

  /**
   * Read once and shared by the fields below, which take their first values from it, so it must
   * stay above them.
   */
  private readonly stored = this.settings.get();
  protected readonly enabled = signal(this.stored.enabled);
  protected readonly comPort = signal(this.stored.comPort);
  /**
   * The type allows null because a number field can be emptied; isComplete and typed both have to
   * deal with that.
   */
  protected readonly baudRate = signal<number | null>(this.stored.baudRate);
  /**
   * In a plain browser there is no bridge, and a shell may lack scaleListPorts; either way
   * namesFrom is handed undefined and no error is thrown here.
   */
  private readonly availableComPorts = namesFrom(() => shellBridge()?.scaleListPorts?.());
  /**
   * The stored port is passed along with the reported ones, so the list is built from both. It is
   * the port as it was at creation, not the one chosen since.
   */
  protected readonly ports = listedWith(this.availableComPorts, this.stored.comPort);

  /**
   * An emptied rate counts as 0 and is incomplete, as is anything below 1, while 9600 passes. This
   * holds for a scale that is switched off too, and the port plays no part in it.
   */
  protected readonly isComplete = computed(() => (this.baudRate() ?? 0) >= 1);
  private readonly typed = computed(() => ({
    enabled: this.enabled(),
    comPort: this.comPort(),
    baudRate: this.baudRate() ?? 0,
  }));
  protected readonly saving = new SectionSaving(this.typed);

  constructor() {
    this.saving.keep();
  }

  protected saveScaleConnectionSettings(): void {
    // The template gives the same answer to the form as its incomplete input. It is asked again
    // here, so that a submit which still arrives cannot store the 0 that typed puts in for an
    // emptied rate.
    if (!this.isComplete()) return;
    this.saving.storeHere(() => this.settings.save(this.typed()), 'scaleSettingsSaved');
  }
}

/*
 * Edits the rules by which this device takes a scale's label apart: its prefixes, whether it
 * carries a weight or a price, and how many digits each part has. Each stored setting is copied
 * into a signal of its own, and one computed value puts them together again for the check and for
 * saving.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { LucideScanBarcode } from '@lucide/angular';

import type { ScaleBarcodeSettings } from '../../../core/goods/scale-barcode';
import { TranslationService } from '../../../core/i18n/translation.service';
import { latinDigits } from '../../../core/numbers/latin-digits';
import { ScaleSettingsService } from '../../../core/settings/scale-settings.service';
import { FieldComponent } from '../../../ui/field/field.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { NumberDirective } from '../../../ui/number/number.directive';
import { SectionSaving } from '../section/section-saving';
import { SettingsFormComponent } from '../section/settings-form.component';
import { SettingsSectionComponent } from '../section/settings-section.component';

/** How this device reads the labels that the shop's scale prints. */
@Component({
  selector: 'app-scale-barcodes',
  imports: [
    FieldComponent,
    NumberDirective,
    SettingsFormComponent,
    SettingsSectionComponent,
    TextDirective,
  ],
  templateUrl: './scale-barcodes.component.html',
})
export class ScaleBarcodesComponent {
  private readonly settings = inject(ScaleSettingsService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = LucideScanBarcode;
  /**
   * The constant assertion keeps the modes as the literals 'weight' and 'price', where plain
   * strings would not fit a narrower type.
   */
  protected readonly modes = [
    { mode: 'weight', label: 'scaleModeWeight' },
    { mode: 'price', label: 'scaleModePrice' },
  ] as const;

  private readonly stored = this.settings.get();
  protected readonly enabled = signal(this.stored.enabled);
  /**
   * The list is shown as one text with commas, which the split below turns back into a list.
   */
  protected readonly prefixes = signal(this.stored.prefixes.join());
  protected readonly mode = signal(this.stored.mode);
  protected readonly pluDigits = signal<number | null>(this.stored.pluDigits);
  protected readonly valueDigits = signal<number | null>(this.stored.valueDigits);
  protected readonly decimalPlaces = signal<number | null>(this.stored.decimalPlaces);

  /**
   * Blank parts are dropped, so "21, 22,," gives 21 and 22. An emptied number field is null and
   * becomes a value that isComplete rejects: 0 for the digit counts, but -1 for the decimal
   * places, where 0 is a proper choice.
   */
  private readonly typed = computed<ScaleBarcodeSettings>(() => ({
    enabled: this.enabled(),
    // Labels carry Latin digits, whatever the keyboard types.
    prefixes: latinDigits(this.prefixes())
      .split(/[,،]/)
      .map((prefix) => prefix.trim())
      .filter(Boolean),
    mode: this.mode(),
    pluDigits: this.pluDigits() ?? 0,
    valueDigits: this.valueDigits() ?? 0,
    decimalPlaces: this.decimalPlaces() ?? -1,
  }));
  protected readonly isComplete = computed(() => {
    const { pluDigits, valueDigits, decimalPlaces } = this.typed();
    return pluDigits >= 1 && valueDigits >= 1 && decimalPlaces >= 0;
  });
  protected readonly saving = new SectionSaving(this.typed);

  constructor() {
    this.saving.keep();
  }

  protected saveScaleSettings(): void {
    // Stops the 0 or -1 of an emptied field from reaching the stored settings.
    if (!this.isComplete()) return;
    this.saving.storeHere(() => this.settings.save(this.typed()), 'scaleSettingsSaved');
  }
}

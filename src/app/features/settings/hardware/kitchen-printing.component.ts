/*
 * Switches kitchen tickets on or off for the shop with one checkbox. The stored settings are given
 * to an edit that is tied to the enabled signal, the checkbox writes that signal, and a submit
 * sends its value with the revision from the edit.
 */
import { Component, inject, signal } from '@angular/core';
import { CookingPot } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import type { KitchenSettings } from '../../../core/records/settings';
import { KitchenSettingsService } from '../../../core/settings/kitchen-settings.service';
import { fieldsForm, RecordEdit } from '../../../ui/form/record-edit';
import { SectionSaving } from '../section/section-saving';
import { SettingsFormComponent } from '../section/settings-form.component';
import { SettingsSectionComponent } from '../section/settings-section.component';

/** Whether the shop has a kitchen to send tickets to. */
@Component({
  selector: 'app-kitchen-printing',
  imports: [SettingsFormComponent, SettingsSectionComponent],
  template: `
    <app-settings-section
      [icon]="icon"
      [heading]="texts.instant('kitchenEnabledSection')"
      [text]="texts.instant('kitchenEnabledDesc')"
    >
      <app-settings-form [saving]="saving" (submitted)="saveKitchenEnabledSettings()">
        <div class="pad">
          <label class="check">
            <input #on type="checkbox" [checked]="enabled()" (change)="enabled.set(on.checked)" />
            <b>{{ texts.instant('kitchenEnabledToggleLabel') }}</b>
          </label>
        </div>
      </app-settings-form>
    </app-settings-section>
  `,
})
export class KitchenPrintingComponent {
  private readonly settings = inject(KitchenSettingsService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = CookingPot;

  /**
   * This false is a starting value until the stored settings arrive and says nothing about the
   * shop's real choice.
   */
  protected readonly enabled = signal(false);
  /**
   * Fields are set up from top to bottom: the edit needs the signal above it, and saving needs
   * both, so their order matters.
   */
  private readonly edit = new RecordEdit(
    fieldsForm(({ enabled }: KitchenSettings) => ({ enabled }), {
      enabled: [this.enabled, 'kitchenEnabledToggleLabel'],
    }),
  );
  protected readonly saving = new SectionSaving(this.enabled, this.edit);

  constructor() {
    this.saving.load(this.settings.present(), 'kitchenEnabledLoadFailed', (stored) =>
      this.edit.begin(stored),
    );
  }

  protected saveKitchenEnabledSettings(): void {
    // Without this check an early submit could send the initial false and switch off a kitchen
    // that is in use.
    if (!this.saving.isLoaded()) return;
    // The checkbox is read inside the callback, so its value and the revision are put together at
    // the moment the edit asks for the request.
    this.saving.save(
      this.edit.save((revision) => this.settings.save({ enabled: this.enabled(), revision })),
      'kitchenEnabledSaved',
      'kitchenEnabledSaveFailed',
    );
  }
}

/*
 * Edits two caps on rounding, one in USD and one in SYP. Stored values reach the two signals
 * through `edit`, and the number inputs write to the same signals. `isComplete` then decides
 * whether the form may be saved, and `saving` reports the result. Both caps go out together with
 * the revision that `edit` supplies.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { Coins } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import type { RoundingSettings } from '../../../core/records/settings';
import { RoundingSettingsService } from '../../../core/settings/rounding-settings.service';
import { FieldComponent } from '../../../ui/field/field.component';
import { NumberDirective } from '../../../ui/number/number.directive';
import { fieldsForm, RecordEdit } from '../../../ui/form/record-edit';
import { SectionSaving } from '../section/section-saving';
import { SettingsFormComponent } from '../section/settings-form.component';
import { SettingsSectionComponent } from '../section/settings-section.component';

/** By how much a cashier may change the total. */
@Component({
  selector: 'app-rounding',
  imports: [FieldComponent, NumberDirective, SettingsFormComponent, SettingsSectionComponent],
  template: `
    <app-settings-section
      [icon]="icon"
      [heading]="texts.instant('roundingSettingsSection')"
      [text]="texts.instant('roundingSettingsDesc')"
    >
      <app-settings-form
        [saving]="saving"
        [incomplete]="!isComplete()"
        (submitted)="saveRoundingSettings()"
      >
        <div class="pad fields">
          <app-field
            [label]="texts.instant('roundingCapUsdLabel')"
            [hint]="texts.instant('roundingCapUnlimitedHint')"
          >
            <span class="input input--money">
              <input min="0" [(appNumber)]="capUsd" />
              <span class="cur">USD</span>
            </span>
          </app-field>
          <app-field
            [label]="texts.instant('roundingCapSypLabel')"
            [hint]="texts.instant('roundingCapUnlimitedHint')"
          >
            <span class="input input--money">
              <input min="0" [(appNumber)]="capSyp" />
              <span class="cur">SYP</span>
            </span>
          </app-field>
        </div>
      </app-settings-form>
    </app-settings-section>
  `,
})
export class RoundingComponent {
  private readonly settings = inject(RoundingSettingsService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = Coins;

  /**
   * Null stands for a field without a number, which is different from a cap of 0. Both start at 0
   * until the stored record arrives.
   */
  protected readonly capUsd = signal<number | null>(0);
  protected readonly capSyp = signal<number | null>(0);
  /**
   * Zero counts as complete, null and negative numbers do not: 0 and 500 pass, null and 500 fail.
   */
  protected readonly isComplete = computed(() =>
    [this.capUsd(), this.capSyp()].every((cap) => cap !== null && cap >= 0),
  );
  private readonly edit = new RecordEdit(
    fieldsForm(({ capUsd, capSyp }: RoundingSettings) => ({ capUsd, capSyp }), {
      capUsd: [this.capUsd, 'roundingCapUsdLabel'],
      capSyp: [this.capSyp, 'roundingCapSypLabel'],
    }),
  );
  /**
   * Has to follow `edit`, since fields are initialised in order. It also injects services, so it
   * must be created along with the component.
   */
  protected readonly saving = new SectionSaving(() => [this.capUsd(), this.capSyp()], this.edit);

  constructor() {
    // `begin` fills the signals first, and only then does `saving` note them as stored. If reading
    // fails, nothing is noted and saving stays locked.
    this.saving.load(this.settings.present(), 'roundingSettingsLoadFailed', (stored) =>
      this.edit.begin(stored),
    );
  }

  protected saveRoundingSettings(): void {
    // The disabled button is not enough, because Enter submits the form without asking either
    // question. The check also makes the `!` below valid: neither cap can be null after it.
    if (!this.saving.isLoaded() || !this.isComplete()) return;
    this.saving.save(
      this.edit.save((revision) =>
        this.settings.save({ capUsd: this.capUsd()!, capSyp: this.capSyp()!, revision }),
      ),
      'roundingSettingsSaved',
      'roundingSettingsSaveFailed',
    );
  }
}

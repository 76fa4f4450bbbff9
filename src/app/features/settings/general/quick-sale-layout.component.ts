/*
 * Reads whether quick sale is on, and saves a new choice as soon as it is made. The shown value
 * changes in the callback of the save and not at the click, so it keeps the former choice while
 * the request runs.
 */
import { Component, inject, signal } from '@angular/core';
import { Pointer } from 'lucide';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { QuickSaleSettingsService } from '../../../core/settings/quick-sale-settings.service';
import { SectionMessageComponent } from '../section/section-message.component';
import { SectionSaving } from '../section/section-saving';
import { SettingsSectionComponent } from '../section/settings-section.component';

/** Classic sale screen, or touch cards beside it. A choice is saved at once. */
@Component({
  selector: 'app-quick-sale-layout',
  imports: [SectionMessageComponent, SettingsSectionComponent],
  templateUrl: './quick-sale-layout.component.html',
  styleUrl: './quick-sale-layout.component.css',
})
export class QuickSaleLayoutComponent {
  private readonly settings = inject(QuickSaleSettingsService);
  private readonly config = inject(ClientConfigService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = Pointer;

  /** Null until it is read. */
  protected readonly quickSaleEnabled = signal<boolean | null>(null);
  protected readonly saving = new SectionSaving(this.quickSaleEnabled);

  constructor() {
    // The feature flag decides just where the stored choice is null or undefined. A stored false
    // stays false, even if the flag is on.
    this.saving.load(this.settings.get(), 'quickSaleSettingsLoadFailed', ({ enabled }) =>
      this.quickSaleEnabled.set(enabled ?? this.config.isFeatureEnabled('quickPickCards')),
    );
  }

  protected onQuickSaleChoice(enabled: boolean): void {
    // Choosing what is already set sends no request, and neither does a click before the stored
    // choice has been read.
    if (!this.saving.isLoaded() || enabled === this.quickSaleEnabled()) return;
    this.saving.save(
      this.settings.save(enabled),
      'quickSaleSettingsSaved',
      'quickSaleSettingsSaveFailed',
      () => this.quickSaleEnabled.set(enabled),
    );
  }
}

import { Component, computed, inject, signal } from '@angular/core';

import type { TextKey } from '../../core/i18n/dictionary';
import { TranslationService } from '../../core/i18n/translation.service';
import { LIMITS } from '../../core/theme/theme';
import type { AppearanceSettings } from '../../core/records/settings';
import { ThemeService } from '../../core/theme/theme.service';
import { BannerComponent } from '../../ui/banner/banner.component';
import { BusyComponent } from '../../ui/busy/busy.component';
import { ColourChoiceComponent } from './colour-choice.component';
import { ACCENT_COLOUR_PRESETS, PRIMARY_COLOUR_PRESETS } from './colour-presets';

/** Below this, what lies under a card begins to show through its text. */
const READABLE_OPACITY = 0.75;

/** The look of the application. A change shows at once; "Save" keeps it for the store. */
@Component({
  selector: 'app-appearance-settings',
  imports: [BannerComponent, BusyComponent, ColourChoiceComponent],
  templateUrl: './appearance-settings.component.html',
  styleUrl: './appearance-settings.component.css',
})
export class AppearanceSettingsComponent {
  private readonly themes = inject(ThemeService);
  protected readonly texts = inject(TranslationService);

  protected readonly theme = this.themes.theme;
  protected readonly isClassic = computed(() => this.theme().mode === 'classic');
  protected readonly lowContrast = computed(
    () => !this.isClassic() && this.theme().surfaceOpacity < READABLE_OPACITY,
  );
  /** Which of the two buttons waits for the server. */
  protected readonly saving = signal<'save' | 'reset' | null>(null);
  /** How the last attempt ended. */
  protected readonly outcome = signal<{ tone: 'ok' | 'bad'; textKey: TextKey } | null>(null);

  protected readonly modes = [
    { mode: 'classic', labelKey: 'appearanceModeClassic' },
    { mode: 'custom', labelKey: 'appearanceModeCustom' },
  ] as const;
  protected readonly primaryPresets = PRIMARY_COLOUR_PRESETS;
  protected readonly accentPresets = ACCENT_COLOUR_PRESETS;
  protected readonly limits = LIMITS;

  protected setMode(mode: AppearanceSettings['mode']): void {
    this.themes.preview({ mode });
  }

  protected setPrimary(primary: string): void {
    this.themes.preview({ primary });
  }

  protected setAccent(accent: string): void {
    this.themes.preview({ accent });
  }

  protected setOpacity(surfaceOpacity: number): void {
    this.themes.preview({ surfaceOpacity });
  }

  protected setBlur(blurPx: number): void {
    this.themes.preview({ blurPx });
  }

  protected setRadius(radiusPx: number): void {
    this.themes.preview({ radiusPx });
  }

  protected save(): Promise<void> {
    return this.send('save', 'appearanceSaved');
  }

  protected reset(): Promise<void> {
    return this.send('reset', 'appearanceReset');
  }

  private async send(step: 'save' | 'reset', doneKey: TextKey): Promise<void> {
    if (this.saving()) return;
    this.saving.set(step);
    this.outcome.set(null);
    try {
      await this.themes[step]();
      this.outcome.set({ tone: 'ok', textKey: doneKey });
    } catch {
      this.outcome.set({ tone: 'bad', textKey: 'appearanceSaveFailed' });
    }
    this.saving.set(null);
  }
}

/*
 * Lets the user try out a look and then save or reset it. The setters pass their one changed field
 * to `ThemeService` as a preview, and the signals here read the theme back from that service, so
 * the component holds no copy of the look. `RecordEdit` ties the look kept on this device to the
 * one the server answers with and supplies the revision for a save. `send` runs both saving and
 * resetting through one `FormSaving`.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { defer, tap } from 'rxjs';

import { TranslationService } from '../../core/i18n/translation.service';
import { LIMITS } from '../../core/theme/theme';
import type { AppearanceSettings } from '../../core/records/settings';
import { AppearanceSettingsService } from '../../core/theme/appearance-settings.service';
import { ThemeService } from '../../core/theme/theme.service';
import { BannerComponent } from '../../ui/banner/banner.component';
import { BusyComponent } from '../../ui/busy/busy.component';
import { FormSaving } from '../../ui/form/form-saving';
import { RecordEdit } from '../../ui/form/record-edit';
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
  /**
   * The warning is for the custom mode alone: an opacity of 0.74 raises it, 0.75 does not.
   */
  protected readonly lowContrast = computed(
    () => !this.isClassic() && this.theme().surfaceOpacity < READABLE_OPACITY,
  );
  /**
   * The revision is left out of what the user can edit; it reaches `save` through the callback in
   * `send`.
   */
  private readonly edit = new RecordEdit<AppearanceSettings, Omit<AppearanceSettings, 'revision'>>({
    read: (look) => this.themes.kept(look),
    typed: () => this.themes.kept(),
    // Typed values are spread last, so a look that arrives from the server does not undo what the
    // user has just changed.
    show: (look, typed) => this.themes.preview({ ...look, ...typed }),
    names: {
      mode: [
        'appearanceMode',
        (mode, texts) =>
          texts.instant(mode === 'classic' ? 'appearanceModeClassic' : 'appearanceModeCustom'),
      ],
      primary: 'appearancePrimary',
      accent: 'appearanceAccent',
      surfaceOpacity: 'appearanceOpacity',
      blurPx: 'appearanceBlur',
      radiusPx: 'appearanceRadius',
    },
  });
  /**
   * Shared by both buttons, so a save and a reset cannot run at the same time.
   */
  protected readonly saving = new FormSaving();
  /** Which of the two buttons was pressed last. */
  protected readonly step = signal<'save' | 'reset'>('save');
  protected readonly isDone = signal(false);

  protected readonly modes = [
    { mode: 'classic', labelKey: 'appearanceModeClassic' },
    { mode: 'custom', labelKey: 'appearanceModeCustom' },
  ] as const;
  protected readonly primaryPresets = PRIMARY_COLOUR_PRESETS;
  protected readonly accentPresets = ACCENT_COLOUR_PRESETS;
  protected readonly limits = LIMITS;

  constructor() {
    // Starts from the kept look, so the panel has something to show before the server answers.
    this.edit.follow(this.themes.kept(), inject(AppearanceSettingsService).get());
  }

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

  protected send(step: 'save' | 'reset'): void {
    // This comes before `step` is set, so a press during a request leaves `step` on the request
    // that is still running.
    if (this.saving.busy()) return;
    this.step.set(step);
    // Success from an earlier press must not stand while a new request is under way.
    this.isDone.set(false);
    // `defer` holds the call to the service back until the request is subscribed to. After a
    // successful reset, `follow` takes the kept look as the new starting point; a failed one skips
    // that step and leaves the edit as it was.
    const request =
      step === 'save'
        ? this.edit.save((revision) => defer(() => this.themes.save({ revision })))
        : defer(() => this.themes.reset()).pipe(tap(() => this.edit.follow(this.themes.kept())));
    this.saving.send<unknown>(
      request,
      () => this.texts.instant('appearanceSaveFailed'),
      () => this.isDone.set(true),
    );
  }
}

/*
 * Shows release notes as a list of bullets inside a settings section, with the running version
 * above them if the shell names one. The notes come in from the parent and are not fetched here.
 * The template tells three states apart: notes to show, still loading, and none for this version.
 */
import { Component, inject, input } from '@angular/core';
import { Gift } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import { shellBridge } from '../../../core/run/shell-bridge';
import type { ReleaseNotes } from '../../../shell/updates/release-notes';
import { SettingsSectionComponent } from '../section/settings-section.component';

/** The notes of the running version. */
@Component({
  selector: 'app-whats-new-section',
  imports: [SettingsSectionComponent],
  template: `
    <app-settings-section
      [icon]="icon"
      [heading]="texts.instant('whatsNewSection')"
      [text]="texts.instant('whatsNewDesc')"
    >
      <div class="card">
        <div class="pad">
          @if (runningVersion) {
            <p>
              {{ texts.instant('whatsNewRunningVersion') }}:
              <b class="n">v{{ runningVersion }}</b>
            </p>
          }
          @if (notes(); as notes) {
            <p class="hint n">{{ releaseNotesMeta(notes) }}</p>
            <ul class="news">
              @for (bullet of notes.bullets; track $index) {
                <li>
                  <bdi>{{ bullet }}</bdi>
                </li>
              }
            </ul>
          } @else {
            <p class="hint">
              {{ texts.instant(notes() === undefined ? 'loading' : 'whatsNewEmpty') }}
            </p>
          }
        </div>
      </div>
    </app-settings-section>
  `,
  styles: `
    .news {
      padding-inline-start: 20px;
      line-height: 1.8;
    }
  `,
})
export class WhatsNewSectionComponent {
  /** Null when the version came without notes, undefined while they are read. */
  readonly notes = input<ReleaseNotes | null>();

  protected readonly texts = inject(TranslationService);
  protected readonly icon = Gift;
  /**
   * Read once on creation. Without a shell bridge there is no version, and the template leaves out
   * that line.
   */
  protected readonly runningVersion = shellBridge()?.appVersion ?? '';

  /** "v3.0.1 · 2027-01-31"; the version only where it is another one than the running. */
  protected releaseNotesMeta({ version, releaseDate }: ReleaseNotes): string {
    // May be an empty or missing version instead of a boolean; the filter below drops any of these
    // alike.
    const isOther = version && version !== this.runningVersion;
    // Filtering before joining avoids a stray separator. Running 3.0.1 with notes for 3.0.0 gives
    // "v3.0.0 · " and the date; notes for 3.0.1 give the date alone.
    return [isOther && `v${version}`, releaseDate].filter(Boolean).join(' · ');
  }
}

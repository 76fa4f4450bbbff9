/*
 * Shows a banner above the footer that names the default PIN and offers to change it. Whether it
 * appears is computed from the session's flag, the user's role, the till mode and the first-run
 * questions. Both buttons end in dismiss(), which clears the session's flag; this component keeps
 * no state of its own.
 */
import { Component, computed, inject } from '@angular/core';
import { TriangleAlert, X } from 'lucide';

import { ClientConfigService } from '../../core/config/client-config.service';
import { fillText } from '../../core/i18n/fill-text';
import { TranslationService } from '../../core/i18n/translation.service';
import { TillModeService } from '../../core/run/till-mode.service';
import { PermissionsService } from '../../core/session/permissions.service';
import { IconDirective } from '../../ui/icon/icon.directive';
import { FirstRunService } from '../first-run/first-run.service';
import { SessionLifeService } from '../session/session-life.service';
import { ShellPanelsService } from '../shell-panels.service';

/** Tells an administrator that this device still has the PIN that everybody knows. */
@Component({
  selector: 'app-default-pin-notice',
  imports: [IconDirective],
  template: `
    @if (isShown()) {
      <div class="banner tone-warn" role="status">
        <svg [appIcon]="icons.triangleAlert" class="i"></svg>
        <p class="grow">{{ text() }}</p>
        <button type="button" class="btn btn--sm" (click)="changePin()">
          {{ texts.instant('changePin') }}
        </button>
        <button
          type="button"
          class="btn btn--quiet btn--icon btn--sm"
          [title]="texts.instant('dismiss')"
          (click)="dismiss()"
        >
          <svg [appIcon]="icons.x" class="i i--s"></svg>
        </button>
      </div>
    }
  `,
  styles: `
    .banner {
      position: fixed;
      inset-inline: 0;
      inset-block-end: calc(16px + var(--footer-height));
      z-index: var(--z-drawer);
      align-items: center;
      inline-size: fit-content;
      max-inline-size: min(640px, calc(100vw - 24px));
      margin-inline: auto;
      box-shadow: var(--shadow-pop);
    }
  `,
})
export class DefaultPinNoticeComponent {
  protected readonly icons = { triangleAlert: TriangleAlert, x: X };

  private readonly session = inject(SessionLifeService);
  private readonly firstRun = inject(FirstRunService);
  private readonly panels = inject(ShellPanelsService);
  private readonly permissions = inject(PermissionsService);
  private readonly tillMode = inject(TillModeService);
  private readonly config = inject(ClientConfigService);
  protected readonly texts = inject(TranslationService);

  /**
   * All five conditions must hold. The first-run ones merely hold the notice back: they leave the
   * session's flag as it is, so the notice is still due once setup and rate question are out of
   * the way.
   */
  protected readonly isShown = computed(
    () =>
      this.session.showDefaultPinNotice() &&
      this.permissions.isAdmin() &&
      !this.tillMode.locked &&
      // On a phone it would lie over the buttons of what is asked first.
      !this.firstRun.openSetup() &&
      !this.firstRun.rateQuestion(),
  );
  /**
   * Fills the pin placeholder of the translated sentence from the shop's configuration; without a
   * configured PIN the place stays empty.
   */
  protected readonly text = computed(() =>
    fillText(this.texts.instant('pinDefaultNotice'), {
      pin: this.config.get().supervisorPin ?? '',
    }),
  );

  /**
   * The notice goes as soon as the settings panel opens, whether or not a new PIN is then saved.
   */
  protected changePin(): void {
    this.panels.pinSettingsOpen.set(true);
    this.dismiss();
  }

  /**
   * The flag belongs to the session service, so the notice stays away until something sets it
   * there again.
   */
  protected dismiss(): void {
    this.session.showDefaultPinNotice.set(false);
  }
}

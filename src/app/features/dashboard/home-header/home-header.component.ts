/*
 * Shows a greeting, the date and a running clock, with a picture if the configuration names one. A
 * timer renews the single signal `now`, and all three texts are derived from it, so they move on
 * together. Permission, mode and picture are read once, when the component is created.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { Package } from 'lucide';

import { ClientConfigService } from '../../../core/config/client-config.service';
import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { dateText } from '../../../core/days/days';
import { appMode } from '../../../core/run/run-settings';
import { PermissionsService } from '../../../core/session/permissions.service';
import { IconDirective } from '../../../ui/icon/icon.directive';

const CLOCK_MS = 1000;

/** Greeting, clock and day above the till. By itself, since it is drawn anew every second. */
@Component({
  selector: 'app-home-header',
  imports: [IconDirective, RouterLink],
  templateUrl: './home-header.component.html',
  styleUrl: './home-header.component.css',
  host: { '[class.has-picture]': '!!picture', '[style.--picture]': 'picture' },
})
export class HomeHeaderComponent {
  protected readonly icons = { package: Package };

  protected readonly texts = inject(TranslationService);
  protected readonly showsProducts =
    inject(PermissionsService).hasPermission('PAGE_PRODUCTS') && appMode() !== 'pos';
  /**
   * `cssUrl` is declared below the class, which works because this runs only when an instance is
   * created. Without an image it gives null, and the host gets neither the class nor the style
   * property.
   */
  protected readonly picture = cssUrl(inject(ClientConfigService).get().dashboard?.headerImage);

  private readonly now = signal(new Date());

  constructor() {
    const clock = setInterval(() => this.now.set(new Date()), CLOCK_MS);
    // The interval would otherwise keep running, and keep the component in memory, after it has
    // left the page.
    inject(DestroyRef).onDestroy(() => clearInterval(clock));
  }

  protected getGreeting(): TextKey {
    const hour = this.now().getHours();
    // Goes by the device's clock: 11:59 is still morning, 12:00 to 17:59 is afternoon, and 18:00
    // begins the evening.
    if (hour < 12) return 'goodMorning';
    return hour < 18 ? 'goodAfternoon' : 'goodEvening';
  }

  protected getCurrentDate(): string {
    return dateText(this.now(), 'weekday');
  }

  /** As the device writes it, with the digits of the rest of the page. */
  protected currentTime(): string {
    return this.now().toLocaleTimeString([], {
      hour: '2-digit',
      minute: '2-digit',
      second: '2-digit',
      numberingSystem: 'latn',
    });
  }
}

/** Quoted, so that no character of the address ends it. */
const cssUrl = (address?: string): string | null =>
  address ? `url(${JSON.stringify(new URL(address, document.baseURI).href)})` : null;

/*
 * Shows the server's host and port and the name of this terminal, all worked out once when the
 * component is created.
 */
import { Component, inject } from '@angular/core';
import { Network } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import { bridgeTerminalName, currentApiBaseUrl } from '../../../core/run/run-settings';
import { SettingsSectionComponent } from '../section/settings-section.component';

/** To which server this till belongs, and under which name. */
@Component({
  selector: 'app-connection-info',
  imports: [SettingsSectionComponent],
  template: `
    <app-settings-section [icon]="icon" [heading]="texts.instant('posConnectionInfo')">
      <div class="card">
        <dl class="pad reach">
          <div>
            <dt class="label">{{ texts.instant('posConnectionHost') }}</dt>
            <dd class="n">{{ posHost }}</dd>
          </div>
          <div>
            <dt class="label">{{ texts.instant('posConnectionPort') }}</dt>
            <dd class="n">{{ posPort }}</dd>
          </div>
          <div>
            <dt class="label">{{ texts.instant('posConnectionTerminalName') }}</dt>
            <dd>
              <bdi>{{ posTerminalName || '—' }}</bdi>
            </dd>
          </div>
        </dl>
      </div>
    </app-settings-section>
  `,
})
export class ConnectionInfoComponent {
  protected readonly texts = inject(TranslationService);
  protected readonly icon = Network;

  /**
   * A relative base address is resolved against the page, whose host is then the one shown. With
   * an absolute address the second argument has no effect.
   */
  private readonly server = new URL(currentApiBaseUrl(), document.baseURI);
  protected readonly posHost = this.server.hostname;
  /**
   * URL leaves the port empty when the address has none or names the default of its scheme, so 443
   * or 80 is filled in to show a number in those cases too.
   */
  protected readonly posPort =
    this.server.port || (this.server.protocol === 'https:' ? '443' : '80');
  protected readonly posTerminalName = bridgeTerminalName();
}

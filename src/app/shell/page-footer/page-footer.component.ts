/*
 * Draws a fixed line along the bottom of the window with a slogan and a link to the developer,
 * both name and address taken from the shop's configuration. Its height comes from
 * --footer-height, which the default PIN notice also uses to stay clear of it, so change the
 * variable and not the height here.
 */
import { Component, inject } from '@angular/core';

import { ClientConfigService } from '../../core/config/client-config.service';
import { TranslationService } from '../../core/i18n/translation.service';

/** The maker's line at the foot of the window; the page keeps its height free. */
@Component({
  selector: 'app-page-footer',
  host: { role: 'contentinfo' },
  template: `
    @let footer = config.get().footer;
    <span class="clip">{{ texts.instant('footerSlogan') }}</span>
    <span aria-hidden="true">|</span>
    <span class="clip">
      {{ texts.instant('developedBy') }}
      <a [href]="footer.url" target="_blank" rel="noopener noreferrer">{{ footer.developer }}</a>
    </span>
  `,
  styles: `
    :host {
      position: fixed;
      inset-inline: 0;
      inset-block-end: 0;
      z-index: var(--z-footer);
      display: flex;
      align-items: center;
      justify-content: center;
      gap: var(--s2);
      block-size: var(--footer-height);
      padding-inline: var(--s3);
      border-block-start: 1px solid var(--border-color);
      background: var(--raised);
      color: var(--text-2);
      font-size: var(--text-sm);
    }
  `,
})
export class PageFooterComponent {
  /**
   * Read in the template through get(), not copied into a field at creation.
   */
  protected readonly config = inject(ClientConfigService);
  protected readonly texts = inject(TranslationService);
}

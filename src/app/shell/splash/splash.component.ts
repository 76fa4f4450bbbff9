/*
 * Covers the whole window with the shop's logo, its name and a line saying that the app is
 * starting. On Android it adds the label of the server address in use; on other platforms that
 * label is empty and its line is left out. It takes no input and emits nothing, so whoever places
 * it decides when it goes.
 */
import { Component, inject } from '@angular/core';

import { ClientConfigService } from '../../core/config/client-config.service';
import { TranslationService } from '../../core/i18n/translation.service';
import { serverLabel } from '../../core/run/mobile-setup';
import { currentApiBaseUrl, platformKind } from '../../core/run/run-settings';

/** Stands in the page until there is a server to start against. */
@Component({
  selector: 'app-splash',
  template: `
    <img [src]="config.get().logo.light" [alt]="config.get().appName" height="72" />
    <h1><bdi>{{ config.get().appName }}</bdi></h1>
    <p><span class="spin" aria-hidden="true"></span> {{ texts.instant('startingUp') }}</p>
    @if (server) {
      <small class="n">{{ server }}</small>
    }
  `,
  styles: `
    :host {
      position: fixed;
      inset: 0;
      display: grid;
      place-content: center;
      justify-items: center;
      gap: var(--s4);
      background: var(--ink);
      color: var(--on-ink);
    }
    p {
      display: flex;
      gap: var(--s2);
    }
    small {
      color: var(--on-ink-2);
    }
  `,
})
export class SplashComponent {
  /**
   * The template calls get() at each check and keeps no copy, whereas the server label below is
   * worked out once, at creation.
   */
  protected readonly config = inject(ClientConfigService);
  protected readonly texts = inject(TranslationService);
  /** Phones tell which shop computer they work against. */
  protected readonly server = platformKind() === 'android' ? serverLabel(currentApiBaseUrl()) : '';
}

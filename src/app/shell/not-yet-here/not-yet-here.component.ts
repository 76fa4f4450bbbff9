/*
 * Shows a hammer and the pageInProgress text in place of a page; notYetHere loads it on demand, so
 * a route can name it as its loadComponent until the real page exists.
 */
import { Component, inject } from '@angular/core';
import { Hammer } from 'lucide';

import { TranslationService } from '../../core/i18n/translation.service';
import { IconDirective } from '../../ui/icon/icon.directive';

/** Stands at every address whose page is still being built. */
@Component({
  selector: 'app-not-yet-here',
  imports: [IconDirective],
  template: `
    <div class="state">
      <svg [appIcon]="icons.hammer" class="i"></svg>
      <h1>{{ texts.instant('pageInProgress') }}</h1>
    </div>
  `,
})
export class NotYetHereComponent {
  protected readonly icons = { hammer: Hammer };

  protected readonly texts = inject(TranslationService);
}

import { Component, inject } from '@angular/core';
import { LucideHammer } from '@lucide/angular';

import { TranslationService } from '../../core/i18n/translation.service';

/** Stands at every address whose page is still being built. */
@Component({
  selector: 'app-not-yet-here',
  imports: [LucideHammer],
  template: `
    <div class="state">
      <svg lucideHammer class="i"></svg>
      <h1>{{ texts.instant('pageInProgress') }}</h1>
    </div>
  `,
})
export class NotYetHereComponent {
  protected readonly texts = inject(TranslationService);
}

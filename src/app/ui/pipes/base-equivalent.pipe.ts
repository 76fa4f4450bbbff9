import { inject, Pipe, type PipeTransform } from '@angular/core';

import { TranslationService } from '../../core/i18n/translation.service';
import { type PackagedLine, packagingBaseEquivalent } from '../../core/i18n/units';

/** What a packaged line holds in base units, " (24 piece)"; impure, since the language changes it too. */
@Pipe({ name: 'baseEquivalent', pure: false })
export class BaseEquivalentPipe implements PipeTransform {
  private readonly texts = inject(TranslationService);

  transform(line: PackagedLine | null | undefined): string {
    const equivalent = packagingBaseEquivalent(line, this.texts.language());
    return equivalent && ` (${equivalent})`;
  }
}

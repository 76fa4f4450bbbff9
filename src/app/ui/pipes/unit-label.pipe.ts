import { inject, Pipe, type PipeTransform } from '@angular/core';

import { TranslationService } from '../../core/i18n/translation.service';

/** The label of a unit of measure; impure, since the language changes it too. */
@Pipe({ name: 'unitLabel', pure: false })
export class UnitLabelPipe implements PipeTransform {
  private readonly texts = inject(TranslationService);

  transform(unit: string | null | undefined): string {
    return this.texts.unitLabel(unit);
  }
}

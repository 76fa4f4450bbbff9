import { inject } from '@angular/core';

import { TranslationService } from '../core/i18n/translation.service';

export type Say = (arabic: string, english: string) => string;

/** Sample texts of the gallery, which are no part of the dictionary. */
export function injectSay(): Say {
  const texts = inject(TranslationService);
  return (arabic, english) => (texts.language() === 'ar' ? arabic : english);
}

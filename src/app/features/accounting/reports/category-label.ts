import type { TranslationService } from '../../../core/i18n/translation.service';

/** The name of a category; products without one have a name of their own in each language. */
export function categoryLabel(name: string | null, texts: TranslationService): string {
  return !name || name === 'Uncategorized' ? texts.instant('uncategorized') : name;
}

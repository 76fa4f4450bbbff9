import type { areas } from './areas';
import { coreTexts } from './core-texts';
import { shellTexts } from './shell-texts';

export type Language = 'ar' | 'en';

type Areas = typeof areas;

/** A key of the dictionary; a text that is missing there does not compile. */
export type TextKey = { [Area in keyof Areas]: keyof Areas[Area] }[keyof Areas];

/** The texts that have been brought so far. */
export const translations: Record<Language, Record<string, string>> = { ar: {}, en: {} };

/**
 * Brings the texts of an area. The page that shows them calls this beside its component, so that
 * they load with it and nobody waits for them at the till.
 */
export function addTexts(...areas: Record<string, Record<Language, string>>[]): void {
  for (const area of areas) {
    for (const [key, text] of Object.entries(area)) {
      translations.ar[key] = text.ar;
      translations.en[key] = text.en;
    }
  }
}

addTexts(coreTexts, shellTexts);

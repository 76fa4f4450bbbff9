import type { Language, TextKey } from '../../src/app/core/i18n/dictionary';

// Imported by address: the application's own check looks after its types.
const dictionary = new URL('../../src/app/core/i18n/areas.ts', import.meta.url);
const { areas } = (await import(dictionary.href)) as {
  areas: Record<string, Record<string, Record<Language, string>>>;
};
const texts = Object.assign({}, ...Object.values(areas)) as Record<
  TextKey,
  Record<Language, string>
>;

export type { Language };

/** What the page says: a text that is put better breaks no test. */
export function text(language: Language, key: TextKey): string {
  return texts[key][language];
}

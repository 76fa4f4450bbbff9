import { globSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

import type { Language, TextKey } from '../../src/app/core/i18n/dictionary';

// File by file: the bench runs without a bundler, which alone finds what the application imports.
const folder = new URL('../../src/app/core/i18n/', import.meta.url);
const areas = await Promise.all(
  globSync('*-texts.ts', { cwd: fileURLToPath(folder) }).map(
    (file) => import(new URL(file, folder).href) as Promise<Record<string, object>>,
  ),
);
const texts = Object.assign({}, ...areas.flatMap((area) => Object.values(area))) as Record<
  TextKey,
  Record<Language, string>
>;

export type { Language };

/** What the page says: a text that is put better breaks no test. */
export function text(language: Language, key: TextKey): string {
  return texts[key][language];
}

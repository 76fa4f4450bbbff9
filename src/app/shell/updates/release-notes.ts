import type { Language } from '../../core/i18n/dictionary';

/** What is new in a version, in one language. */
export interface ReleaseNotes {
  version: string;
  /** A day, as in "2027-01-31". */
  releaseDate: string;
  bullets: string[];
}

const ENGLISH = '[EN]';
const ARABIC = '[AR]';

/** One language's part of a text that holds "[EN] … [AR] …"; the other language when it has none. */
export function splitBilingual(text: unknown, language?: Language): string {
  if (typeof text !== 'string') return '';
  const english = text.indexOf(ENGLISH);
  const arabic = text.indexOf(ARABIC);
  if (english < 0 || arabic < english) return text.trim();

  const inEnglish = text.slice(english + ENGLISH.length, arabic).trim();
  const inArabic = text.slice(arabic + ARABIC.length).trim();
  return language === 'ar' ? inArabic || inEnglish : inEnglish || inArabic;
}

/** The lines of a text without their bullet marks and without empty ones. */
export function toBullets(text: unknown): string[] {
  if (typeof text !== 'string') return [];
  return text
    .split('\n')
    .map((line) =>
      line
        .trim()
        .replace(/^[-*•]/, '')
        .trim(),
    )
    .filter((line) => line !== '');
}

/** Reads a release notes file, which may be missing or damaged. */
export function parseNotes(file: unknown, language?: Language): ReleaseNotes {
  const fields = (typeof file === 'object' && file) || {};
  const read = (name: string) => (fields as Record<string, unknown>)[name];
  const text = (name: string) => {
    const value = read(name);
    return typeof value === 'string' ? value.trim() : '';
  };
  return {
    version: text('version'),
    releaseDate: text('releaseDate'),
    bullets: toBullets(splitBilingual(read('changelogText'), language)),
  };
}

export function isEmptyNotes(notes?: Partial<ReleaseNotes> | null): boolean {
  return !Array.isArray(notes?.bullets) || notes.bullets.length === 0;
}

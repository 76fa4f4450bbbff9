import type { Language } from '../../../core/i18n/dictionary';

const UNITS: Record<Language, string[]> = {
  en: ['B', 'KB', 'MB', 'GB'],
  ar: ['بايت', 'ك.ب', 'م.ب', 'ج.ب'],
};

/** "1.5 KB"; empty when it is not known. */
export function backupSize(bytes: number | null, language: Language): string {
  if (bytes === null) return '';
  const units = UNITS[language];
  let size = bytes;
  let unit = 0;
  while (size >= 1024 && unit < units.length - 1) {
    size /= 1024;
    unit++;
  }
  return `${unit ? size.toFixed(1) : size} ${units[unit]}`;
}

/** The day in the reader's language, as elsewhere only on calendars; empty when it is no date. */
export function backupDate(time: string | null, language: Language): string {
  const date = new Date(time ?? NaN);
  if (Number.isNaN(date.getTime())) return '';
  const locale = language === 'ar' ? 'ar-u-nu-latn' : 'en-GB';
  return date.toLocaleString(locale, { dateStyle: 'medium', timeStyle: 'short' });
}

const OLD_MS = 2 * 24 * 60 * 60_000;

/** One is made every day: something is wrong. */
export function isOldBackup(time: string | null, now = Date.now()): boolean {
  return now - new Date(time ?? NaN).getTime() > OLD_MS;
}

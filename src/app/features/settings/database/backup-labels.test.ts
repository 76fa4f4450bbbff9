/*
 * Pins the wording of backup sizes and dates in both languages, including values that are missing
 * or unreadable.
 */
import { backupDate, backupSize } from './backup-labels';

it.each([
  [null, 'en', ''],
  [512, 'en', '512 B'],
  [1024, 'en', '1.0 KB'],
  [1536, 'ar', '1.5 ك.ب'],
  [3 * 1024 ** 4, 'en', '3072.0 GB'],
] as const)('a backup of %s bytes reads in %s as "%s"', (bytes, language, text) => {
  expect(backupSize(bytes, language)).toBe(text);
});

it('tells when it was taken, in Western digits, and nothing when that cannot be read', () => {
  expect(backupDate('2026-12-19T03:00:00', 'en')).toBe('19 Dec 2026, 03:00');
  expect(backupDate('2026-12-19T03:00:00', 'ar')).toMatch(/19.*2026.*3:00/);
  expect([backupDate('soon', 'en'), backupDate(null, 'ar')]).toEqual(['', '']);
});

/*
 * Checks how release notes are read: picking a language, cutting the text into bullets, and
 * turning damaged input into empty notes instead of an error.
 */
import { isEmptyNotes, parseNotes, splitBilingual, toBullets } from './release-notes';

// An empty part falls back to the other language. Marks that are missing, reversed or in small
// letters are not recognised, and the whole text comes back trimmed.
it.each([
  ['[EN] Faster [AR] أسرع', 'en', 'Faster'],
  ['[EN] Faster [AR] أسرع', 'ar', 'أسرع'],
  ['[EN] [AR] أسرع', 'en', 'أسرع'],
  ['[EN] Faster [AR]', 'ar', 'Faster'],
  ['  Faster ', 'ar', 'Faster'],
  ['[AR] أسرع [EN] Faster', 'en', '[AR] أسرع [EN] Faster'],
  ['[EN] Faster', 'en', '[EN] Faster'],
  ['[en] Faster [ar] أسرع', 'en', '[en] Faster [ar] أسرع'],
  [7, 'en', ''],
] as const)('language part of %j in %s', (text, language, expected) => {
  expect(splitBilingual(text, language)).toBe(expected);
});

// Only the first mark goes, so "-- two" keeps one dash. A line with nothing but a mark disappears,
// and numbering stays.
it('takes one bullet mark off each line', () => {
  expect(toBullets('- one\r\n-- two\n*\n\n•three\n1. four')).toEqual([
    'one',
    '- two',
    'three',
    '1. four',
  ]);
});

it('reads a file of notes, and a missing or damaged one as no notes', () => {
  const file = { version: ' 3.0.1 ', releaseDate: '2027-01-31', changelogText: '[EN]- a[AR]- ب' };
  expect(parseNotes(file, 'ar')).toEqual({
    version: '3.0.1',
    releaseDate: '2027-01-31',
    bullets: ['ب'],
  });
  for (const damaged of [null, 'text', { version: 3 }]) {
    expect(parseNotes(damaged)).toEqual({ version: '', releaseDate: '', bullets: [] });
    expect(isEmptyNotes(parseNotes(damaged))).toBe(true);
  }
});

/*
 * Checks the texts of all areas as one flat list, in which each entry keeps its area and key, so
 * that a failed expectation shows which entries broke the rule.
 */
import { areas } from './areas';

const texts = Object.entries(areas).flatMap(([area, entries]) =>
  Object.entries(entries).map(([key, text]) => ({ area, key, ...text })),
);

function placeholders(text: string): string[] {
  // Sorted, because the two languages may name their places in a different order.
  return (text.match(/\{\{?\w+\}?\}/g) ?? []).sort();
}

describe('dictionary', () => {
  it('defines every key once', () => {
    const first = new Map<string, string>();
    const twice = texts.filter(({ area, key }) => {
      const other = first.get(key);
      // The map holds the latest area, so a key in three areas is listed twice.
      first.set(key, area);
      return other !== undefined;
    });
    expect(twice).toEqual([]);
  });

  it('has the same placeholders in both languages', () => {
    const unequal = texts.filter(
      ({ ar, en }) => placeholders(ar).join() !== placeholders(en).join(),
    );
    expect(unequal).toEqual([]);
  });

  it('has no empty text', () => {
    expect(texts.filter(({ ar, en }) => !ar.trim() || !en.trim())).toEqual([]);
  });
});

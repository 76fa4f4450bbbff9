/*
 * Pins down how audit entries of loosely typed content become tones, texts, fields and cards. The
 * cases lean on the edges: words that fit two tones, rounding, unchanged pairs, nulls, and
 * snapshots of an unexpected shape.
 */
import {
  actionTone,
  entryFields,
  formatValue,
  itemListSections,
  rowFieldDescriptors,
} from './audit-rows';

describe('audit history', () => {
  // `cancel_edit` fits both the remove and the update words; the earlier pattern has to win,
  // whatever the case of the letters.
  it.each([
    ['PAYMENT_UNLINKED', 'remove'],
    ['cancel_edit', 'remove'],
    ['PAYMENT_ADDED', 'create'],
    ['SALE_EDITED', 'update'],
    ['SALE_RETURNED', 'neutral'],
    [undefined, 'neutral'],
  ])('%s is marked as %s', (action, tone) => {
    expect(actionTone(action)).toBe(tone);
  });

  // Four decimals turn 1.23456 into 1.2346 and hide the binary remainder of 0.1 + 0.2.
  it.each([
    [null, '—'],
    [1.23456, '1.2346'],
    [0.1 + 0.2, '0.3'],
    [true, 'true'],
    [[1, 2], '[1,2]'],
  ])('shows %s as %s', (value, text) => {
    expect(formatValue(value)).toBe(text);
  });

  it('joins what a value was and what it became, and leaves out what stayed', () => {
    const row = {
      productName: 'Tea',
      quantityBefore: 1,
      quantityAfter: 2,
      priceBefore: 5,
      priceAfter: 5,
      note: null,
    };
    expect(rowFieldDescriptors(row)).toEqual([
      { key: 'productName', changed: false, value: 'Tea' },
      { key: 'quantity', changed: true, before: 1, after: 2 },
    ]);
  });

  it('reads changes, plain entries, and whatever else a server may send', () => {
    // `client` exists on one side only, so it counts as changed although its value is null. The
    // row 'odd' is no object and gives a card without fields.
    const changes = {
      before: { total: 10, notes: 'a' },
      after: { total: 12, notes: 'a', client: null },
      items: [{ quantityBefore: 1, quantityAfter: 2 }, 'odd'],
    };
    expect(entryFields({ snapshot: changes }).map(({ key }) => key)).toEqual(['total', 'client']);
    expect(itemListSections({ snapshot: changes })).toMatchObject([
      { key: 'items', cards: [{ title: null, fields: [{ key: 'quantity' }] }, { fields: [] }] },
    ]);
    // A plain entry keeps its null fields, unlike a row, while its lists are left to
    // `itemListSections`.
    expect(entryFields({ snapshot: { reason: null, items: [] } })).toEqual([
      { key: 'reason', changed: false, value: null },
    ]);
    expect(entryFields({ snapshot: { before: { total: 1 } } })).toEqual([]);
    expect(entryFields({ snapshot: null })).toEqual([]);
  });
});

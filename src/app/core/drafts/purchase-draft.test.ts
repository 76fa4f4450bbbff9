/*
 * Feeds stored text to the draft parser and checks what survives, then tests separately when a
 * draft counts as empty and when as stale. One save time serves the reading cases, because a draft
 * without a key gets one built from it.
 */
import type { PurchaseDraft } from '../records/purchases';
import { isEmpty, isStale, parseStored, type PurchaseDraftContent } from './purchase-draft';

const savedAt = '2026-03-07T10:00:00.000Z';

// The last two are well-formed records: one fails on its version, the other because a blank save
// time counts as none.
it.each([
  ['nothing', null],
  ['a blank', ' '],
  ['broken text', '{"version":1'],
  ['a list', '[]'],
  ['another version', JSON.stringify({ version: 2, savedAt })],
  ['no time', JSON.stringify({ version: 1, savedAt: ' ' })],
])('finds no draft in %s', (_, text) => {
  expect(parseStored(text)).toBeNull();
});

it('reads a draft with what it can use', () => {
  const extraCosts = [{ label: 'Transport', amount: 5 }];
  // A field of the wrong kind falls back alone: 'none' is no list and gives [], the text '140'
  // gives null, and lower-case 'percentage' gives NONE.
  const stored = {
    version: 1,
    savedAt,
    extraCosts,
    discountType: 'percentage',
    items: 'none',
    currencyRate: '140',
  };
  expect(parseStored(JSON.stringify(stored))).toEqual({
    version: 1,
    savedAt,
    supplierId: null,
    supplierName: null,
    items: [],
    purchaseDate: null,
    paidAmountInput: null,
    discountType: 'NONE',
    discountValue: null,
    extraCosts,
    currencyMode: null,
    currencyRate: null,
    // The same in every window that reads it.
    entryKey: `draft ${savedAt}`,
    isSent: false,
    unanswered: [],
  });
  // Earlier versions gave a key to what they had sent.
  const sent = { ...stored, entryKey: 'a' };
  // With a key stored, a missing isSent reads as true; only an explicit false would undo it.
  expect(parseStored(JSON.stringify(sent))).toMatchObject({ entryKey: 'a', isSent: true });
});

// Product 0 counts as chosen; null and empty text do not.
it.each([
  [
    'no supplier, no product',
    { supplierId: null, items: [{ productId: null }, { productId: '' }, null] },
    true,
  ],
  ['a supplier alone', { supplierId: 3, items: [] }, false],
  ['a product alone', { supplierId: null, items: [{ productId: 0 }] }, false],
])('empty or not: %s', (_, draft, expected) => {
  expect(isEmpty(draft as unknown as PurchaseDraftContent)).toBe(expected);
});

// Months count from 0, and the calendar day decides, not the hours passed.
it.each([
  ['ten minutes ago, before midnight', new Date(2026, 2, 6, 23, 55), true],
  ['this morning', new Date(2026, 2, 7, 0, 1), false],
  ['at no readable time', null, true],
])('a draft saved %s', (_, saved, expected) => {
  const draft = { savedAt: saved?.toISOString() ?? 'yesterday' } as PurchaseDraft;
  expect(isStale(draft, new Date(2026, 2, 7, 0, 5))).toBe(expected);
});

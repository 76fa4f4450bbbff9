/*
 * Checks the order's arithmetic on bare lines that carry just the fields the functions read: what
 * is unsent, what a ticket prints, how long the guests have been there and how a note divides a
 * line.
 */
import type { TableOrder, TableOrderItem } from '../../../core/records/table-orders';
import { canSplitNote, notePreview } from './note-dialog/note-split';
import { newlySent, openDurationLabel, unsentItems, unsentQuantity } from './order-figures';

const line = (id: number, quantity: number, sentQuantity = 0) =>
  ({ id, quantity, sentQuantity, notes: 'hot' }) as TableOrderItem;
const order = (...items: TableOrderItem[]) => ({ items }) as TableOrder;

it('counts what the kitchen has not had yet', () => {
  const items = unsentItems([line(1, 3, 2), line(2, 1, 1), line(3, 1, 2), line(4, 0.3)]);
  expect(items.map((each) => [each.id, unsentQuantity(each)])).toEqual([
    [1, 1],
    [4, 0.3],
  ]);
});

it('prints what has been marked as sent', () => {
  const before = order(line(1, 3, 2), line(2, 1, 1), line(4, 1, 2));
  const marked = order(line(1, 3, 3), line(2, 1, 1), line(3, 2, 2), line(4, 1, 2));
  expect(newlySent(before, marked).map((each) => [each.id, unsentQuantity(each)])).toEqual([
    [1, 1],
    [3, 2],
  ]);
});

// 59 and 60 sit on either side of the change to hours; −5, from a clock that runs behind, is
// raised to 0 minutes.
it.each([
  [59, 'tableOpenMinutes'],
  [60, 'tableOpenHours'],
  [-5, 'tableOpenMinutes'],
])('guests who came %i minutes ago read as %s', (minutes, text) => {
  const now = new Date(2027, 2, 14, 20).getTime();
  const openedAt = new Date(now - minutes * 60_000).toISOString();
  const texts = { instant: (key: string) => `${key} {n}{h}:{m}` };
  expect(openDurationLabel(openedAt, now, texts)).toContain(text);
  expect(openDurationLabel(null, now, texts)).toBe('');
});

// A quantity of 2.5 is not divided: the note for 1 goes to the whole line.
it.each([
  [1, 1, ['1 mild']],
  [2.5, 1, ['2.5 mild']],
  [3, 1, ['2 hot', '1 mild']],
  [3, 3, ['3 mild']],
])('a note on a line of %f, for %i of it', (quantity, forHowMany, rows) => {
  const preview = notePreview(line(1, quantity), 'mild', forHowMany);
  expect(preview.map((row) => `${row.quantity} ${row.notes}`)).toEqual(rows);
  expect(canSplitNote(line(1, quantity))).toBe(quantity === 3);
});

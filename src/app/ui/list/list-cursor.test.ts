/*
 * Exercises the cursor without a component: a signal stands for the rows, and made-up key events
 * move the mark.
 */
import { signal } from '@angular/core';

import { ListCursor } from './list-cursor';

const press = (key: string) => new KeyboardEvent('keydown', { key, cancelable: true });

describe('mark in a list', () => {
  it('moves by the arrows, past both ends', () => {
    const cursor = new ListCursor(signal(['a', 'b', 'c']));
    const marks = ['ArrowUp', 'ArrowDown', 'ArrowDown', 'ArrowUp'].map((key) => {
      cursor.press(press(key));
      return cursor.row();
    });
    // Without a mark, ArrowUp counts from the length: (3 - 1 + 3) % 3 = 2, which is c. ArrowDown
    // from there wraps to 0.
    expect(marks).toEqual(['c', 'a', 'b', 'a']);
    expect(cursor.press(press('x'))).toBe(false);
  });

  it('never passes to another row when the list changes under it', () => {
    const rows = signal(['a', 'b', 'c']);
    const cursor = new ListCursor(rows);
    cursor.press(press('ArrowDown'));
    rows.set(['x', 'a']);
    expect(cursor.index()).toBe(1);
    rows.set(['x', 'y']);
    expect([cursor.index(), cursor.row()]).toEqual([-1, null]);
  });

  it('stays on its row when the list is loaded anew', () => {
    const load = () => [{ id: 1 }, { id: 2 }];
    const rows = signal(load());
    const cursor = new ListCursor(rows, ({ id }) => id);
    cursor.press(press('ArrowUp'));
    rows.set(load());
    // The reloaded rows are new objects, so toBe proves that the mark was matched by id and row
    // returns the fresh one.
    expect(cursor.row()).toBe(rows()[1]);
  });

  it('has nothing to mark in an empty list', () => {
    const cursor = new ListCursor(signal([]));
    cursor.press(press('ArrowDown'));
    expect(cursor.row()).toBeNull();
  });
});

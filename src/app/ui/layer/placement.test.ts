/*
 * Checks the placement arithmetic on plain boxes, without rendering: a row's menu, then a field's
 * list, whose side opensAbove picks before placePanel works out the position.
 */
import { opensAbove, placeMenu, placePanel } from './placement';

const box = (left: number, top: number, width: number, height = 32) => ({
  left,
  right: left + width,
  top,
  bottom: top + height,
});

describe('menu of a row', () => {
  const view = { width: 1000, height: 700 };

  it.each([
    ['ends under the button', box(900, 100, 32), false, { left: 732, top: 136 }],
    ['begins there in Arabic', box(40, 100, 32), true, { left: 40, top: 136 }],
    ['opens upwards near the foot', box(900, 600, 32), false, { left: 732, top: 346 }],
    ['keeps off the edge', box(100, 100, 32), false, { left: 8, top: 136 }],
  ])('%s', (_, button, rtl, place) => {
    expect(placeMenu(button, view, rtl, 200)).toEqual(place);
  });

  // Neither side has the 250 needed, so the menu stays below and is pushed up from 186 to 300 -
  // 250 - 8 = 42.
  it('stays inside a window that is too low for it', () => {
    expect(placeMenu(box(500, 150, 32), { width: 1000, height: 300 }, false, 200).top).toBe(42);
  });
});

describe('list under a field', () => {
  const view = box(0, 0, 1000, 700);
  const panel = { width: 0, height: 300 };

  // Below wins from 200 pixels on: the field at 450 leaves 700 - 8 - 482 - 4 = 206, the one at 600
  // only 56.
  it.each([
    ['below', box(100, 100, 400), { top: 136, maxHeight: 556 }],
    ['below also when it has to shrink', box(100, 450, 400), { top: 486, maxHeight: 206 }],
    ['above where nothing fits below', box(100, 600, 400), { top: 296, maxHeight: 588 }],
  ])('%s', (_, field, place) => {
    expect(placePanel(field, panel, view, opensAbove(field, view))).toMatchObject({
      left: 100,
      width: 400,
      ...place,
    });
  });
});

/** Edges as `getBoundingClientRect` gives them. */
export interface Box {
  left: number;
  right: number;
  top: number;
  bottom: number;
}

export interface Size {
  width: number;
  height: number;
}

const GAP = 4;
const EDGE = 8;
/** A field and a few rows. */
const ENOUGH = 200;

function within(start: number, size: number, space: number): number {
  return Math.max(Math.min(start, space - size - EDGE), EDGE);
}

/**
 * Where the menu of a row's button goes in the window: below it, or above when there is room only
 * there. Its end lies under the button's, where rows end.
 */
export function placeMenu(
  button: Box,
  view: Size,
  rtl: boolean,
  width: number,
  height = 250,
): { left: number; top: number } {
  const fitsBelow = button.bottom + GAP + height <= view.height - EDGE;
  const isAbove = !fitsBelow && button.top > height;
  return {
    left: within(rtl ? button.left : button.right - width, width, view.width),
    top: within(isAbove ? button.top - GAP - height : button.bottom + GAP, height, view.height),
  };
}

function roomAt(anchor: Box, view: Box): { below: number; above: number } {
  return {
    below: view.bottom - EDGE - anchor.bottom - GAP,
    above: anchor.top - GAP - view.top - EDGE,
  };
}

/**
 * Whether the list under a field opens above it: only where there is too little room below. To be asked
 * once, whatever the list holds then: one that changes sides while somebody types is hard to read.
 */
export function opensAbove(anchor: Box, view: Box): boolean {
  const { below, above } = roomAt(anchor, view);
  return below < ENOUGH && above > below;
}

/** Where the list goes. It is as wide as the field and never higher than the room it has. */
export function placePanel(
  anchor: Box,
  panel: Size,
  view: Box,
  isAbove: boolean,
): { left: number; top: number; width: number; maxHeight: number } {
  const width = anchor.right - anchor.left;
  const { below, above } = roomAt(anchor, view);
  const maxHeight = Math.max(isAbove ? above : below, 0);
  return {
    left: Math.max(Math.min(anchor.left, view.right - EDGE - width), view.left + EDGE),
    top: isAbove ? anchor.top - GAP - Math.min(panel.height, above) : anchor.bottom + GAP,
    width,
    maxHeight,
  };
}

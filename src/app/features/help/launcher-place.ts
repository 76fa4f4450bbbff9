/** The order panel keeps this much to itself. */
const CLEARANCE = 12;
/** A panel further from the edge than this leaves the corner free. */
const MAX_DISTANCE = 200;
/** Below this width, order panels flow with the page. */
const NARROW = 900;

/**
 * How far the launcher moves in from its corner, past an order panel that stands there; null where the
 * corner is free. In pixels.
 */
export function launcherShift(
  panel: Pick<DOMRect, 'left' | 'right' | 'width'> | undefined,
  windowWidth: number,
  isRtl: boolean,
  gap: number,
): number | null {
  if (!panel || panel.width === 0 || windowWidth <= NARROW) return null;
  const distance = isRtl ? panel.left : windowWidth - panel.right;
  if (distance > MAX_DISTANCE) return null;
  const reach = isRtl ? panel.right : windowWidth - panel.left;
  return Math.max(0, Math.round(reach + CLEARANCE - gap));
}

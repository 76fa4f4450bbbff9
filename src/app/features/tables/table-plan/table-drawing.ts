import type { Language } from '../../../core/i18n/dictionary';
import { roundTo } from '../../../core/numbers/numbers';
import type { TableShape } from '../../../core/records/table-orders';

/** A chair in pixels: its centre from the corner of the table top, and its turn in degrees, clockwise. */
export interface Chair {
  x: number;
  y: number;
  /** Along the table's edge. */
  w: number;
  h: number;
  rot: number;
}

/** A table top in pixels, with its chairs around it. */
export interface TableDrawing {
  width: number;
  height: number;
  chairs: Chair[];
}

export const DEFAULT_SEATS = 4;

const CHAIR_DEPTH = 10;
/** From the edge of the table to the middle of a chair. */
const CHAIR_DISTANCE = 4 + CHAIR_DEPTH / 2;
const SQUARE_SIDE = 62;

/** A number of chairs that can be drawn: 1 to 12. */
export function clampSeatCount(value: unknown): number {
  const count = Math.round(Number(value));
  return Number.isFinite(count) ? Math.min(Math.max(count, 1), 12) : DEFAULT_SEATS;
}

export function tableDrawing(seats: unknown, shape: TableShape | string): TableDrawing {
  const count = clampSeatCount(seats);
  return shape === 'ROUND' ? roundTableDrawing(count) : rectTableDrawing(count);
}

export function rectTableDrawing(seats: number): TableDrawing {
  const height = SQUARE_SIDE;
  const [above, below] = [-CHAIR_DISTANCE, height + CHAIR_DISTANCE];
  const chair = (x: number, y: number, rot: number, w = 26) => ({ x, y, w, h: CHAIR_DEPTH, rot });
  const ends = (width: number) => [
    chair(width + CHAIR_DISTANCE, height / 2, 90),
    chair(-CHAIR_DISTANCE, height / 2, 270),
  ];
  if (seats <= 4) {
    const middle = SQUARE_SIDE / 2;
    const chairs = [chair(middle, above, 0), chair(middle, below, 180), ...ends(SQUARE_SIDE)];
    return { width: SQUARE_SIDE, height, chairs: chairs.slice(0, seats) };
  }
  // An oblong: pairs along the sides, and one or two chairs at the ends.
  const atEnds = seats % 2 === 0 ? 2 : 1;
  const perSide = (seats - atEnds) / 2;
  const width = Math.max(SQUARE_SIDE, 28 * perSide + 12);
  const side = (y: number, rot: number) =>
    Array.from({ length: perSide }, (_, k) => chair((width / perSide) * (k + 0.5), y, rot, 22));
  const chairs = [...side(above, 0), ...side(below, 180), ...ends(width).slice(0, atEnds)];
  return { width, height, chairs: roundChairGeometry(chairs) };
}

export function roundTableDrawing(seats: number): TableDrawing {
  const diameter = seats <= 4 ? 64 : seats <= 6 ? 72 : seats <= 8 ? 80 : 88;
  const centre = diameter / 2;
  const radius = centre + CHAIR_DISTANCE;
  const w = Math.min(Math.max(((2 * Math.PI * radius) / seats) * 0.62, 12), 24);
  const chairs = Array.from({ length: seats }, (_, k) => {
    const rot = (360 / seats) * k;
    const angle = ((rot - 90) * Math.PI) / 180;
    const [x, y] = [centre + radius * Math.cos(angle), centre + radius * Math.sin(angle)];
    return { x, y, w, h: CHAIR_DEPTH, rot };
  });
  return { width: diameter, height: diameter, chairs: roundChairGeometry(chairs) };
}

export function roundChairGeometry(chairs: Chair[]): Chair[] {
  return chairs.map(({ x, y, w, ...chair }) => ({
    x: roundTo(x, 2),
    y: roundTo(y, 2),
    w: roundTo(w, 2),
    ...chair,
  }));
}

/** "4 chairs": Arabic has forms for one, two, few and many. */
export function chairCountLabel(count: number, language: Language): string {
  if (language !== 'ar') return count === 1 ? '1 chair' : `${count} chairs`;
  if (count === 1) return 'كرسي واحد';
  if (count === 2) return 'كرسيان';
  return count >= 3 && count <= 10 ? `${count} كراسي` : `${count} كرسيًا`;
}

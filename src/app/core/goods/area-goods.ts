import { roundTo } from '../numbers/numbers';

/** The square metre as products store it in their base unit, whatever language the screen is in. */
export const SQUARE_METRE_UNIT = 'م²';

/** Factors such as 1.44 are no exact binary numbers; without slack 4.32 m² would be 2 boxes. */
export const SQM_EPSILON = 0.000001;

/** Areas are kept to 0.001 m²; less than half of that is nothing. */
const SMALLEST_REST = 0.0005;

/** What the area rules read of a packaging. Forms hold the factor as text until they are saved. */
export interface AreaPackaging {
  name: string;
  conversionFactor?: number | string | null;
}

/** An area in boxes, loose pieces and what is left over; everything in square metres but counts. */
export interface AreaBreakdown {
  area: number;
  boxName: string;
  boxFactor: number;
  boxes: number;
  pieceName: string | null;
  pieceFactor: number | null;
  pieces: number;
  remainderArea: number;
  wholeBoxes: boolean;
  wholePieces: boolean;
  /** The area after rounding up to whole boxes. */
  fullBoxesArea: number;
  /** The area after rounding up to whole pieces; null for goods without loose pieces. */
  fullPiecesArea: number | null;
}

export function isSquareMetreUnit(unit: string | null | undefined): boolean {
  return unit?.trim() === SQUARE_METRE_UNIT;
}

export function roundTo3(x: number): number {
  return roundTo(x, 3);
}

/** Rounds up, but not for the dust that a division leaves behind the third decimal. */
export function ceilTo3(x: number): number {
  return Math.ceil(x * 1000 - 0.000001) / 1000;
}

export function conversionFactorOf(packaging: Pick<AreaPackaging, 'conversionFactor'>): number {
  const factor = Number(packaging.conversionFactor);
  return Number.isFinite(factor) && factor > 0 ? factor : 0;
}

export function boxPackagingOf<P extends AreaPackaging>(
  packagings: readonly P[] | null | undefined,
): P | null {
  return largest(packagings, (factor) => factor > 1 + SQM_EPSILON);
}

export function piecePackagingOf<P extends AreaPackaging>(
  packagings: readonly P[] | null | undefined,
): P | null {
  return largest(packagings, (factor) => factor > 0 && factor < 1 - SQM_EPSILON);
}

function largest<P extends AreaPackaging>(
  packagings: readonly P[] | null | undefined,
  fits: (factor: number) => boolean,
): P | null {
  let found: P | null = null;
  for (const packaging of packagings ?? []) {
    const factor = conversionFactorOf(packaging);
    if (fits(factor) && (!found || factor > conversionFactorOf(found))) found = packaging;
  }
  return found;
}

/** Null for goods that come in no boxes, and for no area. */
export function splitAreaIntoBoxes(
  area: number,
  packagings: readonly AreaPackaging[] | null | undefined,
): AreaBreakdown | null {
  const box = boxPackagingOf(packagings);
  if (!box || !Number.isFinite(area) || area <= 0) return null;

  const total = roundTo3(area);
  const boxFactor = conversionFactorOf(box);
  const piece = piecePackagingOf(packagings);
  const pieceFactor = piece && conversionFactorOf(piece);

  const boxes = wholeUnits(total, boxFactor);
  const rest = restOf(total, boxes, boxFactor);
  const pieces = pieceFactor ? wholeUnits(rest, pieceFactor) : 0;
  return {
    area: total,
    boxName: box.name,
    boxFactor,
    boxes,
    pieceName: piece && piece.name,
    pieceFactor,
    pieces,
    remainderArea: pieceFactor ? restOf(rest, pieces, pieceFactor) : rest,
    wholeBoxes: isWhole(total, boxFactor),
    wholePieces: !pieceFactor || isWhole(total, pieceFactor),
    fullBoxesArea: roundUpTo(total, boxFactor),
    fullPiecesArea: pieceFactor && roundUpTo(total, pieceFactor),
  };
}

function wholeUnits(area: number, factor: number): number {
  return Math.floor(area / factor + SQM_EPSILON);
}

function restOf(area: number, units: number, factor: number): number {
  const rest = roundTo3(area - units * factor);
  return rest < SMALLEST_REST ? 0 : rest;
}

function isWhole(area: number, factor: number): boolean {
  const units = area / factor;
  return Math.abs(units - Math.round(units)) < SMALLEST_REST / factor + SQM_EPSILON;
}

function roundUpTo(area: number, factor: number): number {
  return isWhole(area, factor) ? area : roundTo3(factor * Math.ceil(area / factor - SQM_EPSILON));
}

/** How many of a packaging cover the area. */
export function quantityForArea(area: number, factor: number): number {
  return Number.isFinite(factor) && factor > 0 ? ceilTo3(area / factor) : area;
}

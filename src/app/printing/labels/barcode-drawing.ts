import { barsOf } from '../../core/goods/barcode-bars';
import { html, type Markup } from '../../core/text/html';

export interface LabelSize {
  widthMm: number;
  heightMm: number;
}

/** Label printers put eight dots on a millimetre. A bar of one and a half comes out as one or as two. */
const DOTS_PER_MM = 8;
/** Scanners need this much white on both sides of the bars; the unit is the width of the thinnest one. */
const QUIET_MODULES = 10;
const WIDEST_MODULE = 4;
/** In dots: bars keep off their neighbours, since some printers blacken every dot that is touched. */
const HAIR = 0.1;

/** In CSS pixels. */
const BAR_HEIGHT = 42;
const FONT_SIZE = 13;
const TEXT_GAP = 3;
/** What a label needs above and below the drawing: its name and the edges. */
const AROUND = 30;
const PIXELS_PER_MM = 96 / 25.4;

/** Whole dots for the thinnest bar; 0 when the label is too narrow for the code. */
function moduleDots(bars: string, { widthMm }: LabelSize): number {
  const fitting = Math.floor((widthMm * DOTS_PER_MM) / (bars.length + 2 * QUIET_MODULES));
  return Math.min(fitting, WIDEST_MODULE);
}

/** Whether a code is too long to be read from a label of this size. */
export function isTooLongFor(size: LabelSize, code: string): boolean {
  const bars = barsOf(code);
  return bars !== null && moduleDots(bars, size) === 0;
}

/** A code as bars with its text below, as wide as the label; nothing when it cannot be drawn. */
export function barcodeDrawing(code: string, size: LabelSize): Markup | '' {
  const bars = barsOf(code);
  const module = bars && moduleDots(bars, size);
  if (!bars || !module) return '';

  const dots = size.widthMm * DOTS_PER_MM;
  const room = size.heightMm * PIXELS_PER_MM - AROUND - TEXT_GAP - FONT_SIZE;
  const barHeight = Math.round(Math.min(Math.max(room, TEXT_GAP), BAR_HEIGHT));
  // Browsers draw a picture on whole pixels, and would stretch one of any other size by a trifle.
  const width = Math.floor(size.widthMm * PIXELS_PER_MM);
  const height = barHeight + TEXT_GAP + FONT_SIZE;
  const scale = DOTS_PER_MM / PIXELS_PER_MM;

  const start = Math.floor((dots - bars.length * module) / 2);
  const path = Array.from(bars.matchAll(/1+/g), ({ index, 0: bar }) => {
    const barWidth = bar.length * module - 2 * HAIR;
    return `M${start + index * module + HAIR} 0h${barWidth}v${barHeight * scale}h-${barWidth}z`;
  }).join('');
  const fontSize = Math.min(FONT_SIZE * scale, dots / (code.length * 0.62));
  return html`<svg
    width="${width}"
    height="${height}"
    viewBox="0 0 ${width * scale} ${height * scale}"
  >
    <path d="${path}" />
    <text
      x="${dots / 2}"
      y="${(height - 2) * scale}"
      text-anchor="middle"
      font-family="monospace"
      font-size="${fontSize}"
    >
      ${code}
    </text>
  </svg>`;
}

import JsBarcode from 'jsbarcode';

import { html, type Markup } from '../../core/text/html';

/** In the drawing's own units; a label scales it to its width. */
const MODULE = 2;
const BAR_HEIGHT = 42;
const MARGIN = 4;
const FONT_SIZE = 13;
const TEXT_GAP = 2;

/** The bars of a code as text, "1" for each black module; null when CODE128 has no signs for it. */
function barsOf(code: string): string | null {
  const drawing: { encodings?: { data: string }[] } = {};
  let isValid = false;
  JsBarcode(drawing, code, { format: 'CODE128', valid: (valid) => (isValid = valid) });
  return isValid ? drawing.encodings!.map(({ data }) => data).join('') : null;
}

/** A code as bars with its text below; nothing when it cannot be drawn. */
export function barcodeDrawing(code: string): Markup | '' {
  const bars = barsOf(code);
  if (!bars) return '';
  const width = bars.length * MODULE + 2 * MARGIN;
  const height = BAR_HEIGHT + TEXT_GAP + FONT_SIZE + 2 * MARGIN;
  const path = Array.from(bars.matchAll(/1+/g), ({ index, 0: bar }) => {
    const barWidth = bar.length * MODULE;
    return `M${MARGIN + index * MODULE} ${MARGIN}h${barWidth}v${BAR_HEIGHT}h-${barWidth}z`;
  }).join('');
  return html`<svg width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">
    <path d="${path}" />
    <text
      x="${width / 2}"
      y="${height - MARGIN}"
      text-anchor="middle"
      font-family="monospace"
      font-size="${FONT_SIZE}"
    >
      ${code}
    </text>
  </svg>`;
}

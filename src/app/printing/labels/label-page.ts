import { drawnText, wholeParts, wordsOf } from '../../core/text/direction';
import { css, html, type Markup } from '../../core/text/html';
import { printableWidthMm } from '../paper';
import { barcodeDrawing, type LabelSize } from './barcode-drawing';

/** A label and how often it is printed. */
export interface LabelPrintItem {
  productId: number;
  /** Stands above the bars. */
  name: string;
  barcode: string;
  quantity: number;
}

/** How this device prints labels. */
export interface LabelPrintSettings {
  /** A label printer, A4 sheets, or the receipt roll. */
  output: 'label' | 'a4' | 'roll';
  /** Empty: the default printer. */
  deviceName: string;
  rollWidthMm: 58 | 80;
  /** Fed between two labels. */
  gapMm: number;
}

export const DEFAULT_LABEL_PRINT_SETTINGS: LabelPrintSettings = {
  output: 'label',
  deviceName: '',
  rollWidthMm: 80,
  gapMm: 0,
};

export const MIN_LABEL_MM = 10;
export const MAX_LABEL_MM = 150;

export const LABEL_SHEET_WIDTH_MM = 210;
export const LABEL_SHEET_HEIGHT_MM = 297;
export const LABEL_SHEET_MARGIN_MM = 5;
export const LABEL_SHEET_GUTTER_MM = 2;

/** How many labels an A4 sheet takes across and down. */
export function a4Grid({ widthMm, heightMm }: LabelSize): { columns: number; rows: number } {
  // The last label of a line needs no gutter after it.
  const fitting = (sheetMm: number, labelMm: number) => {
    const usableMm = sheetMm - 2 * LABEL_SHEET_MARGIN_MM + LABEL_SHEET_GUTTER_MM;
    return Math.max(1, Math.floor(usableMm / (labelMm + LABEL_SHEET_GUTTER_MM)));
  };
  return {
    columns: fitting(LABEL_SHEET_WIDTH_MM, widthMm),
    rows: fitting(LABEL_SHEET_HEIGHT_MM, heightMm),
  };
}

/** All labels in order, each as often as it is wanted. */
export function labelsMarkup(
  items: readonly Pick<LabelPrintItem, 'name' | 'barcode' | 'quantity'>[],
  size: LabelSize,
): Markup {
  return html`${items.map(({ name, barcode, quantity }) => {
    const [, product, packaging] = /^(.*) — (.*)$/s.exec(name) ?? [name, name];
    const label = html`<div class="label">
      <div class="label-name" dir="auto">
        <span>${inBoxes(product!)}</span
        >${packaging && html`<span class="pack"> — <bdi>${inBoxes(packaging)}</bdi></span>`}
      </div>
      ${barcodeDrawing(barcode, size)}
    </div>`;
    return Array<Markup>(quantity).fill(label);
  })}`;
}

/** Every other part is in another language or a figure. The last ones give way first, each at its own end. */
const inBoxes = (name: string): Markup[] =>
  wholeParts(drawnText(name)).map((part, at) => {
    const style = `flex-shrink: ${10_000 ** at}`;
    if (at % 2 === 0) return html`<span style="${style}">${part}</span>`;
    const words = wordsOf(part).map((word, at) => {
      // Browsers cut through what comes first on a line, however little room it has.
      const gap = at > 0 ? ' ' : '\u200b';
      return /\d/.test(word) ? html`${gap}<b>${word}</b>` : gap + word;
    });
    return html`<bdi style="${style}">${words}</bdi>`;
  });

/** From this height on the packaging can have a line of its own. */
const TWO_LINES_MM = 28;

/** What a label looks like, on paper and in the preview. */
export function labelStyles({ widthMm, heightMm }: LabelSize): Markup {
  return css`
    .label {
      box-sizing: border-box;
      display: flex;
      flex: none;
      flex-direction: column;
      justify-content: center;
      gap: 0.8mm;
      width: ${widthMm}mm;
      height: ${heightMm}mm;
      padding-block: 1.5mm;
      overflow: hidden;
      font-family: Arial, Helvetica, sans-serif;
      color: #000;
      background: #fff;
      break-inside: avoid;
    }
    .label-name {
      display: flex;
      flex: none;
      flex-wrap: ${heightMm < TWO_LINES_MM ? 'nowrap' : 'wrap'};
      justify-content: center;
      margin-inline: 1.5mm;
      font-size: 8.5pt;
      font-weight: bold;
      line-height: 1.25;
      white-space: pre;
    }
    .label-name > * {
      min-width: 0;
      overflow: hidden;
      text-overflow: ellipsis;
    }
    /* Piece and carton of a long name can be told apart, and on small labels "Carton 12" and "Carton 24". */
    .label-name > .pack {
      flex: none;
      max-width: clamp(60%, 20.5mm, 80%);
    }
    .label-name > :first-child {
      display: flex;
    }
    .label-name > :first-child > * {
      min-width: 0;
      overflow: hidden;
      text-overflow: ellipsis;
    }
    /* A figure goes as a whole: half of "2 x 400 ml" would be another size. */
    .label-name b {
      display: inline-block;
    }
    /* Never scaled: its bars are whole dots of the printer. */
    .label svg {
      flex: none;
    }
  `;
}

/** The labels as a page for the printer; left to right in every language. */
export function buildPrintHtml(
  labels: Markup,
  size: LabelSize,
  settings: LabelPrintSettings,
): string {
  const styles = settings.output === 'a4' ? SHEET_STYLES : rollStyles(size, settings);
  return String(
    html`<!doctype html>
      <html dir="ltr" lang="en">
        <head>
          <meta charset="utf-8" />
          <title>Barcode Labels</title>
          <style>
            body {
              margin: 0;
            }
            ${labelStyles(size)}
            ${styles}
          </style>
        </head>
        <body>
          ${labels}
        </body>
      </html>`,
  );
}

const SHEET_STYLES = css`
  @page {
    size: ${LABEL_SHEET_WIDTH_MM}mm ${LABEL_SHEET_HEIGHT_MM}mm;
    margin: ${LABEL_SHEET_MARGIN_MM}mm;
  }
  body {
    display: flex;
    flex-wrap: wrap;
    align-content: flex-start;
    gap: ${LABEL_SHEET_GUTTER_MM}mm;
  }
`;

/** One label after the other, each on a page of its own: so the printer finds the next one. */
function rollStyles(size: LabelSize, { output, rollWidthMm, gapMm }: LabelPrintSettings): Markup {
  const widthMm = output === 'roll' ? printableWidthMm(rollWidthMm) : size.widthMm;
  return css`
    @page {
      size: ${widthMm}mm ${size.heightMm + feedMm(gapMm)}mm;
      margin: 0;
    }
    body {
      width: ${widthMm}mm;
    }
    .label:not(:last-child) {
      break-after: page;
    }
  `;
}

/** A gap as a length; whatever else was typed or stored is none. */
export function feedMm(gapMm: unknown): number {
  return Math.max(0, Number(gapMm) || 0);
}

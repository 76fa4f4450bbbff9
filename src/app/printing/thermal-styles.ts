/*
 * Builds the style sheet for documents on a thermal roll, with the paper width as its one
 * variable. `thermalStyles` sets the page, the text and the `r-` classes, among them those that
 * the rows in `thermal-rows.ts` are marked with, and ends with the brand footer. The footer's
 * rules are a function of their own, so they can be had in other sizes without the rest.
 */
import { css } from '../core/text/html';

/** The brand footer on a roll; both sizes in pt. */
export function thermalBrandFooterCss(brandPt: number, contactPt: number) {
  // The contacts wrap and stay centred, so a long address moves to a second line instead of
  // running off the roll.
  return css`
    .brand-line {
      margin-top: 1.5mm;
      font-size: ${brandPt}pt;
      font-weight: bold;
      color: #000;
    }
    .brand-contacts {
      display: flex;
      flex-wrap: wrap;
      justify-content: center;
      column-gap: 2.5mm;
      font-size: ${contactPt}pt;
      color: #444;
    }
  `;
}

/** What all documents on a roll share. The paper is as long as the text, see `fitRoll`. */
export function thermalStyles(widthMm: number) {
  // With `border-box` the side padding of 4mm is part of the width: 80mm of paper leaves 72mm for
  // text. The logo is held to 55mm there, but to the full 50mm on a 58mm roll.
  // `margin-inline-start: auto` pushes a value to the far side in both writing directions, even
  // after it has wrapped. Long words may break anywhere, while a `bdi` with a direction stays on
  // one line.
  return css`
    @page {
      margin: 0;
    }
    * {
      box-sizing: border-box;
      margin: 0;
      padding: 0;
    }
    body {
      width: ${widthMm}mm;
      padding: 3mm 4mm;
      font:
        10pt/1.35 Arial,
        Helvetica,
        sans-serif;
      color: #000;
      overflow-wrap: anywhere;
    }
    bdi[dir] {
      white-space: nowrap;
    }
    .written {
      white-space: pre-line;
    }
    .icon {
      width: 1em;
      height: 1em;
      vertical-align: -0.125em;
    }

    .r-header {
      text-align: center;
      font-size: 8.5pt;
    }
    .r-logo {
      display: block;
      max-width: min(55mm, 100%);
      max-height: 22mm;
      margin: 0 auto 2mm;
    }
    .r-shop,
    .r-title {
      font-size: 13pt;
      font-weight: bold;
    }
    .r-title,
    .r-centred {
      text-align: center;
    }
    .r-section {
      margin-bottom: 1mm;
      font-size: 10.5pt;
    }
    .r-heading {
      text-align: center;
      font-weight: bold;
    }
    .r-divider {
      margin: 2.5mm 0;
      border: 0;
      border-top: 1px dashed #000;
    }

    /* A value that finds no room beside its label drops whole onto a line of its own. */
    .r-meta-row,
    .r-totals-row,
    .r-total-row,
    .r-item-row {
      display: flex;
      flex-wrap: wrap;
      align-items: baseline;
      column-gap: 2mm;
    }
    .r-meta-row > :nth-child(2),
    .r-totals-row > :nth-child(2),
    .r-total-row > :nth-child(2),
    .r-item-row > :nth-child(2) {
      margin-inline-start: auto;
      text-align: end;
    }
    .r-meta-row {
      font-size: 8.5pt;
    }
    .r-revision {
      font-size: 8pt;
      font-weight: bold;
    }
    .r-totals-row {
      font-size: 9.5pt;
    }
    .r-sum-row {
      font-weight: bold;
    }
    .r-total-row {
      font-size: 12pt;
      font-weight: bold;
    }

    .r-item {
      font-size: 9pt;
      break-inside: avoid;
    }
    .r-item + .r-item {
      margin-top: 1.5mm;
    }
    .r-item-name {
      flex: 1 1 22mm;
      font-size: 9.5pt;
      font-weight: bold;
    }
    .line-no {
      font-weight: bold;
      color: #555;
    }
    .r-small {
      font-size: 7.5pt;
      color: #555;
    }

    .r-footer {
      margin-top: 3mm;
      text-align: center;
      font-size: 9pt;
    }
    .r-note {
      margin-bottom: 2mm;
      text-align: start;
      font-size: 11px;
    }
    .r-note-label {
      font-weight: bold;
    }
    .r-note-text {
      white-space: pre-wrap;
    }
    ${thermalBrandFooterCss(7.5, 7)}
  `;
}

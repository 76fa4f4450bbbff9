/*
 * Makes the whole style sheet of an A4 or A5 document out of one template. The page width picks a
 * column of measures, and these are filled in together with the accent colour and the reading
 * direction. The rules are tied to the markup by class names alone, so a class renamed here has to
 * be renamed in the page builders too. Nothing is kept between calls: the same arguments give the
 * same sheet. A further paper size needs a column of its own with every measure, since a missing
 * one would be written into the CSS as undefined.
 */
import { css } from '../core/text/html';
import { pageSizeName } from './paper';

/** Dark ink of the pages' titles and footer band. */
const NAVY = '#102e5c';

/** What differs between the two sheets; lengths in mm, type in pt. */
const SHEETS = {
  A4: {
    margin: 18,
    height: 261,
    shop: 14,
    logo: 16,
    contact: 8,
    title: 22,
    subtitle: 9.5,
    afterHeader: 5,
    afterHeading: 6,
    facts: 8.5,
    table: 9.5,
    cell: '2.5mm',
    head: 'nowrap',
    thanks: 11,
    brand: 9,
    brandContacts: 8,
    watermark: 130,
    account: 78,
    accountLine: 12,
  },
  A5: {
    margin: 10,
    height: 190,
    shop: 11,
    logo: 12,
    contact: 7,
    title: 15,
    subtitle: 8,
    afterHeader: 3.5,
    afterHeading: 4,
    facts: 8,
    table: 8.5,
    cell: '1.6mm 1.4mm',
    head: 'normal',
    thanks: 9,
    brand: 8,
    brandContacts: 7,
    watermark: 95,
    account: 62,
    accountLine: 10,
  },
};

/** The style sheet of every A4 and A5 document. The accent is a six-digit colour. */
export function a4InvoiceStyles(direction: 'rtl' | 'ltr', accent: string, pageWidthMm = 210) {
  // The name does two jobs: it is the key into SHEETS and the value of the CSS page size, so it
  // must be valid as both. The default of 210 mm is the width of A4. The direction is set on the
  // body as a CSS property, but the selectors with dir='ltr' look for an attribute, so the page
  // must carry that as well or capitals and letter spacing stay away. Most other rules use start
  // and end instead of left and right, and so turn with the direction by themselves.
  const size = pageSizeName(pageWidthMm);
  // Margin and height belong together: the height is what the paper leaves between its margins. A4
  // has 297 - 2 × 18 = 261 mm and A5 has 210 - 2 × 10 = 190 mm. The body is a column at least that
  // high, and the closing block takes the free space above it as its margin, which puts the footer
  // at the bottom of a short document. With a larger margin and the same height, even a short
  // document would run onto a second sheet. Cell holds a complete CSS padding, and accountLine is
  // in px, unlike the other type sizes.
  const sheet = SHEETS[size];
  // The meta box appends 12 to the accent as two hex digits of opacity, 18 of 255 or about 7%; a
  // named or three-digit colour would make that value invalid and lose the tint. The logo's
  // padding follows from its circle: 16 mm less 2 × 2.4 padding and 2 × 0.3 border leave a square
  // of 10.6 mm, whose diagonal of 15 mm fits the inner 15.4 mm. Table borders stay separate,
  // because collapsed ones ignore rounded corners; the lines between rows are therefore drawn on
  // the cells. The watermark is fixed, so it repeats on each printed page.
  return css`
    @page {
      size: ${size};
      margin: ${sheet.margin}mm;
    }
    * {
      box-sizing: border-box;
      margin: 0;
      padding: 0;
    }
    body {
      display: flex;
      flex-direction: column;
      min-height: ${sheet.height}mm;
      direction: ${direction};
      font:
        10pt/1.4 Arial,
        Helvetica,
        sans-serif;
      color: #0f172a;
      overflow-wrap: break-word;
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
    /* Printers that save ink would leave white text on white paper. */
    th,
    .iv-grand-value,
    .iv-footer,
    .iv-banner {
      print-color-adjust: exact;
      -webkit-print-color-adjust: exact;
    }

    .iv-watermark {
      position: fixed;
      z-index: -1;
      inset: 0;
      width: ${sheet.watermark}mm;
      max-width: 80%;
      margin: auto;
      opacity: 0.1;
      pointer-events: none;
    }

    .iv-header {
      display: flex;
      flex-wrap: wrap;
      justify-content: space-between;
      align-items: center;
      gap: 3mm 8mm;
      margin-bottom: ${sheet.afterHeader}mm;
      padding-bottom: 3mm;
      border-bottom: 0.3mm solid #e2e8f0;
    }
    .iv-brand {
      display: flex;
      align-items: center;
      gap: 3mm;
      max-width: 100%;
    }
    .iv-logo {
      flex: none;
      width: ${sheet.logo}mm;
      height: ${sheet.logo}mm;
      /* The corners of a picture just reach the circle. */
      padding: ${sheet.logo * 0.15}mm;
      background: #fff;
      border: 0.3mm solid #e2e8f0;
      border-radius: 50%;
    }
    .iv-logo img {
      display: block;
      width: 100%;
      height: 100%;
      object-fit: contain;
    }
    .iv-shop {
      font-size: ${sheet.shop}pt;
      font-weight: 800;
      color: ${NAVY};
    }
    .iv-contact {
      font-size: ${sheet.contact}pt;
      color: #64748b;
    }

    .iv-banner {
      margin-bottom: 5mm;
      padding: 2.5mm 4mm;
      border: 0.3mm solid;
      border-radius: 2mm;
      text-align: center;
      font-size: 11pt;
      font-weight: 800;
    }
    .iv-cancelled {
      color: #fff;
      background: #b91c1c;
      border-color: #b91c1c;
    }
    .iv-returned {
      color: #9a3412;
      background: #fff7ed;
      border-color: #ea8c4f;
    }
    /* Arabic letters are joined; spacing would tear them apart. */
    [dir='ltr'] .iv-banner {
      letter-spacing: 0.04em;
    }

    .iv-heading {
      display: flex;
      justify-content: space-between;
      align-items: flex-start;
      gap: 8mm;
      margin-bottom: ${sheet.afterHeading}mm;
    }
    .iv-title {
      font-size: ${sheet.title}pt;
      font-weight: 800;
      line-height: 1.25;
      color: ${NAVY};
    }
    .iv-title::after {
      content: '';
      display: block;
      width: 14mm;
      margin-top: 1.5mm;
      border-top: 0.7mm solid ${accent};
    }
    .iv-revision {
      margin-top: 1.5mm;
      font-size: 8pt;
      font-weight: bold;
      color: #9a3412;
    }
    .iv-subtitle {
      margin-top: 3.5mm;
      font-size: ${sheet.subtitle}pt;
      color: #64748b;
    }
    .iv-meta {
      flex: none;
      min-width: 60mm;
      max-width: 60%;
      padding: 2.5mm 3.5mm;
      border-radius: 2mm;
      font-size: ${sheet.facts}pt;
      background: ${accent}12;
    }
    .iv-meta div {
      display: flex;
      justify-content: space-between;
      gap: 5mm;
    }
    .iv-meta dt {
      flex: none;
      font-weight: bold;
      color: #64748b;
    }
    .iv-meta dd {
      font-weight: 600;
      text-align: end;
      color: ${NAVY};
    }

    table {
      width: 100%;
      margin-bottom: 6mm;
      border: 0.3mm solid #e2e8f0;
      border-radius: 2mm;
      border-spacing: 0;
      font-size: ${sheet.table}pt;
    }
    /* Totals stand in a body of their own: a foot would close every page, and could be torn apart. */
    tr,
    .iv-totals {
      break-inside: avoid;
    }
    th,
    td {
      padding: ${sheet.cell};
      text-align: start;
      vertical-align: top;
    }
    /* The goods and what they really cost belong on one sheet. */
    body:has(.iv-costs) :is(th, td) {
      padding-block: 1mm;
    }
    /* Long names give way, so that figures and line numbers never break. */
    td:not(:first-child, .iv-num) {
      overflow-wrap: anywhere;
    }
    th {
      font-size: 8.5pt;
      font-weight: bold;
      color: #fff;
      background: ${accent};
      white-space: ${sheet.head};
    }
    th:first-child {
      border-start-start-radius: 1.7mm;
    }
    th:last-child {
      border-start-end-radius: 1.7mm;
    }
    tr + tr td,
    tbody + * td {
      border-top: 0.2mm solid #e2e8f0;
    }
    .iv-num {
      text-align: end;
    }
    .iv-name {
      font-weight: 600;
    }
    .iv-sum {
      font-weight: bold;
    }
    .iv-grand-row td {
      vertical-align: middle;
      font-size: 12pt;
      font-weight: 800;
    }
    .iv-grand-row .iv-grand-value {
      font-size: 13pt;
      color: #fff;
      background: ${accent};
    }

    .iv-totals td {
      text-align: end;
    }
    .iv-paid-row td {
      font-weight: 600;
      color: #475569;
    }
    .iv-paid-row .iv-fully-paid {
      font-weight: bold;
      color: #16a34a;
    }
    .iv-debt-row td {
      font-size: 12pt;
      font-weight: 800;
    }
    .iv-debt-row td:last-child {
      color: #b45309;
    }

    .iv-costs {
      margin-bottom: 6mm;
      padding: 3mm 3.5mm;
      border: 0.3mm solid #e2e8f0;
      border-radius: 2mm;
    }
    .iv-costs h2,
    .iv-costs p {
      break-after: avoid;
    }
    .iv-costs h2 {
      font-size: 11pt;
    }
    .iv-costs p {
      margin-bottom: 2.5mm;
      font-size: 8.5pt;
      color: #64748b;
    }
    .iv-costs table {
      margin-bottom: 0;
    }
    .iv-costs small {
      font-size: 0.85em;
      color: #64748b;
    }

    .iv-account {
      align-self: flex-end;
      width: ${sheet.account}mm;
      max-width: 100%;
      margin-bottom: 6mm;
      padding: 2.5mm 3.5mm;
      border: 0.3mm solid #e2e8f0;
      border-radius: 2mm;
      font-size: ${sheet.accountLine}px;
      background: #f8fafc;
      break-inside: avoid;
    }
    .iv-account-title {
      font-size: 10px;
      font-weight: 800;
      color: #64748b;
    }
    .iv-account-line {
      display: flex;
      flex-wrap: wrap;
      justify-content: space-between;
      column-gap: 3mm;
    }
    .iv-account-line small {
      font-size: 9px;
      color: #64748b;
      white-space: nowrap;
    }
    .iv-account-line span:last-child {
      margin-inline-start: auto;
    }
    .iv-atIssue {
      font-weight: bold;
    }
    .iv-account-line + .iv-live {
      margin-top: 1mm;
      padding-top: 1mm;
      border-top: 0.2mm solid #cbd5e1;
      font-weight: 800;
    }
    .iv-tag {
      font-size: 8.5px;
      font-weight: 800;
    }
    .iv-due {
      color: #b45309;
    }
    .iv-credit {
      color: #047857;
    }
    .iv-settled {
      color: #94a3b8;
    }
    [dir='ltr'] .iv-account-title,
    [dir='ltr'] .iv-tag {
      text-transform: uppercase;
      letter-spacing: 0.06em;
    }

    .iv-note {
      margin-bottom: 6mm;
      padding: 2.5mm 3.5mm;
      border-radius: 2mm;
      background: #f8fafc;
      break-inside: avoid;
    }
    .iv-note-label {
      font-size: 11px;
      font-weight: bold;
    }
    .iv-note-text {
      font-size: 12px;
      white-space: pre-wrap;
    }
    .iv-thanks {
      margin-bottom: 5mm;
      text-align: center;
      font-size: ${sheet.thanks}pt;
      font-weight: bold;
      color: ${accent};
    }

    .iv-closing {
      break-before: avoid;
      margin-top: auto;
      break-inside: avoid;
    }
    .iv-footer {
      padding: 3mm 5mm;
      border-radius: 2mm;
      text-align: center;
      color: #fff;
      background: ${NAVY};
    }
    .brand-line {
      font-size: ${sheet.brand}pt;
      font-weight: 800;
    }
    .brand-contacts {
      display: flex;
      flex-wrap: wrap;
      justify-content: center;
      column-gap: 4mm;
      font-size: ${sheet.brandContacts}pt;
      color: rgb(255 255 255 / 85%);
    }
  `;
}

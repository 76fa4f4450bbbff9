/*
 * Makes the sheet that staff carry through the shop to write down counted stock, either on a roll
 * or on an A4 or A5 page. Both builders take the same StocktakeSheetPrint and share the session
 * facts and the caption; the roll stacks each product with a line to write on, the page sets them
 * in a table with a box. Whether the expected quantity appears hangs on one flag of the sheet,
 * which both honour.
 */
import { calendarDayKey } from '../core/days/days';
import { css, html, type Markup } from '../core/text/html';
import type { DateTime } from '../core/records/values';
import type { DocumentFrame } from './document-frame';
import { documentNo, figure } from './document-money';
import { pageSizeName } from './paper';
import { signatureLines, signedPageHeader, signedPageStyles } from './signed-page';
import { DIVIDER } from './thermal-rows';

/** Paper to count the stock with. */
export interface StocktakeSheetPrint {
  /** None while no session is open. */
  sessionId: number | null;
  /**
   * Null leaves the opening day off the sheet.
   */
  openedAt: DateTime | null;
  /** Which products these are, in the reader's language. */
  filterCaption: string;
  /** Says how much should be there; counting is more honest without. */
  includeSystemQty: boolean;
  /**
   * Printed in the order given; their number also goes into the caption.
   */
  rows: StocktakeSheetRow[];
}

export interface StocktakeSheetRow {
  /**
   * The number printed in front of the product; it is taken as given and not counted here.
   */
  no: number;
  name: string;
  /**
   * May be empty; the roll then leaves it out along with its separator.
   */
  barcode: string;
  unit: string;
  /**
   * Ready to print, since this code does no rounding. Null leaves the place for the number empty,
   * though the label or column stays.
   */
  systemQty: string | null;
}

/** The day of a time, by the clock on the wall; today when there is none. */
export function stocktakeSheetDate(time: DateTime | null | undefined): string {
  // NaN stands in for a missing time because new Date(null) would be a valid date in 1970. It
  // makes the date invalid, which the next line catches, together with text that cannot be read as
  // a time.
  const date = new Date(time ?? NaN);
  return calendarDayKey(Number.isNaN(date.getTime()) ? new Date() : date);
}

function sessionFacts(frame: DocumentFrame, { sessionId, openedAt }: StocktakeSheetPrint): Markup {
  // The session is compared with null because 0 is a number to print. The opening time is checked
  // before it is formatted, as stocktakeSheetDate would otherwise answer with today and the sheet
  // would claim a count opened today.
  return html`${
      sessionId !== null &&
      html`<div>${frame.text('stocktakeSheetSession')}: ${documentNo(sessionId)}</div>`
    }
    ${
      openedAt &&
      html`<div>
        ${frame.text('stocktakeSheetOpened')}: ${figure(stocktakeSheetDate(openedAt))}
      </div>`
    }
    <div>${frame.printedOnHtml()}</div>`;
}

/**
 * The number of rows behind the dash lets a reader check that no part of the sheet is missing.
 */
function caption({ filterCaption, rows }: StocktakeSheetPrint): Markup {
  return html`<bdi>${filterCaption}</bdi> — ${rows.length}`;
}

/**
 * A product is kept whole when the paper breaks. The line to write on is the ::after of the count
 * row, which stretches over what the label leaves free, so it fits any roll width. The minimum
 * height keeps the spacing even when a product has no facts to show.
 */
const rollStyles = css`
  .ss-head,
  .ss-caption {
    font-size: 9pt;
  }
  .ss-row {
    padding: 1.5mm 0;
    break-inside: avoid;
  }
  .ss-row + .ss-row {
    border-top: 1px dotted #000;
  }
  .ss-facts {
    min-height: 1.35em;
    font-size: 8pt;
  }
  .ss-count {
    display: flex;
    align-items: flex-end;
    gap: 2mm;
  }
  .ss-count::after {
    content: '';
    flex: 1;
    height: 4mm;
    border-bottom: 1px solid #000;
  }
  .ss-signatures {
    margin-top: 6mm;
    font-size: 9pt;
    break-inside: avoid;
  }
  .ss-signatures div {
    margin-top: 7mm;
    border-top: 1px solid #000;
  }
`;

/** The count sheet on a roll. */
export function buildStocktakeSheetHtml(
  frame: DocumentFrame,
  sheet: StocktakeSheetPrint,
  widthMm: number,
): string {
  // For each product the empty facts are filtered out before the dots are put in, so a dot stands
  // only between two facts: "6210001004128 · piece · System Qty: 12", but "kg · System Qty: 0.333"
  // without a barcode.
  const title = frame.text('stocktakeSheetTitle');
  return frame.thermalPage(
    title,
    widthMm,
    html`<div class="r-title">${frame.shopName()}</div>
      <div class="ss-head r-centred">
        <div>${title}</div>
        ${sessionFacts(frame, sheet)}
      </div>
      ${DIVIDER}
      <div class="ss-caption">${caption(sheet)}</div>
      ${DIVIDER}
      ${sheet.rows.map(({ no, name, barcode, unit, systemQty }) => {
        const expected =
          sheet.includeSystemQty &&
          html`${frame.text('systemQuantity')}: ${figure(systemQty ?? '')}`;
        const facts = [barcode && figure(barcode), unit && html`<bdi>${unit}</bdi>`, expected];
        return html`<section class="ss-row">
          <b>${no}. <bdi>${name}</bdi></b>
          <div class="ss-facts">
            ${facts.filter(Boolean).map((fact, index) => [index > 0 && ' · ', fact])}
          </div>
          <div class="ss-count">${frame.text('stocktakeSheetCountColumn')}:</div>
        </section>`;
      })}
      <div class="ss-signatures">
        <div>${frame.text('stocktakeSheetCountedBy')}</div>
        <div>${frame.text('stocktakeSheetSignature')}</div>
      </div>`,
    rollStyles,
  );
}

/** Widths in mm. The names get the rest, however long they are. */
const COLUMNS = {
  A4: { no: 10, barcode: 32, unit: 18, systemQty: 22, count: 34 },
  A5: { no: 8, barcode: 28, unit: 13, systemQty: 16, count: 32 },
};

/**
 * The box is 29 mm wide and has to fit the count column, which is 32 mm on A5 and 34 mm on A4. Its
 * height of 8 mm also sets the least height of a row, leaving room for handwriting.
 */
const pageStyles = css`
  .ss-caption {
    margin-bottom: 3mm;
    font-size: 9pt;
  }
  .ss-no,
  .ss-unit {
    font-size: 8.5pt;
    color: #64748b;
  }
  td.ss-barcode {
    font-family: 'Courier New', monospace;
    font-size: 9pt;
  }
  /* A serial number would take the room of the names. */
  .ss-barcode bdi {
    white-space: normal;
  }
  .ss-box {
    width: 29mm;
    height: 8mm;
    border: 0.3mm solid #0f172a;
    border-radius: 1.5mm;
  }
`;

/** The count sheet on A4 or A5. */
export function buildStocktakeSheetA4Html(
  frame: DocumentFrame,
  sheet: StocktakeSheetPrint,
  logo: string | null,
  pageWidthMm = 210,
): string {
  // The flag is tested once for the header and once in each row; both must agree, or the cells
  // would slip under the wrong headings.
  const { includeSystemQty, rows } = sheet;
  // The fixed columns take 10 + 32 + 18 + 22 + 34 = 116 mm on A4 and 97 mm on A5. Without the
  // expected quantity, 22 or 16 mm of that go to the names.
  const columns = COLUMNS[pageSizeName(pageWidthMm)];
  const title = frame.text('stocktakeSheetTitle');
  return frame.a4Page(
    title,
    pageWidthMm,
    html`${signedPageHeader(frame, logo, title, sessionFacts(frame, sheet))}
      <p class="ss-caption">${caption(sheet)}</p>
      <table>
        <thead>
          <tr>
            <th style="width: ${columns.no}mm">${frame.text('stocktakeSheetNo')}</th>
            <th>${frame.text('product')}</th>
            <th style="width: ${columns.barcode}mm">${frame.text('barcode')}</th>
            <th style="width: ${columns.unit}mm">${frame.text('unit')}</th>
            ${
              includeSystemQty &&
              html`<th style="width: ${columns.systemQty}mm" class="iv-num">
                ${frame.text('systemQuantity')}
              </th>`
            }
            <th style="width: ${columns.count}mm">${frame.text('stocktakeSheetCountColumn')}</th>
          </tr>
        </thead>
        <tbody>
          ${rows.map(
            ({ no, name, barcode, unit, systemQty }) =>
              html`<tr>
                <td class="ss-no">${no}</td>
                <td class="iv-name"><bdi>${name}</bdi></td>
                <td class="ss-barcode">${figure(barcode)}</td>
                <td class="ss-unit"><bdi>${unit}</bdi></td>
                ${includeSystemQty && html`<td class="iv-num">${figure(systemQty ?? '')}</td>`}
                <td><div class="ss-box"></div></td>
              </tr>`,
          )}
        </tbody>
      </table>`,
    {
      logo,
      styles: css`
        ${signedPageStyles(frame, 10)}
        ${pageStyles}
      `,
      closing: signatureLines(
        frame.text('stocktakeSheetCountedBy'),
        frame.text('stocktakeSheetSignature'),
      ),
    },
  );
}

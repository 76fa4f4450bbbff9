/*
 * Lays out the receipt that a customer gets when leaving a device for repair, as one HTML page.
 * `buildReceiptHtml` checks the logo and picks a layout by paper width; both layouts take their
 * wording from `texts`, so amounts, dates and accessories are worked out once and read alike. A
 * value that the ticket lacks becomes empty, and the small helpers in each layout then drop its
 * row, and a whole group if nothing is left in it. The frame supplies the shop's name, translated
 * labels, reading direction and the outer page, while each layout brings its own style sheet.
 */
import { businessModulesTexts } from '../core/i18n/business-modules-texts';
import { addTexts, type TextKey } from '../core/i18n/dictionary';
import { readTime, withPlainBlanks } from '../core/days/days';
import { roundTo } from '../core/numbers/numbers';
import { ACCESSORY_KEYS, type RepairTicket } from '../core/records/repairs';
import { namesBeside } from '../core/text/direction';
import { css, html, type Insert, type Markup } from '../core/text/html';
import type { DocumentFrame } from './document-frame';
import { RASTER_DATA_URL } from './logo';
import { isPageSize, pageSizeName, printableWidthMm } from './paper';

// Runs on import, so the labels are registered before a builder asks the frame for them.
addTexts(businessModulesTexts);

/** What a customer gets for a device: on the shop's roll, or on A4 or A5 with a line to sign. */
export function buildReceiptHtml(
  frame: DocumentFrame,
  ticket: RepairTicket,
  widthMm: number,
  logo: string | null | undefined,
): string {
  // Only a picture: an address of another kind could reach outside.
  const picture = logo && RASTER_DATA_URL.test(logo) ? logo : null;
  // Widths of 148 and 210 give a page, 80 a roll. Mind that the two builders take logo and width
  // in opposite order.
  return isPageSize(widthMm)
    ? buildA4ReceiptHtml(frame, ticket, picture, widthMm)
    : buildThermalReceiptHtml(frame, ticket, widthMm, picture);
}

/** The ticket as it reads on paper; what it lacks is empty. */
function texts(frame: DocumentFrame, ticket: RepairTicket) {
  const { ticketNumber, receivedAt, promisedAt, estimatedCost, depositAmount } = ticket;
  // Zero is a real amount and prints as `0 SYP`; only null and undefined give the empty string
  // that makes a row disappear. The `bdi` keeps the figure before its currency in Arabic text too.
  const money = (amount: number | null | undefined): Markup | '' =>
    amount === null || amount === undefined
      ? ''
      : html`<bdi dir="ltr">${figure(amount)} ${ticket.currencyMode}</bdi>`;
  // A balance needs both amounts. A deposit of 0 counts, so an estimate of 0.3 leaves 0.3 to pay;
  // with the deposit missing, no balance is shown at all.
  const hasBalance = typeof estimatedCost === 'number' && typeof depositAmount === 'number';
  const isArabic = frame.direction() === 'rtl';
  // The `nu-latn` part keeps Western digits in Arabic dates, in line with the amounts and the
  // ticket number.
  const locale = isArabic ? 'ar-SY-u-nu-latn' : 'en';
  const dateOf = (time: string | null, form: Intl.DateTimeFormatOptions): string => {
    const date = readTime(time);
    // Without a time the text is empty: the roll drops the row, and the page leaves the place
    // under the number blank.
    return date ? withPlainBlanks(new Intl.DateTimeFormat(locale, form).format(date)) : '';
  };
  // Ticket 7 reads `0007`, a number of more than four digits stays whole, and a missing one is a
  // dash. The promised time is cut to its first ten characters, the date. Accessories are split at
  // commas, so `sim , charger` gives two trimmed pieces; known keys are translated, other words
  // stay as typed, and empty pieces fall out. The balance is rounded because 0.1 - 0.3 is
  // -0.19999999999999998 in floating point; it becomes -0.2, and a deposit above the estimate
  // stays negative.
  return {
    number: ticketNumber ? String(ticketNumber).padStart(4, '0') : '—',
    received: dateOf(receivedAt, { dateStyle: 'short', timeStyle: 'short' }),
    promised: dateOf(promisedAt?.slice(0, 10) ?? null, { dateStyle: 'long' }),
    device: namesBeside(ticket.deviceBrand, ticket.deviceModel),
    accessories: (ticket.accessories ?? '')
      .split(',')
      .map((piece) => piece.trim())
      .filter(Boolean)
      .map((piece) =>
        ACCESSORY_KEYS.some((key) => key === piece)
          ? frame.text(`repairAcc_${piece}` as TextKey)
          : piece,
      ),
    comma: isArabic ? '، ' : ', ',
    estimate: money(estimatedCost),
    deposit: money(depositAmount),
    balance: money(hasBalance ? roundTo(estimatedCost - depositAmount, 6) : null),
  };
}

/** As this device groups its numbers. */
const figure = (amount: number): string =>
  new Intl.NumberFormat([], { numberingSystem: 'latn' }).format(amount);

/** Codes and phone numbers keep their own direction. */
const code = (text: string | null): Markup | '' => (text ? html`<bdi dir="ltr">${text}</bdi>` : '');

/**
 * Expects a logo that `buildReceiptHtml` has already checked and writes it into the page as given.
 */
export function buildThermalReceiptHtml(
  frame: DocumentFrame,
  ticket: RepairTicket,
  widthMm: number,
  logo: string | null,
): string {
  const values = texts(frame, ticket);
  // An empty value is handed back instead of a row, which lets `section` see that there is nothing
  // to show.
  const row = (label: TextKey, value: Insert, className = '') =>
    value &&
    html`<tr class="${className}">
      <th>${frame.text(label)}</th>
      <td><bdi>${value}</bdi></td>
    </tr>`;
  // Without this test an empty group would leave a table behind, and the style sheet draws a
  // dashed line above each table that follows another.
  const section = (...rows: Insert[]) =>
    rows.some(Boolean) &&
    html`<table>
      ${rows}
    </table>`;
  const title = html`${frame.text('repairReceiptTitle')} <bdi dir="ltr">#${values.number}</bdi>`;
  // The page's title is a plain string, since a title holds no markup; the heading in the body
  // sets the number in a `bdi` so that `#` stays in front of it in Arabic.
  return frame.page(
    `${frame.text('repairReceiptTitle')} #${values.number}`,
    rollStyles(widthMm),
    html`<body class="roll">
      <header>
        ${logo && html`<img src="${logo}" alt="" />`}
        <div class="shop">${frame.shopName()}</div>
      </header>
      <h1>${title}</h1>
      ${section(
        row('repairReceiptReceived', values.received),
        row('repairFieldCustomerName', ticket.customerName),
        row('repairFieldCustomerPhone', code(ticket.customerPhone)),
      )}
      ${section(
        row('repairFieldDeviceBrand', values.device),
        row('repairFieldDeviceSerial', code(ticket.deviceSerial)),
        row('repairFieldReportedFault', ticket.reportedFault),
        row('repairFieldAccessories', values.accessories.join(values.comma)),
        row('repairFieldConditionNotes', ticket.conditionNotes),
        row('repairFieldTechnician', ticket.technician),
      )}
      ${section(
        row('repairFieldEstimatedCost', values.estimate),
        row('repairDepositPaid', values.deposit),
        row('repairBalanceDue', values.balance, 'balance'),
        row('repairFieldPromisedAt', values.promised),
      )}
      <footer>${frame.text('repairReceiptKeepLine')}</footer>
    </body>`,
  );
}

/**
 * The page has no margin of its own, so the body sets the width that the printer can reach, and
 * `border-box` counts the padding within it. Long words and serial numbers may break anywhere
 * rather than run off the roll; labels go back to normal wrapping so that a narrow column does not
 * cut them into pieces.
 */
const rollStyles = (widthMm: number) => css`
  @page {
    margin: 0;
  }
  * {
    box-sizing: border-box;
    margin: 0;
    padding: 0;
  }
  body {
    width: ${printableWidthMm(widthMm)}mm;
    padding: 4mm 2mm;
    font:
      12px/1.4 'Segoe UI',
      Tahoma,
      Arial,
      sans-serif;
    color: #111;
    overflow-wrap: anywhere;
  }
  header,
  h1,
  footer {
    text-align: center;
  }
  img {
    max-width: min(46mm, 100%);
    max-height: 52px;
  }
  .shop {
    font-size: 15px;
    font-weight: 800;
  }
  h1 {
    margin: 2mm 0;
    padding: 1mm 0;
    border: solid #000;
    border-width: 1px 0;
    font-size: 14px;
    font-weight: 800;
  }
  table {
    width: 100%;
    border-spacing: 0;
  }
  table + table,
  footer {
    margin-top: 1.5mm;
    padding-top: 1.5mm;
    border-top: 1px dashed #999;
  }
  th,
  td {
    padding: 0.5mm 0;
    text-align: start;
    vertical-align: top;
  }
  th {
    width: 36%;
    padding-inline-end: 2mm;
    font-weight: normal;
    color: #555;
    overflow-wrap: normal;
  }
  td {
    font-weight: bold;
  }
  .balance td {
    font-size: 13px;
  }
  footer {
    font-size: 11px;
  }
`;

/**
 * Serves A5 as well, despite its name: the width picks the sheet. Like the roll version it expects
 * a logo that has been checked.
 */
export function buildA4ReceiptHtml(
  frame: DocumentFrame,
  ticket: RepairTicket,
  logo: string | null,
  widthMm = 210,
): string {
  const values = texts(frame, ticket);
  // The class given replaces `fact` and is not added to it. That is why `wide` repeats `fact` in
  // its own, while `amount` leaves it out and so gets none of the `.fact` rules.
  const fact = (label: TextKey, value: Insert, className = 'fact') =>
    value &&
    html`<div class="${className}">
      <span>${frame.text(label)}</span>
      <b><bdi>${value}</bdi></b>
    </div>`;
  const wide = (label: TextKey, value: Insert) => fact(label, value, 'fact wide');
  const amount = (label: TextKey, value: Insert, className = 'amount') =>
    fact(label, value, className);
  // A card without facts is left out with its heading. The customer and device cards below pass a
  // dash for a missing name, so both stay and fill the two columns.
  const card = (heading: TextKey, ...facts: Insert[]) =>
    facts.some(Boolean) &&
    html`<section>
      <h2>${frame.text(heading)}</h2>
      ${facts}
    </section>`;
  // The promised date shares the box with the amounts, so a ticket with a date but no costs still
  // gets the box. The entries are its direct children, which the tests select by.
  const costs = [
    amount('repairFieldEstimatedCost', values.estimate),
    amount('repairDepositPaid', values.deposit),
    amount('repairBalanceDue', values.balance, 'amount balance'),
    amount('repairFieldPromisedAt', values.promised, 'amount promised'),
  ];
  // The status in the header is a fixed text and does not follow the ticket. Accessories are
  // parted by a dot between blanks here, where the roll uses the comma of the language.
  return frame.page(
    `${frame.text('repairReceiptTitle')} #${values.number}`,
    pageStyles(frame.accentColor('#1f2937'), widthMm),
    html`<body>
      <header>
        <div>
          ${logo && html`<img src="${logo}" alt="" />`}
          <div class="shop">${frame.shopName()}</div>
          ${frame.a4ContactHtml()}
        </div>
        <div class="ticket">
          <div class="caps">${frame.text('repairReceiptTitle')}</div>
          <div class="number" dir="ltr">#${values.number}</div>
          <div class="received">${values.received}</div>
          <div class="pill caps">${frame.text('repairStatus_RECEIVED')}</div>
        </div>
      </header>
      <div class="pair">
        ${card(
          'repairReceiptCustomerSection',
          fact('repairFieldCustomerName', ticket.customerName || '—'),
          fact('repairFieldCustomerPhone', code(ticket.customerPhone)),
        )}
        ${card(
          'repairReceiptDeviceSection',
          fact('repairFieldDeviceBrand', values.device || '—'),
          fact('repairFieldDeviceSerial', code(ticket.deviceSerial)),
        )}
      </div>
      ${card(
        'repairReceiptJobSection',
        wide('repairFieldReportedFault', ticket.reportedFault),
        wide('repairFieldAccessories', values.accessories.join('\u00a0·\u00a0 ')),
        wide('repairFieldConditionNotes', ticket.conditionNotes),
        fact('repairFieldTechnician', ticket.technician),
      )}
      ${costs.some(Boolean) && html`<section class="costs">${costs}</section>`}
      <p class="terms">${frame.text('repairReceiptAuthBody')}</p>
      <div class="signatures">
        <span>${frame.text('repairReceiptSignature')}</span>
        <span>${frame.text('repairReceiptDateLabel')}</span>
      </div>
      <footer>
        <b>${frame.text('repairReceiptKeepLine')}</b>
        <div>${frame.text('tavroFooterBrand')}</div>
      </footer>
    </body>`,
  );
}

/** What differs between the two sheets; both hold a whole ticket. */
const SHEETS = {
  A4: { margin: 16, font: 12.5, label: 28, gap: 4, signature: 12 },
  A5: { margin: 10, font: 11.5, label: 22, gap: 3, signature: 9 },
};

function pageStyles(accent: string, widthMm: number) {
  // The name doubles as the key into `SHEETS`: 210 gives `A4`, 148 gives `A5`. A further page size
  // would need its own entry there.
  const size = pageSizeName(widthMm);
  const sheet = SHEETS[size];
  // Browsers tend to drop backgrounds in print; `print-color-adjust` keeps them, as the white text
  // of the status and the promised date would vanish without the accent behind it. Order matters:
  // `.wide`, `.balance` and `.promised` override `.fact` and `.amount` with equal weight, so they
  // must come later. Section padding is the gap less 1, which makes 3 mm on A4 and 2 mm on A5.
  // Sections and the signature lines are not split between two pages.
  return css`
    @page {
      size: ${size};
      margin: ${sheet.margin}mm;
    }
    * {
      box-sizing: border-box;
      margin: 0;
      padding: 0;
      print-color-adjust: exact;
      -webkit-print-color-adjust: exact;
    }
    body {
      font:
        ${sheet.font}px / 1.45 'Segoe UI',
        Roboto,
        Helvetica,
        Arial,
        sans-serif;
      color: #1f2937;
      overflow-wrap: anywhere;
    }
    .icon {
      width: 1em;
      height: 1em;
      vertical-align: -0.125em;
    }
    /* Arabic letters are joined; spacing would tear them apart. */
    [dir='ltr'] :is(.caps, h2) {
      letter-spacing: 0.06em;
      text-transform: uppercase;
    }
    header {
      display: flex;
      justify-content: space-between;
      align-items: flex-start;
      gap: 8mm;
      padding-bottom: 4mm;
      border-bottom: 2px solid ${accent};
    }
    img {
      display: block;
      max-width: 55mm;
      max-height: 17mm;
      margin-bottom: 1mm;
    }
    .shop {
      font-size: 17px;
      font-weight: 800;
      color: ${accent};
    }
    .iv-contact {
      font-size: 9.5px;
      color: #6b7280;
    }
    .ticket {
      flex: none;
      min-width: 38mm;
      padding: 2.5mm 4mm;
      border: 1.5px solid ${accent};
      border-radius: 6px;
      text-align: center;
    }
    .ticket > .caps:first-child {
      font-size: 9px;
      font-weight: 700;
      color: ${accent};
    }
    .number {
      font-size: 24px;
      font-weight: 800;
      line-height: 1.2;
    }
    .received {
      font-size: 9px;
      color: #6b7280;
    }
    .pill {
      display: inline-block;
      margin-top: 1mm;
      padding: 0.3mm 3mm;
      border-radius: 10mm;
      font-size: 9px;
      font-weight: 700;
      color: #fff;
      background: ${accent};
    }
    .pair {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: 5mm;
    }
    section {
      margin-top: ${sheet.gap}mm;
      padding: ${sheet.gap - 1}mm 4mm;
      border: 1px solid #e5e7eb;
      border-radius: 6px;
      break-inside: avoid;
    }
    h2 {
      margin-bottom: 1.5mm;
      padding-bottom: 1mm;
      border-bottom: 1px dashed #d1d5db;
      font-size: 10px;
      font-weight: 700;
      color: ${accent};
    }
    /* A serial number stays in one piece, if need be below its label. */
    bdi[dir] {
      white-space: nowrap;
    }
    .fact {
      display: flex;
      flex-wrap: wrap;
      gap: 2mm;
      padding: 0.6mm 0;
    }
    .fact > span {
      flex: none;
      min-width: ${sheet.label}mm;
      color: #6b7280;
    }
    .fact > b {
      font-weight: 600;
    }
    .wide {
      display: block;
    }
    .wide > span {
      display: block;
      font-size: 10.5px;
    }
    .costs {
      background: #f9fafb;
    }
    .amount {
      display: flex;
      justify-content: space-between;
      gap: 4mm;
      padding: 0.8mm 0;
    }
    .balance {
      margin-top: 1mm;
      padding-top: 1.5mm;
      border-top: 1px solid ${accent};
      font-size: 14px;
      font-weight: 800;
      color: ${accent};
    }
    .promised {
      margin-top: 2mm;
      padding: 1.5mm 3mm;
      border-radius: 4px;
      color: #fff;
      background: ${accent};
    }
    .terms {
      margin-top: 5mm;
      font-size: 9px;
      color: #6b7280;
    }
    .signatures {
      display: flex;
      gap: 12mm;
      margin-top: ${sheet.signature}mm;
      font-size: 9.5px;
      color: #6b7280;
      break-inside: avoid;
    }
    .signatures > span {
      flex: 1;
      padding-top: 1mm;
      border-top: 1px solid #6b7280;
    }
    .signatures > :last-child {
      flex: none;
      width: 40mm;
    }
    footer {
      margin-top: 6mm;
      padding-top: 2mm;
      border-top: 1px dashed #d1d5db;
      text-align: center;
      font-size: 9.5px;
    }
    footer > b {
      font-weight: 600;
    }
    footer > div {
      font-size: 8px;
      color: #9ca3af;
    }
  `;
}

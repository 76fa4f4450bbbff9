/*
 * Builds a gallery of printed documents from sample records chosen to strain the layouts. Each
 * group of records is paired with the builders for its kind of document, which turns it into named
 * functions that still wait for a frame and a paper width. samplePages then runs each function for
 * each language and width, while sampleLabels goes its own way, as labels need no frame. The
 * amounts in the records are worked out to agree with each other, so a change to one may call for
 * a change to its totals.
 */
import { buildAccountStatementA4Html } from '../account-statement-page';
import { buildAccountStatementHtml } from '../account-statement-roll';
import { buildDetailedSummaryA4Html } from '../cash-book-page';
import { buildDetailedSummaryHtml } from '../cash-book-roll';
import type { DocumentFrame } from '../document-frame';
import { buildKitchenTicketHtml } from '../kitchen-ticket';
import { buildPrintHtml, DEFAULT_LABEL_PRINT_SETTINGS, labelsMarkup } from '../labels/label-page';
import { isPageSize } from '../paper';
import { buildPurchaseA4Html } from '../purchase-invoice';
import { buildPurchaseHtml } from '../purchase-receipt';
import { buildSaleA4Html } from '../sale-invoice';
import { buildHtml } from '../sale-receipt';
import { buildStocktakeSheetA4Html, buildStocktakeSheetHtml } from '../stocktake-sheet';
import {
  sampleCashBook,
  sampleCountSheet,
  sampleKitchenLine,
  sampleMovement,
  sampleStatement,
} from './sample-papers';
import { samplePurchase, samplePurchaseItem } from './sample-purchase';
import { sampleFrame, sampleItem, sampleSale } from './sample-shop';

/**
 * One finished page, with what is needed to show it at its real size.
 */
export interface SamplePage {
  /**
   * Tells the pages apart; document, width and language go into it, or the output for labels.
   */
  name: string;
  widthMm: number;
  /**
   * The HTML as the builder returned it.
   */
  page: string;
}

/**
 * An image held in the address itself, so a page can show a logo without loading anything.
 */
const LOGO =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkM/5fDwADJgGA5P4Z8wAAAABJRU5ErkJggg==';

/**
 * Has blanks to wrap at, and runs from right to left.
 */
const LONG_NAME = 'جبنة عكاوي بلدية طازجة من مزارع الغوطة الشرقية، قليلة الملح، كيس عائلي';
/**
 * Has no blanks, so it tests what a narrow column does with a word wider than itself.
 */
const LONG_WORD = 'USB-C-Charger-GaN-65W-PD3.0-QC4.0-EU-Plug-White-2027-Edition';

/** What strains a layout: long names, long words, large amounts. */
const heavyItems = [
  sampleItem(),
  sampleItem({
    productName: LONG_NAME,
    quantity: 1.25,
    packaging: { id: 5, name: 'kg', barcode: null, conversionFactor: 1 },
  }),
  sampleItem({
    productName: LONG_WORD,
    quantity: 120,
    priceAtSale: 1234.5,
    packaging: { id: 4, name: 'box', barcode: '6210001004128', conversionFactor: 24 },
  }),
];

/**
 * The large total follows from the lines: 7 + 4.375 + 120 × 1,234.5 = 148,151.375, less 1.00
 * discount and 0.20 rounding, times 15,000 is 2,222,252,625. The sale of 100 lines alternates
 * between the first two heavy items and serves to run over several pages.
 */
const sales = {
  'heavy sale': sampleSale({
    items: heavyItems,
    currencyMode: 'SYP',
    currencyRate: 15000,
    totalAmount: 2_222_252_625,
    paidAmountDisplayTotal: 1_000_000,
    revisionCount: 2,
    lastRevisedAt: '2027-03-08T10:00:00',
    notes: 'يسلَّم إلى البيت قبل العشاء\nThird floor',
  }),
  'sale of 100 lines': sampleSale({
    items: Array.from({ length: 100 }, (_, index) => heavyItems[index % 2]),
    notes: 'يسلَّم إلى البيت\nThird floor\nRing twice',
  }),
  'return of goods': sampleSale({ type: 'RETURN', originalSaleId: 41, returnedAmount: 10 }),
};

/**
 * The extra costs add up to the amount given for them: 1,500,000 + 812,100 = 2,312,100. The landed
 * cost of 135.795 is the price of 123.45 plus a tenth.
 */
const purchases = {
  'heavy purchase': samplePurchase({
    items: [
      samplePurchaseItem({ landedCostPerItem: 2.75 }),
      samplePurchaseItem({
        productName: LONG_WORD,
        quantity: 12,
        costPerItem: 123.45,
        landedCostPerItem: 135.795,
        packaging: { id: 4, name: 'box', barcode: null, conversionFactor: 24 },
      }),
      samplePurchaseItem({ productName: LONG_NAME, quantity: 1.25, expiryDate: null }),
    ],
    currencyMode: 'SYP',
    currencyRate: 15000,
    paidAmountDisplayTotal: 1_000_000,
    extraCosts: [
      { label: 'نقل وتحميل من المرفأ إلى المستودع', amount: 1_500_000 },
      { label: 'Customs', amount: 812_100 },
    ],
    extraCostsAmountDisplay: 2_312_100,
    revisionCount: 1,
    lastRevisedAt: '2027-03-08T10:00:00',
    notes: 'وصلت البضاعة على دفعتين\nInvoice SY-2027/118',
  }),
  'goods sent back': samplePurchase({ type: 'RETURN', originalPurchaseId: 41 }),
};

const item = 'شاي سيلاني فاخر 500 غ — 24 × SYP 1,250,000 = SYP 30,000,000';

/**
 * Twenty rounds of three movements make 60 rows once flattened. Their debits are 20 × 1,234.5 =
 * 24,690 and their credits 20 × (820 + 20) = 16,800; the 12,300,000 is 820 at a rate of 15,000.
 * The settled statement shows the other end, with no rows and no open invoices.
 */
const statements = {
  'heavy statement': sampleStatement({
    accountName: 'مؤسسة أبو سامر الحلبي وأولاده للتجارة العامة والاستيراد',
    rows: Array.from({ length: 20 }, (_, index) => [
      sampleMovement({ debit: 1234.5, description: 'إيصال R-0034', itemsPreview: [item, item] }),
      sampleMovement({ credit: 820, currencyMode: 'SYP', originalAmount: 12_300_000 }),
      sampleMovement({ referenceLabel: `دفعة #${index}`, credit: 20 }),
    ]).flat(),
    totalDebits: 24_690,
    totalCredits: 16_800,
    showItems: true,
  }),
  'settled statement': sampleStatement({
    accountType: 'SUPPLIER',
    rows: [],
    totalDebits: 0,
    totalCredits: 0,
    closingBalance: 0,
    openInvoices: [],
  }),
};

/**
 * Sixty rows go past one page, and the three names take turns, so long and short rows stand next
 * to each other.
 */
const countSheets = {
  'count sheet': sampleCountSheet({
    rows: Array.from({ length: 60 }, (_, index) => ({
      no: index + 1,
      name: [LONG_NAME, LONG_WORD, 'شاي'][index % 3],
      barcode: '6210001004128',
      unit: 'piece',
      systemQty: '1234.333',
    })),
  }),
};

/**
 * Covers a note of two lines, half a portion under a long custom name, and a long word.
 */
const kitchenLines = [
  sampleKitchenLine({ notes: 'بدون ثوم\nextra pickles' }),
  sampleKitchenLine({ customName: LONG_NAME, quantity: 0.5 }),
  sampleKitchenLine({ productName: LONG_WORD }),
];

/**
 * A document that has its record already and lacks only the frame and the paper.
 */
type Layout = (frame: DocumentFrame, widthMm: number) => string;

/**
 * Where a document has two builders, isPageSize decides by the width between page and roll; the
 * kitchen ticket has one for all widths. Take care with the balance of 90 and the width: the sale
 * and purchase pages take them in opposite order, and as both are numbers the compiler would not
 * notice a swap. Names must differ across the groups, since a later one would replace an earlier
 * one.
 */
const documents: Record<string, Layout> = {
  ...layouts(sales, (frame, sale, widthMm) =>
    isPageSize(widthMm)
      ? buildSaleA4Html(frame, sale, { tableNumber: '12' }, LOGO, 90, widthMm)
      : buildHtml(frame, sale, { tableNumber: '12' }, widthMm, LOGO),
  ),
  ...layouts(purchases, (frame, purchase, widthMm) =>
    isPageSize(widthMm)
      ? buildPurchaseA4Html(frame, purchase, LOGO, widthMm, 90)
      : buildPurchaseHtml(frame, purchase, widthMm, LOGO),
  ),
  ...layouts(statements, (frame, statement, widthMm) =>
    isPageSize(widthMm)
      ? buildAccountStatementA4Html(frame, statement, LOGO, widthMm)
      : buildAccountStatementHtml(frame, statement, widthMm),
  ),
  ...layouts(countSheets, (frame, sheet, widthMm) =>
    isPageSize(widthMm)
      ? buildStocktakeSheetA4Html(frame, sheet, LOGO, widthMm)
      : buildStocktakeSheetHtml(frame, sheet, widthMm),
  ),
  ...layouts(
    { 'detailed summary': 'detailed', 'simple summary': 'simple' } as const,
    (frame, mode, widthMm) =>
      isPageSize(widthMm)
        ? buildDetailedSummaryA4Html(frame, sampleCashBook(), LOGO, mode, widthMm)
        : buildDetailedSummaryHtml(frame, sampleCashBook(), widthMm, mode),
  ),
  'kitchen ticket': (frame, widthMm) =>
    buildKitchenTicketHtml(frame, 'الطاولة 12', kitchenLines, widthMm, 57),
};

/**
 * Binds each record of a group to the group's builder and keeps the names. It has to stay a
 * function declaration, because documents calls it above while the module is still loading.
 */
function layouts<T>(
  records: Record<string, T>,
  build: (frame: DocumentFrame, record: T, widthMm: number) => string,
): Record<string, Layout> {
  return Object.fromEntries(
    Object.entries(records).map(([name, record]) => [
      name,
      (frame, widthMm) => build(frame, record, widthMm),
    ]),
  );
}

/** Three labels, as a label printer, a sheet and a receipt roll take them. */
export function sampleLabels(): SamplePage[] {
  const size = { widthMm: 40, heightMm: 30 };
  // Quantities of 2 and 1 make the three labels.
  const items = [
    { name: LONG_NAME, barcode: '6210001004128', quantity: 2 },
    { name: 'Tea', barcode: 'ABC-1', quantity: 1 },
  ];
  // Made once and used for all three outputs, so the pages differ in paper and not in labels.
  const labels = labelsMarkup(items, size);
  // The width follows the paper: a label printer takes the label's own 40 mm, while the sheet and
  // the roll have widths of their own. The gap of 2 mm replaces the default setting.
  return (['label', 'a4', 'roll'] as const).map((output) => ({
    name: `labels, ${output}`,
    widthMm: { label: 40, a4: 210, roll: 72 }[output],
    page: buildPrintHtml(labels, size, { ...DEFAULT_LABEL_PRINT_SETTINGS, output, gapMm: 2 }),
  }));
}

/** Every document on every paper it knows, in both languages, as full as a shop makes them. */
export function samplePages(): SamplePage[] {
  // Eleven documents on four widths in two languages give 88 pages, ordered by language, then
  // document, then width.
  return (['ar', 'en'] as const).flatMap((language) => {
    // One frame serves all pages of a language.
    const frame = sampleFrame(language);
    // 58 and 72 mm stand for rolls, 148 and 210 mm for A5 and A4.
    return Object.entries(documents).flatMap(([name, build]) =>
      [58, 72, 148, 210].map((widthMm) => ({
        widthMm,
        name: `${name}, ${widthMm} mm, ${language}`,
        page: build(frame, widthMm),
      })),
    );
  });
}

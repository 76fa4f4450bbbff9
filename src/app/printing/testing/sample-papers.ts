/*
 * Builds filled-in data for four kinds of paper: an account statement, a stocktake sheet, a day of
 * the cash book and a line of a kitchen ticket. Each builder returns a fresh object with `change`
 * spread over it last, so a caller names just the fields that matter to it. The spread is shallow
 * and nothing is recalculated: whoever passes other rows or amounts must pass totals that match
 * them.
 */
import type { AccountStatementPrint, AccountStatementPrintRow } from '../account-statement';
import type { CashBookDetailedSummary } from '../cash-book-summary';
import type { KitchenTicketLine } from '../kitchen-ticket';
import type { StocktakeSheetPrint } from '../stocktake-sheet';

/**
 * Debit and credit both start at 0, so the caller sets the side the movement belongs to. The
 * default running balance of 133 is also the closing balance of `sampleStatement`, whose last row
 * relies on it.
 */
export function sampleMovement(
  change: Partial<AccountStatementPrintRow> = {},
): AccountStatementPrintRow {
  return {
    date: '3/7/2027',
    time: '09:05 PM',
    referenceLabel: 'فاتورة #1041',
    description: '',
    debit: 0,
    credit: 0,
    runningBalance: 133,
    ...change,
  };
}

/** A client who owes $133 after a sale, a payment and a payment in pounds. */
export function sampleStatement(
  change: Partial<AccountStatementPrint> = {},
): AccountStatementPrint {
  // Keep these figures in step: 120 at the start + 133 charged - 120 paid = 133. The rows run from
  // 120 through 253 and 233 to 133, and the open invoices come to the same: 20.5 + 112.5. The last
  // row's 1,500,000 pounds match its credit of 100 dollars at 15,000 to the dollar.
  return {
    accountName: 'أبو سامر الحلبي',
    accountTypeLabel: 'العميل',
    accountType: 'CLIENT',
    startDate: '2027-03-01',
    endDate: '2027-03-31',
    openingBalance: 120,
    totalDebits: 133,
    totalCredits: 120,
    closingBalance: 133,
    currency: 'USD',
    rows: [
      sampleMovement({
        debit: 133,
        runningBalance: 253,
        itemsPreview: ['شاي سيلاني فاخر 500 غ — 2 × $3.50 = $7.00', 'Sparkling water — 12'],
      }),
      sampleMovement({
        referenceLabel: 'دفعة #34',
        description: 'إيصال R-0034',
        credit: 20,
        runningBalance: 233,
      }),
      sampleMovement({
        referenceLabel: 'دفعة #35',
        credit: 100,
        currencyMode: 'SYP',
        originalAmount: 1_500_000,
      }),
    ],
    summary: { prior: 120, charges: 133, returns: 0, paid: 120, adjustments: 0 },
    openInvoices: [
      { label: 'فاتورة #1036', remaining: 20.5, ageDays: 41 },
      { label: 'فاتورة #1041', remaining: 112.5, ageDays: 3 },
    ],
    ...change,
  };
}

export function sampleCountSheet(change: Partial<StocktakeSheetPrint> = {}): StocktakeSheetPrint {
  // System quantities are text, not numbers; the rows cover a whole count of pieces and a fraction
  // of a kilogram.
  return {
    sessionId: 7,
    openedAt: '2027-03-07T20:00:00',
    filterCaption: 'كل المواد',
    includeSystemQty: true,
    rows: [
      {
        no: 1,
        name: 'شاي سيلاني فاخر 500 غ',
        barcode: '6210001004128',
        unit: 'piece',
        systemQty: '12',
      },
      { no: 2, name: 'جبنة عكاوي', barcode: '', unit: 'kg', systemQty: '0.333' },
    ],
    ...change,
  };
}

/** A day with sales in dollars and pounds, an expense and a refund. */
export function sampleCashBook(
  change: Partial<CashBookDetailedSummary> = {},
): CashBookDetailedSummary {
  // In dollars, 105 + 15 = 120 of revenue, less 5 of discounts and 0.5 of rounding, gives the
  // 114.5 of cash in. In pounds, 1,250,000 less expenses of 300,000 + 50,000 leaves 900,000. The
  // refund of -5 has totals of its own and is not counted in the net.
  return {
    date: '2027-03-07',
    cashIn: [
      { type: 'النقد من المبيعات', currency: 'USD', total: 114.5 },
      { type: 'النقد من المبيعات', currency: 'SYP', total: 1_250_000 },
    ],
    cashOut: [{ type: 'المصاريف', currency: 'SYP', total: 350_000 }],
    netByCurrency: [
      { currency: 'USD', total: 114.5 },
      { currency: 'SYP', total: 900_000 },
    ],
    expenses: [
      { category: 'Rent', notes: null, amount: 300_000, currencyMode: 'SYP' },
      { category: 'ثلج', notes: 'للمشروبات', amount: 50_000, currencyMode: 'SYP' },
    ],
    expensesTotals: [{ currency: 'SYP', total: 350_000 }],
    balanceRefunds: [
      { party: 'العميل', partyName: '—', notes: 'تصفير', amount: -5, currencyMode: 'USD' },
    ],
    balanceRefundsTotals: [{ currency: 'USD', total: -5 }],
    salesByProduct: [
      {
        currency: 'USD',
        rows: [
          {
            name: 'شاي سيلاني فاخر 500 غ',
            quantitySold: 30,
            saleCount: 12,
            revenue: 105,
            returnedQuantity: 2,
            returnCount: 1,
          },
          {
            name: 'Cheese',
            quantitySold: 2.5,
            saleCount: 3,
            revenue: 15,
            returnedQuantity: 0,
            returnCount: 0,
          },
        ],
        totalRevenue: 120,
        totalQuantitySold: 32.5,
        totalReturnedQuantity: 2,
        discounts: 5,
        rounding: -0.5,
        netRevenue: 114.5,
      },
      {
        currency: 'SYP',
        rows: [
          {
            name: 'عجوة تمر',
            quantitySold: 5,
            saleCount: 4,
            revenue: 1_250_000,
            returnedQuantity: 0,
            returnCount: 0,
          },
        ],
        totalRevenue: 1_250_000,
        totalQuantitySold: 5,
        totalReturnedQuantity: 0,
        netRevenue: 1_250_000,
      },
    ],
    ...change,
  };
}

export function sampleKitchenLine(change: Partial<KitchenTicketLine> = {}): KitchenTicketLine {
  // `sentQuantity` is 0 against a quantity of 3; a partly sent line needs its own value in
  // `change`.
  return {
    id: 1,
    productId: 1,
    productName: 'شاورما دجاج',
    packagingId: null,
    quantity: 3,
    pricePerItem: 2.5,
    customName: null,
    notes: null,
    addedAt: '2027-03-07T21:05:09',
    sentQuantity: 0,
    ...change,
  };
}
